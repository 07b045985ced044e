/*
 * Chooses between the hotel's configuration and progress and those of the live event, with
 * CurrentSessionType as the only switch. The saved progress leads to the level's settings, while
 * gold rates, time percentages and boosters go through FromEconomy, which applies one lambda to
 * whichever record is in force. Nothing is cached here, so a change of session type or progress
 * shows in the next answer.
 */
#include "framework/session/game_session_mediator.h"

#include "engine/core/frame.h"
#include "framework/config/game_events_config.h"
#include "framework/levels/level_config_manager.h"
#include "profile/game_events_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "shared/request_state.h"

SessionType GameSessionMediator::CurrentSessionType = SessionType::Main;

namespace {

// The constant is never read; its initializer registers the reset, which puts the session type
// back to the main game.
[[maybe_unused]] const bool resets = Frame::OnReset([] { GameSessionMediator::CurrentSessionType = SessionType::Main; });

constexpr int FreeLevels = 5;  // at the beginning of the game

GameEventName CurrentEvent() { return GameEventsNode::Data().lastActiveEventName; }

// The hotel's economy, or the event's: both records name these numbers alike.
template <class Read>
auto FromEconomy(Read read) {
    // The two records have different types, so the reader must be a generic lambda, and it must
    // return the same type for both. Both lookups are dereferenced directly: the last active
    // event, or the selected hotel, needs an entry in its configuration.
    if (GameSessionMediator::IsInEvent()) return read(*GameEventsConfigManager::Instance()->GetEventConfig(CurrentEvent()));
    return read(*LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::CurrentSelectedLocation()));
}

}  // namespace

const LevelSettings* GameSessionMediator::GetSessionLevelSetting() { return GetSessionLevelSettingFromProgress(GetCurrentSessionProgress()); }

const LevelSettings* GameSessionMediator::GetSessionLevelSettingFromProgress(const GameProgressStats& progress) {
    if (IsInEvent()) return GameEventsConfigManager::Instance()->FindLevelInfo(progress);
    return LevelConfigManager::Instance()->FindLevelInfo(progress);
}

const ChapterSettings* GameSessionMediator::GetChapterInfoFrom(const GameProgressStats& progress) {
    if (IsInEvent()) return GameEventsConfigManager::Instance()->FindChapterInfo(CurrentEvent(), progress);
    return LevelConfigManager::Instance()->FindChapterInfo(progress);
}

GameProgressStats& GameSessionMediator::GetCurrentSessionProgress() {
    // An event session without a saved record falls back to the hotel's progress, so there is a
    // record to refer to either way. Callers get a reference, and writing through it changes that
    // record.
    const auto event = IsInEvent() ? GameEventsNode::LastGameEventData() : nullptr;
    return event ? *event->eventProgress : ProgressNode::GameProgressStats();
}

GameProgressStats GameSessionMediator::GetNewCurrentSessionProgress() {
    const GameProgressStats& progress = GetCurrentSessionProgress();
    return {progress.LocationIndex, progress.Difficulty, progress.ChapterNumber, progress.LevelInChapter, progress.LocationTotalLevel};
}

int GameSessionMediator::GetAmountOfLevelBefore(const GameProgressStats& progress) {
    if (IsInEvent()) return GameEventsConfigManager::Instance()->GetAmountOfLevelInEvent(CurrentEvent(), progress);
    return LevelConfigManager::Instance()->GetAmountOfLevelInLocationWithCurrendDifficulty(progress);
}

int GameSessionMediator::GetCurrentSessionLevelPassed() {
    return IsInEvent() ? GetCurrentSessionProgress().LocationTotalLevel : ProgressNode::TotalLevelsPassed();
}

int GameSessionMediator::GetLikeGoldMultiply() {
    return FromEconomy([](const auto& economy) { return economy.LikeGoldMultiply; });
}
int GameSessionMediator::GetStarGoldMultiply() {
    return FromEconomy([](const auto& economy) { return economy.StarGoldMultiply; });
}
int GameSessionMediator::GetColorRoomMultiply() {
    return FromEconomy([](const auto& economy) { return economy.ColorRoomMultiply; });
}
int GameSessionMediator::GetAdditionalCoinsPerGoal() {
    return FromEconomy([](const auto& economy) { return economy.AdditionalCoinsPerGoal; });
}

int GameSessionMediator::GetGoldPercentBaseGold(RequestSpeed speed) {
    return FromEconomy([speed](const auto& economy) {
        // Any speed other than Perfect and Normal is treated as bad.
        switch (speed) {
            case RequestSpeed::Perfect: return economy.PerfectTimePercentBaseGold;
            case RequestSpeed::Normal:  return economy.NormalTimePercentBaseGold;
            default:                    return economy.BadTimePercentBaseGold;
        }
    });
}

std::vector<BoosterType> GameSessionMediator::GetSessionAvailableBoosters() {
    return FromEconomy([](const auto& economy) { return economy.LevelBoosters; });
}

bool GameSessionMediator::IsLevelFree() {
    const GameProgressStats& progress = ProgressNode::GameProgressStats();
    // The level's own LevelInChapter is put into the comparison, so that field matches by itself
    // and the others decide. The range is tested apart: 0 to 4 are free, 5 costs a life.
    return !IsInEvent() && progress.LevelInChapter < FreeLevels && progress.IsSameLevel({0, LevelDifficulty::Starting, 0, progress.LevelInChapter, 0});
}

// The free levels belong to the main game, so an event level costs an event life wherever the
// player stands in the hotel.
void GameSessionMediator::DropLive() {
    if (IsInEvent()) LivesNode::DropEventLive();
    else if (!IsLevelFree()) LivesNode::DropLive();
}
