// Draws an SVG file as the game does: svgpng FILE.svg OUT.png WIDTH

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <iostream>

#include "engine/base/files.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"

int main(int count, char** arguments) {
    // A wrong number of arguments gives a width of 0, as does text that is no number, so one check
    // covers both.
    const int width = count == 4 ? std::atoi(arguments[3]) : 0;
    if (width < 1) {
        std::cerr << "svgpng FILE.svg OUT.png WIDTH\n";
        return 2;
    }
    try {
        const std::filesystem::path file = std::filesystem::absolute(arguments[1]);
        // The picture is loaded by its bare name, so its own folder has to be the root.
        Resources::SetRoot(file.parent_path());
        const Picture* picture = Assets::Load<Picture>(file.filename());
        if (!picture) throw std::runtime_error("there is no " + file.string());
        // Keeps the proportions: 200 by 100 at a width of 50 gives a height of 25. A very flat
        // picture still gets one row.
        const float height = picture->size.y * static_cast<float>(width) / picture->size.x;
        Pixels::Read(file, width, std::max(static_cast<int>(std::lround(height)), 1)).SavePng(arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
