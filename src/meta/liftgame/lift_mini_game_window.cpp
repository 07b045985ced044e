/*
 * Runs the lift game as a chain of coroutines. GoOn starts GameCycle while tries are left, and the
 * cycle ends by calling GoOn again; with none left the final screen comes up. Within a cycle the
 * steps follow in order: the guests appear and board, the player picks a floor, the lift rides,
 * the guest of that floor gets the present and the others leave. Tries and gifts live in the
 * profile's node and are read anew through Game(), while _selectedFloor links the button taps to
 * the waiting coroutine.
 */
#include "meta/liftgame/lift_mini_game_window.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "framework/config/resource_config.h"
#include "framework/core/log.h"
#include "framework/layout/text_icons.h"
#include "framework/services/pause_manager.h"
#include "framework/services/sound_controller.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/util/collection_utils.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/liftgame/lift_house.h"
#include "meta/liftgame/lift_mini_game_guest.h"
#include "meta/liftgame/lift_mini_game_reward.h"
#include "meta/liftgame/pet_picture.h"
#include "meta/store/shop_window.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/lift_mini_game_node.h"
#include "ui/money_flights.h"

REGISTER(LiftMiniGameWindow);

namespace {

// How far the house moves down, by the floor where the lift stops; and the seconds before it follows the lift.
constexpr std::array HotelShifts{0.f, 0.f, -470.f, -970.f, -970.f};
constexpr float ShiftTime = 1.5f, DelayOnTheWayUp = 0.7f, DelayOnTheWayDown = 0.4f;

constexpr float TilesThatFit = 4;

// All times are seconds. Guests go one after the other: each `Gap` later than the one before.
constexpr float DownPerFloor = 1;
constexpr float BoardingPause = 0.5f, BoardingTime = 2, BoardingGap = 0.2f;
constexpr float ComingTime = 2, ComingTimePerGuestBehind = 0.3f, ComingGap = 0.4f;
constexpr float DoorStep = 1.5f, DoorStepTime = 0.5f;  // the lucky guest shows the present so far before the door, in units of the world
constexpr float ButtonsPunch = 0.06f, ButtonsPunchTime = 0.4f;
constexpr float PrizeTime = 1.5f, PawFlight = 1.5f;
constexpr float AngerTime = 1.1f, PauseAfterAnger = 0.2f;
constexpr float LeavingTime = 3.5f, LeavingTimePerGuestAhead = 0.3f, LeavingGap = 1.7f, ExitTime = 0.5f;

// To the end of a movement, which stands still while the game is paused.
Routine Played(Tween movement) {
    // The coroutine keeps its own copy of the parameter, so the reference in the lambda holds for
    // the whole wait.
    movement.InGameTime().Play();
    co_await Until([&movement] { return !movement.IsRunning(); });
}

LiftMiniGameDataContainer& Game() { return LiftMiniGameNode::Data(); }
Vec2 PlaceOf(const Component& point) { return point.Object().Position(); }

}  // namespace

void LiftMiniGameWindow::Start() {
    // The ground floor's button gets no handler, so no tap yields 0, the value by which
    // _selectedFloor says that nothing is chosen yet.
    for (LiftButton* button : liftButtons)
        if (!button->IsInitFloor()) button->GetComponent<Button>()->Add(Bind<&LiftMiniGameWindow::OnLiftButtonClicked>(this, button->targetFloor));
    completeGameButton->Add(Bind<&LiftMiniGameWindow::OnCompleteGameButtonClicked>(this));
    additionTryButton->Add(Bind<&LiftMiniGameWindow::OnAddTryButtonClicked>(this));
    openHelpPanelButton->Add(Bind<&LiftMiniGameWindow::OnOpenHelpPanelClicked>(this));
    closeHelpPanelButton->Add(Bind<&LiftMiniGameWindow::OnCloseHelpPanelClicked>(this));
    EventsController::Subscribe<&LiftMiniGameWindow::OnDisappeared>(this);
    SoundFXController::PlayMusic(SoundType::Lift_Game);

    // Taken before the first shift. MoveElevator adds its shift to this height and not to the
    // present one, so the shifts don't pile up.
    _hotelPosition = hotelRectTransform->AnchoredPosition().y;
    const PetType pet = LiftMiniGameNode::GetPossiblePet();
    petInfo->SetActive(pet != PetType::None);
    petRewardImage->Show(pet);
    UpdatePawsCounter();
    for (LiftMiniGameGuest* guest : guests) guest->Hide();
    Log::Info(this, "current tries  " + std::to_string(Game().currentTries));
    Log::Info(this, "rewards amount " + std::to_string(Game().currentUnlockedGifts.size()));
    GoOn();
}

