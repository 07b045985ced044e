/*
 * Shows a zone's crowns as a bar with marks for its gifts, and hands out the gifts reached, one
 * chest at a time. Setup places the marks and either sets the bar at once or lets Fill move it; a
 * waiting gift then leads to OpenGift. The routines share the handle _giving, and the crown count
 * saved with the last reward tells what was given. When the chest's window hides, Setup runs again
 * for the next gift. Init must come first, as Setup does nothing without a zone.
 */
#include "meta/permanent_hotel/permanent_hotel_rewards_ui.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/motion/clip_player.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/records/economy_events.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "framework/services/object_pool.h"
#include "framework/windows/ui_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/permanent_hotel/permanent_hotel_ui_controller.h"
#include "meta/permanent_hotel/permanent_hotel_widgets.h"
#include "meta/rewards/box_unlock_window.h"
#include "profile/decorations_node.h"
#include "ui/ui_reward_tooltip.h"

REGISTER(PermanentHotelRewardIcon);
REGISTER(PermanentHotelRewardsUI);

namespace {

constexpr float FadeTime = 1, FillTime = 1.2f, CrownsOnTheirWay = 1.5f;  // seconds

int LastRewarded(const PermanentZoneConfig& zone) {
    const PermanentHotelZoneSaveToken* record = DecorationsNode::GetPermanentHotelZoneByConfig(zone.Zone);
    return record ? record->lastCrownAmountReward : 0;
}

int Crowns(const PermanentZoneConfig& zone) { return DecorationsNode::GetCrownsAmount(zone.Zone); }

}  // namespace

// Marks

void PermanentHotelRewardIcon::Init(const PermanentHotelConfig::GiftSettings& gift, float position, Condition condition) {
    RectTransform& rect = *Object().Rect();
    rect.SetAnchoredPosition({position, rect.AnchoredPosition().y});
    // Each type of gift in the config needs a picture in the map, since at() throws for a missing
    // key.
    boxImage->sprite = _pictures.at(gift.Gift);
    // Marks come from a pool and are used again, so the box gets its full size back after an
    // earlier Open, which lets it vanish.
    boxImage->Object().SetLocalScale({1, 1});
    _crowns->SetText(std::to_string(gift.CrownCount));
    _obtainEffect->SetActive(condition == Condition::Waiting);
    _receivedIcon->SetActive(condition == Condition::Received);
    _rewardTooltip->SetGiftSettings(gift);
    _rewardTooltip->SetText(condition == Condition::Ahead ? Localization::Format("PermanentHotel/Tooltip_GetCrownText", gift.CrownCount)
                                                          : Localization::Get("PermanentHotel/Tooltip_GotRewardText"),
                            false);
}

float PermanentHotelRewardIcon::Open() {
    _animator->Play();
    return _animator->Length();
}

// The bar

void PermanentHotelRewardsUI::Enabled() {
    SubscribeWhileEnabled<&PermanentHotelRewardsUI::OnCrownHadChanged>(this);
    SubscribeWhileEnabled<&PermanentHotelRewardsUI::OnWindowHide>(this);
    SubscribeWhileEnabled<ChangeLanguage, &PermanentHotelRewardsUI::InstantlySetup>(this);
}

void PermanentHotelRewardsUI::Init(const PermanentZoneConfig& zone) {
    // Only the address is kept, so the config must outlive its use here. The calculator gets its
    // parts before Setup, which asks it for the share of the large bar.
    _zoneConfig = &zone;
    _progressBarCalculator.InitProgressParts(zone.Gifts);
    if (zoneImage) zoneImage->sprite = zone.Zone.BubbleIcon;
    Setup(true);
}

Vec2 PermanentHotelRewardsUI::CrownsPositions() const { return crownsPositions->Position(); }

void PermanentHotelRewardsUI::FadeTo(float alpha, bool instant) {
    _isVisible = alpha > 0;
    // Touches are let through or stopped from the start of the fade, not from its end.
    // OnCrownHadChanged reads _isVisible, so a hidden bar ignores new crowns.
    canvasGroup->blocksRaycasts = _isVisible;
    _fade.Kill();
    _fade = Tween::Fade(canvasGroup, alpha, instant ? 0 : FadeTime).Play();
}

