#pragma once

#include <vector>

#include "engine/core/scene_object.h"
#include "framework/levels/game_progress_stats.h"
#include "shared/session_type.h"

class Image;
class Text;
struct AfterSceneLoadedEvent;
struct ChapterSettings;
struct Game_Clear;
struct GiftSettings;
struct WindowHideEvent;

// The way through a chapter, with its gifts. Back in the menu it fills up by the level that was won, and whoever has
// reached a gift gets the chest. In a chapter without gifts it hides.
class ChapterRewardsUI : public Component {
public:
    void Init(bool withEventsSub);
    bool IsBusy() const { return _giving.IsRunning(); }  // whoever else wants to speak waits for it

protected:
    void Enabled() override;

private:
    void Setup();
    GameProgressStats ShownProgress() const;
    void AddBox(const GiftSettings& gift, bool isLast);
    float ShareOf(int level) const { return static_cast<float>(level) / static_cast<float>(_chapterLength); }

    void ShowRewardWindow(const AfterSceneLoadedEvent& event);
    Routine Fill(bool withGift);
    void OpenChest();
    Routine GoOnAfterChest();

    bool IsShownNow() const;
    void TakeCompletion();
    void OnGameClear(const Game_Clear& event);
    void OnWindowHide(const WindowHideEvent& event);

    SessionType rewardsForSession = SessionType::Main;
    Ref<Image> progressBarFiller;
    Ref<Text> _chapterCounter;
    Ref<SceneObject> effectForBar;           // shines where the bar ends
    Ref<SceneObject> giftBox, giftBoxFinal;  // what is copied for the gifts, and for the last one

    GameProgressStats _actualGameProgressStats;  // what it shows
    int _chapterLength = 1;                      // levels
    std::vector<Ref<SceneObject>> chapterRewards;
    Ref<SceneObject> _giftReadyToGet;
    bool _isLevelJustCompleted = false;  // and the bar doesn't show it yet
    bool _isBarFilled = false;           // since the menu came to the front
    RoutineHandle _giving;

    DESCRIBE(ChapterRewardsUI, (Component), (rewardsForSession, progressBarFiller, _chapterCounter, effectForBar, giftBox, giftBoxFinal))
};