void LiftMiniGameWindow::GoOn() {
    if (Game().currentTries > 0) {
        StartRoutine(GameCycle());
    } else {
        Log::Info(this, "Tries ended, game finished");
        ShowFinalScreen();
    }
}

// A guest who hasn't reached a room by then costs no try.
void LiftMiniGameWindow::OnDisappeared(const WindowsDissapearedEvent& event) {
    // Reacts to this window alone; another one that goes must not stop the round.
    if (event.windowState != GetComponent<WindowStateController>()) return;
    StopAllRoutines();
    SoundController::StartMusic();
}

// Lifts the pause of the help if the window goes while the help is open.
void LiftMiniGameWindow::Disabled() { PauseManager::UnpauseBy(this); }

// One try.
Routine LiftMiniGameWindow::GameCycle() {
    SpawnGuests();
    // In the first cycle the lift is already at the bottom, and the guests simply stand at their
    // spawn points.
    if (!elevator->IsOnGroundFloor()) co_await BringGuests();
    co_await Seconds(BoardingPause);
    co_await MoveGuestsInElevator();
    co_await LetFloorBeChosen();
    co_await MoveElevator(_selectedFloor);
    // Has to come after the ride, because the current floor changes when the lift arrives.
    LiftMiniGameGuest* lucky = CheckFloorForGuests();
    co_await SendSuccessGuest(lucky);
    co_await SendFailedGuests(lucky);
    Log::Info(this, "Cycle completed");
    EventsController::Fire(CycleCompleted{});
    GoOn();
}

// Four others each time. Each of them wants to go to another floor.
void LiftMiniGameWindow::SpawnGuests() {
    std::vector<std::string> characters = guestAssets;
    CollectionUtils::Shuffle(characters);
    if (Game().extraTries > 0) characters.assign(guests.size(), vipGuestAsset);
    // A shuffled run from 1: four guests may get 3, 1, 4, 2. So each floor from 1 to 4 has one
    // guest who wants it, which CheckFloorForGuests relies on.
    std::vector<int> floors(guests.size());
    std::iota(floors.begin(), floors.end(), 1);
    CollectionUtils::Shuffle(floors);
    for (std::size_t i = 0; i < guests.size(); i++) {
        guests[i]->ComeAs(characters[i], floors[i]);
        guests[i]->Object().SetParent(guestSpawnPoints[i], false);
        guests[i]->Object().SetLocalPosition({});
    }
}

// They walk in while the lift comes back.
Routine LiftMiniGameWindow::BringGuests() {
    // Runs beside the walk. Both are awaited below, since boarding needs the lift to be down.
    const RoutineHandle lift = StartRoutine(MoveElevator(0));
    const Vec2 door = elevator->GroundFloor().floorExitPoint->Position();
    Sequence arrival;
    for (std::size_t i = 0; i < guests.size(); i++) {
        guests[i]->Hide();
        guests[i]->Object().SetPosition(door);
        // The first in line walks longest. With four guests the first sets off at 0 and takes 2 +
        // 0.3 * 4 = 3.2 seconds; the last sets off at 1.2, takes 2.3 and arrives at 3.5. So they
        // leave the door 0.4 apart and arrive 0.1 apart.
        const float behind = static_cast<float>(guests.size() - i);
        arrival.Insert(ComingGap * static_cast<float>(i), guests[i]->WalkTo(guestSpawnPoints[i]->Position(), ComingTime + ComingTimePerGuestBehind * behind));
    }
    co_await Played(arrival);
    co_await Finished(lift);
}

