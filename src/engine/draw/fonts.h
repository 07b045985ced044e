#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/geometry.h"

struct Raster;

// The letters of the game: Comfortaa Bold, and Noto for what it lacks. Measures are shares of the letter size.
class Fonts {
public:
    // How far a line's letters reach above and below it.
    static float Ascent();
    static float Descent();

    struct Placed {
        int letter = 0;         // which of the text's it stands for
        int font = 0;
        std::uint32_t index = 0;
        Vec2 offset;            // from where the pen is
        float advance = 0;
    };
    // The forms of a word's letters, and how they stand side by side.
    static void Shape(std::u32string_view word, std::vector<Placed>& placed);

    // The pixels of one form, widened all around by so many pixels, and where they lie as seen from the pen, y down.
    // `quarter` moves it by that many quarters of a pixel. While a text grows, they may be those of another size:
    // `scale` is how much larger they are to be drawn.
    struct Letter {
        const Raster* raster = nullptr;
        Vec2 offset;
        float scale = 1;
    };
    static Letter Find(int font, std::uint32_t index, float size, float widening, int quarter);
    static void Forget();  // between two pictures of the screen: too many of them
};
