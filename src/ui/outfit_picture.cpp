/*
 * Dresses a puppet for a character found by name in the skins config, and only then makes the
 * picture visible.
 */
#include "ui/outfit_picture.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/puppets/puppet.h"
#include "framework/config/skins_config.h"
#include "framework/core/log.h"

REGISTER(OutfitPicture);

void OutfitPicture::Show(const std::string& characterName, const std::string& outfit) {
    const CharacterSkinConfig* character = SkinsConfig::Instance().Find(characterName);
    // An unknown name leaves the figure and its visibility as they were.
    if (!character) return Log::Error(this, "data/configs/SkinsConfig.json has no " + characterName);
    figure->SetCharacter(character->PuppetName());
    figure->SetSkin(outfit);
    Object().SetActive(true);
}
