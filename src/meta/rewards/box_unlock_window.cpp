/*
 * Shows a gift in a closed chest, flies its contents out after a tap and books it when the player
 * takes it. Both Show overloads end in Offer, which builds the tiles, opens the window and starts
 * LetItBeOpened. That allows the tap, Clicked starts FlyOut, and FlyOut at its end brings up the
 * button that calls Take. Whether onRewardObtained is set tells Take which kind of gift was shown.
 */
#include "meta/rewards/box_unlock_window.h"

#include <algorithm>
#include <cmath>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/config/resource_config.h"
#include "framework/levels/level_config.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/menu_ui_controller.h"
#include "profile/boosters_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/game_events_node.h"
#include "shared/resource_reward_info.h"
#include "ui/gift_text.h"
#include "ui/money_flights.h"
#include "ui/outfit_picture.h"
#include "ui/skin_random_change.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(GiftLootView);
REGISTER(BoxUnlockWindow);

namespace {
constexpr float OpeningTime = 1.5f, OpeningTimePerTile = 0.02f, FlightTime = 0.3f, FadeTime = 0.3f;  // seconds
}

// Leaves onRewardObtained empty. The reward info is dereferenced, so a reward must be waiting when
// this is called.
void BoxUnlockWindow::Show() { Offer(GameEventsNode::IsInsideEvent() ? *GameEventsNode::GetEventRewardInfo() : *ChapterRewardsNode::GetRewardInfo()); }

// The gift is copied, since Take books it long after this call. onObtained must not be empty: Take
// would then book the reward of the event or chapter instead.
void BoxUnlockWindow::Show(const PermanentHotelConfig::GiftSettings& gift, Action<> onObtained) {
    _ownGift = gift;
    onRewardObtained = std::move(onObtained);
    if (gift.Gift == PermanentHotelConfig::GiftType::Crown) {
        boxAnimator->Object().SetActive(false);
        crownAnimator->Object().SetActive(true);
        // From here on the crown gets the triggers meant for the chest. The swap must come before
        // Offer, which starts the wait for "appear".
        boxAnimator = crownAnimator;
    }
    Offer(gift);
}

void BoxUnlockWindow::Offer(const GiftSettings& gift) {
    AddLoot(gift);
    obtainButton->SetOnly(Bind<&BoxUnlockWindow::Take>(this));
    eventSkin->Object().SetActive(GameEventsNode::IsInsideEvent());
    const std::vector<GameEventName>& events = EnumValues<GameEventName>();
    const auto event = std::ranges::find(events, GameEventsNode::Data().lastActiveEventName);
    // Skins are numbered from FirstEvent: an event two places after it in the enum gets skin 2.
    eventSkin->SetSkin(static_cast<int>(event - std::ranges::find(events, GameEventName::FirstEvent)));
    GetComponent<WindowStateController>()->Show();
    StartRoutine(LetItBeOpened());
}

// Taps count only once the appear clip has run its length in real time; Clicked drops earlier
// ones.
Routine BoxUnlockWindow::LetItBeOpened() {
    co_await RealSeconds(boxAnimator->ClipLength("appear"));
    _canOpen = true;
    tapToContinueText->SetActive(true);
    if (MenuUIController* menu = MenuUIController::Instance()) menu->BlockInterface(false);
}

void BoxUnlockWindow::AddLoot(const GiftSettings& gift) {
    for (const BoosterGiftSettings& booster : gift.Boosters)
        AddTile(BoostersNode::GetSprite(booster.Type, "iconReward"), GiftAmountText(booster),
                Localization::Get("AdditionalWindowTab/Description" + EnumName(booster.Type)));
    const std::string& endlessLives = Localization::Get("ChestWindowTab/InfLiveRewardDesc");
    if (gift.Immortality > 0) AddTile(immortalityImage, GiftDurationText(gift.Immortality), endlessLives);
    if (gift.EventImmortality > 0) AddTile(eventImmortalityImage, GiftDurationText(gift.EventImmortality), endlessLives);
    // Amounts of zero or less get no tile. The tile is remembered by its resource, so that Take
    // can let the money fly from its place.
    const auto addMoney = [this](ResourceType resource, int amount, const char* explanation) {
        if (amount <= 0) return;
        AddTile(ResourceConfigManager::GetSprite(resource), std::to_string(amount), Localization::Format(explanation, amount));
        _moneyTiles[resource] = _giftLoots.back();
    };
    const ResourceRewardInfo coins = GiftCoins(gift);
    addMoney(coins.Type, coins.Value, "ChestWindowTab/GoldRewardDesc");
    addMoney(ResourceType::Gems, gift.Gems, "ChestWindowTab/GemsRewardDesc");
    for (const SkinGiftSettings& skin : gift.Skins) {
        AddTile(nullptr, "1", "");
        _giftLoots.back()->outfit->Show(skin.CharacterName, skin.GetRewardSkinName());
    }
    PlaceTiles();
}

