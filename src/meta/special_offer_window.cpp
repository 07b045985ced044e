/*
 * Shows purchase offers as panels inside a window. SpecialOfferWindow slides between all active
 * offers, while SpecialOfferWindowOneTime holds a single one and asks before it closes. SetOffer
 * comes before Show, since it builds the panel; the one-time window can also fetch a waiting offer
 * in Start. While a slide runs, _leavingPanel is set, which blocks another slide and puts off the
 * reaction to an offer that has ended.
 */
#include "meta/special_offer_window.h"

#include <algorithm>

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/rect_transform.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/windows/window_state_controller.h"
#include "meta/offers/graphics_offer_panel.h"
#include "meta/special_offers_mediator.h"
#include "profile/purchases_node.h"

REGISTER(OfferWindowBase);
REGISTER(SpecialOfferWindow);
REGISTER(SpecialOfferWindowOneTime);

namespace {
constexpr float Aside = 2500;   // where a panel can't be seen
constexpr float SlideTime = 1;  // seconds
}  // namespace

// The back key presses the panel's own button.
GraphicsOfferPanel& OfferWindowBase::AddPanel(const std::string& offer, Action<> onClose) {
    // The offer that is found gets dereferenced, so the id has to belong to a known one.
    GraphicsOfferPanel& panel =
        GraphicsOfferPanel::Create(*_panelPlace, *SpecialOffersMediator::GetOfferById(offer), EnumName(placement), std::move(onClose));
    // Replaced with each panel, so after a slide it no longer refers to the one that is about to
    // be destroyed.
    closeButton = panel.CloseButton();
    return panel;
}

void OfferWindowBase::Hide() const { GetComponent<WindowStateController>()->Hide(); }

void SpecialOfferWindow::FindActiveOffers() {
    // The list is built anew, so _currentActiveOfferNumber may point at another offer or past the
    // end until the caller sets it again.
    _allActiveOffers.clear();
    for (const OfferTimer& offer : SpecialOffersMediator::GetActiveOffers()) _allActiveOffers.push_back(offer.Id);
}

void SpecialOfferWindow::SetOffer(const std::string& offerId, OfferShowPlacment where) {
    placement = where;
    FindActiveOffers();
    // No panel is made without offers, and Show then destroys the window instead of opening it.
    if (_allActiveOffers.empty()) return;
    const auto found = std::ranges::find(_allActiveOffers, offerId);
    // An offer that isn't active any more is replaced by the first one that is.
    _currentActiveOfferNumber = found == _allActiveOffers.end() ? 0 : static_cast<int>(found - _allActiveOffers.begin());
    _panel = &AddPanel(_allActiveOffers[static_cast<std::size_t>(_currentActiveOfferNumber)], Bind<&SpecialOfferWindow::Hide>(this));
}

void SpecialOfferWindow::Show() {
    if (_allActiveOffers.empty()) return Object().Destroy();
    GetComponent<WindowStateController>()->Show();
}

void SpecialOfferWindow::Start() {
    EventsController::Subscribe<&SpecialOfferWindow::OnOfferReady>(this);
    _moveLeftButton->Add(Bind<&SpecialOfferWindow::Slide>(this, -1));
    _moveRightButton->Add(Bind<&SpecialOfferWindow::Slide>(this, 1));
    for (Button* button : {&*_moveLeftButton, &*_moveRightButton}) {
        RectTransform* rect = button->Object().Rect();
        Tween::MoveAnchoredX(rect, rect->AnchoredPosition().x + moveButtonAnimationDistance, moveButtonAnimationDuration)
            .Endless(Repeat::BackAndForth)
            .Play();
    }
    UpdateButtonsSet();
}

void SpecialOfferWindow::UpdateButtonsSet() const {
    // With three offers, number 0 has only the right button, 1 has both and 2 has only the left.
    _moveLeftButton->Object().SetActive(_currentActiveOfferNumber > 0);
    _moveRightButton->Object().SetActive(_currentActiveOfferNumber + 1 < static_cast<int>(_allActiveOffers.size()));
}

