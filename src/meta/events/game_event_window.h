#pragma once

#include <map>
#include <string>

#include "framework/windows/base_window.h"
#include "shared/game_event_type.h"

class Image;
class OfferItem;
class Picture;
class Text;
struct EventCollectedRewards;
struct GameEventSaveToken;

// Invites to a live event, and says afterwards what it has brought.
class GameEventWindow : public BaseWindow {
public:
    // How it invites to one of them.
    struct Look {
        std::string title, description;  // terms; the second one for those who needn't travel
        Ref<Picture> poster;
        DESCRIBE(Look, (), (title, description, poster))
    };

protected:
    void Enabled() override;
    void Start() override;
    void Disabled() override;

private:
    void SetWindowView();
    void ShowWelcome(const GameEventSaveToken& event);
    void ShowResult(const GameEventSaveToken& event);
    void SetRewardsInfo(const EventCollectedRewards& collected, SceneObject& parent);
    void SetText();
    void OnFirstEventEnter();
    void OnApplyButtonPressed();

    Ref<Text> title;
    std::map<GameEventName, Look> looks;
    Ref<SceneObject> eventPreparingPart, prepare_uniqRewardsObject;
    Ref<Text> prepare_eventDescription, giftsAmount, eventTimerText;

    // Not all levels were won, or all of them.
    Ref<SceneObject> eventFinishedPart, finished_RewardsParent, eventSuccessPart, success_RewardsParent, success_uniqRewardsObject;
    Ref<SceneObject> levelsPassedBlock, coinsConversionBlock;
    Ref<Text> levelsPassedText, eventGoldEarned, goldConverted;
    Ref<OfferItem> offerItemPrefab;

    Ref<Image> posterImage, charactersImage;  // before, and afterwards
    Ref<Picture> sadCharacters, happyCharacters;
    Ref<Button> applyButton;
    Ref<Text> actionButtonText;

    DESCRIBE(GameEventWindow, (BaseWindow),
             (title, looks, eventPreparingPart, prepare_uniqRewardsObject, prepare_eventDescription, giftsAmount, eventTimerText, eventFinishedPart,
              finished_RewardsParent, eventSuccessPart, success_RewardsParent, success_uniqRewardsObject, levelsPassedBlock, coinsConversionBlock,
              levelsPassedText, eventGoldEarned, goldConverted, offerItemPrefab, posterImage, charactersImage, sadCharacters, happyCharacters, applyButton,
              actionButtonText))
};
