/*
 * Shows hints with arrows and bubbles taken from pools. Each Assistance enters the controller's
 * list when it wakes and leaves it when destroyed. Show goes through that list, puts an arrow at
 * every active tag with the same hint, and adds a bubble if a personality is given.
 */
#include "gameplay/operation/assistance_controller.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/image.h"
#include "framework/services/object_pool.h"
#include "framework/services/sound_fx_controller.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/personality.h"
#include "gameplay/items/item_specifier.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/presentation/graphic_tag.h"
#include "gameplay/staff/employee.h"

REGISTER(AssistanceController);
REGISTER(Assistance);
REGISTER(HintBubble);

void HintBubble::Update() {
    // Only bubbles for full hands have an employee here, so other hints don't leave this way.
    if (fullHands && fullHands->CanTakeItem(1)) GetComponent<Animator>()->SetTrigger("Leave");
}

void AssistanceController::Show(const std::string& hint, Personality* personality) {
    const AssistanceController* controller = Instance();
    if (!controller) return;
    Log::Info(controller, "Hint: " + hint);
    // The list also holds tags that are switched off, and these get no arrow.
    for (const Ref<Assistance>& tag : controller->hintArrowsList)
        if (tag && tag->IsActiveAndEnabled() && tag->infoValue == hint) controller->CallHintArrows(tag->Object());
    if (personality) controller->CallHintBubble(*personality, hint);
}

void AssistanceController::CallHintArrows(SceneObject& target) const {
    if (!hintArrows) return;
    const PlayableEntity* station = target.GetComponent<PlayableEntity>();
    // A station may name a mark of its own for the arrow; anything else is marked at its own
    // position.
    SceneObject& anchor = station && station->targetMark ? *station->targetMark : target;
    SceneObject& arrow = *hintArrows->GetFromPool();
    arrow.SetPosition(GraphicTag::PlaceOver(anchor.Position()));
    if (GraphicTag* pin = arrow.GetComponent<GraphicTag>()) {
        // An arrow from the pool may have served another kind of target before, so both anchor and
        // pin are set anew each time. Only stations get an anchor to hold on to.
        pin->positionGrabbed = station ? &anchor : nullptr;
        pin->SetEnabled(station);
    }
    // Switched on last, when place and pin are already set.
    arrow.SetActive(true);
}

void AssistanceController::CallHintBubble(Personality& personality, const std::string& hint) const {
    if (!hintBubbles) return;
    SceneObject& bubble = *hintBubbles->GetFromPool();
    SceneObject* attacher = personality.transformAttacher;
    if (GraphicTag* pin = bubble.GetComponent<GraphicTag>()) pin->positionGrabbed = attacher ? attacher : &personality.Object();
    // Set to null for other hints too, or a reused bubble would still watch its former employee.
    // The cast also gives null for anyone who isn't an Employee.
    if (HintBubble* view = bubble.GetComponent<HintBubble>()) view->fullHands = hint == FullHands ? dynamic_cast<Employee*>(&personality) : nullptr;
    if (SceneObject* icon = bubble.Find("Icon")) icon->GetComponent<Image>()->sprite = GetHintIcon(hint);
    SoundFXController::Play(SoundType::InventoryFull);
    bubble.SetActive(true);
}

Picture* AssistanceController::GetHintIcon(const std::string& hint) {
    const LocationConfig* location = LocationConfig::Instance();
    if (!location) return nullptr;
    // The location's own icon goes first; otherwise the hint is read as an item, whose icon is
    // used.
    if (const auto icon = location->assistIcons.find(hint); icon != location->assistIcons.end()) return icon->second;
    return ItemSpecifier(hint).Icon();
}

Assistance& Assistance::AddTo(SceneObject& object, const std::string& hint) {
    Assistance& tag = object.AddComponent<Assistance>();
    tag.infoValue = hint;
    // Enabled says nothing while infoValue is empty, so an active tag has to announce itself once
    // the hint is set. An inactive one does so when it is switched on.
    if (tag.IsActiveAndEnabled()) tag.Enabled();
    return tag;
}

void Assistance::Show(Personality* personality) const { AssistanceController::Show(infoValue, personality); }

void Assistance::Wake() {
    if (AssistanceController* controller = AssistanceController::Instance()) controller->hintArrowsList.push_back(this);
}

// Unlike the entry in the list, which is made once in Wake, this is announced at each switching
// on.
void Assistance::Enabled() {
    AssistanceController* controller = AssistanceController::Instance();
    if (controller && !infoValue.empty()) controller->onNewAssist(infoValue);
}

void Assistance::Destroyed() {
    if (AssistanceController* controller = AssistanceController::Instance()) std::erase(controller->hintArrowsList, Ref<Assistance>(this));
}
