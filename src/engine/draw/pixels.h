#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A share from 0 to 1 as a part of a pixel.
std::uint8_t ToByte(float share);

// A picture in memory. A pixel is 0xAARRGGBB, its colours already multiplied with its opacity.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint32_t> colors;  // row by row, from the top

    Pixels() = default;
    Pixels(int width, int height, std::uint32_t color = 0) : width(width), height(height), colors(static_cast<std::size_t>(width) * height, color) {}

    std::uint32_t* Row(int y) { return colors.data() + static_cast<std::size_t>(y) * width; }
    const std::uint32_t* Row(int y) const { return colors.data() + static_cast<std::size_t>(y) * width; }
    std::uint32_t At(int x, int y) const { return Row(y)[x]; }

    // An SVG file drawn at this size, or a PNG file brought to it. All may be called from any thread. Throws DataError.
    static Pixels Read(const std::string& file, int width, int height);
    static Pixels Draw(const std::string& content, int width, int height);  // of such a file
    void SavePng(const std::string& file) const;
};
