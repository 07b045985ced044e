/*
 * Puts booster buttons into a running level and carries out their taps. The layout makes one
 * button for each listed type when it wakes, and at the start of a game shows those that the
 * session allows. A tap uses a booster that the player has; otherwise it opens the buying window,
 * which gets the same use method as its action. The counts come from BoostersNode and are redrawn
 * when it reports a change.
 */
#include "meta/boosters/gameplay_boosters_layout.h"

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "events/records/level_events.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/boosters/gameplay_booster.h"
#include "meta/boosters/booster_counter.h"
#include "meta/boosters/gameplay_booster_window.h"
#include "profile/boosters_node.h"

REGISTER(BoosterGameplayButton);
REGISTER(GameplayBoostersLayout);

void BoosterGameplayButton::Wake() { EventsController::Subscribe<&BoosterGameplayButton::OnBoosterCountChange>(this); }

void BoosterGameplayButton::SetupButton() {
    // Being open to the player isn't enough: the level must also hold a GameplayBooster of this
    // type, or there would be nothing to start.
    const bool isAvailable = BoostersNode::IsBoosterAvailable(boosterType) && GameplayBooster::Find(boosterType);
    Object().SetActive(isAvailable);
    if (!isAvailable) return;
    boosterImage->sprite = BoostersNode::GetSprite(boosterType, "big");
    ShowCount();
}

// The false means that a booster is never shown as taken along here, so the counter has either a
// number or a plus.
void BoosterGameplayButton::ShowCount() { boosterCounter->SetValue(BoostersNode::GetBoosterCount(boosterType), false); }

void BoosterGameplayButton::OnBoosterCountChange(const BoosterAmountChangedEvent& event) {
    if (event.boosterType == boosterType) ShowCount();
}

void BoosterGameplayButton::ButtonClicked() {
    if (!LevelRun::IsPlaying() || Clock::Real() < _restsUntil) return;
    if (BoostersNode::GetBoosterCount(boosterType) > 0) return UseCertainBooster();
    UIManager::Show<GameplayBoosterWindow>([this](GameplayBoosterWindow& window) { window.Show(boosterType, Bind<&BoosterGameplayButton::UseCertainBooster>(this)); });
}

// Where it would change nothing, it isn't spent.
void BoosterGameplayButton::UseCertainBooster() {
    // The buying window calls this too, some time after the tap, so the count is checked again
    // here.
    if (BoostersNode::GetBoosterCount(boosterType) <= 0) return;
    GameplayBooster* booster = GameplayBooster::Find(boosterType);
    // A refusal ends before the rest begins, so the player may try again at once.
    const bool isUseful = booster && booster->IsBoosterCanBeUsed();
    animator->SetTrigger(isUseful ? "Activate" : "FailActivate");
    if (!isUseful) return SoundFXController::Play(SoundType::ButtonRefused);
    constexpr double Rest = 0.6;  // seconds
    // After a use at 10.0 seconds, ButtonClicked ignores taps until 10.6.
    _restsUntil = Clock::Real() + Rest;
    // SpendActiveBoosters takes no type and works on what is active, so this booster has to be
    // activated first.
    BoostersNode::ActivateBooster(boosterType);
    BoostersNode::SpendActiveBoosters();
    booster->StartBooster();
}

void GameplayBoostersLayout::Wake() {
    for (const BoosterType type : availableBoosters) {
        // The type is set on the copy before any SetupButton, which looks everything up by it.
        BoosterGameplayButton& button = Instantiate(*inGameBoosterButtonSample, &Object());
        button.Object().SetName(EnumName(type));
        button.boosterType = type;
        _boostButtons.push_back(&button);
    }
    EventsController::Subscribe<&GameplayBoostersLayout::SetupBoosters>(this);
}

void GameplayBoostersLayout::SetupBoosters(const GameStartEvent&) {
    const std::vector<BoosterType> allowed = GameSessionMediator::GetSessionAvailableBoosters();
    for (const Ref<BoosterGameplayButton>& button : _boostButtons) {
        // An allowed button may still hide itself in SetupButton. Buttons that aren't allowed are
        // switched off but kept, so a later start can show them again.
        if (std::ranges::find(allowed, button->boosterType) != allowed.end()) button->SetupButton();
        else button->Object().SetActive(false);
    }
}
