/*
 * Runs a bubble gum machine that has to be bought before it serves guests. A tap ends in Touch,
 * which may open an offer to buy, serve the first guest in line or, while the hand-over is
 * holding, make that guest angry. Serving tells the request of its success, hands out an item
 * after a delay and sends the guest on to the next queue. A purchase is shown by Reveal; while
 * isJustUpgraded is set, taps are refused and other updates don't change the look.
 */
#include "stations/services/bubble_gum_machine.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/motion/clip_player.h"
#include "engine/ui/input.h"
#include "engine/ui/pointing.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/config/special_offers_config.h"
#include "framework/core/log.h"
#include "framework/services/object_pool.h"
#include "framework/session/game_session_mediator.h"
#include "framework/session/level_run.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/characters/guest.h"
#include "gameplay/hotel/guest_queue.h"
#include "gameplay/items/item.h"
#include "gameplay/items/item_user_custom.h"
#include "gameplay/requests/request.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "profile/purchases_node.h"
#include "stations/items/item_pools.h"

REGISTER(BubbleGumMachine);

namespace {
constexpr int ItemsAtFirst = 2;
constexpr double EffectSeconds = 0.5;
constexpr double SecondsInHand = 1;
}  // namespace

void BubbleGumMachine::Wake() {
    HotelService::Wake();
    if (!guestsQueue) guestsQueue = GetComponent<GuestQueue>();
    // Without an item name itemsPool stays null, and Serve then hands out nothing.
    if (!dispenseItem.Name.empty()) itemsPool = &AddItemPool(Object(), dispenseItem, ItemsAtFirst);
    handOver.line = guestsQueue;
    handOver.nextLine = queueDependency;
    handOver.waitIcon = "bubbleGumWait";
    handOver.waitMessage = "Show wait bubble";
    handOver.onReleased = Bind(this, [this] { Log::Info(this, "Человек идет от жвачки к ресепшену"); });
    handOver.Attach(*this);
    EventsController::Subscribe<UpdateEntities, &BubbleGumMachine::OnUpdateEntities>(this);
    EventsController::Subscribe<&BubbleGumMachine::OnBought>(this);
}

void BubbleGumMachine::Start() { ApplyUpgradesToService(); }

bool BubbleGumMachine::HaveFreeSlotsInQueue() const { return guestsQueue->IsQueueHaveFreeSlots(); }
bool BubbleGumMachine::IsOwned() const { return upgradeController->Level() > 0; }

void BubbleGumMachine::OnStartAnimation() {
    if (animator) animator->Play(activeAnimationKey);
}
void BubbleGumMachine::OnFinishAnimation() {
    if (animator) animator->Play(idleAnimationKey);
}

// Its look

void BubbleGumMachine::ApplyUpgradesToService() {
    const bool isAway = GameSessionMediator::IsInEvent();  // it stays covered while another event is on
    // There are two covers: the machine needs a level above 0, the other pair only an unlocked
    // upgrade. Unlocked but not yet bought, it shows the second pair open and the machine locked.
    ShowLock(IsOwned() && !isAway, unlockedMachine, lockedMachine);
    ShowLock(upgradeController->IsUnlocked() && !isAway, Unlocked, Locked);
    upgradeController->isJustUpgraded = false;
}

void BubbleGumMachine::OnUpdateEntities() {
    // Reveal changes the look after its effect; doing it here would show the new machine too early
    // and clear the flag.
    if (!upgradeController->isJustUpgraded) ApplyUpgradesToService();
}

void BubbleGumMachine::OnBought(const TargetedEntityUpdate& event) {
    if (event.Type == upgradeController->upgradeType) StartRoutine(Reveal());
}

Routine BubbleGumMachine::Reveal() {
    upgradeController->PlayUpgradeEffect();
    co_await Seconds(EffectSeconds);
    // Refresh comes first, because ApplyUpgradesToService reads its state from the controller.
    upgradeController->Refresh();
    ApplyUpgradesToService();
}

// Taps

void BubbleGumMachine::OnTapped() {
    HotelService::OnTapped();
    Touch();
}

void BubbleGumMachine::OnMouseTapBehavior(bool fromBubble) {
    // Goes straight to Touch and not through Invoke, so this tap queues no task for staff.
    if (fromBubble || !cantInteractOverObjects || !Pointing::ElementAt(Input::PointerPosition())) Touch();
}

void BubbleGumMachine::Touch() {
    const bool isOpen = isInteractable && LevelRun::IsPlaying() && !LevelRun::IsTutorActive() && !GameSessionMediator::IsInEvent();
    if (!isOpen || upgradeController->isJustUpgraded || handOver.IsReleasing() || UIManager::IsAnyWindowOpened()) return;
    if (!IsOwned()) {
        // The saved level is checked as well as IsOwned, so a machine already paid for isn't
        // offered again before the controller has caught up.
        const bool isForSale = upgradeController->IsUnlocked() && upgradeController->GetSavedUpgradeLevel() == 0;
        if (isForSale) OfferToBuy();
        return;
    }
    Guest* first = FirstAvailableGuest(*guestsQueue);
    if (!first || first->request->IsLocked()) return;
    if (handOver.IsHolding())
        first->SendRequestEvent("get-angry");
    else
        Serve(*first);
}

// While an offer for it runs, that is the one. Where there is none, it costs what its upgrade says.
void BubbleGumMachine::OfferToBuy() const {
    const bool isReduced = PurchasesNode::GetOfferTimerInfo(gumMachineDiscountOfferId) != nullptr;
    const std::string& offer = isReduced ? gumMachineDiscountOfferId : gumMachineOfferId;
    if (offer.empty()) return UIManager::Show(WindowsEnum::SpecialBuyWindow);
    PurchasesNode::SetOfferActivated(offer, OfferShowReasons::Forced);
    // Show is told only which window to open, so the offer is left in OneTimeOfferToShow
    // beforehand.
    PurchasesNode::OneTimeOfferToShow = SpecialOfferConfigManager::Instance()->GetById(offer);
    UIManager::Show(WindowsEnum::SpecialOfferWindowOneTime);
}

void BubbleGumMachine::Serve(Guest& guest) {
    guest.SendRequestEvent("SpecialSuccess");
    if (itemsPool) StartRoutine(GiveItem(&guest));
    // A full queue at the reception is only logged; by then the event is sent and the item on its
    // way.
    if (!handOver.SendOn(guest, queueReleaseSeconds, 0)) Log::Info(this, "Очередь у ресепшена заполнена!");
}

Routine BubbleGumMachine::GiveItem(Ref<Guest> guest) {
    co_await Seconds(itemDispenseDelayTime);
    // After the wait the guest may be gone or the level over. Holding the guest as a Ref, not a
    // plain reference, is what makes this test possible.
    if (!guest || !LevelRun::IsPlaying()) co_return;
    // Raises the receiver's event, on which SpecialRequest::OnItemReceived attaches the item to
    // the guest.
    guest->itemUserEntity->onItemUsed(dispenseItem, itemsPool->GetFromPool()->GetComponent<Item>(), Object());
    co_await Seconds(SecondsInHand);
    if (guest && chewedItem) Instantiate(*chewedItem, guest->obtainedItemPosition->Parent());
}
