#include "engine/core/geometry.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <numbers>

Transform2D Transform2D::From(Vec2 position, float degrees, Vec2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(radians), sine = std::sin(radians);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}

Transform2D Transform2D::Inverse() const {
    const float area = a * d - b * c;
    if (area == 0) return {0, 0, 0, 0, 0, 0};  // something scaled to nothing holds no points
    const Transform2D turned{d / area, -b / area, -c / area, a / area, 0, 0};
    const Vec2 origin = turned.Apply({x, y});
    return {turned.a, turned.b, turned.c, turned.d, -origin.x, -origin.y};
}

bool ParseColor(const std::string& text, Color& color) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    float parts[4] = {0, 0, 0, 1};
    for (std::size_t i = 1; i < text.size(); i += 2) {
        int part = 0;
        const auto [end, error] = std::from_chars(&text[i], &text[i] + 2, part, 16);
        if (error != std::errc() || end != &text[i] + 2) return false;
        parts[i / 2] = static_cast<float>(part) / 255;
    }
    color = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

std::string ColorText(const Color& color) {
    const auto part = [](float value) { return static_cast<int>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255)); };
    char text[10];
    std::snprintf(text, sizeof text, color.a < 1 ? "#%02X%02X%02X%02X" : "#%02X%02X%02X", part(color.r), part(color.g), part(color.b), part(color.a));
    return text;
}
