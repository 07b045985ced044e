// What a script gives the player: give WHAT [N].

#include "app/script_player.h"
#include "engine/core/enums.h"
#include "framework/config/skins_config.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/skins_manager.h"

namespace {

bool GiveResource(const std::string& what, int count) {
    const std::optional<ResourceType> resource = ParseEnum<ResourceType>(what, true);
    // Unknown parses like any other name, but it must count as not found, so that Give goes on to
    // the next kind.
    if (!resource || *resource == ResourceType::Unknown) return false;
    BalanceNode::AddResource(count, *resource);
    return true;
}

bool GiveBooster(const std::string& what, int count) {
    const std::optional<BoosterType> booster = ParseEnum<BoosterType>(what, true);
    if (!booster || *booster == BoosterType::None) return false;
    BoostersNode::AddBooster(*booster, count, 0);
    return true;
}

// A pet is unlocked or not, so the count is ignored; the parameter is there to fit the list in
// Give.
bool GivePet(const std::string& what, int) {
    const std::optional<PetType> pet = ParseEnum<PetType>(what, true);
    if (!pet || *pet == PetType::None) return false;
    PetsNode::UnlockPet(*pet);
    return true;
}

bool GivePerk(const std::string& what, int) {
    const std::optional<PassivesType> perk = ParseEnum<PassivesType>(what, true);
    if (!perk || *perk == PassivesType::None) return false;
    PassivesNode::UnlockPassive(*perk);
    return true;
}

// "VeruvoHermes"
bool GiveOutfit(const std::string& what, int) {
    for (const CharacterSkinConfig& character : SkinsConfig::Instance().characterSkinConfigs)
        for (const SkinData& skin : character.skins) {
            // Both names are joined without a space and have to match in full, including case.
            if (what != character.characterName + skin.skinName) continue;
            SkinsManager::OpenSkin(character.characterName, skin.skinName);
            return true;
        }
    return false;
}

void Give(ScriptPlayer&, const Arguments& arguments) {
    if (arguments.empty() || arguments.size() > 2) throw ScriptError("takes what to give, and if wanted how much of it");
    // The cast drops a fraction: 2.9 gives 2.
    const int count = arguments.size() == 2 ? static_cast<int>(ScriptPlayer::Number(arguments[1])) : 1;
    // The first giver that knows the name ends the search, so the order decides where two kinds
    // share one. A giver must change nothing when it returns false.
    for (const auto give : {GiveResource, GiveBooster, GivePet, GivePerk, GiveOutfit})
        if (give(arguments[0], count)) return;
    throw ScriptError("there is nothing of this name to give");
}

// Initialising this constant is what registers the command, so nothing has to call Give by name.
[[maybe_unused]] const bool registered = ScriptPlayer::AddCommand("give", Give);

}  // namespace
