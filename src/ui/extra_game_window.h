#pragma once

#include <string>

#include "ui/base_window.h"

// No lives are left, or no boosters: more of them for gems or a video.
class ExtraGameWindow : public BaseWindow {
public:
    void Show(const std::string& /*type*/) {}
};
