#pragma once

#include <memory>

#include "engine/draw/draw_target.h"

struct SDL_Window;

// Draws into a window: by its graphics chip, or in memory where there is none.
std::unique_ptr<DrawTarget> MakeWindowTarget(SDL_Window* window);
