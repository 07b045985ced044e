/*
 * Lets the player look through a character's skins, preview one, and buy it or put it on. A tab
 * calls ChangeCharacter, which rebuilds the items and selects the current skin; a press on an item
 * arrives at OnSkinSelected by event. That method alone sets _skinData, and does so before it
 * refreshes the buttons, preview, text and items, which depend on it. The buy and select buttons
 * then act on the skin in the preview.
 */
#include "meta/skins/skins_window.h"

#include "engine/base/numbers.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/config/skins_config.h"
#include "framework/layout/text_icons.h"
#include "meta/skins/skin_item.h"
#include "meta/skins/skin_shop.h"
#include "profile/skins_manager.h"
#include "profile/skins_node.h"

REGISTER(SkinsWindow);

void SkinsWindow::Wake() {
    for (const Ref<ChangeCharacterForSkinsButton>& tab : characterButtons)
        tab->GetComponent<Button>()->Add(Bind<&SkinsWindow::ChangeCharacter>(this, tab->characterName));
    EventsController::Subscribe<&SkinsWindow::OnSkinSelected>(this);
}

// Needs at least one character in the config, as front has no meaning on an empty list.
void SkinsWindow::Start() { ChangeCharacter(SkinsConfig::Instance().characterSkinConfigs.front().characterName); }

void SkinsWindow::ChangeCharacter(const std::string& name) {
    // A press on the open tab would otherwise rebuild the same items and lose the scroll position
    // and the selection.
    if (name == _currentActiveCharacter) return;
    _currentActiveCharacter = name;
    // The exchange empties the member first, so it never holds items that are being destroyed.
    for (const Ref<SkinItem>& item : std::exchange(_skinItems, {})) item->Object().Destroy();
    const CharacterSkinConfig& character = *SkinsConfig::Instance().Find(name);
    // Has to be a reference: Setup keeps the address of the skin, and a copy would be gone after
    // each pass.
    for (const SkinData& skin : character.skins) {
        SkinItem& item = Instantiate(*skinItemPrefab, skinItemPrefab->Object().Parent());
        item.Object().SetName(skin.skinName);
        item.Setup(character, skin);
        item.Object().SetActive(true);
        _skinItems.push_back(&item);
    }
    skinPreview->SetCharacter(character.PuppetName());
    for (const Ref<ChangeCharacterForSkinsButton>& tab : characterButtons) tab->SetActive(tab->characterName == name);
    scrollRect->SetVerticalPosition(1);
    // Comes last, because it marks the selected one among the items built above. With false the
    // skin appears without the "Win" animation.
    OnSkinSelected({SkinsManager::GetCurrentSkinData(name), false});
}

void SkinsWindow::OnSkinSelected(const SkinsWindowSkinSelectedEvent& event) {
    // No skin counts as locked. In both cases the method leaves early, and the previous selection
    // stays as it was.
    const SkinConditionType condition = event.SkinData ? SkinsNode::GetSkinCondition(_currentActiveCharacter, event.SkinData->skinName) : SkinConditionType::Locked;
    if (condition == SkinConditionType::Locked) return;
    _skinData = event.SkinData;
    const bool isForSale = condition == SkinConditionType::CanBuy;
    buyButtonObject->SetActive(isForSale);
    // A skin that is already worn gets neither button.
    selectSkinButtonObject->SetActive(!isForSale && !SkinsNode::IsCurrentSkin(_currentActiveCharacter, _skinData->skinName));
    if (isForSale) {
        const SkinObtainWayData& way = GetActualObtainWayData(*_skinData);
        // The price stays visible while the store can't sell the product, but the button can't be
        // pressed.
        buyButtonObject->GetComponent<Button>()->interactable = IsForSale(way);
        // A price of 250 gems reads as the gem icon followed by "250".
        buyButtonText->SetText(TextIcons::GetIconCode(GetSellResourceType(way)) + GetTargetString(way));
    }
    SetSkin(isForSale, event.needAnimation);
    Describe();
    UpdateItems();
}

void SkinsWindow::SetSkin(bool isGray, bool needWinAnimation) {
    skinPreview->SetSkin(_skinData->skinName);
    skinPreview->SetupPose();
    skinPreview->color = isGray ? Color{0.5f, 0.5f, 0.5f, 1} : Color{};
    if (needWinAnimation) skinPreview->Play(0, "Win", false);
    // Queued behind "Win" on the same track, so that it doesn't cut it short.
    if (needWinAnimation) skinPreview->Queue(0, "Idle", true);
    else skinPreview->Play(0, "Idle", true);
}

// What the first buff does stands for all of them: "-0.5" seconds are "0.5 s sooner".
void SkinsWindow::Describe() {
    skinName->SetText(Localization::Get(_skinData->skinNameLocalizeKey));
    std::string description = Localization::Get(_skinData->skinDescLocalizeKey);
    if (!_skinData->SkinBuffs.empty()) {
        // A copy, since the changes below mustn't reach the config.
        std::vector<std::string> parameters = _skinData->SkinBuffs.front().Params;
        for (std::string& parameter : parameters) {
            if (parameter.starts_with('-')) parameter.erase(0, 1);
            // A parameter that isn't a number is kept as text.
            if (const auto number = NumberFrom<float>(parameter)) parameter = Localization::Number(*number);
        }
        // The text is given exactly three parameters: a buff with one gains two empty strings, and
        // a fourth would be dropped.
        parameters.resize(3);
        description = Localization::FormatText(description, {parameters[0], parameters[1], parameters[2]});
    }
    skinDescription->SetText(description);
}

void SkinsWindow::UpdateItems() {
    for (const Ref<SkinItem>& item : _skinItems) {
        item->UpdateSkinItemCondition();
        // Comes after the update, which sets the background by condition. The skins are compared
        // by address, so both pointers have to lead to the same object.
        if (&item->Skin() == _skinData) item->SetItemSelected();
    }
}

void SkinsWindow::OnBuyButton() {
    // The condition is read again, as it may have changed since the button was shown.
    if (SkinsNode::GetSkinCondition(_currentActiveCharacter, _skinData->skinName) == SkinConditionType::CanBuy) BuySkin(_currentActiveCharacter, *_skinData);
}

void SkinsWindow::OnSelectButton() { SkinsNode::SetCharacterSkin(_currentActiveCharacter, _skinData->skinName); }
