#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"

// A fresh engine for each test, with a data folder of its own for what is kept. An error in the log fails the test
// unless it was expected.
class WorldTest : public testing::Test {
protected:
    WorldTest() {
        Frame::Reset();
        Application::Reset();
        Application::SetHeadless(true);
        folder = std::filesystem::temp_directory_path() / ("quendale-test-" + std::to_string(::getpid()));
        std::filesystem::remove_all(folder);
        Application::SetPersistentDataPath(folder);
        Random::Seed(1);
        SetLogToStandardError(false);
    }

    ~WorldTest() override {
        Frame::Reset();
        Resources::SetRoot("data");
        SetLogToStandardError(true);
        std::filesystem::remove_all(folder);
        for (const std::string& error : errors) ADD_FAILURE() << "in the log: " << error;
    }

    // Frames of 1/60 s.
    static void Run(double seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 60 + 0.5); i++) Frame::Run(1.0 / 60);
    }
    static void RunFrame() { Frame::Run(1.0 / 60); }

    template <class Condition>
    static void Until(Condition condition, double seconds = 60) {
        for (double time = 0; time < seconds && !condition(); time += 0.1) Run(0.1);
        if (!condition()) throw std::runtime_error("waited in vain");
    }

    // From now on the game's data is what a test has written this way: WriteData("scenes/Two.json", "{...}").
    void WriteData(const std::string& path, std::string_view text) const {
        const std::string file = folder + "/data/" + path;
        Files::CreateFolder(file.substr(0, file.rfind('/')));
        Files::Write(file, text);
        Resources::SetRoot(folder + "/data");
    }

    // The errors so far, which then count as expected.
    std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }

    std::string folder;
    std::vector<std::string> lines;  // the whole log

private:
    std::vector<std::string> errors;
    LogListener listener{[this](LogLevel level, std::string_view line) {
        lines.emplace_back(line);
        if (level == LogLevel::Error) errors.emplace_back(line);
    }};
};