// Who goes back to an offer that he has seen can buy it on the way.
void SpecialOfferWindow::Slide(int direction) {
    // A second slide would overwrite _leavingPanel, and the panel it held would never be
    // destroyed.
    if (_leavingPanel) return;
    _currentActiveOfferNumber += direction;
    UpdateButtonsSet();
    _leavingPanel = _panel;
    _panel = &AddPanel(_allActiveOffers[static_cast<std::size_t>(_currentActiveOfferNumber)], Bind<&SpecialOfferWindow::Hide>(this));
    _leavingPanel->SetBuyButtonState(false);
    // With -1 the button works at once; with 1 it waits for OnSlid.
    _panel->SetBuyButtonState(direction < 0);
    RectTransform *leaving = _leavingPanel->Object().Rect(), *coming = _panel->Object().Rect();
    // Read before the panel is moved aside, as this is where it must come to rest. With a place of
    // 0 and direction 1, the new panel goes from 2500 to 0 while the old one goes from 0 to -2500;
    // with -1 the signs are reversed.
    const float place = coming->AnchoredPosition().x;
    coming->SetAnchoredPosition({place + Aside * static_cast<float>(direction), coming->AnchoredPosition().y});
    Sequence()
        .Append(Tween::MoveAnchoredX(leaving, place - Aside * static_cast<float>(direction), SlideTime))
        .Join(Tween::MoveAnchoredX(coming, place, SlideTime))
        .AppendCall(Bind<&SpecialOfferWindow::OnSlid>(this))
        .Play();
}

void SpecialOfferWindow::OnSlid() {
    _leavingPanel->Object().Destroy();
    // Allows the next slide, and lets Update deal with an offer that ended during this one.
    _leavingPanel = nullptr;
    _panel->SetBuyButtonState(true);
}

void SpecialOfferWindow::OnOfferReady(const OfferReadyEvent& event) {
    // Once set, it stays set until ShowNeighbour clears it. The event may come in the middle of a
    // slide, so it is only noted here. By then _panel is already the one coming in, so the end of
    // the offer that is leaving is ignored.
    _isOver = _isOver || (!event.IsReady && _panel && event.OfferId == _panel->OfferId());
}

void SpecialOfferWindow::Update() {
    if (_isOver && !_leavingPanel) ShowNeighbour();
}

// The offer in front was bought, or its time is up.
void SpecialOfferWindow::ShowNeighbour() {
    _isOver = false;
    FindActiveOffers();
    if (_allActiveOffers.empty()) return GetComponent<WindowStateController>()->ForcedHide();
    const int last = static_cast<int>(_allActiveOffers.size()) - 1;
    const int direction = _currentActiveOfferNumber > 0 ? -1 : 1;
    // Slide adds the direction, so it is taken off beforehand. If B of A, B, C ends, the number
    // goes from 1 to 0 and back to 1, and Slide(-1) lands on 0, which is A. If A ends, the number
    // is -1 for a moment and Slide(1) lands on 0, which is now B. The clamp keeps the target in
    // the list when several offers have ended together.
    _currentActiveOfferNumber = std::clamp(_currentActiveOfferNumber - 1, 0, last) - direction;
    // Works only because Update has checked that no slide is running: Slide would return early and
    // leave the number one step off.
    Slide(direction);
}

void SpecialOfferWindowOneTime::SetOffer(const std::string& offerId, OfferShowPlacment where) {
    placement = where;
    _offerId = offerId;
    AddPanel(offerId, Bind<&SpecialOfferWindowOneTime::TryHideWindow>(this));
}

void SpecialOfferWindowOneTime::Show() { GetComponent<WindowStateController>()->Show(); }

void SpecialOfferWindowOneTime::Start() {
    EventsController::Subscribe<&SpecialOfferWindowOneTime::OnPurchased>(this);
    _closeBackgroundTap->Add(Bind<&SpecialOfferWindowOneTime::TryHideWindow>(this));
    _confirmExitYes->Add(Bind<&SpecialOfferWindowOneTime::Hide>(this));
    _confirmExitNo->Add(Bind<&SpecialOfferWindowOneTime::OnConfirmNo>(this));
    // An offer already given through SetOffer takes precedence over the waiting one.
    if (const SpecialOfferConfig* waiting = SpecialOffersMediator::GetOneTimeOfferToShow(); waiting && _offerId.empty()) {
        SetOffer(waiting->Id, OfferShowPlacment::InGame);  // opened by something in the hotel
        // Cleared so that the next window of this kind doesn't show the same offer again.
        SpecialOffersMediator::SetOneTimeOfferToShow(nullptr);
    }
}

// Who presses the back key once more has answered: he wants to leave.
void SpecialOfferWindowOneTime::TryHideWindow() {
    // The panel's close button and a tap on the background both end up here: the first attempt
    // opens the question, and a second one while it is open closes the window.
    if (_confirmWindow->IsActiveSelf()) Hide();
    else _confirmWindow->SetActive(true);
}
void SpecialOfferWindowOneTime::OnConfirmNo() { _confirmWindow->SetActive(false); }

void SpecialOfferWindowOneTime::OnPurchased(const OfferPurchasedEvent& event) {
    // Closes without the question, as the offer has been bought. Purchases of other offers are
    // ignored.
    if (event.OfferId == _offerId) GetComponent<WindowStateController>()->ForcedHide();
}
