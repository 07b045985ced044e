/*
 * Joins two copies of the decoration records and manages those of the permanent hotel.
 * UpdatePermanentHotelDataSet first fits the records to the table; after that, zones and
 * decorations are found by id and looks by their position. A lookup gives a pointer into the
 * profile's own vectors, so a change through it is a change of the profile, and the pointer must
 * not be kept while records are added. Where a record is missing, the changes are skipped and the
 * questions answer with false or zero.
 */
#include "profile/decorations_node.h"

#include <algorithm>

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "framework/config/rows.h"
#include "profile/join.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(DecorationsSkinData);
REGISTER(DecorationsTypeData);
REGISTER(HotelDecorationsSaveToken);
REGISTER(PermanentHotelZoneSaveToken);
REGISTER(DecorationsDataContainer);

namespace {

// A look that is new here is shown, as it was there.
void JoinThing(DecorationsTypeData& thing, const DecorationsTypeData& other) {
    const auto owns = [](const DecorationsTypeData& data, int look) {
        const DecorationsSkinData* skin = At(data.SkinsData, look);
        return skin && skin->isOwned;
    };
    // This has to be decided before the ownership is joined, since afterwards nothing would look
    // new. If both have purchased the thing, ours shows look 1 and theirs look 2, ours changes to
    // 2 only if it didn't own that look yet; otherwise the choice made here stays.
    const bool isNew = (other.isPurchased && !thing.isPurchased) || (owns(other, other.choosedSkin) && !owns(thing, other.choosedSkin));
    if (isNew) thing.choosedSkin = other.choosedSkin;
    join::Any(thing.isPurchased, other.isPurchased);
    // Ours is made long enough first, so that each index of the other list exists here. If ours is
    // the longer one, its last looks stay as they are.
    thing.SkinsData.resize(std::max(thing.SkinsData.size(), other.SkinsData.size()));
    for (std::size_t i = 0; i < other.SkinsData.size(); i++) join::Any(thing.SkinsData[i].isOwned, other.SkinsData[i].isOwned);
}

void JoinThings(std::vector<DecorationsTypeData>& ours, const std::vector<DecorationsTypeData>& theirs) {
    join::Rows(ours, theirs, &DecorationsTypeData::id, JoinThing);
}

void JoinZone(PermanentHotelZoneSaveToken& zone, const PermanentHotelZoneSaveToken& other) {
    join::Any(zone.isOwned, other.isOwned);
    join::Greater(zone.lastCrownAmountReward, other.lastCrownAmountReward);
    join::Greater(zone.crownsAmount, other.crownsAmount);  // for all looks together they are counted when the hotel opens
    JoinThings(zone.DecorationsData, other.DecorationsData);
}

}  // namespace

void DecorationsNode::Join(DecorationsDataContainer& ours, const DecorationsDataContainer& theirs) {
    join::Rows(ours.DecorationsData, theirs.DecorationsData, &HotelDecorationsSaveToken::HotelName,
               [](HotelDecorationsSaveToken& hotel, const HotelDecorationsSaveToken& other) { JoinThings(hotel.DecorationsData, other.DecorationsData); });
    join::Rows(ours.PermanentHotelDecorationsData, theirs.PermanentHotelDecorationsData, &PermanentHotelZoneSaveToken::id, JoinZone);
    // A new flag of the container has to be added to this list, or it is left out of the join.
    for (bool DecorationsDataContainer::*mark :
         {&DecorationsDataContainer::PermanentHotelVisited, &DecorationsDataContainer::PermanentHotelUnlocked,
          &DecorationsDataContainer::PermanentHotelDynamicTutorUnlocked, &DecorationsDataContainer::PermanentHotelMainTutorCompleted,
          &DecorationsDataContainer::IsOldUser, &DecorationsDataContainer::IsCheckedForOldUser})
        join::Any(ours.*mark, theirs.*mark);
}

bool DecorationsNode::KnowsPermanentHotel() {
    // Without a running test there is no group to ask, and only the mark of an old user counts.
    const auto* test = BehaviorsManager::RunningTest<PermanentHotelBehavior>();
    return Data().IsOldUser || (test && test->GetCurrentGroupType() != PermanentHotelBehavior::GroupType::A_default);
}

// The permanent hotel

