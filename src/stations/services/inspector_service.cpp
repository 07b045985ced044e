/*
 * Plans one visit at the start of a level, counts spawned guests up to it and then sends the
 * inspector here. Once he has arrived, a bubble runs through its stages, and some of them cost
 * gold. Either staff start on him, which completes the bubble, or it expires and the failed goal
 * is reported. While _actionBubble is set he can be served; without it a start is refused.
 */
#include "stations/services/inspector_service.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/trees/behavior_tree.h"
#include "engine/trees/tree_task.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/services/object_pool.h"
#include "framework/session/level_run.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/game_session_setup.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/presentation/action_bubble_view.h"
#include "gameplay/staff/employee.h"
#include "gameplay/staff/inspector.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "profile/purchases_node.h"
#include "shared/request_bonus.h"

REGISTER(InspectorService);

// Shared by all instances and kept after the level, until the next OnGameStart sets it anew.
bool InspectorService::wasExpected = false;

namespace {

bool IsPaidOff() {
    // A hotel without an entry counts as not paid off, like one whose entry is false.
    const auto& hotels = PurchasesNode::Data().PurchasedOffInspector;
    const auto hotel = hotels.find(LocationConfig::Instance()->hotelName);
    return hotel != hotels.end() && hotel->second;
}

}  // namespace

void InspectorService::Wake() {
    OnsiteService::Wake();
    EventsController::Subscribe<&InspectorService::OnGuestsSpawned>(this);
    EventsController::Subscribe<Game_Clear, &InspectorService::OnGameClear>(this);
}

// The visit

void InspectorService::OnGameStart(const GameStartEvent& event) {
    OnsiteService::OnGameStart(event);
    const GameSessionSetup* director = HotelScene::LevelDirector();
    // Without a director, or once he is paid off, the number stays at -1, which a count that
    // starts at 0 and grows doesn't meet.
    _afterWhichGuestInspectorCome = director && !IsPaidOff() ? director->GetInspectorNumberToSpawn() : -1;
    wasExpected = _afterWhichGuestInspectorCome != -1;
    _guestSpawnCounter = 0;
    SetClickable(false);
    // Needed for a planned number of 0, which is met before the first guest spawns.
    CheckForVisit();
}

void InspectorService::OnGuestsSpawned(const SpawnedGuestsCountChangedEvent& event) {
    _guestSpawnCounter += event.spawnedGuestsChangedValue;
    CheckForVisit();
}

void InspectorService::CheckForVisit() {
    // Only an exact match calls him: with 3 planned, counts of 1 and 2 do nothing and 3 sends him.
    if (_guestSpawnCounter == _afterWhichGuestInspectorCome) _personInspector->Inspect(Object());
}

void InspectorService::OnInspectorComeToService() {
    if (!ActionBubbleView::Pool) return;  // there is no level's screen
    SetClickable(true);
    _actionBubble = ActionBubbleView::Pool->GetFromPool()->GetComponent<ActionBubbleView>();
    _actionBubble->Init(_personInspector->transformAttacher, LocationConfig::Instance()->assistIcons.at("inspectorWait"), _bubbleStates,
                        Bind<&InspectorService::Invoke>(this), Bind<&InspectorService::OnBubbleExpired>(this), Bind<&InspectorService::OnBubbleStage>(this), "");
}

void InspectorService::OnBubbleStage(int index) {
    // An index past the last state counts as green and is free: with two states, index 2 is
    // already past them.
    const BubbleColor color = index < static_cast<int>(_bubbleStates.size()) ? _bubbleStates[static_cast<std::size_t>(index)].Color : BubbleColor::Green;
    const int penalty = color == BubbleColor::Yellow ? _yellowZonePenalty : color == BubbleColor::Red ? _redZonePenalty : 0;
    if (penalty == 0 || !LevelRun::IsPlaying()) return;
    // The penalty is booked as a bonus below zero, so -5 takes five gold through the same path
    // that rewards use.
    const RequestBonus bonus{.goldBonus = penalty};
    LevelRun::Earn(bonus);
    EventsController::Fire(RequestRewarded{_actionBubble->ContentImageTransform(), bonus, false});
}

void InspectorService::OnBubbleExpired() {
    // Dropped first, so that a start which comes too late finds no bubble and is refused.
    _actionBubble = nullptr;
    SetClickable(false);
    _personInspector->LogicBehavior()->SendEvent("expired");
    if (LevelRun::IsPlaying()) EventsController::Fire(GoalIspectorFailed{});
}

// Looking after him

ActionBubbleView* InspectorService::Bubble() const { return _actionBubble; }

// Neither the line nor occupant matters here, unlike in the base class: the bubble alone decides.
// Clearing it keeps a second start from succeeding during the same visit.
bool InspectorService::OnStartLogic(Employee* servant) {
    if (!_actionBubble) return false;
    _actionBubble->Complete();
    _actionBubble = nullptr;
    if (servant) servant->LookTowards(_personInspector->Object());
    onSuccessfulStart();
    return true;
}

void InspectorService::OnEndLogic(TaskStatus status) {
    if (status != TaskStatus::Success) return;
    onDone();
    _personInspector->LogicBehavior()->SendEvent("completed");
    SetClickable(false);
}

void InspectorService::OnGameClear() {
    _personInspector->ShowSceleton(false);
    _actionBubble = nullptr;
}

void InspectorService::ApplyUpgradesToService() {
    OnsiteService::ApplyUpgradesToService();
    const HotelServiceUpgrade::ServiceUpgradeLevel* level = upgradeController->serviceUpgradeLevel();
    // Without data for the level both are 0, and OnBubbleStage then charges nothing.
    _yellowZonePenalty = level ? level->goldYellowZonePenalty : 0;
    _redZonePenalty = level ? level->goldRedZonePenalty : 0;
}
