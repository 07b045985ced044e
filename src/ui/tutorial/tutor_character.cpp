/*
 * Shows a speaker's mood as a sprite, a puppet's animation or both, and fades the speaker in and
 * out through the CanvasGroup's alpha. TutorDouble reads that same alpha every frame to fade the
 * figure of the same portrait the opposite way.
 */
#include "ui/tutorial/tutor_character.h"

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "ui/tutorial/tutorial_window.h"

REGISTER(TutorCharacter);

void TutorCharacter::Play(CharacterEmotion emotion) {
    _currentEmotion = emotion;
    const std::string name = EnumName(emotion);
    if (picture) picture->SetSprite(pictures + ToLower(name));
    if (!charAnimator) return;
    charAnimator->ClearTrack(0);
    // A mood with an idle animation plays once and then hands over to PlayIdle, as "Normal" does
    // to "Normal_idle". Without one the mood itself repeats, so the puppet never stops.
    const bool hasIdle = charAnimator->HasAnimation(name + "_idle");
    PuppetPlay* play = charAnimator->Play(0, name, !hasIdle);
    if (play && hasIdle) play->completed.Add(Bind<&TutorCharacter::PlayIdle>(this));
}

void TutorCharacter::PlayIdle() { charAnimator->Play(0, EnumName(_currentEmotion) + "_idle", true); }

void TutorCharacter::FadeIn() {
    constexpr float Delay = 0.2f, Time = 0.25f;  // seconds
    // Two fades at once would both write the alpha.
    _fade.Kill();
    auto* group = GetComponent<CanvasGroup>();
    group->alpha = 0;
    _fade = Tween::Fade(group, 1, Time).With(Ease::Linear).Delay(Delay).Play();
}

void TutorCharacter::FadeOut() {
    _fade.Kill();
    _fade = Tween::Fade(GetComponent<CanvasGroup>(), 0, 0.2f).Play();
}

namespace {

// Somebody in a window who may also speak over it in a lesson. Nobody is there twice.
class TutorDouble : public Component {
public:
    Portrait portrait = Portrait::None;

protected:
    void Update() override {
        const TutorCharacter* speaker = TutorialWindow::Speaker();
        const bool isSpeaking = speaker && speaker->portrait == portrait;
        // With the speaker at 0.25 the double is at 0.75. Once the window is inactive there is no
        // speaker, and the double is back at 1.
        GetComponent<CanvasGroup>()->alpha = isSpeaking ? 1 - speaker->GetComponent<CanvasGroup>()->alpha : 1;
    }

    DESCRIBE(TutorDouble, (Component), (portrait))
};

REGISTER(TutorDouble);

}  // namespace
