/*
 * Draws the pieces of the hotel screen: bubbles over zones and decorations, the panels for
 * choosing a look, and the wings of the house that wake when their zone is bought. Bubbles and
 * panels are given their looks and actions through Init, which must come before their other calls;
 * they report taps through those actions and don't spend anything themselves. Both kinds of bubble
 * keep a copy of their looks and redraw from it when something is bought. A wing needs no Init: it
 * reads the save and listens for purchases while it is enabled.
 */
#include "meta/permanent_hotel/permanent_hotel_widgets.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "events/records/meta_events.h"
#include "events/while_enabled.h"
#include "framework/layout/text_icons.h"
#include "profile/decorations_node.h"
#include "profile/progress_node.h"
#include "ui/hud/gold_pool.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(PermanentHotelWing);
REGISTER(PermanentHotelZoneBubble);
REGISTER(PermanentHotelBubble);
REGISTER(PermanentHotelStylePanel);

namespace {

std::string KeysText(int keys) { return TextIcons::GetIconCode(ResourceType::Keys) + " " + std::to_string(keys); }

// Levels of another hotel say which one.
std::string OpeningText(const AtLevelData& opens) {
    const std::string level = Localization::Format("DecorationTab/LevelOpenTooltip", opens.LevelInHardness());
    return opens._locationName == ProgressNode::CurrentSelectedLocation()
               ? level
               : Localization::Get("LocationsTab/" + EnumName(opens._locationName)) + "\n" + level;
}

// The normal state sets the default colour, so any other tint on the two images is lost.
void SetPale(Image& bubble, Image& icon, bool isPale) {
    constexpr Color Pale{0.75f, 0.75f, 0.75f, 0.75f};
    bubble.color = icon.color = isPale ? Pale : Color{};
}

}  // namespace

// Zones

void PermanentHotelZoneBubble::Init(const Looks& looks, const Actions& actions) {
    // Stored first, as the calls below read it. SetImageColor also writes isEnoughMoney back, and
    // ShowPrice uses that value.
    _looks = looks;
    Object().Rect()->SetAnchoredPosition(looks.zone->PositionOfBubble);
    _icon->sprite = looks.zone->BubbleIcon;
    // A purchased zone is never pale, however few keys the player has left.
    SetImageColor(looks.isPurchased || looks.isEnoughMoney);
    SetEnterButton(false);
    ShowPrice();
    GetComponent<Button>()->SetOnly(actions.onZoneClicked);
    _buyButton->SetOnly(actions.onBuyClick);
    _enterZoneButton->SetOnly(actions.onEnterZoneClicked);
}

void PermanentHotelZoneBubble::ShowPrice() {
    const bool isComingSoon = _looks.zone->IsComingSoon;
    _priceObject->SetActive(!_looks.isPurchased);
    GetComponent<Button>()->SetEnabled(_looks.isPurchased);  // only the price sells
    if (isComingSoon) _price->SetKey("PermanentHotel/ZoneButton_SoonText");
    else _price->SetText(KeysText(Price()));
    // A zone that is coming soon can't be bought even with enough keys. SetImageColor applies the
    // same rule, so the two must be changed together.
    _buyButton->interactable = _looks.isEnoughMoney && !isComingSoon;
}

SceneObject& PermanentHotelZoneBubble::EnterButton() const { return _enterZoneButton->Object(); }

// Hides the price and lets the bubble itself be tapped. The colour and the enter button stay as
// they were.
void PermanentHotelZoneBubble::SetPurchased() {
    _looks.isPurchased = true;
    ShowPrice();
}

// Can be called again whenever the player's keys change. The value is kept so that a later
// ShowPrice doesn't bring back the old one.
void PermanentHotelZoneBubble::SetImageColor(bool isEnoughMoney) {
    _looks.isEnoughMoney = isEnoughMoney;
    SetPale(*_bubble, *_icon, !isEnoughMoney);
    _buyButton->interactable = isEnoughMoney && !_looks.zone->IsComingSoon;
}

// Decorations

void PermanentHotelBubble::Init(const Looks& looks, Action<> onClick, const Action<>& onPurchaseClicked) {
    // ShowIcon and ActivePurchaseButton decide by these looks, so they have to be stored before
    // either is called.
    _looks = looks;
    GetComponent<Button>()->SetOnly(std::move(onClick));
    Object().Rect()->SetAnchoredPosition(looks.decoration->PositionOfBubble);
    ShowIcon();
    SetPale(*_bubble, *_icon, !looks.isUnlocked);
    InitPurchaseButtons(onPurchaseClicked);
    _tooltip->Object().SetActive(!looks.isUnlocked);
    _tooltip->SetText(OpeningText(looks.decoration->LevelOpen), false);
}

// Only the price beside it sells: a padlock doesn't answer.
void PermanentHotelBubble::ShowIcon() {
    // Both conditions are needed: a decoration whose level is reached but which isn't bought yet
    // still shows the padlock.
    const bool isOpen = _looks.isUnlocked && _looks.isPurchased;
    _icon->sprite = isOpen ? _looks.decoration->BubbleIcon : _lockedBubble;
    GetComponent<Button>()->SetEnabled(isOpen);
}

