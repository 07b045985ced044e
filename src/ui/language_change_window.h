#pragma once

#include <string>
#include <vector>

#include "engine/ui/localization.h"
#include "framework/windows/base_window.h"

class Image;
class Picture;
class Text;

// "EN"
std::string LanguageSymbols(const Localization::Language& language);

// One language in the list.
class LanguageButton : public Component {
public:
    using OnClick = Action<const Localization::Language&>;

    void Init(const Localization::Language& language, const OnClick& onClick);
    void UpdateState(bool isChoosed);

private:
    Ref<Picture> _activeTab, _deactiveTab;
    Ref<Image> _tabImage;
    Ref<SceneObject> _choosedGO;
    Ref<Button> _button;
    Ref<Text> _languageCodeDisplay, _languageFullName;

    DESCRIBE(LanguageButton, (Component), (_activeTab, _deactiveTab, _tabImage, _choosedGO, _button, _languageCodeDisplay, _languageFullName))
};

// The languages that the game speaks, each called as its own speakers call it.
class LanguageChangeWindow : public BaseWindow {
protected:
    void Wake() override;

private:
    void OnClick(const Localization::Language& language);
    void ShowChosen() const;

    Ref<LanguageButton> _changeLanguagePrefab;
    std::vector<Ref<LanguageButton>> _spawnedButtons;  // in the order of the languages

    DESCRIBE(LanguageChangeWindow, (BaseWindow), (_changeLanguagePrefab))
};