// From one crown to the next; behind the last one to the end.
PermanentHotelRewardsUI::Stretch PermanentHotelRewardsUI::FindStretch() const {
    const std::vector<GiftSettings>& gifts = _zoneConfig->Gifts;
    // There must be at least one gift, or size() - 1 would wrap around; Setup turns back before
    // this for an empty list.
    Stretch stretch{0, gifts.size() - 1, 0};
    if (_isShowAllRewards) return stretch;
    const auto isCrown = [](const GiftSettings& gift) { return gift.Gift == PermanentHotelConfig::GiftType::Crown; };
    // Take gifts at 5, 10, 18 and 25 crowns, those at 10 and 25 being of type Crown, and a last
    // reward of 10. The search finds 25, so last is 3; the loop below stops before it and leaves
    // first at 1 and start at 10.
    const auto next = std::ranges::find_if(gifts, [&](const GiftSettings& gift) { return isCrown(gift) && gift.CrownCount > LastRewarded(*_zoneConfig); });
    if (next != gifts.end()) stretch.last = static_cast<std::size_t>(next - gifts.begin());
    for (std::size_t i = 0; i < stretch.last; i++)
        if (isCrown(gifts[i])) stretch.first = i, stretch.start = gifts[i].CrownCount;
    return stretch;
}

float PermanentHotelRewardsUI::ShareOf(const GiftSettings& gift, const Stretch& stretch) const {
    if (_isShowAllRewards) return static_cast<float>(gift.positionOnBarPercent) / 100;
    // In a stretch from 10 to 25 crowns, a gift at 18 stands at 8 / 15, about 0.53. A stretch
    // without length counts as full, which avoids a division by zero.
    const int length = _zoneConfig->Gifts[stretch.last].CrownCount - stretch.start;
    return length > 0 ? static_cast<float>(gift.CrownCount - stretch.start) / static_cast<float>(length) : 1;
}

float PermanentHotelRewardsUI::ShareOfCrowns(const Stretch& stretch) const {
    const int crowns = Crowns(*_zoneConfig);
    if (_isShowAllRewards) return _progressBarCalculator.CalculateProgress(crowns);
    // This gift only carries the count into ShareOf, so that crowns and marks are measured alike.
    // Crowns may lie outside the stretch: 30 in one from 10 to 25 gives 1.33, which is cut to 1.
    GiftSettings here;
    here.CrownCount = crowns;
    return std::clamp(ShareOf(here, stretch), 0.0f, 1.0f);
}

const PermanentHotelConfig::GiftSettings* PermanentHotelRewardsUI::FindNextReward() const {
    const int last = LastRewarded(*_zoneConfig), crowns = Crowns(*_zoneConfig);
    // The first match in the list wins, so gifts must be listed by rising count. With a last
    // reward of 10 and 30 crowns, 18 comes before 25; the other way round the saved count would
    // pass 18 and that gift would be lost.
    const auto found = std::ranges::find_if(_zoneConfig->Gifts, [&](const GiftSettings& gift) { return gift.CrownCount <= crowns && gift.CrownCount > last; });
    return found == _zoneConfig->Gifts.end() ? nullptr : &*found;
}

void PermanentHotelRewardsUI::Setup(bool setupInstantly) {
    if (!_zoneConfig) return;
    if (_zoneConfig->Gifts.empty()) return Hide(true);
    // An older filling or opening must not go on once the marks are placed anew.
    _giving.Stop();
    const Stretch stretch = FindStretch();
    PlaceGifts(stretch);
    const float share = ShareOfCrowns(stretch);
    effectForBar->SetActive(!setupInstantly);
    if (!setupInstantly) {
        _giving = StartRoutine(Fill(share));
        return;
    }
    progressBarFiller->fillAmount = share;
    // When set at once, the large bar leaves a waiting gift to the small one. SelectZone sets up
    // both in a row, and they would otherwise both open a chest for the same gift.
    if (!FindNextReward()) Block(false);
    else if (!_isShowAllRewards) _giving = StartRoutine(OpenGift());
}

