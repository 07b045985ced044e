/*
 * Declares four components that share no fields, each with the widgets of one page and the methods
 * that its buttons run. Their fields are only references to widgets, so a tester's choice lives in
 * the widget and not in the page. Each public method stands in its class's DESCRIBE list beside
 * those references, while Wake and the private helper are left out of it.
 */
#pragma once

#include "engine/core/component.h"

// Names are enough here, because the pages hold these widgets only through Ref. Code that uses a
// widget's members has to include its header.
class Dropdown;
class InputField;
class Text;
class Toggle;

// The pages of the testers' window. Their buttons call these methods. Where a number is expected and something else was
// typed, nothing happens.

class WalletCheats : public Component {
public:
    void OnAddResourceButtonClick();
    void OnSetResourceButtonClick();
    void OnAddBoosterButtonClick();
    void OnSetBoosterButtonClick();
    void AddImmortal();
    void RemoveImmortal();
    void UnlockAllPets();
    void UnlockAllPassives();
    void SetRFMButton();  // "01": when the player has last bought something, and for how much in all
    void EnableAllOffers();
    void SetMiniGamesPlayed();

protected:
    void Wake() override;

private:
    // Not a button's method, so it is private and missing from the DESCRIBE list below.
    void ShowMiniGamesPlayed();

    Ref<Dropdown> _resourceDropdown, _boosterDropdown;
    Ref<InputField> _resourceInput, _boosterInput, _rfmInput, _miniGameInput;
    Ref<Text> _miniGamesCounter;

    // Pairs with the declarations above: a field or button method that is renamed there has to be
    // renamed here too, or the class no longer compiles.
    DESCRIBE(WalletCheats, (Component),
             (_resourceDropdown, _boosterDropdown, _resourceInput, _boosterInput, _rfmInput, _miniGameInput, _miniGamesCounter, OnAddResourceButtonClick,
              OnSetResourceButtonClick, OnAddBoosterButtonClick, OnSetBoosterButtonClick, AddImmortal, RemoveImmortal, UnlockAllPets, UnlockAllPassives,
              SetRFMButton, EnableAllOffers, SetMiniGamesPlayed))
};

class LevelCheats : public Component {
public:
    void SetLevelButton();
    void ResetHotel();
    void ResetTutorials();

protected:
    void Wake() override;

private:
    Ref<Dropdown> _hotelDropdown, _difficultyDropdown;
    Ref<InputField> _levelInput;
    // All five are of type Toggle, including _loadedLevelIndicator, whose name suggests something
    // that is only looked at.
    Ref<Toggle> _clearHotelUpgradesToggle, _loadedLevelIndicator, _autowinToggle, _skipDelivery, _highlightTapAreaToggle;

    DESCRIBE(LevelCheats, (Component), (_hotelDropdown, _difficultyDropdown, _levelInput, _clearHotelUpgradesToggle, _loadedLevelIndicator, _autowinToggle,
                                        _skipDelivery, _highlightTapAreaToggle, SetLevelButton, ResetHotel, ResetTutorials))
};

class EventCheats : public Component {
public:
    void SetGameEventState();
    void SetGameEventProgress();
    void TestNotification();
    void OnMaxButtonClicked();
    void ShowRewarded();

protected:
    void Wake() override;

private:
    Ref<Dropdown> _eventNameDropdown, _eventStateDropdown;
    Ref<InputField> _eventLevelInput;
    Ref<Toggle> _skipAds;

    DESCRIBE(EventCheats, (Component), (_eventNameDropdown, _eventStateDropdown, _eventLevelInput, _skipAds, SetGameEventState, SetGameEventProgress,
                                        TestNotification, OnMaxButtonClicked, ShowRewarded))
};

class GameCheats : public Component {
public:
    void ShowTestsWindow();

protected:
    void Wake() override;

private:
    Ref<Toggle> _enableLogsToggle, _disableAnticheat, _consoleToggle, _adjustSandboxToggle;
    Ref<Text> _versionLabel, _testsLabel;

    DESCRIBE(GameCheats, (Component), (_enableLogsToggle, _disableAnticheat, _consoleToggle, _adjustSandboxToggle, _versionLabel, _testsLabel, ShowTestsWindow))
};
