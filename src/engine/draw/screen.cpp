/*
 * Holds the size and safe area of the screen for the whole program, and derives the interface's
 * canvas from its shape.
 */
#include "engine/draw/screen.h"

#include <SDL.h>

#include <algorithm>
#include <optional>

#include "engine/core/frame.h"
#include "engine/draw/drawing.h"

namespace {

constexpr int UsualWidth = 1280, UsualHeight = 720;
int width = UsualWidth, height = UsualHeight;
std::optional<Box> safeArea;

[[maybe_unused]] const bool resets = Frame::OnReset([] { Screen::SetSize(UsualWidth, UsualHeight); });

}  // namespace

int Screen::Width() { return width; }
int Screen::Height() { return height; }

float Screen::Density() {
    float density = 0;
    return SDL_GetDisplayDPI(0, nullptr, &density, nullptr) == 0 ? density : 0;
}

void Screen::SetSize(int newWidth, int newHeight) {
    // At least 1, because Aspect() divides by the height and CanvasSize() by the aspect.
    width = std::max(newWidth, 1);
    height = std::max(newHeight, 1);
    safeArea.reset();
}

Box Screen::SafeArea() { return safeArea.value_or(Box{0, 0, static_cast<float>(width), static_cast<float>(height)}); }
void Screen::SetSafeArea(const Box& area) { safeArea = area; }

Vec2 Screen::CanvasSize() {
    constexpr float Reference = 1920.f / 1080.f;
    // The shorter side keeps its units: 2400 x 1080 pixels give 2400 x 1080 units, and 1024 x 768
    // give 1920 x 1440.
    return Aspect() >= Reference ? Vec2{1080 * Aspect(), 1080} : Vec2{1920, 1920 / Aspect()};
}

void Screen::Shot(const std::string& file) { Drawing::Picture().SavePng(file); }