// Only the one on the decoration's side, and only while it can be bought.
void PermanentHotelBubble::InitPurchaseButtons(const Action<>& onPurchaseClicked) {
    const SceneObject* active = ActivePurchaseButton();
    for (const Ref<Button>& button : _purchaseButtons) {
        const bool isShown = &button->Object() == active;
        button->Object().SetActive(isShown);
        // SetPurchased shrinks the button to nothing, so a bubble that is used again needs its
        // full size back.
        button->Object().SetLocalScale({1, 1});
        button->interactable = _looks.isEnoughMoney;
        if (!isShown) continue;
        button->Object().GetComponentInChildren<Text>()->SetText(KeysText(_looks.decoration->KeysToUnlock));
        button->SetOnly(onPurchaseClicked);
    }
}

// Null while the level isn't reached and again after the purchase; in between, the side in the
// config picks the button.
SceneObject* PermanentHotelBubble::ActivePurchaseButton() const {
    if (!_looks.isUnlocked || _looks.isPurchased) return nullptr;
    return &_purchaseButtons.at(static_cast<std::size_t>(_looks.decoration->PurchaseButtonSide))->Object();
}

void PermanentHotelBubble::SetPurchased() {
    constexpr float ShrinkTime = 0.75f;  // seconds
    // Has to be fetched before isPurchased is set, because from then on ActivePurchaseButton gives
    // null. That also makes a second call do nothing.
    SceneObject* button = ActivePurchaseButton();
    if (!button) return;
    // Stops further taps while the button is still shrinking.
    button->GetComponent<Button>()->interactable = false;
    Tween::Scale(button, 0, ShrinkTime).With(Ease::CubicOut).Play();
    _looks.isPurchased = true;
    ShowIcon();
}

// The house

bool PermanentHotelWing::IsZoneOwned() const {
    const PermanentHotelZoneSaveToken* saved = DecorationsNode::GetPermanentHotelZoneById(zone);
    return saved && saved->isOwned;
}

// Sets the right picture at once, without animation, so a zone bought while the wing was disabled
// is simply awake.
void PermanentHotelWing::Enabled() {
    _awake->Object().SetActive(IsZoneOwned());
    _asleep->Object().SetActive(!IsZoneOwned());
    SubscribeWhileEnabled<SomethingPurchasedInPermanentHotelDecorationsEvent, &PermanentHotelWing::OnPurchase>(this);
}

void PermanentHotelWing::OnPurchase() {
    constexpr float WakingTime = 0.8f;  // seconds
    // The event doesn't say which zone it was for, so a wing that is already awake, or whose zone
    // still isn't owned, ignores it.
    if (_awake->Object().IsActiveSelf() || !IsZoneOwned()) return;
    _awake->Object().SetActive(true);
    _awake->color.a = 0;
    // The sleeping picture stays beneath until the other has faded in fully, so the wing never
    // vanishes in between.
    Tween::Fade(_awake, 1, WakingTime).OnComplete(Bind<&SceneObject::SetActive>(&_asleep->Object(), false)).Play();
    Tween::Punch(&_awake->Object(), {0.03f, 0.06f}, WakingTime).Play();
}

// Looks

void PermanentHotelStylePanel::Init(const Looks& looks, Action<> onClick, Action<> onBuyClick) {
    _icon->sprite = looks.look->Icon;
    _price->SetText(looks.priceText);
    _crowns->SetText(std::to_string(looks.look->Crowns));
    SetChoosedState(looks.isChoosed);
    // An owned look shows neither the purchase button nor its crowns.
    SetEnableForPurchaseState(!looks.isPurchased);
    _chooseButton->SetOnly(std::move(onClick));
    _buyButton->interactable = looks.isForSale;
    _buyButton->SetOnly(std::move(onBuyClick));
}

SceneObject& PermanentHotelStylePanel::PurchaseButton() const { return _buyButton->Object(); }
SceneObject& PermanentHotelStylePanel::CrownsImage() const { return _crownsImage->Object(); }

void PermanentHotelStylePanel::SetChoosedState(bool on) { _choosedState->SetActive(on); }

// The crowns are shown only as long as they can still be earned, so they go together with the
// button.
void PermanentHotelStylePanel::SetEnableForPurchaseState(bool on) {
    _buyButton->Object().SetActive(on);
    _crownsCounter->SetActive(on);
}

// The crowns fly from the panel's own start point to the position given by the caller, which is
// the crown counter of the small rewards display.
void PermanentHotelStylePanel::AnimateCrowns(int amount, Vec2 finalPosition) {
    constexpr float FlightTime = 2;  // seconds
    _goldPool->AnimateBonus(_startPosition->Position(), finalPosition, amount, FlightTime, GoldPool::TrajectoryType::FullRandom, ResourceType::Crowns);
}
