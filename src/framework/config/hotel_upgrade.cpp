/*
 * Turns the upgrade tables into the numbers that count in play and in the upgrades window. Gold is
 * read from a level's row or from its entry for the current live event, and some of it then goes
 * through a buff and is rounded down; buffed times are rounded to hundredths. The
 * GetUpgradeParamsInfo methods pair the values of a level with those of the next and let Param add
 * the texts. HotelUpgradesAsset loads a hotel's table and finds upgrades in it by kind, or by type
 * and number.
 */
#include "framework/config/hotel_upgrade.h"

#include <algorithm>
#include <cmath>

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/ui/localization.h"
#include "framework/config/resource_config.h"
#include "framework/config/rows.h"
#include "profile/game_events_node.h"

REGISTER(HotelUpgradeLevel);
REGISTER(UniqParamsInfo);
REGISTER(HotelUpgradeBase);
REGISTER(HotelGeneratorUpgrade::EventGeneratorUpgradeInfo);
REGISTER(HotelGeneratorUpgrade::GeneratorUpgradeLevel);
REGISTER(HotelGeneratorUpgrade);
REGISTER(HotelItemUpgrade::EventItemUpgradeInfo);
REGISTER(HotelItemUpgrade::ItemUpgradeLevel);
REGISTER(HotelItemUpgrade);
REGISTER(HotelServiceUpgrade::EventServiceUpgradeInfo);
REGISTER(HotelServiceUpgrade::ServiceUpgradeLevel);
REGISTER(HotelServiceUpgrade);
REGISTER(Recommendation);
REGISTER(HotelUpgradesAsset);

namespace {

// Inside a live event its own gold counts, where the level has any.
template <class Level, class Info>
int EventGold(const Level& level, int Level::*own, int Info::*ofEvent) {
    // The member pointers choose the field, so one lookup serves several kinds of level. The
    // event's data is read only once the player is known to be inside. With 5 of its own and 8 for
    // the event, a level gives 8 inside and 5 outside; an entry of 0 counts as well and doesn't
    // fall back on the 5.
    if (!GameEventsNode::IsInsideEvent()) return level.*own;
    const auto info = level.infoForEvents.find(GameEventsNode::LastGameEventData()->eventName);
    return info == level.infoForEvents.end() ? level.*own : info->second.*ofEvent;
}

// Rounded down only after the buff: 16.5 becomes 16. A bare cast would round a negative amount
// towards zero instead.
int Gold(const BuffStat& buff, int gold) { return static_cast<int>(std::floor(buff.ApplyBuffTo(static_cast<float>(gold)))); }

// To hundredths of a second, halves to the even one.
float Seconds(const BuffStat& buff, float seconds) {
    // A buffed 1.237 becomes 123.7 hundredths, then 124, then 1.24; 0.125 is exactly 12.5
    // hundredths and becomes 0.12. Halves go to the even side because nearbyint follows the
    // rounding mode, which is that one by default.
    return static_cast<float>(std::nearbyint(static_cast<double>(buff.ApplyBuffTo(seconds)) * 100) / 100);
}

template <class Upgrade>
std::vector<Upgrade*> OfKind(const std::vector<Ref<HotelUpgradeBase>>& upgrades) {
    std::vector<Upgrade*> found;
    // Keeps the order of the table. An empty entry is dropped too, since dynamic_cast of null
    // gives null.
    for (HotelUpgradeBase* upgrade : upgrades)
        if (auto* fitting = dynamic_cast<Upgrade*>(upgrade)) found.push_back(fitting);
    return found;
}

// GetMaxLevel is a count, so the last index is one less. With 4 levels, 2 leads to 3, and 3 stays
// 3.
int NextLevel(const HotelUpgradeBase& upgrade, int level) { return std::min(level + 1, upgrade.GetMaxLevel() - 1); }

}  // namespace

int HotelUpgradeBase::GetMaxLevelInDifficulty(LevelDifficulty difficulty) const {
    int count = 0;
    // The comparison adds 1 or 0. Levels shown from difficulties 0, 0, 1 and 2 give 3 when asked
    // for 1. The loop doesn't stop at the first closed level, so the result is a number of levels
    // and is the index of the first closed one only if the difficulties never fall along the list.
    for (int level = 0; level < GetMaxLevel(); level++) count += GetLevel(level).showUpgradeAtDifficulty <= difficulty;
    return count;
}

const std::vector<ResourceRewardInfo>& HotelUpgradeBase::GetPrice(int level, bool isEventPrice) const {
    // A reference into the level's row, not a copy: it holds only as long as the row does.
    return isEventPrice ? GetLevel(level).eventPrice : GetLevel(level).defaultPrice;
}

std::string HotelUpgradeBase::GetDescription(int level) const {
    // A level without a text of its own uses the one common to the whole upgrade.
    const std::string& own = GetLevel(level).upgradeOverrideDescription;
    return Localization::Get("UpgradesWindowTab/" + (own.empty() ? upgradeDescription : own));
}

