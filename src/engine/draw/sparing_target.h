#pragma once

#include <memory>

#include "engine/draw/draw_target.h"

// Notes what each frame is made of, and has only that part of the screen drawn which differs from the frame before, and
// of that nothing which lies hidden.
std::unique_ptr<DrawTarget> MakeSparing(std::unique_ptr<DrawTarget> target);
