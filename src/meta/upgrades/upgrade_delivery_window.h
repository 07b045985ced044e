#pragma once

#include "ui/base_window.h"

// Upgrades have arrived: the player unpacks them.
class UpgradeDeliveryWindow : public BaseWindow {};
