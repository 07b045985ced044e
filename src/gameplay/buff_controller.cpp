/*
 * Turns the buff data of worn skins into changes of shared BuffStat numbers, and takes those
 * changes back later. BuffController keeps one BuffAbility for each UniqueId; the BuffAbility
 * looks up its stats once, when it is built, and applies and undoes the same amounts on them.
 * After Subscribe, a change of skin swaps the buffs of the old skin for those of the new one.
 */
#include "gameplay/buff_controller.h"

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/core/enums.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "framework/config/skins_config.h"
#include "gameplay/requests/request.h"
#include "gameplay/staff/employee.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "profile/progress_node.h"
#include "profile/skins_node.h"

namespace {

// Params of a buff: what is added, by how much it is multiplied, and of what.
float NumberParam(const BuffData& data, std::size_t index, float ifEmpty) {
    const std::string text = index < data.Params.size() ? data.Params[index] : "";
    return text.empty() ? ifEmpty : NumberFrom<float>(text).value();
}

template <class Enum>
Enum NameParam(const BuffData& data, std::size_t index) {
    return ParseEnum<Enum>(data.Params.at(index)).value();
}

// The numbers of an upgrade that a buff of this type changes; none where the upgrade has no such numbers.
std::vector<BuffStat*> StatsOf(BuffType type, HotelUpgradeBase* upgrade) {
    if (auto* service = dynamic_cast<HotelServiceUpgrade*>(upgrade)) {
        auto& buffs = service->serviceBuffs;
        switch (type) {
            case BuffType::ServiceGold:          return {&buffs.serviceGoldValue};
            // Check-in gold has two prices, and the buff changes them together.
            case BuffType::ServiceGoldCheckIn:   return {&buffs.goldCheckInPrice, &buffs.goldCheckInNeededColorPrice};
            case BuffType::ServiceGoldCheckOut:  return {&buffs.goldCheckOutPrice};
            case BuffType::ServicePatienceTime:  return {&buffs.patienceBonusSeconds};
            case BuffType::ServiceOperationTime: return {&buffs.serviceOperationTime};
            default:                             return {};
        }
    }
    if (auto* generator = dynamic_cast<HotelGeneratorUpgrade*>(upgrade)) {
        if (type == BuffType::GeneratorProductionTime) return {&generator->generatorBuffs.productionTime};
        if (type == BuffType::GeneratorItemConsumingTime) return {&generator->generatorBuffs.itemConsumingTime};
    }
    if (auto* item = dynamic_cast<HotelItemUpgrade*>(upgrade); item && type == BuffType::ItemGold) return {&item->itemBuffs.goldValue};
    return {};
}

const std::vector<BuffData>& BuffsOf(const std::string& character, const std::string& skin) {
    // Static, because the function returns a reference that must outlive the call.
    static const std::vector<BuffData> none;
    const SkinData* data = SkinsConfig::Instance().GetSkinData(character, skin);
    return data ? data->SkinBuffs : none;
}

}  // namespace

// A missing or empty amount is neutral: 0 is added, or the multiplier is 1.
BuffAbility::BuffAbility(const BuffData& data)
    : isOfUpgrade(data.Type != BuffType::WaitTime && data.Type != BuffType::WalkSpeed), added(NumberParam(data, 0, 0)), multiplier(NumberParam(data, 1, 1)) {
    if (isOfUpgrade) {
        upgrade = FindUpgrade(NameParam<HotelUpgradeType>(data, 2), static_cast<int>(NumberParam(data, 3, 0)));
        // If no upgrade is found, the casts in StatsOf yield null and the list stays empty; the
        // buff then counts as active but changes nothing.
        stats = StatsOf(data.Type, upgrade);
    } else {
        CharactersBuffs& roles = data.Type == BuffType::WaitTime ? Request::WaitingRequestBuffs : Employee::SpeedBuffs;
        stats = {&roles.Stat(NameParam<HotelPosition>(data, 2))};
    }
}

// Buffs on one stat pool their sums and their products. With +2 and x1.5 a value of 10 reads as
// (10 + 2) * 1.5 = 18; a second buff of +3 and x2 makes it (10 + 5) * 3 = 45.
void BuffAbility::BuffActivated() {
    for (BuffStat* stat : stats) {
        stat->ChangeAddedValue(added);
        stat->AddMultiplier(multiplier);
    }
}

void BuffAbility::BuffDeactivated() {
    // The stats of an upgrade lie inside it, so the pointers mustn't be followed once it is gone.
    // Those of a role are static and need no such check.
    if (isOfUpgrade && !upgrade) return;  // its hotel is no longer loaded
    for (BuffStat* stat : stats) {
        stat->ChangeAddedValue(-added);
        stat->RemoveMultiplier(multiplier);
    }
}

void BuffController::AddActiveBuff(const BuffData& data) {
    if (data.UniqueId.empty()) LogError("Fill id of buff type: " + EnumName(data.Type));
    // The buff already in force stays, and its amounts aren't applied a second time.
    if (_activeBuffs.contains(data.UniqueId)) return LogError("This type of buff already active: " + data.UniqueId);
    // A buff meant for another hotel isn't stored either, so there is nothing to undo for it
    // later.
    if (!data.WorksInAllHoteles && data.WorksInSelectedHotel != ProgressNode::CurrentSelectedLocation()) return;
    _activeBuffs.emplace(data.UniqueId, data).first->second.BuffActivated();
}

void BuffController::RemoveActiveBuff(const std::string& id) {
    const auto active = _activeBuffs.find(id);
    // Normal for a buff that AddActiveBuff turned down.
    if (active == _activeBuffs.end()) return;
    active->second.BuffDeactivated();
    _activeBuffs.erase(active);
}

void BuffController::AddEquipedSkinsBuffs() {
    for (const CharacterSkinConfig& character : SkinsConfig::Instance().characterSkinConfigs)
        for (const BuffData& buff : BuffsOf(character.characterName, SkinsNode::GetCurrentSkin(character.characterName))) AddActiveBuff(buff);
}

// Whatever the staff wears by now, and whichever hotel comes next.
void BuffController::RemoveEquipedSkinsBuffs() {
    // Destroying a BuffAbility doesn't undo it, so each one is deactivated before the map is
    // cleared.
    for (auto& [id, buff] : _activeBuffs) buff.BuffDeactivated();
    _activeBuffs.clear();
}

void BuffController::Subscribe() { EventsController::Subscribe<&BuffController::OnActiveSkinChanged>(this); }
void BuffController::Unsubscribe() { EventsController::Unsubscribe<&BuffController::OnActiveSkinChanged>(this); }

void BuffController::OnActiveSkinChanged(const ActiveSkinChanged& event) {
    // The old buffs go first; otherwise a UniqueId that both skins share would be refused as
    // already active.
    for (const BuffData& buff : BuffsOf(event.CharacterName, event.PreviouslyActiveSkin)) RemoveActiveBuff(buff.UniqueId);
    for (const BuffData& buff : BuffsOf(event.CharacterName, event.CurrentActiveSkin)) AddActiveBuff(buff);
}