namespace {

// Finds what the table names; a profile without it stays as it is.
template <class Record, class Change>
void ChangeAndSave(Record* record, Change change) {
    // The record lies inside the profile's data, so the change is already there when Save is
    // called. Without a record there is neither a change nor a save.
    if (!record) return;
    change(*record);
    DecorationsNode::Save();
}

DecorationsSkinData* FindSkin(const DecorationsNode::ZoneConfig& zone, const DecorationsNode::DecorConfig& decor, int number) {
    DecorationsTypeData* record = DecorationsNode::GetPermanentHotelDecorationByConfig(zone, decor);
    return record ? At(record->SkinsData, number) : nullptr;
}

// Both lists are read by the same positions without a range check, so the records must already
// have as many decorations and looks as the table; the caller fills them up first. Look 0 is left
// out because it comes free with the record.
int CrownsOf(const DecorationsNode::ZoneConfig& zone, const std::vector<DecorationsTypeData>& decorations) {
    int crowns = 0;
    for (std::size_t i = 0; i < zone.DecorationData.size(); i++)
        for (std::size_t look = 1; look < zone.DecorationData[i].DecorationSets.size(); look++)
            if (decorations[i].SkinsData[look].isOwned) crowns += zone.DecorationData[i].DecorationSets[look].Crowns;
    return crowns;
}

}  // namespace

// Records are matched to the table by position and then take its ids. A row inserted in the middle
// of the table would therefore pass what the player owns on to a different zone or decoration; new
// rows belong at the end. Records beyond the table's end are kept.
void DecorationsNode::UpdatePermanentHotelDataSet(const PermanentHotelConfig& config) {
    std::vector<PermanentHotelZoneSaveToken>& zones = Data().PermanentHotelDecorationsData;
    for (std::size_t i = 0; i < config.AllZones().size(); i++) {
        const ZoneConfig& zone = config.AllZones()[i]->Zone;
        // Only a new record gets this start value: a zone that costs no keys is open at once. One
        // that is already saved keeps its own mark.
        if (zones.size() <= i) zones.emplace_back().isOwned = zone.KeyCount == 0;
        zones[i].id = zone.Id;
        std::vector<DecorationsTypeData>& decorations = zones[i].DecorationsData;
        for (std::size_t j = 0; j < zone.DecorationData.size(); j++) {
            if (decorations.size() <= j) decorations.emplace_back();
            decorations[j].id = zone.DecorationData[j].Id;
            // The list is empty only for the first look, so three sets give owned, not owned, not
            // owned. Looks added to a saved list later start as not owned.
            std::vector<DecorationsSkinData>& skins = decorations[j].SkinsData;
            while (skins.size() < zone.DecorationData[j].DecorationSets.size()) skins.push_back({.isOwned = skins.empty()});
        }
        // If one device brought a look for 10 crowns and the other a look for 20, the joined
        // record may say 20 while the looks are worth 30; it is raised to 30. A higher saved
        // amount stays.
        join::Greater(zones[i].crownsAmount, CrownsOf(zone, decorations));  // two devices may each have brought some
    }
}

PermanentHotelZoneSaveToken* DecorationsNode::GetPermanentHotelZoneById(int zoneId) {
    return FindRow(Data().PermanentHotelDecorationsData, &PermanentHotelZoneSaveToken::id, zoneId);
}

DecorationsTypeData* DecorationsNode::GetPermanentHotelDecorationByConfig(const ZoneConfig& zone, const DecorConfig& decor) {
    return GetPermanentHotelDecorationById(zone.Id, decor.Id);
}

// The decoration is searched for only within its zone, so two zones may use the same decoration
// id.
DecorationsTypeData* DecorationsNode::GetPermanentHotelDecorationById(int zoneId, int decorId) {
    PermanentHotelZoneSaveToken* zone = GetPermanentHotelZoneById(zoneId);
    return zone ? FindRow(zone->DecorationsData, &DecorationsTypeData::id, decorId) : nullptr;
}

void DecorationsNode::BuyPermanentHotelZone(const ZoneConfig& zone) {
    ChangeAndSave(GetPermanentHotelZoneByConfig(zone), [](auto& record) { record.isOwned = true; });
}

void DecorationsNode::BuyPermanentHotelDecoration(const ZoneConfig& zone, const DecorConfig& decor) {
    ChangeAndSave(GetPermanentHotelDecorationByConfig(zone, decor), [](auto& record) { record.isPurchased = true; });
}