void PermanentHotelRewardsUI::PlaceGifts(const Stretch& stretch) {
    _giftsPool->ForceResetPool();
    // The old mark has gone back to the pool, so the reference to it must not stay.
    _currentGiftReadyToGet = nullptr;
    const GiftSettings* waiting = FindNextReward();
    const int crowns = Crowns(*_zoneConfig);
    for (std::size_t i = stretch.first; i <= stretch.last; i++) {
        const GiftSettings& gift = _zoneConfig->Gifts[i];
        auto& mark = _giftsPool->Take<PermanentHotelRewardIcon>();
        using Condition = PermanentHotelRewardIcon::Condition;
        // Waiting is asked first: a gift that waits also lies within the crowns and would
        // otherwise be marked as received.
        const Condition condition = &gift == waiting ? Condition::Waiting : gift.CrownCount <= crowns ? Condition::Received : Condition::Ahead;
        mark.Init(gift, ShareOf(gift, stretch) * _giftsPool->Object().Rect()->Width(), condition);
        if (&gift == waiting) _currentGiftReadyToGet = &mark;
    }
}

Routine PermanentHotelRewardsUI::Fill(float share) {
    Block(true);
    Tween::Fill(progressBarFiller, share, FillTime).With(Ease::Linear).Play();
    // The wait lasts as long as the fill, so that the chest comes only when the bar has reached
    // its share.
    co_await RealSeconds(FillTime);
    effectForBar->SetActive(false);
    if (FindNextReward()) co_await OpenGift();
    else Block(false);
}

// It counts as given once the player has taken it: whoever leaves before finds it here again.
Routine PermanentHotelRewardsUI::OpenGift() {
    Block(true);
    if (_currentGiftReadyToGet) co_await RealSeconds(_currentGiftReadyToGet->Open());
    UIManager::Show<BoxUnlockWindow>([this](BoxUnlockWindow& chest) {
        // Setup and Fill come here only after FindNextReward has found a gift, and the dereference
        // rests on that.
        const GiftSettings& gift = *FindNextReward();
        // Zone and count are copied into the callback, which does not touch the bar; the gift can
        // thus be saved whatever becomes of this component.
        chest.Show(gift, Bind(nullptr, [zone = _zoneConfig, crowns = gift.CrownCount] {
                       DecorationsNode::UpdatePermanentHotelLastRewardCrownValue(zone->Zone, crowns);
                   }));
    });
}

void PermanentHotelRewardsUI::Block(bool isBlocked) const { PermanentHotelUIController::Instance()->BlockForGift(isBlocked); }

// Not under an open chest: the bar goes on once that is gone.
void PermanentHotelRewardsUI::OnCrownHadChanged(const CrownAmountChangedEvent&) {
    if (!_zoneConfig || !_isVisible || UIManager::IsWindowsOpened(WindowsEnum::BoxUnlockWindow)) return;
    // The interface is blocked before the wait for the flying crowns, so that the player can't
    // leave between the change and the filling.
    Block(true);
    _giving.Stop();
    _giving = StartRoutine(FillSoon());
}

Routine PermanentHotelRewardsUI::FillSoon() {
    co_await Seconds(CrownsOnTheirWay);
    Setup(false);
}

void PermanentHotelRewardsUI::OnWindowHide(const WindowHideEvent& event) {
    if (event.windowState->Type() == WindowsEnum::BoxUnlockWindow) _giving = StartRoutine(GoOnAfterChest());
}

// The next gift may wait already.
Routine PermanentHotelRewardsUI::GoOnAfterChest() {
    co_await NextFrame();
    // The search starts above the count just saved, so the small bar hands out several gifts
    // reached at once chest by chest, until none is left and the interface is freed.
    Setup(true);
}
