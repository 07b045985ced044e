// Draws an SVG file as the game does: svgpng FILE.svg OUT.png WIDTH

#include <cstdlib>
#include <iostream>

#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"

int main(int count, char** arguments) {
    const int width = count == 4 ? std::atoi(arguments[3]) : 0;
    if (width < 1) {
        std::cerr << "svgpng FILE.svg OUT.png WIDTH\n";
        return 2;
    }
    try {
        const Vec2 size = Picture::NaturalSize(arguments[1]);
        const int height = static_cast<int>(std::lround(size.y * static_cast<float>(width) / size.x));
        Pixels::Read(arguments[1], width, std::max(height, 1)).SavePng(arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
