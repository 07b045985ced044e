/*
 * Puts a headless engine around a test and takes it down again. The listener copies log lines as
 * they come, and the destructor turns the errors still in the list into test failures. Time passes
 * only in frames of 1/60 s, which the test asks for.
 */
#include "world.h"

#include <unistd.h>

#include <filesystem>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/random.h"
#include "engine/core/frame.h"

WorldTest::WorldTest()
    : listener([this](LogLevel level, std::string_view line) {
          lines.emplace_back(line);
          if (level == LogLevel::Error) errors.emplace_back(line);
      }) {
    Frame::Reset();
    Application::Reset();
    Application::SetHeadless(true);
    // The process id keeps test processes that run side by side out of each other's folders.
    folder = std::filesystem::temp_directory_path() / ("quendale-test-" + std::to_string(::getpid()));
    std::filesystem::remove_all(folder);
    Application::SetPersistentDataPath(folder);
    Random::Seed(1 + static_cast<unsigned>(GTEST_FLAG_GET(random_seed)));  // GTEST_RANDOM_SEED=7 ./test: other guests come
    SetLogToStandardError(false);
}

WorldTest::~WorldTest() {
    Frame::Reset();
    Resources::SetRoot("data");
    SetLogToStandardError(true);
    std::filesystem::remove_all(folder);
    for (const std::string& error : errors) ADD_FAILURE() << "in the log: " << error;
}

void WorldTest::Run(double seconds) {
    // Adding 0.5 rounds to the nearest frame: 0.1 s gives 6.5, which is cut to 6.
    for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) RunFrame();
}

void WorldTest::RunFrame() { Frame::Run(1.0 / 60); }

void WorldTest::WriteData(const std::string& path, std::string_view text) const {
    const std::string file = folder + "/data/" + path;
    Files::CreateFolder(file.substr(0, file.rfind('/')));
    Files::Write(file, text);
    Resources::SetRoot(folder + "/data");
}