Routine LiftMiniGameWindow::MoveGuestsInElevator() {
    Sequence boarding, bubbles;
    for (std::size_t i = 0; i < guests.size(); i++) {
        GuestSlot& slot = *elevator->guestSlots[i];
        // The slot becomes the parent before WalkTo, which reckons in the parent's space.
        // SendSuccessGuest later finds the slot through that parent.
        guests[i]->Object().SetParent(&slot.Object());
        boarding.Insert(BoardingGap * static_cast<float>(i), guests[i]->WalkTo(PlaceOf(slot), BoardingTime));
        bubbles.Join(guests[i]->PopBubble());
    }
    co_await Played(boarding);
    for (LiftMiniGameGuest* guest : guests) guest->TurnRight();
    SoundFXController::Play(SoundType::BubbleAppear);
    // Not awaited: the player can choose while the bubbles still grow.
    bubbles.InGameTime().Play();
}

// The buttons stir when it is the player's turn.
Routine LiftMiniGameWindow::LetFloorBeChosen() {
    // Reset before the wait, or the floor of the last round would end it at once.
    _selectedFloor = 0;
    Tween::Punch(&liftButtonsCanvasGroup->Object(), {ButtonsPunch, ButtonsPunch}, ButtonsPunchTime).InGameTime().Play();
    liftButtonsCanvasGroup->interactable = true;
    co_await Until([this] { return _selectedFloor > 0; });
    liftButtonsCanvasGroup->interactable = false;
}

void LiftMiniGameWindow::OnLiftButtonClicked(int floorNumber) {
    // The first tap counts: 3 and then 2 in quick succession leave 3.
    if (_selectedFloor == 0) _selectedFloor = floorNumber;
}

// The house moves down as the lift goes up, so that it stays in sight.
Routine LiftMiniGameWindow::MoveElevator(int floorNumber) {
    for (LiftButton* button : liftButtons) button->SetButtonPressed(button->targetFloor == floorNumber);
    const bool isGoingUp = floorNumber > 0;
    // Floors 0 to 4 have a shift, and at() throws for others. Floor 2 puts the house 470 below its
    // first height; floors 0 and 1 put it back at that height.
    const Vec2 view{hotelRectTransform->AnchoredPosition().x, _hotelPosition + HotelShifts.at(floorNumber)};
    Tween::MoveAnchored(hotelRectTransform, view, ShiftTime).With(Ease::Linear).Delay(isGoingUp ? DelayOnTheWayUp : DelayOnTheWayDown).InGameTime().Play();
    // Upwards the elevator's own time per floor applies, downwards DownPerFloor.
    const Tween ride = isGoingUp ? elevator->MoveToFloor(floorNumber) : elevator->MoveToFloor(floorNumber, DownPerFloor);
    co_await Played(ride);
    Log::Info(this, "Elevator arrived on " + std::to_string(floorNumber) + " floor");
    EventsController::Fire(LiftArrivedOnFloor{});
}

LiftMiniGameGuest* LiftMiniGameWindow::CheckFloorForGuests() const {
    // Call it on an upper floor, where SpawnGuests has given one guest that number; no guest asks
    // for the ground floor.
    return *std::ranges::find(guests, elevator->CurrentFloor().floorNumber, [](const auto& guest) { return guest->RequestedFloorNumber(); });
}

// Until the guest has shown the present. Then the others may leave.
Routine LiftMiniGameWindow::SendSuccessGuest(LiftMiniGameGuest* lucky) {
    const RoomPoint& room = elevator->CurrentFloor().GetRoomPoint();
    const float timeToExit = lucky->Object().GetComponentInParents<GuestSlot>()->timeToExit;
    // The two walks share the time. With timeToExit 0.5 and room.time 2 the first takes 0.5 + 2 -
    // 0.5 = 2 seconds to a spot 1.5 units left of the door, and the step to the door takes the
    // other 0.5.
    co_await Played(lucky->WalkTo(PlaceOf(room) - Vec2{DoorStep, 0}, timeToExit + room.time - DoorStepTime));

    // The try is used first, and the present is then read as the last of the unlocked gifts. It is
    // copied, so the code after the wait doesn't depend on the list.
    LiftMiniGameNode::UseGameTry();
    const MiniGameConfig::GameRewardInfo present = Game().currentUnlockedGifts.back().rewardInfo;
    lucky->BeHappy();
    lucky->ShowPrize(present);
    SoundFXController::Play(SoundType::Gift);
    Log::Info(this, "Guest give reward");
    co_await Seconds(PrizeTime);

    if (present.IsPaw()) SendPawToCounter(lucky->Prize().Position());
    lucky->HidePrize();
    SoundFXController::Play(SoundType::Door);
    Sequence().Append(lucky->WalkTo(PlaceOf(room), DoorStepTime)).Append(lucky->Leave()).InGameTime().Play();
}

