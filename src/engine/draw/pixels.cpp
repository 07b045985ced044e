/*
 * Turns SVG and PNG files into pixels of exactly the size asked for, and pixels into PNG files.
 * Draw does the work for Read: it decodes, brings the result to one format and size, and
 * multiplies the colours with their opacity. SavePng takes that multiplication back, as PNG files
 * keep colours without it.
 */
#include "engine/draw/pixels.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/base/files.h"
#include "engine/core/json.h"

namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

std::uint32_t Premultiplied(std::uint32_t color) {
    const std::uint32_t alpha = color >> 24;
    if (alpha == 255) return color;
    // Adding 127 rounds to the nearest: 0x80FF0000 becomes 0x80800000.
    const auto part = [&](int shift) { return ((color >> shift & 255) * alpha + 127) / 255 << shift; };
    return alpha << 24 | part(16) | part(8) | part(0);
}

std::uint32_t Straight(std::uint32_t color) {
    const std::uint32_t alpha = color >> 24;
    if (alpha == 0 || alpha == 255) return color;
    // Undoes Premultiplied: 0x80800000 becomes 0x80FF0000. The limit keeps a colour that is larger
    // than its opacity from spilling into the next one.
    const auto part = [&](int shift) { return std::min(((color >> shift & 255) * 255 + alpha / 2) / alpha, 255u) << shift; };
    return alpha << 24 | part(16) | part(8) | part(0);
}

// The reader keeps a picture's shape and cuts its last row off where that doesn't end on a whole pixel. So the size
// goes into the file's first element, which stretches the drawing to exactly there.
std::string WithSize(const std::string& svg, int width, int height) {
    const std::size_t start = svg.find("<svg"), end = svg.find('>', start), view = svg.find("viewBox=\"", start);
    // Also true if there is no viewBox at all. Such a drawing stays as it is, and Draw stretches
    // its pixels.
    if (view >= end) return svg;
    const std::string box = svg.substr(view, svg.find('"', view + 9) + 1 - view);
    // Only the viewBox is taken over from the old element; its other attributes go.
    return "<svg width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) + "\" preserveAspectRatio=\"none\" " + box + svg.substr(end);
}

}  // namespace

std::uint8_t ToByte(float share) { return static_cast<std::uint8_t>(std::lround(std::clamp(share, 0.f, 1.f) * 255)); }

Pixels Pixels::Read(const std::string& file, int width, int height) {
    const std::optional<std::string> content = Files::Read(file);
    if (!content) throw DataError(file + ": can't be read");
    return Draw(*content, width, height);
}

Pixels Pixels::Draw(const std::string& content, int width, int height) {
    const bool isSvg = content.find("<svg") != std::string::npos;
    const std::string text = isSvg ? WithSize(content, width, height) : content;
    // The stream reads straight from `text`, which must live until it is closed.
    SDL_RWops* const stream = SDL_RWFromConstMem(text.data(), static_cast<int>(text.size()));
    const Surface read(isSvg ? IMG_LoadSVG_RW(stream) : IMG_LoadPNG_RW(stream));
    // The readers leave the stream open. It is closed before the check, so that it is freed on
    // failure too.
    SDL_RWclose(stream);
    if (!read) throw DataError(std::string("a picture can't be read: ") + IMG_GetError());
    Surface surface(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_ARGB8888, 0));
    // Comes up for a PNG of another size and for an SVG without a viewBox.
    if (surface->w != width || surface->h != height) {
        Surface sized(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888));
        SDL_SoftStretchLinear(surface.get(), nullptr, sized.get(), nullptr);
        surface = std::move(sized);
    }

    Pixels pixels(width, height);
    for (int y = 0; y < height; y++) {
        // A row may take more bytes than its pixels, so rows are found by the pitch.
        const auto* row = reinterpret_cast<const std::uint32_t*>(static_cast<const char*>(surface->pixels) + static_cast<std::ptrdiff_t>(y) * surface->pitch);
        std::transform(row, row + width, pixels.Row(y), Premultiplied);
    }
    return pixels;
}

void Pixels::SavePng(const std::string& file) const {
    std::vector<std::uint32_t> straight(colors.size());
    std::transform(colors.begin(), colors.end(), straight.begin(), Straight);
    // The surface borrows these pixels instead of copying them, so `straight` is declared first
    // and goes last.
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(straight.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_ARGB8888));
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0) throw std::runtime_error("can't write " + file + ": " + SDL_GetError());
}