int HotelUpgradeBase::GetParamUniqId(ParamImage image) const {
    const UniqParamsInfo* info = FindRow(paramsInfo, &UniqParamsInfo::image, image);
    // 0 also stands for an image without a row, so a row with id 0 can't be told from a lacking
    // one.
    return info ? info->id : 0;
}

UpgradeDiffParamsSetup HotelUpgradeBase::Param(ParamImage image, const std::string& key, float oldValue, float newValue) const {
    // Without a key the image's enum name forms the text's key, so renaming an enum value loses
    // its translation. Gold passes a key because its image changes with the coin. The unit is
    // optional and stays empty where no text exists.
    const std::string text = "UpgradesWindowTab/" + (key.empty() ? EnumName(image) : key), unit = text + "UpgradeParamMeasure";
    return {image,
            GetParamUniqId(image),
            Localization::Get(text + "UpgradeParamName"),
            oldValue,
            newValue,
            Localization::Has(unit) ? Localization::Get(unit) : ""};
}

int HotelGeneratorUpgrade::GeneratorUpgradeLevel::GetLinkedItemGold() const {
    // No buff applies to this amount, nor to the ingredient bonus below; only the live event can
    // change them.
    return EventGold(*this, &GeneratorUpgradeLevel::linkedItemGold, &EventGeneratorUpgradeInfo::linkedItemGold);
}
int HotelGeneratorUpgrade::GeneratorUpgradeLevel::GetItemAsIngredientBonus() const {
    return EventGold(*this, &GeneratorUpgradeLevel::itemAsIngredientBonus, &EventGeneratorUpgradeInfo::itemAsIngredientBonus);
}

float HotelGeneratorUpgrade::GetPatienceTime(int level) const {
    return Seconds(generatorBuffs.patienceBonusSeconds, GetLevel(level).patienceBonusSeconds);
}
float HotelGeneratorUpgrade::GetProductionTime(int level) const { return Seconds(generatorBuffs.productionTime, GetLevel(level).productionTime); }
float HotelGeneratorUpgrade::GetItemConsumingTimeTime(int level) const {
    return Seconds(generatorBuffs.itemConsumingTime, GetLevel(level).itemConsumingTime);
}

std::vector<UpgradeDiffParamsSetup> HotelGeneratorUpgrade::GetUpgradeParamsInfo(int currentLevel) const {
    // On the last level both indexes are the same, so each pair shows equal values.
    const int nextLevel = NextLevel(*this, currentLevel);
    const GeneratorUpgradeLevel &now = GetLevel(currentLevel), &next = GetLevel(nextLevel);
    const ResourceConfig::Resource& coin = *ResourceConfigManager::CurrentMainCoin();
    // The second production time, storage, reload time and capacity come straight from the rows,
    // without buff or rounding. Pairs that don't change are listed as well.
    return {
        Param(ParamImage::Production, "", GetProductionTime(currentLevel), GetProductionTime(nextLevel)),
        Param(ParamImage::Production_2, "", now.productionTime_2, next.productionTime_2),
        Param(ParamImage::Storage, "", now.storageTime, next.storageTime),
        Param(coin.CoinMainParamType, "Gold", now.GetLinkedItemGold(), next.GetLinkedItemGold()),
        Param(coin.CoinBonusParamType, "GoldBonus", now.GetItemAsIngredientBonus(), next.GetItemAsIngredientBonus()),
        Param(ParamImage::Patience, "", GetPatienceTime(currentLevel), GetPatienceTime(nextLevel)),
        Param(ParamImage::Consuming, "", GetItemConsumingTimeTime(currentLevel), GetItemConsumingTimeTime(nextLevel)),
        Param(ParamImage::ReloadTime, "", now.itemReloadTime, next.itemReloadTime),
        Param(ParamImage::Capacity, "", now.itemsCapacity, next.itemsCapacity),
    };
}

int HotelItemUpgrade::ItemUpgradeLevel::GetItemAsIngredientBonus() const {
    return EventGold(*this, &ItemUpgradeLevel::itemAsIngredientBonus, &EventItemUpgradeInfo::itemAsIngredientBonus);
}

int HotelItemUpgrade::GetGoldValue(int level) const {
    // The event's amount is chosen first and the buff applied to it: with 10 of its own, 20 for
    // the event and a buff that doubles, the result is 40 inside the event and 20 outside.
    return Gold(itemBuffs.goldValue, EventGold(GetLevel(level), &ItemUpgradeLevel::goldValue, &EventItemUpgradeInfo::goldValue));
}
float HotelItemUpgrade::GetPatienceTime(int level) const { return Seconds(itemBuffs.patienceBonusSeconds, GetLevel(level).patienceBonusSeconds); }

std::vector<UpgradeDiffParamsSetup> HotelItemUpgrade::GetUpgradeParamsInfo(int currentLevel) const {
    const int nextLevel = NextLevel(*this, currentLevel);
    const ResourceConfig::Resource& coin = *ResourceConfigManager::CurrentMainCoin();
    // The gold value and the patience are buffed here, the ingredient bonus is not.
    return {
        Param(coin.CoinMainParamType, "Gold", GetGoldValue(currentLevel), GetGoldValue(nextLevel)),
        Param(coin.CoinMainParamType, "Gold", GetLevel(currentLevel).GetItemAsIngredientBonus(), GetLevel(nextLevel).GetItemAsIngredientBonus()),
        Param(ParamImage::Patience, "", GetPatienceTime(currentLevel), GetPatienceTime(nextLevel)),
    };
}