bool DecorationsNode::IsDecorationPurchased(const ZoneConfig& zone, const DecorConfig& decor) {
    const DecorationsTypeData* record = GetPermanentHotelDecorationByConfig(zone, decor);
    return record && record->isPurchased;
}

// Marks the look and no more; ObtainPermanentHotelSkin adds the crowns and the choice.
void DecorationsNode::BuyPermanentHotelSkin(const ZoneConfig& zone, const DecorConfig& decor, int skinNumber) {
    ChangeAndSave(FindSkin(zone, decor, skinNumber), [](auto& skin) { skin.isOwned = true; });
}

// The number is stored as given, without asking whether the look exists or is owned, so the caller
// has to know that.
void DecorationsNode::ChoosePermanentHotelSkin(const ZoneConfig& zone, const DecorConfig& decor, int skinNumber) {
    ChangeAndSave(GetPermanentHotelDecorationByConfig(zone, decor), [&](auto& record) { record.choosedSkin = skinNumber; });
}

bool DecorationsNode::ObtainPermanentHotelSkin(const ZoneConfig& zone, const DecorConfig& decor, int skinNumber) {
    const DecorationsSkinData* skin = FindSkin(zone, decor, skinNumber);
    const PermanentZoneConfig::DecorationSet* look = At(decor.DecorationSets, skinNumber);
    // All checks come before the first change. A look that is already owned is refused, so its
    // crowns aren't added twice; one that the record or the table lacks is refused as well.
    if (!skin || !look || skin->isOwned) return false;
    AddCrowns(zone, look->Crowns);
    BuyPermanentHotelSkin(zone, decor, skinNumber);
    ChoosePermanentHotelSkin(zone, decor, skinNumber);
    return true;
}

int DecorationsNode::GetPurchasedSkinsAmountInZone(const ZoneConfig& zone) {
    const PermanentHotelZoneSaveToken* record = GetPermanentHotelZoneByConfig(zone);
    if (!record) return 0;
    int count = 0;
    for (const DecorationsTypeData& decoration : record->DecorationsData)
        for (std::size_t i = 1; i < decoration.SkinsData.size(); i++) count += decoration.SkinsData[i].isOwned;
    return count;
}

void DecorationsNode::AddCrowns(const ZoneConfig& zone, int amount) {
    PermanentHotelZoneSaveToken* record = GetPermanentHotelZoneByConfig(zone);
    if (!record) return;
    record->crownsAmount += amount;
    // The event carries the new total, not what was added: 20 crowns and 15 more give 35. It is
    // fired before the save.
    EventsController::Fire(CrownAmountChangedEvent{record->crownsAmount});
    Save();
}

int DecorationsNode::GetCrownsAmount(const ZoneConfig& zone) {
    const PermanentHotelZoneSaveToken* record = GetPermanentHotelZoneByConfig(zone);
    return record ? record->crownsAmount : 0;
}

void DecorationsNode::UpdatePermanentHotelLastRewardCrownValue(const ZoneConfig& zone, int newValue) {
    ChangeAndSave(GetPermanentHotelZoneByConfig(zone), [&](auto& record) { record.lastCrownAmountReward = newValue; });
}

void DecorationsNode::UnlockPermanentHotel() { ChangeAndSave(&Data(), [](auto& data) { data.PermanentHotelUnlocked = true; }); }
void DecorationsNode::PermanentHotelVisited() { ChangeAndSave(&Data(), [](auto& data) { data.PermanentHotelVisited = true; }); }
void DecorationsNode::UnlockDynamicTutor() { ChangeAndSave(&Data(), [](auto& data) { data.PermanentHotelDynamicTutorUnlocked = true; }); }
void DecorationsNode::SetPermanentHotelMainTutorPassed() { ChangeAndSave(&Data(), [](auto& data) { data.PermanentHotelMainTutorCompleted = true; }); }

void DecorationsNode::CheckVisited() {
    if (Data().PermanentHotelUnlocked && !Data().PermanentHotelVisited) PermanentHotelVisited();
}

void DecorationsNode::CheckForOldUser() {
    // The answer is fixed by the first call: who visits the hotel later doesn't become an old
    // user. CheckVisited can set the flag that is read here, so the order of the two calls
    // matters.
    if (Data().IsCheckedForOldUser) return;
    Data().IsOldUser = Data().PermanentHotelVisited;
    Data().IsCheckedForOldUser = true;
    Save();
}
