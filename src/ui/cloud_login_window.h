#pragma once

#include "ui/base_window.h"

// Signs the player in to the cloud.
class CloudLoginWindow : public BaseWindow {};

// Offers to keep the game in the cloud.
class SynchronizationWindow : public BaseWindow {};
