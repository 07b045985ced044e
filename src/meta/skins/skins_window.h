/*
 * Keeps the state of the skins window: one character, the items built for it, and one chosen skin.
 * The methods read the character and the skin from the members instead of passing them along. The
 * character has to be set before a skin is chosen, because a skin's condition is looked up by both
 * names.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/windows/base_window.h"

class ChangeCharacterForSkinsButton;
class Puppet;
class ScrollView;
class SkinItem;
class Text;
struct SkinData;
struct SkinsWindowSkinSelectedEvent;

// The wardrobe: what the staff could wear, what that changes, and what it costs.
class SkinsWindow : public BaseWindow {
protected:
    void Wake() override;
    void Start() override;

private:
    void ChangeCharacter(const std::string& name);
    void OnSkinSelected(const SkinsWindowSkinSelectedEvent& event);
    // Takes the skin from _skinData, which has to be set before the call.
    void SetSkin(bool isGray, bool needWinAnimation);
    void Describe();
    void UpdateItems();
    void OnBuyButton();
    void OnSelectButton();

    Ref<Text> skinName, skinDescription, buyButtonText;
    // Copies are placed under this one's own parent.
    Ref<SkinItem> skinItemPrefab;
    Ref<ScrollView> scrollRect;
    Ref<Puppet> skinPreview;
    Ref<SceneObject> buyButtonObject, selectSkinButtonObject;
    std::vector<Ref<ChangeCharacterForSkinsButton>> characterButtons;

    // Empty until Start, so that the first ChangeCharacter isn't taken for a repeat.
    std::string _currentActiveCharacter;
    // Not owned, and null until a skin that isn't locked has been selected.
    const SkinData* _skinData = nullptr;  // that is shown
    std::vector<Ref<SkinItem>> _skinItems;  // of that character

    DESCRIBE(SkinsWindow, (BaseWindow), (skinName, skinDescription, buyButtonText, skinItemPrefab, scrollRect, skinPreview, buyButtonObject,
                                         selectSkinButtonObject, characterButtons, OnBuyButton, OnSelectButton))
};
