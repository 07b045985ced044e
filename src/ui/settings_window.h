#pragma once

#include "ui/base_window.h"

// Music, sounds, language, sign-in and support.
class SettingsWindow : public BaseWindow {};
