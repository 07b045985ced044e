#pragma once

#include <string>

#include "engine/core/component.h"
#include "shared/pet_type.h"

class Image;
class PetPicture;
class Picture;
class Text;

// What the game has brought of one thing; or the pet. Nothing is seen of it before that.
class LiftMiniGameReward : public Component {
public:
    void Clear();
    void SetRewardInfo(Picture* picture, const std::string& sign, int more);
    void SetPetReward(PetType pet);

    bool IsFree() const;
    bool Shows(const Picture* picture) const;

private:
    Ref<Image> rewardImage;
    Ref<PetPicture> pet;
    Ref<Text> rewardAmount;
    int _amount = 0;

    DESCRIBE(LiftMiniGameReward, (Component), (rewardImage, pet, rewardAmount))
};
