#pragma once

#include "framework/shared/resource_type.h"
#include "ui/base_window.h"

// Sells gems, gold and bundles.
class ShopWindow : public BaseWindow {
public:
    ResourceType _scrollToResource = ResourceType::Unknown;  // what the player came for
};
