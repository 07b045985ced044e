/*
 * Plays one guest of the lift game: the figure, the bubble with the wanted floor and the present
 * over the head. ComeAs resets the object, so the same few objects serve as new guests in the next
 * round. The methods that return a tween leave it to the caller to play it or to put it in a
 * sequence.
 */
#include "meta/liftgame/lift_mini_game_guest.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/config/resource_config.h"
#include "framework/util/collection_utils.h"
#include "profile/boosters_node.h"

REGISTER(LiftMiniGameGuest);

namespace {
constexpr float BubblePop = 0.5f, PrizePop = 0.2f, FadeTime = 0.15f;  // seconds
}

void LiftMiniGameGuest::ComeAs(const std::string& character, int floorRequest) {
    skeletonGraphic->SetCharacter(character);
    RandomizeSkin();
    _floorRequest = floorRequest;
    floorRequestText->SetText(std::to_string(floorRequest));
    bubbleImage->sprite = greenBubble;
    bubbleImage->Object().SetActive(false);
    HidePrize();
    PlayIdle();
    skeletonGraphic->color.a = 1;
    Object().SetActive(true);
}

// The first clothes of a figure are only there to draw on.
void LiftMiniGameGuest::RandomizeSkin() {
    std::vector<std::string> skins = skeletonGraphic->Skins();
    // With the skins a, default, b and c this leaves b and c. If nothing is left, the figure keeps
    // the skin it has.
    skins.erase(skins.begin());
    std::erase(skins, "default");
    if (!skins.empty()) skeletonGraphic->SetSkin(CollectionUtils::GetRandomElement(skins));
}

Tween LiftMiniGameGuest::WalkTo(Vec2 world, float seconds) {
    // Worked out at this call against the present parent, so set the parent before asking for the
    // walk.
    const Vec2 place = Object().Parent()->WorldTransform().Inverse().Apply(world);  // the house may scroll meanwhile
    return Tween::MoveLocal(&Object(), place, seconds)
        .With(Ease::Linear)
        .OnStart(Bind<&LiftMiniGameGuest::StartWalking>(this, place.x))
        .OnComplete(Bind<&LiftMiniGameGuest::PlayIdle>(this));
}

void LiftMiniGameGuest::StartWalking(float towards) {
    Object().SetActive(true);
    // Brings back a guest that Hide made invisible. This happens when the walk begins, not when it
    // is built, so guests in a sequence appear one by one.
    Tween::Fade(skeletonGraphic, 1, FadeTime).InGameTime().Play();
    // Both values are in the parent's space: a walk from x = 3 to x = 1 faces left.
    skeletonGraphic->facesLeft = towards < Object().LocalPosition().x;
    skeletonGraphic->Play(0, "Walk", true);
}

void LiftMiniGameGuest::PlayIdle() { skeletonGraphic->Play(0, "Idle", true); }
void LiftMiniGameGuest::TurnRight() { skeletonGraphic->facesLeft = false; }

Tween LiftMiniGameGuest::PopBubble() {
    SceneObject& bubble = bubbleImage->Object();
    // Active at once but at zero size, so nothing is seen until the tween is played.
    bubble.SetActive(true);
    bubble.SetLocalScale({0, 0});
    return Tween::Scale(&bubble, 1, BubblePop);
}

void LiftMiniGameGuest::BeHappy() {
    bubbleImage->Object().SetActive(false);
    skeletonGraphic->Play(0, "Happy", false);
}

void LiftMiniGameGuest::BeAngry() {
    bubbleImage->sprite = redBubble;
    skeletonGraphic->Play(0, "Angry", false);
}

void LiftMiniGameGuest::CalmDown() {
    bubbleImage->Object().SetActive(false);
    PlayIdle();
}

// Of several things the last one is seen. A present without any shows nothing.
void LiftMiniGameGuest::ShowPrize(const MiniGameConfig::GameRewardInfo& present) {
    // A paw is passed with the amount 0, for which SetPrize hides the number.
    if (present.IsPaw()) SetPrize(petPart, 0);
    for (const BoosterGiftSettings& booster : present.Boosters) SetPrize(BoostersNode::GetSprite(booster.Type, "big"), booster.Amount);
    for (const ResourceRewardInfo& resource : present.Resources) SetPrize(ResourceConfigManager::GetSprite(resource.Type), resource.Value);
}

void LiftMiniGameGuest::SetPrize(Picture* picture, int amount) {
    prizeImage->sprite = picture;
    prizeAmount->SetText(std::to_string(amount));
    prizeAmount->Object().SetActive(amount > 0);
    prizeObject->SetActive(true);
    prizeObject->SetLocalScale({0, 0});
    Tween::Scale(prizeObject, 1, PrizePop).InGameTime().Play();
}

void LiftMiniGameGuest::HidePrize() { prizeObject->SetActive(false); }

Tween LiftMiniGameGuest::Leave() { return Tween::Fade(skeletonGraphic, 0, FadeTime).OnComplete(Bind<&LiftMiniGameGuest::Hide>(this)); }

void LiftMiniGameGuest::Hide() {
    // Hide is also called without the fade of Leave, so it sets the alpha itself, and StartWalking
    // can fade in from there.
    skeletonGraphic->color.a = 0;
    Object().SetActive(false);
}