Routine LiftMiniGameWindow::SendFailedGuests(LiftMiniGameGuest* lucky) {
    std::vector<LiftMiniGameGuest*> missed(guests.begin(), guests.end());
    std::erase(missed, lucky);
    for (LiftMiniGameGuest* guest : missed) guest->BeAngry();
    SoundFXController::Play(SoundType::BubbleDeath);
    co_await Seconds(AngerTime);
    for (LiftMiniGameGuest* guest : missed) guest->CalmDown();
    co_await Seconds(PauseAfterAnger);

    RoutineHandle last;
    // From the last slot to the first. With four guests and the lucky one at index 1, guests 3, 2
    // and 0 start at 0, 1.7 and 3.4 seconds and walk for 3.5, 3.8 and 4.4; the lucky one adds no
    // gap. Whoever starts last also walks longest, so waiting for that routine covers the others.
    for (std::size_t i = guests.size(); i-- > 0;) {
        if (guests[i] == lucky) continue;
        const float ahead = static_cast<float>(guests.size() - 1 - i);
        last = StartRoutine(SendFailedGuest(guests[i], LeavingTime + LeavingTimePerGuestAhead * ahead));
        co_await Seconds(LeavingGap);
    }
    co_await Finished(last);
}

// Shows on the way out what the player has missed.
Routine LiftMiniGameWindow::SendFailedGuest(LiftMiniGameGuest* guest, float seconds) {
    const Floor& floor = elevator->CurrentFloor();
    co_await Played(guest->WalkTo(floor.beforeFloorExitPoint->Position(), seconds));
    guest->ShowPrize(LiftMiniGameNode::GetFirstRewardFromPool());
    co_await Seconds(PrizeTime);
    guest->HidePrize();
    co_await Played(guest->WalkTo(floor.floorExitPoint->Position(), ExitTime));
    co_await Played(guest->Leave());
}

// The paws.

void LiftMiniGameWindow::SendPawToCounter(Vec2 from) {
    // The count is taken to include the flying paw already: a count of 3 picks index 2.
    const Image& place = *collectedPaws.at(LiftMiniGameNode::GetUnlockedPetKeysAmount() - 1);
    flyingPaw->SetActive(true);
    flyingPaw->SetPosition(from);
    SoundFXController::Play(SoundType::PositiveTap);
    // The counter changes when the paw lands: UpdatePawsCounter hides the flying one and redraws
    // the row.
    Tween::Move(flyingPaw, PlaceOf(place), PawFlight).InGameTime().OnComplete(Bind<&LiftMiniGameWindow::UpdatePawsCounter>(this)).Play();
}

void LiftMiniGameWindow::UpdatePawsCounter() {
    flyingPaw->SetActive(false);
    const std::size_t collected = LiftMiniGameNode::GetUnlockedPetKeysAmount();
    for (std::size_t i = 0; i < collectedPaws.size(); i++) collectedPaws[i]->sprite = i < collected ? collectedPawSprite : uncollectedPawSprite;
}

// The end.

void LiftMiniGameWindow::ShowFinalScreen() {
    const MiniGameConfig& config = MiniGameConfig::Instance();
    gameCompletePanel->SetActive(true);
    // No further try is offered once the limit per game is reached or the pet has been won.
    additionTryButton->Object().SetActive(Game().extraTries < config.ExtraUnlocksPerGame && !Game().isPetUnlockedInSession);
    additionTryPriceText->SetText(std::to_string(config.gemsPrice) + TextIcons::GetIconCode(ResourceType::Gems));
    ShowRewards();
}

