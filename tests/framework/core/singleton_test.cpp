/*
 * Shows how three kinds of singleton behave when a second one appears. With Singleton and
 * DontDestroySingleton the newest takes over, while MonoStartControllerOf keeps the first. They
 * take their place when their object wakes, so a test that has to look at the time before that
 * makes the object inactive first. Destroyed objects are looked at after a frame has run.
 */
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "framework/core/dont_destroy_singleton.h"
#include "framework/core/mono_start_controller.h"
#include "framework/core/singleton.h"
#include "world.h"

namespace {

class Concierge : public Singleton<Concierge> {
public:
    int inits = 0;

protected:
    void Init() override { inits++; }

    DESCRIBE(Concierge, (Component), ())
};
REGISTER(Concierge);

class Owner : public DontDestroySingleton<Owner> {
    DESCRIBE(Owner, (Component), ())
};
REGISTER(Owner);

class Opening : public MonoStartControllerOf<Opening> {
    DESCRIBE(Opening, (MonoStartController), ())
};
REGISTER(Opening);

// The object is put to sleep before it gets a component, so that the component doesn't wake as it
// is added.
SceneObject& Asleep(const char* name) {
    SceneObject& object = SceneObject::Create(name);
    object.SetActive(false);
    return object;
}

}  // namespace

class SingletonTest : public WorldTest {};

TEST_F(SingletonTest, SceneSingletonIsFoundAndInitialisedOnce) {
    EXPECT_FALSE(Concierge::Instance());
    EXPECT_FALSE(Concierge::IsCreated());
    SceneObject& object = Asleep("desk");
    Concierge& first = object.AddComponent<Concierge>();
    EXPECT_FALSE(Concierge::IsCreated());
    // IsCreated doesn't search, but Instance does: it finds the sleeping component and initialises
    // it, and waking afterwards doesn't do so again.
    EXPECT_EQ(Concierge::Instance(), &first);
    object.SetActive(true);
    EXPECT_EQ(first.inits, 1);
    EXPECT_TRUE(lines.empty());

    Concierge& second = SceneObject::Create("other desk").AddComponent<Concierge>();
    EXPECT_EQ(Concierge::Instance(), &second);
    EXPECT_EQ(second.inits, 1);
    EXPECT_THAT(lines, testing::ElementsAre("[Concierge] MonobehSingleton(Concierge) already created!"));

    second.Object().Destroy();
    RunFrame();
    EXPECT_FALSE(Concierge::IsCreated());
    // With the newest gone, Instance searches again and finds the one that had been replaced.
    EXPECT_EQ(Concierge::Instance(), &first);
}

TEST_F(SingletonTest, ManagerOutlivesItsSceneAndTheNewestCounts) {
    SceneObject& object = Asleep("office");
    Owner& owner = object.AddComponent<Owner>();
    // Unlike Concierge, a sleeping Owner isn't found; waking makes it the instance and moves it to
    // the lasting scene.
    EXPECT_FALSE(Owner::Instance());
    object.SetActive(true);
    EXPECT_EQ(Owner::Instance(), &owner);
    EXPECT_EQ(object.GetScene(), &Scenes::Lasting());
    Owner& heir = SceneObject::Create("office").AddComponent<Owner>();
    EXPECT_EQ(Owner::Instance(), &heir);
}

TEST_F(SingletonTest, TheFirstStarterOfASceneStays) {
    Opening& first = SceneObject::Create("start").AddComponent<Opening>();
    SceneObject& second = SceneObject::Create("again");
    second.AddComponent<Opening>();
    EXPECT_THAT(lines, testing::ElementsAre("[Opening] CommonStarter(Opening) already created!"));
    // The end of the one that came too late must not clear the instance of the first.
    second.Destroy();
    RunFrame();
    EXPECT_EQ(Opening::Instance(), &first);
    EXPECT_EQ(MonoStartController::AbstractInstance(), &first);
    first.Object().Destroy();
    RunFrame();
    EXPECT_FALSE(Opening::Instance());
    EXPECT_FALSE(MonoStartController::AbstractInstance());
}
