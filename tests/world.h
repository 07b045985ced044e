#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/log.h"

// A fresh engine for each test, with a data folder of its own for what is kept. An error in the log fails the test
// unless it was expected.
class WorldTest : public testing::Test {
protected:
    WorldTest();
    ~WorldTest() override;

    static void Run(double seconds);  // frames of 1/60 s
    static void RunFrame();

    template <class Condition>
    static void Until(Condition condition, double seconds = 60) {
        for (double time = 0; time < seconds && !condition(); time += 0.1) Run(0.1);
        if (!condition()) throw std::runtime_error("waited in vain");
    }

    // From now on the game's data is what a test has written this way: WriteData("scenes/Two.json", "{...}").
    void WriteData(const std::string& path, std::string_view text) const;

    // The errors so far, which then count as expected.
    std::vector<std::string> TakeErrors() { return std::exchange(errors, {}); }

    std::string folder;
    std::vector<std::string> lines;  // the whole log

private:
    std::vector<std::string> errors;
    LogListener listener;
};
