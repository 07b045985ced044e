/*
 * Opens character skins when something happens in the game that their config names as the way to
 * get them. Each trigger passes a way and a condition to CheckSkin, which goes through the config
 * and calls back for matching skins that aren't unlocked yet. The usual callback is OpenSkin,
 * which unlocks and puts on; the first activation of an offer merely puts the skin on sale. The
 * state itself lives in SkinsNode.
 */
#include "profile/skins_manager.h"

#include <algorithm>
#include <functional>

#include "framework/config/skins_config.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_node.h"

namespace {

using CanOpenSkin = std::function<bool(const SkinObtainWayData&)>;
using SkinCallback = void (*)(const std::string& characterName, const std::string& skinName);

// What the player has already, he put on or off as he liked.
void CheckSkin(SkinObtainWayType way, const CanOpenSkin& canOpen, SkinCallback callback = &SkinsManager::OpenSkin) {
    // If two skins of one character match in one pass, OpenSkin unlocks both and the later one in
    // the config is worn.
    for (const CharacterSkinConfig& character : SkinsConfig::Instance().characterSkinConfigs)
        for (const SkinData& skin : character.skins)
            if (skin.skinObtainWay.skinObtainWayType == way && canOpen(skin.skinObtainWay) &&
                SkinsNode::GetSkinCondition(character.characterName, skin.skinName) != SkinConditionType::Unlocked)
                callback(character.characterName, skin.skinName);
}

CanOpenSkin ComesWith(const std::string& offer) {
    // The offer is captured by value, so the condition doesn't depend on the caller's string.
    return [offer](const SkinObtainWayData& way) { return std::ranges::find(way.offerNames, offer) != way.offerNames.end(); };
}

}  // namespace

const SkinData* SkinsManager::GetCurrentSkinData(const std::string& characterName) {
    return SkinsConfig::Instance().GetSkinData(characterName, SkinsNode::GetCurrentSkin(characterName));
}

void SkinsManager::OpenSkin(const std::string& characterName, const std::string& skinName) {
    // SetCharacterSkin accepts only an unlocked skin, so the order matters.
    SkinsNode::UnlockSkin(characterName, skinName);
    SkinsNode::SetCharacterSkin(characterName, skinName);
}

void SkinsManager::MigrateSkins() {
    const auto bring = [](bool wasBought, const char* skin) {
        // The purchase flags stay set, so without this check another run would put the skin back
        // on a player who has changed it.
        if (wasBought && SkinsNode::GetSkinCondition("Veruvo", skin) != SkinConditionType::Unlocked) OpenSkin("Veruvo", skin);
    };
    bring(PurchasesNode::Data().WasPellarinSkinPurchased, "Black");
    bring(PurchasesNode::Data().WasPellarinSkinGodPurchased, "Hermes");
}

void SkinsManager::CheckSkinUnlock() {
    CheckSkin(SkinObtainWayType::WinLevel, [](const SkinObtainWayData& way) { return way.OpenAtLevel.IsCurrentLevel(); });
    CheckCompletedLevels();
}

void SkinsManager::CheckCompletedLevels() {
    // At or above the count, so a missed moment is caught up: a skin for 20 levels still opens at
    // 25.
    CheckSkin(SkinObtainWayType::LevelsCompleted, [](const SkinObtainWayData& way) { return way.levelsCompletedCount <= ProgressNode::TotalLevelsPassed(); });
}

void SkinsManager::OnLocationUnlocked(HotelName location) {
    CheckSkin(SkinObtainWayType::UnlockLocation, [=](const SkinObtainWayData& way) { return way.hotelName == location; });
}

void SkinsManager::OnOfferBought(const std::string& offer) { CheckSkin(SkinObtainWayType::BuyOffer, ComesWith(offer)); }

void SkinsManager::OnOfferActivatedFirstTime(const std::string& offer) {
    CheckSkin(SkinObtainWayType::BuyOffer, ComesWith(offer), &SkinsNode::SetSkinEnabledForBuy);
}

void SkinsManager::OnDailyLogin(int days) {
    // Only the exact day matches: a skin for day 7 opens on a call with 7, not with 8.
    CheckSkin(SkinObtainWayType::DailyLogin, [=](const SkinObtainWayData& way) { return way.dailyLoginAmount == days; });
}
