#pragma once

#include <vector>

#include "engine/core/component.h"
#include "shared/booster_type.h"

class Image;
class Text;

// Takes a booster along into the level. So far it only shows what the player has.
class BoosterButton : public Component {
public:
    BoosterType type = BoosterType::None;

    void Init();
    void BoosterClicked() {}

private:
    Ref<SceneObject> stateOpen, stateClosed;  // one of them shows
    std::vector<Ref<SceneObject>> _activeEffectsCollection;
    Ref<Image> boosterImage;
    Ref<SceneObject> boosterCount, plusImage;  // how many there are, or that more can be had
    Ref<Text> amountText;
    Ref<SceneObject> activationImage;          // it comes along
    Ref<SceneObject> timerObject;
    Ref<Text> timerLabel;

    DESCRIBE(BoosterButton, (Component), (type, stateOpen, stateClosed, _activeEffectsCollection, boosterImage, boosterCount, plusImage, amountText,
                                          activationImage, timerObject, timerLabel))
};
