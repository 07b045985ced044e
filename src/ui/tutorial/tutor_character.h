#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "ui/tutorial/portrait.h"

class Image;
class Puppet;

// Somebody who speaks in tutorials: a puppet that plays its mood, or a picture for each mood.
class TutorCharacter : public Component {
public:
    Portrait portrait = Portrait::None;

    void Play(CharacterEmotion emotion);
    void FadeIn();
    void FadeOut();

private:
    void PlayIdle();

    Ref<Puppet> charAnimator;
    Ref<Image> picture;
    std::string pictures;  // "art/portraits/hostess_", and then "happy"
    CharacterEmotion _currentEmotion = CharacterEmotion::Normal;
    Tween _fade;

    DESCRIBE(TutorCharacter, (Component), (portrait, charAnimator, picture, pictures))
};
