/*
 * Shows one window in two roles: an invitation while an event is being prepared or is running, and
 * a result once it is over. SetWindowView picks the role from GameEventsNode, at the start and
 * again at each change of the event's state, and closes the window if neither fits. ShowWelcome
 * and ShowResult share the title, the characters' image and the main button, so each has to set
 * anew what the other may have left there. A notification each second keeps the invitation's timer
 * text current.
 */
#include "meta/events/game_event_window.h"

#include <algorithm>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/records/meta_events.h"
#include "events/while_enabled.h"
#include "framework/config/game_events_config.h"
#include "framework/core/log.h"
#include "framework/layout/text_icons.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/time/timer_task.h"
#include "framework/windows/window_state_controller.h"
#include "meta/offers/graphics_offer_panel.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/game_events_node.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/countdown_text.h"
#include "ui/gift_text.h"

REGISTER(GameEventWindow::Look);
REGISTER(GameEventWindow);

namespace {

// So many prizes stand in one row. More stand in two rows of five, in the same place.
constexpr std::size_t OneRow = 4;
constexpr float ScaleOfTwoRows = 0.73f;

bool IsWithSkins() {
    const auto* test = BehaviorsManager::GetBehavior<GameEventsBehavior>();
    // Skins are on offer in one test group only, and only while events are available to it.
    return test && test->IsEventsAvailable() && test->GetCurrentGroupType() == GameEventsGroup::C_reward_skin;
}

std::size_t GiftCount(GameEventName name) {
    const GameEventsConfig::EventConfig* event = GameEventsConfigManager::Instance()->GetEventConfig(name);
    std::size_t count = 0;
    // An unknown event gives an empty list and so a count of 0. Chapters with 2, 1 and 4 gifts
    // give 7. The temporary list lives until the loop ends.
    for (const ChapterSettings& chapter : event ? event->EventChapters : std::vector<ChapterSettings>()) count += chapter.Gifts.size();
    return count;
}

std::string LevelsPassedText(GameEventName event, int passed) {
    const int count = GameEventsConfigManager::Instance()->GetLevelCountInEvent(event);
    // Progress is capped at the event's length: 32 passed out of 30 reads as 30 of 30.
    return Localization::Format("Event2021/GameEventsWindowLevelsPassed", std::min(passed, count), count);
}

std::string AmountText(int amount, ResourceType resource) { return std::to_string(amount) + TextIcons::GetIconCode(resource); }

}  // namespace

void GameEventWindow::Enabled() {
    node_timers::NotifyEachSecond(Bind<&GameEventWindow::SetText>(this), true);
    SubscribeWhileEnabled<GameEventStateChangedEvent, &GameEventWindow::SetWindowView>(this);
}

// Has to name the same method as in Enabled, or the closed window would go on being called each
// second.
void GameEventWindow::Disabled() { node_timers::NotifyEachSecond(Bind<&GameEventWindow::SetText>(this), false); }

void GameEventWindow::Start() {
    SetWindowView();
    // The sound belongs to the result; an invitation opens without it.
    if (GameEventsNode::CanShowEventCompleteWindow()) SoundFXController::Play(SoundType::Gift);
}

// The event may begin while the player reads about it, or end.
void GameEventWindow::SetWindowView() {
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    const bool isOn = event && (event->eventState == EventState::Preparing || event->eventState == EventState::InProgress);
    const bool isOver = GameEventsNode::CanShowEventCompleteWindow();
    // Also reached while the window is open, for example when the event ends and there is no
    // result to show.
    if (!isOn && !isOver) return GetComponent<WindowStateController>()->ForcedHide();

    // The looks are filled from the template, so an event can lack one. Checking here keeps the
    // at() calls below from throwing.
    if (!looks.contains(event->eventName)) {
        Log::Error(this, "data/templates/windows/game_event.json has no look for " + EnumName(event->eventName));
        return GetComponent<WindowStateController>()->ForcedHide();
    }
    title->SetKey(looks.at(event->eventName).title);
    // With the result on show the close button is gone, which leads the player to applyButton,
    // where the event is marked as completed. Ref() gives both entries of the list the same type.
    for (const Ref<SceneObject>& part : {eventPreparingPart, Ref(&closeButton->Object())}) part->SetActive(!isOver);
    for (const Ref<SceneObject>& part : {levelsPassedBlock, coinsConversionBlock}) part->SetActive(isOver);
    if (isOver) ShowResult(*event);
    else ShowWelcome(*event);
}

void GameEventWindow::ShowWelcome(const GameEventSaveToken& event) {
    const bool withSkins = IsWithSkins();
    const Look& look = looks.at(event.eventName);
    const GameEventsConfig::EventConfig* config = GameEventsConfigManager::Instance()->GetEventConfig(event.eventName);
    const bool isHere = config && config->EventLocation == ProgressNode::CurrentSelectedLocation();
    // Clears the characters that an earlier result may have left in this window.
    charactersImage->sprite = nullptr;
    posterImage->sprite = look.poster;
    // The look's own description is for players whose selected hotel is already the event's. The
    // others get a general text, with or without skins.
    prepare_eventDescription->SetKey(isHere ? look.description : withSkins ? "Event2021/WelcomeWindowSkin" : "Event2021/WelcomWindowNoSkin");
    prepare_uniqRewardsObject->SetActive(withSkins);
    giftsAmount->SetText("x" + std::to_string(GiftCount(event.eventName)));
    actionButtonText->SetKey("Event2021/StartEvent");
    // During preparation the button is there but can't be pressed. The change to InProgress brings
    // SetWindowView round again and turns it on.
    applyButton->interactable = event.eventState == EventState::InProgress;
    // SetOnly replaces the handler. This method can run several times, and the result uses the
    // same button for something else.
    applyButton->SetOnly(Bind<&GameEventWindow::OnFirstEventEnter>(this));
    SetText();
}

