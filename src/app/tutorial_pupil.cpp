/*
 * Brings a scripted player through tutorials, either tap by tap with the script's own commands or
 * by marking them all as done in the profile.
 */
#include "app/tutorial_pupil.h"

#include <filesystem>

#include "app/script_player.h"
#include "engine/base/files.h"
#include "profile/progress_node.h"
#include "ui/tutorial/tutorial_window.h"

bool TutorialPupil::Follow(ScriptPlayer& player) {
    constexpr double BetweenTaps = 0.25;  // seconds
    if (!TutorialWindow::IsActive()) return false;
    // The first tap that can be done ends the search, so the order is the preference: skipping
    // comes before confirming.
    for (const char* button : {"tap buttons/skip", "tap buttons/confirm", "tap tutor_finger", "tap go_on/continue"})
        if (player.Try(button)) break;
    player.Wait(BetweenTaps);
    return true;
}

// Each is remembered by its name, and some by how far they have come.
void TutorialPupil::KnowAll() {
    std::map<std::string, int>& known = ProgressNode::Data().TutorialEvents;
    // A file intro.json gives the keys "intro", "introTutorStart" and "introTutorComplete".
    for (const std::string& file : Resources::List("trees/tutorials", ".json"))
        for (const char* progress : {"", "TutorStart", "TutorComplete"}) known[std::filesystem::path(file).stem().string() + progress] = 1;
}
