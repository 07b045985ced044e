/*
 * Shows one door in a list of event levels: its colours, number, reward and completion, and the
 * effects played on it. It only displays what its owner sets.
 */
#include "meta/events/event_level_element.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/motion/clip_player.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

REGISTER(EventLevelElement);

// The action is handed over once, so the owner has to set it before Start.
void EventLevelElement::Start() { _cheatButton->Add(onCheatButtonPressed); }

void EventLevelElement::SetDoorColor(Picture* door, Picture* frame) {
    _door->sprite = door;
    _doorFrame->sprite = frame;
}

void EventLevelElement::SetIsCompleted(bool isDone) {
    _completeMark->SetActive(isDone);
    // The door leaf gives way to the mark; _doorFrame isn't touched here.
    _door->Object().SetActive(!isDone);
}

void EventLevelElement::SetRewardImage(Picture* picture) { _rewardImg->sprite = picture; }
void EventLevelElement::SetRewardActive(bool isShown) { GetRewardImageObj()->SetActive(isShown); }
// The picture's parent is what gets switched, so whatever else hangs under it appears and vanishes
// too.
SceneObject* EventLevelElement::GetRewardImageObj() const { return _rewardImg->Object().Parent(); }
void EventLevelElement::SetLevelNumber(int number) { _levelNumber->SetText(std::to_string(number)); }
void EventLevelElement::PlayShine() { _shineAnim->Play(); }
void EventLevelElement::StartParticles() { _starParticles->Play(); }

void EventLevelElement::StopParticles() {
    _starParticles->Clear();
    _starParticles->Stop();
}
