#pragma once

#include <string>

#include "framework/windows/base_window.h"

// A special offer that runs for a while.
class SpecialOfferWindow : public BaseWindow {
public:
    enum class OfferShowPlacment { AfterLevel, InMainMenu, InGame };  // where it is shown

    OfferShowPlacment placement = OfferShowPlacment::AfterLevel;

    void SetOffer(const std::string& /*offerId*/) {}
    void Show() {}
};

// One that is shown once.
class SpecialOfferWindowOneTime : public SpecialOfferWindow {};
