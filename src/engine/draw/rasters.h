#pragma once

#include "engine/draw/draw_target.h"

class Picture;

// The pixels of pictures, at the sizes at which they are shown. Workers make them, and keep them on the disk so that
// the next start finds them ready.
class Rasters {
public:
    // Of a picture that is to cover so many pixels: of exactly that size once it has been shown so for a moment, the
    // best there is until then, and none as long as there is nothing at all.
    static const Raster* Find(const Picture& picture, int width, int height);

    // A new picture of the screen begins. If it must be complete, every size is made at once when it is asked for.
    static void BeginFrame(bool complete);
    static void TakeFinished();  // what workers have made since then
    // Whether all that was asked for since then was there, in whatever size unless it must be complete.
    static bool IsComplete();

    static bool MustBeComplete();
    static std::uint64_t Frame();  // how many pictures of the screen there have been

    // What grows or shrinks isn't made anew for each size that it passes.
    static constexpr int FramesUntilSteady = 6;
};
