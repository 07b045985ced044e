/*
 * Loads a small scene whose collection component gives a name to an object path, then checks that
 * the name finds that object, that an unknown name gives null, and that adding the same name again
 * replaces the object.
 */
#include "engine/core/scenes.h"
#include "gameplay/tasks/tutorial_object_collection.h"

#include "world.h"

class TutorialObjectsTest : public WorldTest {};

TEST_F(TutorialObjectsTest, KnowsTheObjectsThatTheSceneNames) {
    WriteData("scenes/Hotel.json", R"({"objects": [
        {"name": "room"},
        {"name": "names", "components": {"TutorialObjectCollectionScene": {"TutorialObjects": {"FirstRoom": "/room"}}}}]})");
    Scenes::Load("Hotel");
    RunFrame();

    TutorialObjectCollectionScene& names = *TutorialObjectCollectionScene::Instance();
    EXPECT_EQ(names.GetTutorialObject("FirstRoom"), Scenes::FindObject("room"));
    EXPECT_EQ(names.GetTutorialObject("SecondRoom"), nullptr);
    names.AddTutorialObject("FirstRoom", &names.Object());
    EXPECT_EQ(names.GetTutorialObject("FirstRoom"), &names.Object());
}
