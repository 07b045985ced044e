/*
 * Fills a window with one button for each language and keeps the current one marked. A click sets
 * the language, moves the mark and only then tells the rest of the game through an event.
 */
#include "ui/language_change_window.h"

#include <cctype>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"

REGISTER(LanguageButton);
REGISTER(LanguageChangeWindow);

std::string LanguageSymbols(const Localization::Language& language) {
    std::string symbols = language.code;
    // The inner cast matters, because std::toupper is undefined for negative values, which a plain
    // char can hold. "en" becomes "EN".
    for (char& letter : symbols) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return symbols;
}

void LanguageButton::Init(const Localization::Language& language, const OnClick& onClick) {
    _languageCodeDisplay->SetText(LanguageSymbols(language));
    _languageFullName->SetText(language.name);
    _button->SetOnly(Bind(this, [language, onClick] { onClick(language); }));
    // Shows the copy even if the button it was made from is switched off in the scene.
    Object().SetActive(true);
}

void LanguageButton::UpdateState(bool isChoosed) {
    _tabImage->sprite = isChoosed ? _activeTab : _deactiveTab;
    _choosedGO->SetActive(isChoosed);
}

void LanguageChangeWindow::Wake() {
    for (const Localization::Language& language : Localization::Languages()) {
        LanguageButton& button = Instantiate(*_changeLanguagePrefab, _changeLanguagePrefab->Object().Parent());
        button.Init(language, Bind<&LanguageChangeWindow::OnClick>(this));
        _spawnedButtons.push_back(&button);
    }
    ShowChosen();
}

void LanguageChangeWindow::OnClick(const Localization::Language& language) {
    Localization::SetLanguage(language.code);
    ShowChosen();
    // Fired last, so whoever listens already finds the new language set.
    EventsController::Fire(ChangeLanguage{});
}

void LanguageChangeWindow::ShowChosen() const {
    // Buttons and languages are matched by index alone, so the list must keep the order it had in
    // Wake.
    for (std::size_t i = 0; i < _spawnedButtons.size(); i++)
        _spawnedButtons[i]->UpdateState(Localization::Languages()[i].code == Localization::Current().code);
}
