/*
 * Fills and drives two pooled widgets, a bubble pinned to a point of the hotel and a panel for one
 * look. Each hooks its button once, in Wake, and passes taps on to clickAction. Init replaces that
 * action, so a widget taken from the pool again gets a new target without a second handler.
 */
#include "meta/decoration/decoration_widgets.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/template_gaps.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "gameplay/presentation/graphic_tag.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(DecorationBubble);
REGISTER(StylePanel);

void DecorationBubble::Wake() { GetComponent<Button>()->Add(Bind<&DecorationBubble::OnTapped>(this)); }

void DecorationBubble::Init(Vec2 place, Picture* icon, const std::string& text, bool isAttention, Action<> onClick) {
    _place = PlaceInPicture(place);
    _icon->sprite = icon;
    _price->SetText(text);
    _attention->SetActive(isAttention);
    clickAction = std::move(onClick);
    // Places the bubble at once, without waiting for the next LateUpdate.
    FollowHotel();
}

void DecorationBubble::EnableTooltip(bool state, int level) {
    // Levels are passed counted from zero: 4 is shown as 5.
    if (state) _uiTooltip->SetText(Localization::Format("DecorationTab/LevelOpenTooltip", level + 1), false);
    _uiTooltip->SetEnabled(state);
    _body->alpha = state ? 0.75f : 1;
}

void DecorationBubble::FollowHotel() { Object().SetPosition(GraphicTag::PlaceOver(_place)); }

void DecorationBubble::OnTapped() {
    _attention->SetActive(false);
    clickAction();
}

void StylePanel::Wake() { GetComponent<Button>()->Add(Bind<&StylePanel::OnTapped>(this)); }

void StylePanel::Init(Offer offer) {
    _icon->sprite = offer.icon;
    _miniPriceIcon->sprite = offer.priceIcon;
    // Set before SetEnableForPurchaseState runs below, which reads it together with the icon's
    // sprite.
    _isFree = offer.isFree;
    SetChoosedState(offer.isChoosed);
    SetEnableForPurchaseState(!offer.isPurchased);
    clickAction = std::move(offer.onClick);
}

void StylePanel::SetPrice(const std::string& text, Action<> onBuyClick) {
    _price->SetText(text);
    // Asked before the move on the next line, which may leave onBuyClick empty.
    _buyButton->interactable = static_cast<bool>(onBuyClick);
    _buyButton->SetOnly(std::move(onBuyClick));
}

void StylePanel::SetChoosedState(bool on) { _choosedState->SetActive(on); }

void StylePanel::SetEnableForPurchaseState(bool on) {
    _buyButton->Object().SetActive(on);
    _miniPriceIcon->Object().SetActive(on && !_isFree && _miniPriceIcon->sprite);
}
