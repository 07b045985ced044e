#include "framework/config/reward_configs.h"
#include "framework/config/rows.h"
#include "framework/levels/level_config_manager.h"
#include "splittests/behaviors.h"

namespace {

constexpr int DayOfToken = 7;
constexpr int LevelAfterTutorial = 12;  // of the first hotel

void SetDailyReward(ResourceRewardInfo reward) {
    DailyLoginConfig::DailyLoginInfo* day = FindRow(DailyLoginConfigManager::Main().DailyLogins, &DailyLoginConfig::DailyLoginInfo::Day, DayOfToken);
    if (day && !day->Resources.empty()) day->Resources.front() = reward;
}

void SetTutorial(bool isOn, LevelConfig& catalogue) {
    LocationSettings* hotel = FindRow(catalogue.Locations, &LocationSettings::Name, HotelName::WestRoad);
    if (!hotel || hotel->Difficulties.empty()) return;
    int number = 0;
    for (ChapterSettings& chapter : hotel->Difficulties.front().Chapters)
        for (LevelSettings& level : chapter.Levels)
            if (++number == LevelAfterTutorial) level.BetweenLevelTutorBehavior = isOn ? "Tutor_11_12_LiftMiniGameTutor" : "";
}

}  // namespace

void LiftMiniGameBehavior::CheckForEnable() {
    Enabled = IsNew;
    const bool isOn = IsMiniGameOffered();
    SetDailyReward(isOn ? ResourceRewardInfo{ResourceType::Tokens, 1} : ResourceRewardInfo{ResourceType::Gems, 5});
    LevelConfigManager::Instance()->Patch(Bind<&SetTutorial>(isOn));
}
