/*
 * Keeps the piggy bank button in step with the gems saved in MoneyBoxNode. Start draws the current
 * amount and subscribes to three events. Gains are drawn when ButtonShouldAnimate arrives, through
 * Collect, while an emptied box is handled at once by Break. Both routines end up in ShowGems,
 * which records the drawn amount in _prevGems for the next comparison.
 */
#include "meta/menu/money_box_button_ui.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "events/records/meta_events.h"
#include "events/records/window_events.h"
#include "framework/config/global_config.h"
#include "framework/config/reward_configs.h"
#include "meta/menu/menu_button.h"
#include "profile/game_events_node.h"
#include "profile/money_box_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(MoneyBoxButtonUI);

namespace {

int GemsInBox() { return MoneyBoxNode::Data().moneyBoxGemCount; }

}  // namespace

void MoneyBoxButtonUI::Start() {
    ShowGems(GemsInBox());
    CheckForMoneyBoxUnlocked();
    EventsController::Subscribe<MoneyBoxGemsChangedEvent, &MoneyBoxButtonUI::OnMoneyBoxGemsCountChanged>(this);
    EventsController::Subscribe<ButtonShouldAnimate, &MoneyBoxButtonUI::UpdateButton>(this);
    EventsController::Subscribe<InsideEventStateChanged, &MoneyBoxButtonUI::CheckForMoneyBoxUnlocked>(this);
}

void MoneyBoxButtonUI::CheckForMoneyBoxUnlocked() {
    auto* test = BehaviorsManager::GetBehavior<BankWheelBehavior>();
    const bool isOpen = test && test->IsPiggyBankEnabled() && GlobalConfigManager::Main().PiggyBankUnlockLevel.IsOpenByProgress(false);
    const bool isShown = isOpen && GemsInBox() > 0 && !GameEventsNode::IsInsideEvent();
    GetComponent<MenuButton>()->Show(isShown);
    // Safe to dereference without a check, as isShown implies isOpen, which needs a test.
    if (isShown) test->SendFirstShowBankEvent();
}

void MoneyBoxButtonUI::ShowGems(int gems) {
    const MoneyBoxConfig& config = MoneyBoxConfigManager::Main();
    _prevGems = gems;
    _gemsCount->SetText(std::to_string(gems));
    _pigImage->sprite = config.PigFor(gems);
    _indicator->SetActive(gems == config.maxGemsAmount);
}

void MoneyBoxButtonUI::UpdateButton() {
    // Nothing to play if the drawn amount is already the saved one.
    if (_prevGems == GemsInBox()) return;
    CheckForMoneyBoxUnlocked();
    StartRoutine(Collect());
}

Routine MoneyBoxButtonUI::Collect() {
    _moneyBoxAnimator->SetTrigger("Collect");
    co_await Seconds(1);
    // Kept to compare afterwards: a gain from 10 to 12 gems plays "SkinChange" only if PigFor
    // gives another picture for 12.
    const Picture* before = _pigImage->sprite;
    ShowGems(GemsInBox());
    if (_pigImage->sprite != before) _moneyBoxAnimator->SetTrigger("SkinChange");
}

// What was won is seen once the player is back in the menu.
void MoneyBoxButtonUI::OnMoneyBoxGemsCountChanged() {
    if (GemsInBox() == 0) StartRoutine(Break());
}

Routine MoneyBoxButtonUI::Break() {
    // Drawing zero also sets _prevGems to zero, so a later UpdateButton doesn't take the emptying
    // for a change.
    ShowGems(GemsInBox());
    _pigDestroy->SetActive(true);
    co_await Seconds(0.6);
    _pigDestroy->SetActive(false);
    // Comes after the wait because an empty box hides the button.
    CheckForMoneyBoxUnlocked();
}
