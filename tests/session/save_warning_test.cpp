/*
 * Makes a save fail by putting a folder where the new file has to go, follows the failure to the
 * window that tells the player, then clears the way and lets the window's button save again.
 */
#include "session/save_warning.h"

#include "engine/base/files.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "framework/windows/ui_manager.h"
#include "profile/balance_node.h"
#include "profile/profile_world.h"
#include "ui/some_error_window.h"

class SaveWarningTest : public ProfileTest {};

TEST_F(SaveWarningTest, WhatCantBeSavedIsToldAndTriedAgain) {
    SceneObject& managers = SceneObject::Create("managers");
    managers.AddComponent<UIManager>();
    managers.AddComponent<SaveWarning>();
    const std::string inTheWay = folder + "/saves/game.json.new";
    // A folder can't be written to like a file, so saving fails for as long as it stands there.
    Files::CreateFolder(inTheWay);
    BalanceNode::AddResource(5, ResourceType::Gold);
    EXPECT_FALSE(ProfileManager::SaveAndWait());
    Run(1);

    const auto* window = UIManager::GetWindow<SomeErrorWindow>(WindowsEnum::SomeErrorWindow);
    ASSERT_TRUE(window);
    EXPECT_EQ(window->description->GetText(), Localization::Get("SomeErrorWindowTab/NotSaved"));
    Jobs::WaitForOrdered();  // the window's appearance saved once more
    RunFrame();
    EXPECT_FALSE(TakeErrors().empty());
    // The folder has to go before the button is invoked, or the new try would fail too.
    Files::Remove(inTheWay);
    window->tryAgainButton->Invoke();
    Run(1);
    EXPECT_TRUE(ProfileManager::SaveAndWait());
    EXPECT_TRUE(Files::Exists(folder + "/saves/game.json"));
    EXPECT_FALSE(UIManager::IsAnyWindowOpened());
}