void GameEventWindow::SetText() {
    const GameEventSaveToken* event = GameEventsNode::LastGameEventData();
    const auto& timer = GameEventsNode::Data().eventStatesTimer;
    if (!event || !timer) return;
    const bool isWaiting = event->eventState == EventState::Preparing;
    // The invitation counts no progress yet: once a 30-level event has begun, the text is made
    // from 0 and 30.
    eventTimerText->SetText(isWaiting ? Localization::Format("Event2021/StartsIn", CountdownText(timer->LeftTime())) : LevelsPassedText(event->eventName, 0));
}

void GameEventWindow::ShowResult(const GameEventSaveToken& event) {
    // Stands before the balance and the collected rewards are read, so that whatever it adds is in
    // the figures below.
    GameEventsNode::GainReward();  // the last chest may never have been opened
    const bool isHappy = GameEventsNode::IsLastEventFullyCompleted();
    charactersImage->sprite = isHappy ? happyCharacters : sadCharacters;
    eventSuccessPart->SetActive(isHappy);
    eventFinishedPart->SetActive(!isHappy);
    success_uniqRewardsObject->SetActive(isHappy && IsWithSkins());
    // The saved progress is first turned into a number of levels, which LevelsPassedText then
    // caps.
    levelsPassedText->SetText(
        LevelsPassedText(event.eventName, GameEventsConfigManager::Instance()->GetAmountOfLevelInEvent(event.eventName, *event.eventProgress)));
    eventGoldEarned->SetText(AmountText(BalanceNode::GetResourceCount(ResourceType::EventGold), ResourceType::EventGold));
    goldConverted->SetText(AmountText(GameEventsNode::GetConvertedAmountFromEvent(), ResourceType::Gold));
    actionButtonText->SetKey("Event2021/GetButton");
    applyButton->interactable = true;
    applyButton->SetOnly(Bind<&GameEventWindow::OnApplyButtonPressed>(this));
    // Each outcome has its own parent for the prizes, and it has to be the one in the part
    // switched on above.
    SetRewardsInfo(*event.collectedRewards, isHappy ? *success_RewardsParent : *finished_RewardsParent);
}

void GameEventWindow::SetRewardsInfo(const EventCollectedRewards& collected, SceneObject& parent) {
    for (SceneObject* old : parent.Children())
        if (old != &offerItemPrefab->Object()) old->Destroy();
    std::size_t count = 0;
    const auto add = [&](Picture* picture, const std::string& amount, const std::string& explanation) {
        OfferItem& item = Instantiate(*offerItemPrefab, &parent);
        item.Init(picture, amount, explanation);
        // A copy may start out switched off like its template.
        item.Object().SetActive(true);
        count++;
    };
    // For example, "gems" loads art/interface/icons/gems.
    const auto icon = [](const char* name) { return Assets::Load<Picture>(std::string("art/interface/icons/") + name); };
    const std::string livesText = Localization::Get("ChestWindowTab/InfLiveRewardDesc");
    for (const auto& [booster, amount] : collected.collectedBoosters)
        add(BoostersNode::GetSprite(booster, "big"), std::to_string(amount), Localization::Get("AdditionalWindowTab/Description" + EnumName(booster)));
    // Lives and gems get an item only when there are some, so a zero never shows up as a prize.
    if (collected.collectedInfLives > 0) add(icon("infinite_lives"), GiftDurationText(collected.collectedInfLives), livesText);
    if (collected.collectedInfEventLives > 0) add(icon("infinite_event_lives"), GiftDurationText(collected.collectedInfEventLives), livesText);
    if (const int gems = collected.collectedGems; gems > 0)
        add(icon("gems"), std::to_string(gems), Localization::Format("ChestWindowTab/GemsRewardDesc", gems));
    // Four prizes keep the full size, a fifth shrinks them all to 0.73. The scale is set in both
    // cases, because the parent may still have the one from an earlier filling.
    const float scale = count > OneRow ? ScaleOfTwoRows : 1;
    parent.SetLocalScale({scale, scale});
}

void GameEventWindow::OnFirstEventEnter() {
    GetComponent<WindowStateController>()->ForcedHide();
    GameEventsNode::GoToEventLocation();
}

void GameEventWindow::OnApplyButtonPressed() {
    // Marked before the window hides: EventsButtonUI refreshes on WindowHideEvent and should find
    // the event already completed by then.
    GameEventsNode::SetLastEventUserCompleted();
    GetComponent<WindowStateController>()->ForcedHide();
}
