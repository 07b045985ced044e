/*
 * Holds one tile of the final screen, which adds up the amounts of one picture or shows the pet.
 * Being active is what marks a tile as taken.
 */
#include "meta/liftgame/lift_mini_game_reward.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "meta/liftgame/pet_picture.h"

REGISTER(LiftMiniGameReward);

void LiftMiniGameReward::Clear() {
    _amount = 0;
    rewardImage->sprite = nullptr;
    rewardAmount->SetText("");
    pet->Show(PetType::None);
    Object().SetActive(false);
}

void LiftMiniGameReward::SetRewardInfo(Picture* picture, const std::string& sign, int more) {
    // The amounts add up until Clear: 2 and then 3 with the sign "x" read x5.
    _amount += more;
    rewardImage->sprite = picture;
    rewardAmount->SetText(sign + std::to_string(_amount));
    Object().SetActive(true);
}

void LiftMiniGameReward::SetPetReward(PetType won) {
    // The sprite stays null after Clear, so a search for the picture of another prize passes over
    // the pet's tile.
    pet->Show(won);
    Object().SetActive(true);
}

bool LiftMiniGameReward::IsFree() const { return !Object().IsActiveSelf(); }
bool LiftMiniGameReward::Shows(const Picture* picture) const { return !IsFree() && rewardImage->sprite == picture; }
