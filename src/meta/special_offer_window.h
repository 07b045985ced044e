#pragma once

#include <string>
#include <vector>

#include "engine/core/callbacks.h"
#include "framework/windows/base_window.h"

class GraphicsOfferPanel;
struct OfferPurchasedEvent;
struct OfferReadyEvent;

// What the windows of special offers have in common.
class OfferWindowBase : public BaseWindow {
public:
    enum class OfferShowPlacment { AfterLevel, InMainMenu, InGame };  // where it is shown
    DESCRIBE_NESTED_ENUM(OfferShowPlacment, AfterLevel, InMainMenu, InGame)

protected:
    GraphicsOfferPanel& AddPanel(const std::string& offer, Action<> onClose);
    void Hide() const;

    Ref<SceneObject> _panelPlace;
    OfferShowPlacment placement = OfferShowPlacment::AfterLevel;

    DESCRIBE(OfferWindowBase, (BaseWindow), (_panelPlace))
};

// All offers that run for a while, the one that ends first in front. Arrows lead from one to the next.
class SpecialOfferWindow : public OfferWindowBase {
public:
    void SetOffer(const std::string& offerId, OfferShowPlacment where);  // that one first, if it runs
    void Show();                                                         // does nothing without any offer

protected:
    void Start() override;
    void Update() override;

private:
    void Slide(int direction);  // 1: to the next one
    void OnSlid();
    void OnOfferReady(const OfferReadyEvent& event);
    void ShowNeighbour();
    void FindActiveOffers();
    void UpdateButtonsSet() const;

    Ref<Button> _moveLeftButton, _moveRightButton;
    float moveButtonAnimationDistance = 18, moveButtonAnimationDuration = 0.7f;

    std::vector<std::string> _allActiveOffers;
    int _currentActiveOfferNumber = 0;
    Ref<GraphicsOfferPanel> _panel, _leavingPanel;  // the second while they slide
    bool _isOver = false;                           // the offer in front has ended meanwhile

    DESCRIBE(SpecialOfferWindow, (OfferWindowBase), (_moveLeftButton, _moveRightButton, moveButtonAnimationDistance, moveButtonAnimationDuration))
};

// One that is shown once: whoever closes it is asked first.
class SpecialOfferWindowOneTime : public OfferWindowBase {
public:
    void SetOffer(const std::string& offerId, OfferShowPlacment where);
    void Show();

protected:
    void Start() override;

private:
    void TryHideWindow();
    void OnConfirmNo();
    void OnPurchased(const OfferPurchasedEvent& event);

    Ref<SceneObject> _confirmWindow;
    Ref<Button> _confirmExitYes, _confirmExitNo, _closeBackgroundTap;
    std::string _offerId;

    DESCRIBE(SpecialOfferWindowOneTime, (OfferWindowBase), (_confirmWindow, _confirmExitYes, _confirmExitNo, _closeBackgroundTap))
};
