/*
 * Draws one skin in a list and reports a press on it. Setup stores the skin and ends in
 * UpdateSkinItemCondition, which reads the state from SkinsNode afresh and can be called again
 * whenever that state may have changed. SetItemSelected only swaps the background, so it has to
 * follow the update, which would put the condition's background back.
 */
#include "meta/skins/skin_item.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/config/skins_config.h"
#include "meta/skins/skin_shop.h"
#include "profile/skins_node.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(SkinItemAvailabilitySettings);
REGISTER(SkinItem);
REGISTER(ChangeCharacterForSkinsButton);

namespace {
constexpr Color Unbought{0.5f, 0.5f, 0.5f, 1};
}

void SkinItem::Setup(const CharacterSkinConfig& character, const SkinData& skin) {
    _characterName = character.characterName;
    // A pointer and not a copy, so the SkinData has to outlive this item. SkinsWindow also
    // compares its address to find the selected item.
    _skinData = &skin;
    skinImage->SetCharacter(character.PuppetName());
    skinImage->SetSkin(skin.skinName);
    lockedImage->sprite = character.employee == HotelPosition::Pellarin ? lockedMaleIcon : lockedFemaleIcon;
    infoButtonObject->GetComponent<UITooltipClicker>()->SetText(GetObtainText(skin), false);
    UpdateSkinItemCondition();
}

void SkinItem::UpdateSkinItemCondition() {
    const SkinConditionType condition = SkinsNode::GetSkinCondition(_characterName, _skinData->skinName);
    const auto look = std::ranges::find(availabilitySettings, condition, &SkinItemAvailabilitySettings::skinCondition);
    // A condition that has no entry in the table keeps the background from before.
    if (look != availabilitySettings.end()) backgroundImage->sprite = look->backgroundImage;
    const bool isLocked = condition == SkinConditionType::Locked;
    skinImage->Object().SetActive(!isLocked);
    skinImage->color = condition == SkinConditionType::CanBuy ? Unbought : Color{};
    lockedImage->Object().SetActive(isLocked);
    infoButtonObject->SetActive(isLocked);
    checkMarkObject->SetActive(SkinsNode::IsCurrentSkin(_characterName, _skinData->skinName));
}

void SkinItem::SetItemSelected() { backgroundImage->sprite = puttedOnBackground; }

void SkinItem::Choose() {
    EventsController::Fire(SkinsWindowSkinSelectedEvent{_skinData, true});
    // UpdateSkinItemCondition turns the info button on only for a locked skin. SkinsWindow ignores
    // the event for such a skin, so the press explains how to get it instead.
    if (infoButtonObject->IsActive()) infoButtonObject->GetComponent<UITooltipClicker>()->TooltipClicked();
}

void ChangeCharacterForSkinsButton::SetActive(bool isOn) {
    backgroundImage->sprite = isOn ? activeSprite : inactiveSprite;
    checkMarkObject->SetActive(isOn);
}
