/*
 * Presents the upgrades that have arrived at the current location and lets the player receive
 * them. Start hides everything and launches a routine that shows the arrivals one by one and
 * uncovers the button at the end. The list is asked for twice: with false for the showing, and
 * with true on the press, when its entries are logged as received.
 */
#include "meta/upgrades/upgrade_delivery_window.h"

#include <algorithm>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "framework/core/log.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "meta/upgrades/upgrade_views.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"

REGISTER(UpgradeDeliveryWindow);

namespace {

// With three arrivals the button comes after 2 + 3 * 1.3 = 5.9 seconds, or later if another window
// gets in front.
constexpr double SecondsUntilFirst = 2, SecondsForEach = 1.3;
constexpr float CourierFade = 0.2f;  // seconds

}  // namespace

void UpgradeDeliveryWindow::Start() {
    deliveryImageHolder->SetActive(false);
    _getDeliveryButton->Object().SetActive(false);
    _getDeliveryButton->Add(Bind<&UpgradeDeliveryWindow::ReceiveDelivery>(this));
    courier->SetActive(false);
    StartRoutine(ShowDeliveredUpgrades());
}

void UpgradeDeliveryWindow::PlayBaseAnimation() { skeletonAnimation->Play(0, _deliveryIdleKey, true); }

bool UpgradeDeliveryWindow::IsInFront() const { return UIManager::CurrentWindowState() == GetComponent<WindowStateController>(); }

// Behind another window it waits, so that nobody misses what has arrived.
Routine UpgradeDeliveryWindow::ShowDeliveredUpgrades() {
    // Read once, before the wait, so the show keeps to what had arrived when the window started.
    const std::vector<UpgradeSaveToken> delivered = UpgradesNode::ReceiveDeliveredUpgrades(ProgressNode::CurrentSelectedLocation(), false);
    co_await Until([this] { return IsInFront(); });
    courier->SetActive(true);
    SoundFXController::Play(SoundType::DeliveryVan);
    // The idle clip follows when the arrival clip completes. The routine doesn't wait for that; it
    // goes by its own seconds.
    if (PuppetPlay* arrival = skeletonAnimation->Play(0, _deliveryStartKey, false)) arrival->completed.Add(Bind<&UpgradeDeliveryWindow::PlayBaseAnimation>(this));
    co_await RealSeconds(SecondsUntilFirst);
    for (const UpgradeSaveToken& upgrade : delivered) {
        // Asked again before each one, because another window may have opened during the last
        // pause.
        co_await Until([this] { return IsInFront(); });
        ShowUpgrade(upgrade);
        co_await RealSeconds(SecondsForEach);
    }
    // Reached with an empty list too, so the window can still be closed by its button.
    _getDeliveryButton->Object().SetActive(true);
    upgradeImageAnimator->Play("Idle");
}

void UpgradeDeliveryWindow::ShowUpgrade(const UpgradeSaveToken& arrived) {
    const HotelUpgradeBase* upgrade = FindUpgrade(arrived.upgradeType, arrived.numberOfSameUpgradeType);
    // The pause after a skipped upgrade still runs, and the next one follows as usual.
    if (!upgrade) return Log::Error(this, "the hotel has no " + EnumName(arrived.upgradeType) + " that could have arrived");
    // The token still holds the level before the delivery, so the picture is of the next one,
    // capped at the last: with a maximum of 4, level 2 shows 3, and level 3 shows 3 as well.
    const HotelUpgradeLevel& level = upgrade->GetLevel(std::min(arrived.level + 1, upgrade->GetMaxLevel() - 1));
    deliveredUpgradeImage->sprite = level.upgradeSpriteUI;
    _nextUpgradeStars->SetActiveCount(level.starsCount);
    deliveryImageHolder->SetActive(true);
    upgradeImageAnimator->Play("Appear");
}

void UpgradeDeliveryWindow::ReceiveDelivery() {
    // exchange returns the old value, so the first press gets through and later ones stop here.
    if (std::exchange(_receiveProcess, true)) return;
    SoundFXController::Play(SoundType::SuitcaseOpen);
    for (const UpgradeSaveToken& upgrade : UpgradesNode::ReceiveDeliveredUpgrades(ProgressNode::CurrentSelectedLocation(), true))
        Log::Info(this, "Received " + EnumName(upgrade.upgradeType) + ", " + std::to_string(upgrade.numberOfSameUpgradeType) +
                            ", Level = " + std::to_string(upgrade.level));
    GetComponent<WindowStateController>()->ForcedHide();
    Tween::Tint(skeletonAnimation, Color{0, 0, 0, 1}, CourierFade).Play();
}
