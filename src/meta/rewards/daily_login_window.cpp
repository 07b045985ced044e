/*
 * Lays out the daily gifts and lets the player claim the one of the current day. Start sets the
 * items up from the config, with a state by their day. The claim button leads through
 * ClaimCurrentReward to ReceiveDailyReward, which takes the gift from the profile, opens the day's
 * item, sends the money off and closes the window.
 */
#include "meta/rewards/daily_login_window.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/config/reward_configs.h"
#include "framework/layout/text_icons.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/window_state_controller.h"
#include "profile/boosters_node.h"
#include "profile/daily_login_node.h"
#include "ui/gift_text.h"
#include "ui/money_flights.h"

REGISTER(DailyLoginItem);
REGISTER(DailyLoginWindow);

namespace {

using Gift = DailyLoginConfig::DailyLoginInfo;

constexpr float FlightTime = 2;  // seconds until the window follows the money

bool Has(const Gift& gift, ResourceType type) { return std::ranges::find(gift.Resources, type, &ResourceRewardInfo::Type) != gift.Resources.end(); }

std::string ContentText(const Gift& gift) {
    std::string text;
    for (const ResourceRewardInfo& resource : gift.Resources) text += TextIcons::GetIconCode(resource.Type) + std::to_string(resource.Value);
    for (const BoosterGiftSettings& booster : gift.Boosters) text += TextIcons::GetIconCode(booster.Type) + GiftAmountText(booster);
    return text;
}

}  // namespace

// Today looks as closed as a coming day but for its card; the effects wait for Open.
void DailyLoginItem::Init(Picture* picture, const std::string& reward, State state) {
    _itemIcon->sprite = picture;
    _rewardLabel->SetText(reward);
    _closedTab->SetActive(state != State::Claimed);
    _fadeTab->SetActive(state != State::Claimed);
    _claimedTab->SetActive(state == State::Claimed);
    _todayCard->SetActive(state == State::Today);
    _rewardEffects->SetActive(false);
}

void DailyLoginItem::Open() {
    _closedTab->SetActive(false);
    _fadeTab->SetActive(false);
    _rewardEffects->SetActive(true);
}

void DailyLoginWindow::Start() {
    const int today = DailyLoginNode::CurrentDay();
    for (int i = 0; i < static_cast<int>(_dailyItems.size()); i++) {
        // Days count from 1, items from 0. An item without a configured gift keeps the look it has
        // in the scene.
        const int day = i + 1;
        const Gift* gift = DailyLoginConfigManager::Get(day);
        using enum DailyLoginItem::State;
        if (gift) _dailyItems[static_cast<std::size_t>(i)]->Init(PictureOf(*gift), ContentText(*gift), day < today ? Claimed : day == today ? Today : Coming);
    }
    _claimButton->Add(Bind<&DailyLoginWindow::ClaimCurrentReward>(this));
}

Picture* DailyLoginWindow::PictureOf(const Gift& gift) const {
    // The first fitting case wins: boosters alone show the last of them, boosters with resources
    // the mixed icon, gold with gems theirs. What remains shows its last resource, which must have
    // an entry in _resourcesIcons, or at() throws.
    if (gift.Resources.empty()) return gift.Boosters.empty() ? nullptr : BoostersNode::GetSprite(gift.Boosters.back().Type, "big");
    if (!gift.Boosters.empty()) return _boosterAndResourcesIcon;
    if (Has(gift, ResourceType::Gold) && Has(gift, ResourceType::Gems)) return _coinAndGemsIcon;
    return _resourcesIcons.at(gift.Resources.back().Type);
}

void DailyLoginWindow::ClaimCurrentReward() {
    if (!isStartClaiming) ReceiveDailyReward();
}

// Sets the flag but does not look at it: ClaimCurrentReward is what keeps a second click out.
void DailyLoginWindow::ReceiveDailyReward() {
    isStartClaiming = true;
    // Read before the gift is taken, so that the index is that of the claimed day: day 3 is item
    // 2.
    const auto today = static_cast<std::size_t>(DailyLoginNode::CurrentDay()) - 1;
    float wait = 0;
    if (const Gift* gift = DailyLoginNode::TakeGift()) {
        SoundFXController::Play(SoundType::Gift);
        DailyLoginItem& item = *_dailyItems.at(today);
        item.Open();
        for (const ResourceRewardInfo& resource : gift->Resources) {
            if (resource.Type == ResourceType::Tokens) continue;
            MoneyFlights::FlyFrom(resource.Type, item.Object().Position(), {.icons = resource.Value, .time = FlightTime});
            wait = FlightTime;
        }
        if (!gift->Resources.empty()) Tween::Fade(_canvasMainPanelGroup, 0, FlightTime).Play();
    }
    // Without a gift, or with nothing that flies, the wait is 0 and the window closes without
    // delay.
    Sequence().AppendInterval(wait).AppendCall(Bind<&WindowStateController::ForcedHide>(GetComponent<WindowStateController>())).Play();
}