void LiftMiniGameWindow::ShowRewards() {
    for (LiftMiniGameReward* tile : rewards) tile->Clear();
    // The pet comes right after the clearing, so it takes the first tile.
    if (Game().isPetUnlockedInSession) TileFor(nullptr).SetPetReward(LiftMiniGameNode::GetPossiblePet());
    for (const MiniGameGiftsData& gift : Game().currentUnlockedGifts) {
        for (const BoosterGiftSettings& booster : gift.rewardInfo.Boosters) {
            Picture* picture = BoostersNode::GetSprite(booster.Type, "big");
            TileFor(picture).SetRewardInfo(picture, "x", booster.Amount);
        }
        for (const ResourceRewardInfo& resource : gift.rewardInfo.Resources) {
            Picture* picture = ResourceConfigManager::GetSprite(resource.Type);
            TileFor(picture).SetRewardInfo(picture, "", resource.Value);
        }
    }
    const auto shown = std::ranges::count_if(rewards, [](const auto& tile) { return !tile->IsFree(); });
    // Four tiles fit at full size: 5 give 4 / 5 = 0.8, while 3 give 1.33, which is cut to 1.
    const float scale = std::min(1.f, TilesThatFit / static_cast<float>(shown));
    rewardParent->Object().SetLocalScale({scale, scale});
}

// The one that shows it already, or else the next free one.
LiftMiniGameReward& LiftMiniGameWindow::TileFor(const Picture* picture) {
    // Tiles fill from the front and are cleared together, so no taken tile follows a free one, and
    // a free one means that the picture isn't shown yet.
    for (LiftMiniGameReward* tile : rewards)
        if (tile->Shows(picture) || tile->IsFree()) return *tile;
    rewards.push_back(&Instantiate(*rewards.front(), &rewardParent->Object()));
    // The copy is made from the first tile, which may be filled, so it is emptied before use.
    rewards.back()->Clear();
    return *rewards.back();
}

void LiftMiniGameWindow::OnAddTryButtonClicked() {
    const MiniGameConfig& config = MiniGameConfig::Instance();
    if (!BalanceNode::CanSpend(config.gemsPrice, ResourceType::Gems)) {
        if (ShopWindow* shop = UIManager::Show<ShopWindow>()) shop->SetScrollToCenterByResourceType(ResourceType::Gems);
        return;
    }
    BalanceNode::RemoveResource(config.gemsPrice, ResourceType::Gems);
    LiftMiniGameNode::GenerateRewardsForGame(config.GameTriesPerExtra, true);
    LiftMiniGameNode::OnExtraUnlockGot();
    gameCompletePanel->SetActive(false);
    GoOn();
}

// A second tap finds nothing to take.
void LiftMiniGameWindow::OnCompleteGameButtonClicked() {
    if (!Game().gameInProgress) return;
    LiftMiniGameNode::FinishMiniGame();
    // Runs after FinishMiniGame and so needs that call to keep the list of gifts. TileFor finds
    // the tiles that ShowRewards has filled, and the flights take their places before the window
    // hides.
    for (const MiniGameGiftsData& gift : Game().currentUnlockedGifts)
        for (const ResourceRewardInfo& resource : gift.rewardInfo.Resources)
            MoneyFlights::FlyFrom(resource.Type, PlaceOf(TileFor(ResourceConfigManager::GetSprite(resource.Type))));
    GetComponent<WindowStateController>()->ForcedHide();
    EventsController::Fire(MiniGameFinishedEvent{});
}

// The help. Meanwhile the game stands still, and the back key closes only the help.

void LiftMiniGameWindow::OnOpenHelpPanelClicked() {
    PauseManager::PauseBy(this);
    helpPanel->SetActive(true);
    // closeButton now points at the help's button; the window's own is kept in _windowClose until
    // the help closes.
    _windowClose = std::exchange(closeButton, closeHelpPanelButton);
}

void LiftMiniGameWindow::OnCloseHelpPanelClicked() {
    PauseManager::UnpauseBy(this);
    helpPanel->SetActive(false);
    closeButton = _windowClose;
}
