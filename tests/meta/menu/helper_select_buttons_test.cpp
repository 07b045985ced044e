/*
 * Checks the selectors in the level start window that choose a helper, a pet or the clock. The
 * tests change what the player owns, open the window anew so that it shows that state, and read
 * the choice back from the profile or look at the selector's parts.
 */
#include "meta/menu/helper_select_buttons.h"

#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "framework/config/passives_config.h"
#include "meta/menu/level_start_window.h"
#include "meta/menu/menu_world.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"

class HelperSelectTest : public MenuWorldTest {
protected:
    HelperSelectTest() : MenuWorldTest(5) {}

    // The reference belongs to the window just shown. After hiding that window, call this again
    // instead of using the old one.
    static SceneObject& Open(const char* selector) {
        SceneObject& object = *UIManager::Show<LevelStartWindow>()->Object().Find(selector);
        Run(0.5);
        return object;
    }
};

TEST_F(HelperSelectTest, APetComesAlongAndAnotherInItsPlace) {
    EXPECT_FALSE(Open("pet").IsActive());
    UIManager::ForceHideAll();
    Run(0.5);
    PetsNode::UnlockPet(PetType::RedPanda);
    PetsNode::UnlockPet(PetType::Cat);
    // With pets unlocked but none selected, opening the window has to choose one by itself.
    PetsNode::SelectPet(PetType::None);
    const SceneObject& pet = Open("pet");
    EXPECT_EQ(PetsNode::CurrentSelectedPet(), PetType::Cat);
    const Button& next = *pet.Find("next")->GetComponent<Button>();
    EXPECT_TRUE(next.Object().IsActive());
    next.onClick();
    EXPECT_EQ(PetsNode::CurrentSelectedPet(), PetType::RedPanda);
    // There are two pets, so the second press comes round to the first again.
    next.onClick();
    EXPECT_EQ(PetsNode::CurrentSelectedPet(), PetType::Cat);
}

// The clock is offered only to some players.
TEST_F(HelperSelectTest, ALockedClockShowsItsLock) {
    SceneObject& clock = Open("passive");
    EXPECT_FALSE(clock.IsActive());
    // Switched on by hand, because this player isn't offered the clock and its parts would stay
    // out of sight.
    clock.SetActive(true);
    EXPECT_TRUE(clock.Find("lock")->IsActive());
    EXPECT_TRUE(clock.Find("buy")->IsActive());
    PassivesNode::UnlockPassive(PassivesType::Clock);
    UIManager::ForceHideAll();
    Run(0.5);
    SceneObject& unlocked = Open("passive");
    unlocked.SetActive(true);
    EXPECT_FALSE(unlocked.Find("lock")->IsActive());
    EXPECT_FALSE(unlocked.Find("next")->IsActive());  // there is but one
}
