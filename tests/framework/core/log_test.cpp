#include "framework/core/log.h"

#include <map>

#include "engine/core/register.h"
#include "world.h"

namespace {
class Lamp : public Component {
    DESCRIBE(Lamp, (Component), ())
};
REGISTER(Lamp);
class Bulb : public Tracked {};
}  // namespace

class GameLogTest : public WorldTest {};

TEST_F(GameLogTest, NamesTheSenderAndItsPlace) {
    SceneObject& room = SceneObject::Create("room");
    Lamp& lamp = SceneObject::Create("lamp", &room).AddComponent<Lamp>();
    Log::Info(&lamp, "on");
    Scenes::Active().name = "Hotel_01";
    Log::Warning(&lamp, "off");
    const Bulb bulb;
    Log::Error(&bulb, "broken");
    Log::Info<Bulb>("new");
    Log::Info("Cellar", "dark");
    EXPECT_THAT(lines, testing::ElementsAre("[Lamp] on\nat room/lamp", "[Lamp] off\nat Hotel_01/room/lamp", "[Bulb] broken", "[Bulb] new", "[Cellar] dark"));
    EXPECT_THAT(TakeErrors(), testing::SizeIs(1));
}

TEST_F(GameLogTest, WritesADictionaryInOneLine) {
    using Dictionary = std::map<std::string, std::string>;
    EXPECT_EQ(Log::GetDictLog(Dictionary{}), "");
    EXPECT_EQ(Log::GetDictLog(Dictionary{{"a", "1"}, {"b", "2"}}), "a = 1, b = 2");
}
