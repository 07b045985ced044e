/*
 * Declares the parts of a skin list: the item for a skin, the table that gives it a background by
 * condition, and the tab for a character. Neither component decides what is selected; the window
 * tells them. An item doesn't store its condition but looks it up on each update.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "shared/hotel_position.h"
#include "shared/skin_types.h"

class Image;
class Picture;
class Puppet;
class UITooltipClicker;
struct CharacterSkinConfig;
struct SkinData;

// The card behind an outfit of that condition.
struct SkinItemAvailabilitySettings {
    SkinConditionType skinCondition = SkinConditionType::Locked;
    Ref<Picture> backgroundImage;

    DESCRIBE(SkinItemAvailabilitySettings, (), (skinCondition, backgroundImage))
};

// One outfit in the wardrobe.
class SkinItem : public Component {
public:
    // Has to come first: Skin and UpdateSkinItemCondition dereference _skinData, which is null
    // until then.
    void Setup(const CharacterSkinConfig& character, const SkinData& skin);
    void UpdateSkinItemCondition();
    // Lasts until an UpdateSkinItemCondition that finds a background for the condition.
    void SetItemSelected();
    const SkinData& Skin() const { return *_skinData; }

private:
    void Choose();

    Ref<Image> backgroundImage, lockedImage;  // the second instead of the figure
    Ref<Puppet> skinImage;
    Ref<SceneObject> checkMarkObject, infoButtonObject;
    // Searched from the front, so the first entry for a condition wins.
    std::vector<SkinItemAvailabilitySettings> availabilitySettings;
    Ref<Picture> puttedOnBackground, lockedMaleIcon, lockedFemaleIcon;

    std::string _characterName;
    // Not owned by the item.
    const SkinData* _skinData = nullptr;

    DESCRIBE(SkinItem, (Component), (backgroundImage, lockedImage, skinImage, checkMarkObject, infoButtonObject, availabilitySettings, puttedOnBackground,
                                     lockedMaleIcon, lockedFemaleIcon, Choose))
};

// Leads to the outfits of one of the staff.
class ChangeCharacterForSkinsButton : public Component {
public:
    // Has to name a character in SkinsConfig, as the window dereferences what it finds by this
    // name.
    std::string characterName;

    // SkinsWindow calls this for each of its tabs on a change, which is what turns the previous
    // one off.
    void SetActive(bool isOn);

private:
    Ref<Image> backgroundImage;
    Ref<Picture> activeSprite, inactiveSprite;
    Ref<SceneObject> checkMarkObject;

    DESCRIBE(ChangeCharacterForSkinsButton, (Component), (characterName, backgroundImage, activeSprite, inactiveSprite, checkMarkObject))
};
