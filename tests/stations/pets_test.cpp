/*
 * Watches pets do their work during real levels. Each test unlocks a pet, starts a level and plays
 * on until the pet has chosen a guest or a room, then checks how long the effect lasts and what
 * ends it. Quitting halfway and changing the pet are covered too, since a pet outlives the level
 * in which it works.
 */
#include "engine/core/scenes.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/session/level_run.h"
#include "gameplay/characters/guest.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/requests/request.h"
#include "profile/pets_node.h"
#include "stations/hotel_world.h"
#include "stations/pets/pet.h"

// Pets at work in the first hotel.
class PetsTest : public HotelWorldTest {
protected:
    PetsTest() : HotelWorldTest(8) {}

    static Pet& Bring(PetType type) {
        // The pet must be unlocked before the level starts, because it is looked up in the scene
        // right after that.
        PetsNode::UnlockPet(type);
        HotelPlayer::StartLevel();
        return *Scenes::FindFirstInScene<Pet>(false);
    }
    // A good player goes on until it is so.
    template <class Condition>
    static void PlayUntil(Condition condition) {
        // Hides the function of the same name in the base class. The player makes a move before
        // each check, and the wait may last up to 300.
        Until([&] {
            HotelPlayer::Look();
            return condition();
        }, 300);
    }
    static const Guest* Calmed() {
        // A guest in the list may be gone or have no request, so both are checked before the
        // freeze is asked for.
        for (const Ref<SceneObject>& object : GameSessionSetup::Instance()->GetAllGuests())
            if (const Guest* guest = object ? object->GetComponent<Guest>() : nullptr; guest && guest->request && guest->request->SpecialFreezeApplied()) return guest;
        return nullptr;
    }
};

TEST_F(PetsTest, TheCatStopsTheTimeOfAGuest) {
    const Pet& cat = Bring(PetType::Cat);
    EXPECT_FALSE(cat.HaveActiveSpell());
    PlayUntil([] { return Calmed() != nullptr; });
    // A copy of the pointer keeps the request alive even if the guest leaves before the last
    // check.
    const std::shared_ptr<Request> request = Calmed()->request;
    const float waited = request->performingTime;
    Run(3);
    EXPECT_EQ(request->performingTime, waited);
    // The freeze holds for the first 3 seconds and has ended by 6.2.
    Run(3.2);
    EXPECT_FALSE(request->SpecialFreezeApplied());
    Until([&] { return !cat.HaveActiveTarget(); });
    Run(10);
    EXPECT_FALSE(cat.HaveActiveSpell());  // it sleeps
}

TEST_F(PetsTest, ThePandaCleansWhatItHasChosen) {
    for (const bool atStation : {true, false}) {
        // In the second round each room gets a dirtyRoomUser on an object of its own, so that the
        // panda has to clean there.
        if (!atStation)
            for (GuestRoom* room : Rooms()) room->dirtyRoomUser = &SceneObject::Create("dirt").AddComponent<PlayableEntity>();
        const Pet& panda = Bring(PetType::RedPanda);
        PlayUntil([&] { return panda.IsAbilityInProcess(); });
        GuestRoom& room = *panda.TargetRoom();
        EXPECT_TRUE(room.IsCleanedByPet());
        PlayUntil([&] { return !room.CurrentGuest(); });
        Run(1);
        EXPECT_FALSE(room.IsClean());  // it takes its time
        Until([&] { return room.IsClean(); }, 8);
        // The room is clean first, and the panda's claim on it is dropped only afterwards.
        Until([&] { return !room.IsCleanedByPet(); }, 8);
        Quit();
    }
}

TEST_F(PetsTest, EachLevelBeginsWithARestedPet) {
    Pet& cat = Bring(PetType::Cat);
    for (int level = 0; level < 2; level++) {
        PlayUntil([] { return Calmed() != nullptr; });
        EventsController::Fire(GameForceQuitEvent{});  // in the middle of its work
        Run(1);
        HotelPlayer::StartLevel();
        // The same object serves again in the new level, so its spell, ability and target all have
        // to be reset.
        EXPECT_EQ(Scenes::FindFirstInScene<Pet>(false), &cat);
        EXPECT_FALSE(cat.HaveActiveSpell() || cat.IsAbilityInProcess() || cat.HaveActiveTarget());
    }
    PlayUntil([] { return !LevelRun::IsPlaying(); });  // no guest waits for it for ever

    PetsNode::UnlockPet(PetType::RedPanda);
    HotelPlayer::StartLevel();
    // A frame passes before the count, after which only the panda may be left of the two pets.
    RunFrame();
    EXPECT_EQ(Scenes::FindAllInScene<Pet>().size(), 1u);
    EXPECT_EQ(Scenes::FindFirstInScene<Pet>()->petType, PetType::RedPanda);
}
