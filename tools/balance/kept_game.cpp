/*
 * Gives a simulated player a profile folder of its own and a clock that is set by hand. The
 * constructor resets the engine, fills the folder from a kept game if there is one, and starts the
 * timers from it last. Keep copies the folder out together with the time, and the destructor
 * deletes it.
 */
#include "balance/kept_game.h"

#include <fstream>

#include <unistd.h>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "framework/time/timers_manager.h"
#include "profile/profile_manager.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* Clock = "clock";  // the file with the time at which a game was kept

DateTime TimeOf(const fs::path& kept) {
    double seconds = 0;
    std::ifstream(kept / Clock) >> seconds;
    return DateTime::FromUnixSeconds(seconds);
}

}  // namespace

// The process number in the name keeps games apart that run side by side in several processes.
KeptGame::KeptGame(const fs::path& kept) : profile(fs::temp_directory_path() / ("quendale-levels-" + std::to_string(getpid()))) {
    Frame::Reset();
    Application::Reset();
    Application::SetHeadless(true);
    if (!kept.empty()) fs::copy(kept, profile, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    Application::SetPersistentDataPath(profile);
    SetLogToStandardError(false);
    DeviceTime::Set(kept.empty() ? FirstDay() + TimeSpan::FromHours(8) : TimeOf(kept), 1000, {});
    SceneObject::Create("managers").AddComponent<TimersManager>().StartTimersFromSave();
}

KeptGame::~KeptGame() {
    Frame::Reset();
    fs::remove_all(profile);
}

bool KeptGame::IsIn(const fs::path& folder) { return fs::exists(folder / Clock); }

void KeptGame::Keep(const fs::path& folder) const {
    ProfileManager::SaveAndWait();
    fs::remove_all(folder);
    fs::create_directories(folder);
    fs::copy(profile, folder, fs::copy_options::recursive);
    // Written after the copy: a profile that came from a kept game brings its old clock along, and
    // this replaces it.
    std::ofstream(folder / Clock) << static_cast<long long>(DeviceTime::UtcNow().UnixSeconds()) << "\n";
}
