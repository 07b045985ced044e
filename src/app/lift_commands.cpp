// What a script does in the lift game: ride.

#include <nlohmann/json.hpp>

#include "app/script_player.h"
#include "engine/core/scenes.h"
#include "engine/ui/button.h"
#include "profile/lift_mini_game_node.h"

namespace {

// A name that no object bears, an object without a button, and a button that is disabled or not
// interactable all count as not tappable, so the waits below can ask before the button exists.
bool CanTap(const std::string& name) {
    const SceneObject* object = Scenes::FindObject(name);
    const auto* button = object ? object->GetComponent<Button>() : nullptr;
    return button && button->IsActiveAndEnabled() && button->IsInteractable();
}

// Until the next guests are in the lift, or all rides are over.
void Ride(ScriptPlayer& player, const Arguments& arguments) {
    constexpr double Patience = 60;  // seconds
    if (arguments.size() != 1) throw ScriptError("takes a floor");
    const std::string button = "to_" + arguments[0];
    player.WaitUntil([&] { return CanTap(button); }, Patience, "guests in the lift");
    player.Run("tap " + button);
    // The button has to go dead first. Without this wait the next one could find it still tappable
    // right after the tap and end before the ride began.
    player.WaitUntil([&] { return !CanTap(button); }, Patience, "the lift to go");
    player.WaitUntil([&] { return CanTap(button) || CanTap("take"); }, Patience, "the end of the ride");
}

void WriteGame(Json& state) {
    const LiftMiniGameDataContainer& game = LiftMiniGameNode::Data();
    // Outside a running game the printed state gets no lift entry at all.
    if (!game.gameInProgress) return;
    state["lift"] = {{"tries", game.currentTries}, {"presents", game.currentUnlockedGifts.size()}, {"paws", LiftMiniGameNode::GetUnlockedPetKeysAmount()}};
}

[[maybe_unused]] const bool registered = ScriptPlayer::AddCommand("ride", Ride) && ScriptPlayer::AddState(WriteGame);

}  // namespace