void BoxUnlockWindow::AddTile(Picture* picture, const std::string& amount, const std::string& explanation) {
    GiftLootView& tile = Instantiate(*rewardHolder, rewardHolder->Object().Parent());
    tile.image->sprite = picture;
    tile.image->Object().SetActive(picture);
    tile.amountText->SetText(amount);
    tile.GetComponent<UITooltipClicker>()->SetText(explanation, true);
    tile.Object().SetActive(true);
    _giftLoots.push_back(&tile);
}

// In a row that bends over the chest.
void BoxUnlockWindow::PlaceTiles() {
    constexpr float Distance = 216, Drop = 22;
    // With four tiles the middle is 1.5: they move by -324, -108, 108 and 324 sideways, the outer
    // two 33 down and the inner two 11. The shift is added to the position a tile already has, so
    // a second run would push the tiles further out.
    const float middle = static_cast<float>(_giftLoots.size() - 1) / 2;
    for (std::size_t i = 0; i < _giftLoots.size(); i++) {
        const float fromMiddle = static_cast<float>(i) - middle;
        RectTransform& rect = *_giftLoots[i]->Object().Rect();
        rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{fromMiddle * Distance, -std::abs(fromMiddle) * Drop});
    }
}

void BoxUnlockWindow::Clicked(const PointerEvent&) {
    if (!std::exchange(_canOpen, false)) return;
    tapToContinueText->SetActive(false);
    boxAnimator->SetTrigger("OpenChest");
    SoundFXController::Play(SoundType::Gift);
    FlyOut();
}

void BoxUnlockWindow::FlyOut() {
    Sequence flight;
    // Four tiles wait 1.58 seconds, then fly out one after another in 1.2 more; the button comes
    // on at 2.78 and has faded in at 3.08.
    flight.AppendInterval(OpeningTime + OpeningTimePerTile * static_cast<float>(_giftLoots.size()));
    for (GiftLootView* tile : _giftLoots) {
        RectTransform& rect = *tile->Object().Rect();
        // The slot has to be read before the tile is moved onto the chest, or its target would be
        // lost.
        const Vec2 slot = rect.AnchoredPosition();
        tile->Object().SetPosition(boxAnimator->Object().Position());
        flight.Append(Tween::MoveAnchored(&rect, slot, FlightTime)).Join(Tween::Fade(tile->canvasGroup, 1, FadeTime));
    }
    flight.AppendCall(Bind<&SceneObject::SetActive>(&obtainButton->Object(), true));
    flight.Append(Tween::Fade(obtainButton->GetComponent<CanvasGroup>(), 1, FadeTime));
    flight.Play();
}

void BoxUnlockWindow::Take() {
    if (std::exchange(_isTaken, true)) return;
    boxAnimator->SetTrigger("Hide");
    // A gift handed to Show is booked from the copy before its callback runs. Without a callback
    // the event state is asked again, so it must still be what it was when the gift was offered.
    if (onRewardObtained) {
        ChapterRewardsNode::GainReward(&_ownGift);
        onRewardObtained();
    } else if (GameEventsNode::IsInsideEvent()) {
        GameEventsNode::GainReward();
        GameEventsNode::CheckCurrentEventLevelsPassed();
    } else {
        ChapterRewardsNode::GainReward();
    }
    for (const auto& [resource, tile] : _moneyTiles) MoneyFlights::FlyFrom(resource, tile->Object().Position());
    GetComponent<WindowStateController>()->Hide();
}
