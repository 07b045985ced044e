/*
 * Stores which skin a character wears and the condition of its skins, and works out a condition
 * where none is stored. GetSkinCondition asks the stored map first, then the config and, for
 * offers, PurchasesNode. UnlockSkin and SetSkinEnabledForBuy write through Store, which saves at
 * once. Wearing depends on the condition, so a skin has to be unlocked before SetCharacterSkin
 * takes it.
 */
#include "profile/skins_node.h"

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/profile_events.h"
#include "framework/config/skins_config.h"
#include "profile/join.h"
#include "profile/purchases_node.h"

REGISTER(SkinsNodeContainer);

namespace {

// None if nothing was ever stored for it.
const SkinConditionType* FindStored(const std::string& character, const std::string& skin) {
    // Searches with find, since indexing would leave empty entries in the saved maps after a mere
    // question.
    const auto& characters = SkinsNode::Data().CharactersSkinDataByName;
    const auto skins = characters.find(character);
    if (skins == characters.end()) return nullptr;
    const auto condition = skins->second.find(skin);
    return condition == skins->second.end() ? nullptr : &condition->second;
}

void Store(const std::string& character, const std::string& skin, SkinConditionType condition) {
    // Indexing is wanted here: it makes the entries for a character or skin that had none.
    SkinsNode::Data().CharactersSkinDataByName[character][skin] = condition;
    SkinsNode::Save();
}

}  // namespace

void SkinsNode::Join(SkinsNodeContainer& ours, const SkinsNodeContainer& theirs) {
    // A character that our save lacks gets an empty map first, for the marks to be joined into.
    for (const auto& [character, skins] : theirs.CharactersSkinDataByName) join::Marks(ours.CharactersSkinDataByName[character], skins);
    // Inserting into a map leaves known keys alone, so what a character wears on this device
    // stays, and theirs counts only for characters that we lack.
    ours.CurrentSkinsByCharacterName.insert(theirs.CurrentSkinsByCharacterName.begin(), theirs.CurrentSkinsByCharacterName.end());
}

SkinsNodeContainer SkinsNode::GetDefaultData() {
    SkinsNodeContainer data;
    for (const CharacterSkinConfig& character : SkinsConfig::Instance().characterSkinConfigs) {
        data.CurrentSkinsByCharacterName[character.characterName] = DefaultKey;
        data.CharactersSkinDataByName[character.characterName][DefaultKey] = SkinConditionType::Unlocked;
    }
    return data;
}

std::string SkinsNode::GetCharacterNameForSkinData(HotelPosition position) {
    if (position == HotelPosition::Pellarin) return "Veruvo";
    if (position == HotelPosition::Hostess) return "Hostess";
    return "";
}

std::string SkinsNode::GetCurrentSkin(const std::string& characterName) {
    const auto skin = Data().CurrentSkinsByCharacterName.find(characterName);
    // A character without an entry, such as one added to the config later, wears the default skin.
    return skin == Data().CurrentSkinsByCharacterName.end() ? DefaultKey : skin->second;
}

SkinConditionType SkinsNode::GetSkinCondition(const std::string& characterName, const std::string& skinName) {
    // What is stored outranks the config, so an unlocked skin stays unlocked even if its way of
    // being obtained changes.
    if (const SkinConditionType* stored = FindStored(characterName, skinName)) return *stored;
    if (skinName == DefaultKey) return SkinConditionType::Unlocked;  // a character that is newer than the save
    const SkinData* skin = SkinsConfig::Instance().GetSkinData(characterName, skinName);
    if (!skin) return SkinConditionType::Locked;
    switch (skin->skinObtainWay.skinObtainWayType) {
        case SkinObtainWayType::BuyForGold:
        case SkinObtainWayType::BuyForGems:
        case SkinObtainWayType::BuyForReal: return SkinConditionType::CanBuy;
        case SkinObtainWayType::BuyOffer:
            // Worked out on each call and not stored, so it follows the purchases node until a
            // condition is stored.
            return PurchasesNode::IsOneOfOffersOnceActivated(skin->skinObtainWay.offerNames) ? SkinConditionType::CanBuy : SkinConditionType::Locked;
        default: return SkinConditionType::Locked;
    }
}

void SkinsNode::SetCharacterSkin(const std::string& characterName, const std::string& skinName) {
    if (GetSkinCondition(characterName, skinName) == SkinConditionType::Unlocked) {
        // Taken before the next line overwrites it, as the event carries both the old skin and the
        // new one.
        const std::string previous = GetCurrentSkin(characterName);
        Data().CurrentSkinsByCharacterName[characterName] = skinName;
        EventsController::Fire(ActiveSkinChanged{characterName, previous, skinName});
        EventsController::Fire(SkinsWindowSkinSelectedEvent{SkinsConfig::Instance().GetSkinData(characterName, skinName), true});
    }
    // Also reached if the skin was refused; then the worn skin is unchanged and no event was
    // fired.
    Save();
}

void SkinsNode::UnlockSkin(const std::string& characterName, const std::string& skinName) {
    Store(characterName, skinName, SkinConditionType::Unlocked);
}

void SkinsNode::SetSkinEnabledForBuy(const std::string& characterName, const std::string& skinName) {
    const SkinConditionType* stored = FindStored(characterName, skinName);
    // An unlocked skin must not fall back to being for sale when its offer turns up.
    if (!stored || *stored != SkinConditionType::Unlocked) Store(characterName, skinName, SkinConditionType::CanBuy);
}

void SkinsNode::SetSkinsCondition(SkinConditionType condition) {
    for (const CharacterSkinConfig& character : SkinsConfig::Instance().characterSkinConfigs) {
        // Everybody goes back to the default skin first, because the new condition may lock what
        // is being worn. The default skin itself keeps its condition.
        Data().CurrentSkinsByCharacterName[character.characterName] = DefaultKey;
        for (const SkinData& skin : character.skins)
            if (skin.skinName != DefaultKey) Data().CharactersSkinDataByName[character.characterName][skin.skinName] = condition;
    }
    Save();
}
