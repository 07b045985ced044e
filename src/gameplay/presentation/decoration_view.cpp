/*
 * Shows the chosen look of a decoration and makes it pulse while it is being chosen. The base
 * class reads the saved skin when enabled, follows change events for its PartId and calls
 * ShowSkin, which the two derived classes answer with a sprite or with a set of objects. startSize
 * is the scale that the pulse starts from and returns to.
 */
#include "gameplay/presentation/decoration_view.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite_renderer.h"
#include "events/records/meta_events.h"
#include "events/while_enabled.h"
#include "framework/config/hotel_decorations.h"
#include "framework/config/rows.h"
#include "profile/decorations_node.h"
#include "profile/progress_node.h"

REGISTER(DecorationView);
REGISTER(DecorationPartController);
REGISTER(DecorationSkinObjectActivate);

void DecorationView::Enabled() {
    startSize = Object().LocalScale();
    SubscribeWhileEnabled<&DecorationView::OnSkinChanged>(this);
    SubscribeWhileEnabled<&DecorationView::OnDecorationChoosed>(this);
    const DecorationsTypeData* saved = DecorationsNode::GetDataForDecoration(ProgressNode::CurrentSelectedLocation(), PartId);
    ShowSkin(saved ? saved->choosedSkin : 0);
}

// A pulse left running would make the next Enabled take a swollen scale for startSize.
void DecorationView::Disabled() { StopPulse(); }

void DecorationView::OnSkinChanged(const DecorationChangedEvent& event) {
    if (event.DecorationId == PartId) ShowSkin(event.SkinId);
}

void DecorationView::OnDecorationChoosed(const DecorationChoosedStateChanged& event) {
    if (event.Number != PartId) return;
    // Comes first, so that a repeated event doesn't start a second pulse on top of the first.
    StopPulse();
    if (event.IsEnabled) anim = Tween::Scale(&Object(), startSize * 1.05f, 1).With(Ease::Linear).Endless(Repeat::BackAndForth).Play();
}

void DecorationView::StopPulse() {
    if (!anim.IsRunning()) return;
    anim.Kill();
    Object().SetLocalScale(startSize);
}

void DecorationPartController::ShowSkin(int skinId) {
    if (!_renderer) _renderer = GetComponent<SpriteRenderer>();
    const DecorationType* thing = At(HotelDecorations::DataOf(ProgressNode::CurrentSelectedLocation()), PartId);
    const DecorationSet* look = thing ? At(thing->DecorationSets, skinId) : nullptr;
    const Ref<Picture>* drawing = look ? At(look->PartSprites, PartSpriteIdInSet) : nullptr;
    // If a step of the lookup finds nothing, the sprite is emptied rather than left showing the
    // former look.
    if (_renderer) _renderer->sprite = drawing ? *drawing : Ref<Picture>();
}

void DecorationSkinObjectActivate::ShowSkin(int skinId) {
    const Ref<SceneObject>* shown = At(GOPerSkin, skinId);
    if (!shown) return;
    // Compares objects, not indices: with {A, A, B} and skin 0, both entries of A switch it on. By
    // index the second would switch it off again.
    for (const Ref<SceneObject>& object : GOPerSkin)
        if (object) object->SetActive(object.Get() == shown->Get());
}
