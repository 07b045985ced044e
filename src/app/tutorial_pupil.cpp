#include "app/tutorial_pupil.h"

#include "app/script_player.h"
#include "framework/levels/level_config_manager.h"
#include "profile/progress_node.h"
#include "ui/tutorial/tutorial_window.h"

bool TutorialPupil::Follow(ScriptPlayer& player) {
    constexpr double BetweenTaps = 0.25;  // seconds
    if (!TutorialWindow::IsActive()) return false;
    for (const char* button : {"tap buttons/skip", "tap buttons/confirm", "tap tutor_finger", "tap go_on/continue"})
        if (player.Try(button)) break;
    player.Wait(BetweenTaps);
    return true;
}

void TutorialPupil::KnowAll() {
    std::map<std::string, int>& known = ProgressNode::Data().TutorialEvents;
    for (const LocationSettings& hotel : LevelConfigManager::Main().Locations)
        for (const DifficultyChapters& difficulty : hotel.Difficulties)
            for (const ChapterSettings& chapter : difficulty.Chapters)
                for (const LevelSettings& level : chapter.Levels) known[level.TutorBehavior] = known[level.BetweenLevelTutorBehavior] = 1;
    for (const char* event : {"HardnessTutorStart", "HardnessTutorComplete", "LiveEventTutorStart", "LiveEventTutorComplete", "PermanentHotelKeysPart1TutorStart",
                              "PermanentHotelKeysPart1TutorComplete", "Tutor_RewardBooster", "Tutor_Cat", "Tutor_RedPanda", "Tutor_Clock", "Tutor_BubbleGum"})
        known[event] = 1;
}