// This and the three check-in and check-out amounts work alike, but each has its own buff, so
// raising one leaves the others as they are.
int HotelServiceUpgrade::GetServiceGold(int level) const {
    return Gold(serviceBuffs.serviceGoldValue,
                EventGold(GetLevel(level), &ServiceUpgradeLevel::serviceGoldValue, &EventServiceUpgradeInfo::serviceGoldValue));
}
int HotelServiceUpgrade::GetGoldCheckIn(int level) const {
    return Gold(serviceBuffs.goldCheckInPrice,
                EventGold(GetLevel(level), &ServiceUpgradeLevel::goldCheckInPrice, &EventServiceUpgradeInfo::goldCheckInPrice));
}
int HotelServiceUpgrade::GetGoldCheckInNeededColor(int level) const {
    return Gold(serviceBuffs.goldCheckInNeededColorPrice,
                EventGold(GetLevel(level), &ServiceUpgradeLevel::goldCheckInNeededColorPrice, &EventServiceUpgradeInfo::goldCheckInNeededColorPrice));
}
int HotelServiceUpgrade::GetGoldCheckOut(int level) const {
    return Gold(serviceBuffs.goldCheckOutPrice,
                EventGold(GetLevel(level), &ServiceUpgradeLevel::goldCheckOutPrice, &EventServiceUpgradeInfo::goldCheckOutPrice));
}
float HotelServiceUpgrade::GetPatienceTime(int level) const {
    return Seconds(serviceBuffs.patienceBonusSeconds, GetLevel(level).patienceBonusSeconds);
}
float HotelServiceUpgrade::GetOperationTime(int level) const {
    // Turned into a float before the buff, so the buffed time can have a fraction.
    return Seconds(serviceBuffs.serviceOperationTime, static_cast<float>(GetLevel(level).serviceOperationTime));
}

std::vector<UpgradeDiffParamsSetup> HotelServiceUpgrade::GetUpgradeParamsInfo(int currentLevel) const {
    const int nextLevel = NextLevel(*this, currentLevel);
    const ResourceConfig::Resource& coin = *ResourceConfigManager::CurrentMainCoin();
    // The operation time goes under the Consuming image, as services have no production of their
    // own in this list. Capacity is shown unbuffed.
    return {
        Param(ParamImage::Patience, "", GetPatienceTime(currentLevel), GetPatienceTime(nextLevel)),
        Param(ParamImage::Consuming, "", GetOperationTime(currentLevel), GetOperationTime(nextLevel)),
        Param(coin.CoinCheckOutParamType, "GoldCheckOut", GetGoldCheckOut(currentLevel), GetGoldCheckOut(nextLevel)),
        Param(coin.CoinCheckInParamType, "GoldCheckIn", GetGoldCheckIn(currentLevel), GetGoldCheckIn(nextLevel)),
        Param(coin.CoinMainParamType, "Gold", GetServiceGold(currentLevel), GetServiceGold(nextLevel)),
        Param(ParamImage::Capacity, "", GetLevel(currentLevel).serviceCapacity, GetLevel(nextLevel).serviceCapacity),
    };
}

// Starts empty and has to be set before use; Of loads a table without setting it.
Ref<HotelUpgradesAsset> HotelUpgradesAsset::Current;

// The enum's name is part of the path, so a renamed hotel needs its table renamed too.
HotelUpgradesAsset* HotelUpgradesAsset::Of(HotelName hotel) { return Assets::Load<HotelUpgradesAsset>("upgrades/" + EnumName(hotel)); }

// Each of these three calls builds a new list, but the pointers lead to the table's own upgrades,
// so a change through them changes the table.
std::vector<HotelItemUpgrade*> HotelUpgradesAsset::GetItemUpgrades() const { return OfKind<HotelItemUpgrade>(setOfUpgradesForHotel); }
std::vector<HotelGeneratorUpgrade*> HotelUpgradesAsset::GetGeneratorUpgrades() const { return OfKind<HotelGeneratorUpgrade>(setOfUpgradesForHotel); }
std::vector<HotelServiceUpgrade*> HotelUpgradesAsset::GetServiceUpgrade() const { return OfKind<HotelServiceUpgrade>(setOfUpgradesForHotel); }

// Type and number together identify an upgrade, so both must match. Empty entries are skipped, the
// first match wins, and null means that the hotel has no such upgrade.
HotelUpgradeBase* HotelUpgradesAsset::GetUpgradeConfigByType(HotelUpgradeType type, int number) const {
    for (HotelUpgradeBase* upgrade : setOfUpgradesForHotel)
        if (upgrade && upgrade->upgradeType == type && upgrade->upgradeNumberId == number) return upgrade;
    return nullptr;
}
