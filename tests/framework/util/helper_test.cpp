/*
 * Covers the small helpers for files, lists, enums, curves and delayed calls, mostly at their
 * edges: missing files, unknown values, empty input and targets that are gone. Application's
 * editor flag and the clock's scale are switched along the way, because file writing and delays
 * depend on them.
 */
#include "framework/util/helper.h"

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/core/clock.h"
#include "framework/util/collection_utils.h"
#include "framework/util/coroutines.h"
#include "world.h"

class HelperTest : public WorldTest {};

TEST_F(HelperTest, FilesAreReadPlainOrCiphered) {
    const std::string text = R"({"name": "Олена"})";
    const std::string path = Helper::GetDataFilePath("tests/deep/state.json");
    EXPECT_FALSE(Files::Exists(path));
    EXPECT_EQ(Helper::ReadFile(path), std::nullopt);

    ASSERT_TRUE(Helper::WriteFile(path, text));
    // Outside the editor the bytes on disk differ from the text, and ReadFile turns them back.
    EXPECT_NE(Files::Read(path), text);
    EXPECT_EQ(Helper::ReadFile(path), text);

    Application::SetEditor(true);
    ASSERT_TRUE(Helper::WriteFile(path, text));
    EXPECT_EQ(Files::Read(path), text);
    Application::SetEditor(false);
    // The file is still the plain one from the editor; reading accepts both forms whatever the
    // mode.
    EXPECT_EQ(Helper::ReadFile(path), text);
    EXPECT_EQ(Helper::LoadBuiltFile("configs/nothing"), std::nullopt);
}

TEST_F(HelperTest, SmallServices) {
    const std::vector<std::string> pets{"a", "b", "c"};
    EXPECT_EQ(Helper::GetNext(pets, "b"), "c");
    EXPECT_EQ(Helper::GetNext(pets, "c"), "a");
    // An unknown element gives the first one, just as the last wraps round to it; only an empty
    // list gives nothing.
    EXPECT_EQ(Helper::GetNext(pets, "x"), "a");
    EXPECT_EQ(Helper::GetNext(std::vector<int>{}, 1), std::nullopt);

    EXPECT_EQ(Helper::ParseEnum<LevelGoalType>("getstars", true), LevelGoalType::GetStars);
    // Case matters now, so nothing matches: the fallback is GetGold, with one error logged.
    EXPECT_EQ(Helper::ParseEnum<LevelGoalType>("getstars", false), LevelGoalType::GetGold);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(Helper::ConvertLevelGoalTypeFromConfig(LevelPossibleMainGoal::CheckIn), LevelGoalType::CheckIn);
    EXPECT_EQ(Helper::ConvertLevelGoalTypeFromConfig(static_cast<LevelPossibleMainGoal>(5)), LevelGoalType::GetGold);

    // The middle point lies at the given share of the way, raised by the height: half of 10 gives
    // (5, 2). A share of 1.7 is held at the end, and without a distance there is no height either.
    EXPECT_EQ(Helper::CreateCurve({0, 0}, {10, 0}, 0.5f, 2)[1], (Vec2{5, 2}));
    EXPECT_EQ(Helper::CreateCurve({0, 0}, {10, 0}, 1.7f, 2)[1], (Vec2{10, 2}));
    EXPECT_EQ(Helper::CreateCurve({1, 1}, {1, 1}, 0.5f, 2)[1], (Vec2{1, 1}));

    // Matches don't overlap: the search goes on after the whole match, so index 1 is left out.
    EXPECT_EQ(CollectionUtils::AllIndexesOf("aaaa", "aa"), (std::vector<int>{0, 2}));
    EXPECT_THROW(CollectionUtils::AllIndexesOf("a", ""), std::invalid_argument);
    const auto isB = [](const std::string& pet) { return pet == "b"; };
    // The count is a minimum: the one match is enough for 0 but not for 2.
    EXPECT_TRUE(CollectionUtils::IsContainsCount(pets, isB, 0));
    EXPECT_FALSE(CollectionUtils::IsContainsCount(pets, isB, 2));
}

TEST_F(HelperTest, DelaysOutliveTheirScene) {
    struct Counter : Tracked {
        int calls = 0;
        void Call() { calls++; }
    };
    Counter counter;
    auto gone = std::make_unique<Counter>();
    // So short a delay is called at once, and false says that nothing was left to wait for.
    EXPECT_FALSE(Coroutines::Wait(0.00001f, Bind<&Counter::Call>(&counter)));
    EXPECT_EQ(counter.calls, 1);

    // At scale 0 only the real-time delay runs out, which makes two calls; the ordinary one
    // follows once the scale is 1 again.
    Clock::SetScale(0);
    EXPECT_TRUE(Coroutines::Wait(0.5f, Bind<&Counter::Call>(&counter)));
    Coroutines::WaitRealTime(0.5f, Bind<&Counter::Call>(&counter));
    Coroutines::WaitRealTime(0.5f, Bind<&Counter::Call>(gone.get()));
    // Destroyed before its delay is over, so the pending call has to be dropped rather than reach
    // a dead object.
    gone = nullptr;
    Run(1);
    EXPECT_EQ(counter.calls, 2);
    Clock::SetScale(1);
    Run(1);
    EXPECT_EQ(counter.calls, 3);
}
