// The decorations of the ordinary hotels.

#include "engine/base/application.h"
#include "engine/core/enums.h"
#include "framework/config/hotel_decorations.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "profile/decorations_node.h"

namespace {

// Only looks and adds nothing, so CheckForConfigUpdates can use it without being called again by
// its own search.
HotelDecorationsSaveToken* Find(HotelName hotel) {
    return FindRow(DecorationsNode::Data().DecorationsData, &HotelDecorationsSaveToken::HotelName, hotel);
}

// A new hotel may move the records of the others, so pointers to them must be fetched again.
// Saving is left to the caller.
HotelDecorationsSaveToken& AddNewHotelData(HotelName hotel) {
    Log::Info<DecorationsNode>("*** New hotel data for " + EnumName(hotel) + " was created! ***");
    return DecorationsNode::Data().DecorationsData.emplace_back(HotelDecorationsSaveToken{hotel, {}});
}

// The looks are left empty here; the caller's loop adds them right after.
void AddNewDecorationData(const DecorationType& decorationType, HotelDecorationsSaveToken& addTo) {
    addTo.DecorationsData.push_back({.id = decorationType.Id, .SkinsData = {}});
    Log::Info<DecorationsNode>("*** decorationType data: " + std::to_string(decorationType.Id) + " of " + EnumName(addTo.HotelName) + " was created! ***");
}

// What the save lacks may be new in the hotel's table.
template <class Find>
auto* FindOrAdd(HotelName hotel, Find find) {
    // The search runs again after the update, because the first result was none. If the save has 4
    // decorations and the table 5, index 4 is found the second time; index 5 is still none, as the
    // table lacks it too.
    if (auto* known = find()) return known;
    DecorationsNode::CheckForConfigUpdates(hotel);
    return find();
}

}  // namespace

// Each hotel has its own table, wherever the player is.
void DecorationsNode::CheckForConfigUpdates(HotelName hotel) {
    const std::vector<DecorationType>& table = HotelDecorations::DataOf(hotel);
    // A hotel without a table gets no record, which is how the getters come to return none.
    if (table.empty()) return;
    HotelDecorationsSaveToken* known = Find(hotel);
    HotelDecorationsSaveToken& record = known ? *known : AddNewHotelData(hotel);
    for (std::size_t i = 0; i < table.size(); i++) {
        // The list grows by one per step, so the index can't get past its end: with 3 saved and 5
        // in the table, steps 3 and 4 each add one. The looks are referred to only after that,
        // since adding may move them.
        if (i == record.DecorationsData.size()) AddNewDecorationData(table[i], record);
        std::vector<DecorationsSkinData>& skins = record.DecorationsData[i].SkinsData;
        while (skins.size() < table[i].DecorationSets.size()) skins.push_back({.isOwned = skins.empty()});
    }
    Save();
}

HotelDecorationsSaveToken* DecorationsNode::GetDecorationsDataForHotel(HotelName hotel) {
    if (!Find(hotel)) Log::Warning<DecorationsNode>("No data for such hotel: " + EnumName(hotel) + ", trying to add new");
    HotelDecorationsSaveToken* record = FindOrAdd(hotel, [&] { return Find(hotel); });
    if (!record) Log::Error<DecorationsNode>("No decoration data for hotel: " + EnumName(hotel));
    return record;
}

DecorationsTypeData* DecorationsNode::GetDataForDecoration(HotelName hotel, int decorationType) {
    HotelDecorationsSaveToken* record = GetDecorationsDataForHotel(hotel);
    if (!record) return nullptr;
    // The hotel's record stays where it is during the update: it is known by then, so only its own
    // list can grow. The decoration is asked for by its position, not by its id.
    DecorationsTypeData* decoration = FindOrAdd(hotel, [&] { return At(record->DecorationsData, decorationType); });
    if (!decoration) Log::Error<DecorationsNode>("No decoration for hotel: " + EnumName(hotel) + ", type: " + std::to_string(decorationType));
    return decoration;
}

DecorationsSkinData* DecorationsNode::GetDataForSkin(HotelName hotel, int decorationType, int skinNumber) {
    // Once this has succeeded, the search below can rely on the decoration being there, as the
    // update only adds.
    if (!GetDataForDecoration(hotel, decorationType)) return nullptr;
    // What is added may move the others.
    DecorationsSkinData* skin = FindOrAdd(hotel, [&] { return At(GetDataForDecoration(hotel, decorationType)->SkinsData, skinNumber); });
    if (!skin)
        Log::Error<DecorationsNode>("No skin for hotel: " + EnumName(hotel) + ", type: " + std::to_string(decorationType) +
                                    ", skin: " + std::to_string(skinNumber));
    return skin;
}

void DecorationsNode::BuySkin(HotelName hotel, int decorationType, int skinNumber) {
    DecorationsSkinData* skin = GetDataForSkin(hotel, decorationType, skinNumber);
    if (!skin) return;
    skin->isOwned = true;
    Save();
}

void DecorationsNode::ChooseSkin(HotelName hotel, int decorationType, int skinNumber) {
    DecorationsTypeData* decoration = GetDataForDecoration(hotel, decorationType);
    if (!decoration) return;
    // Only the decoration is checked; the number of the look is stored as it comes.
    decoration->choosedSkin = skinNumber;
    Save();
}

void DecorationsNode::CountWay(ResourceType way) {
    const char* counter = way == ResourceType::Gems            ? "BoughtGemDecor"
                          : way == ResourceType::Gold          ? "BoughtGoldDecor"
                          : way == ResourceType::DirectedInapp ? "BoughtInappDecor"
                          : way == ResourceType::Ads           ? "WatchRewardedDecor"
                                                               : nullptr;
    // The counters lie in the settings and not in the profile, so joining two profiles leaves them
    // alone. Any other way isn't counted.
    if (counter) StoredSettings::SetInt(counter, StoredSettings::GetInt(counter) + 1);
}
