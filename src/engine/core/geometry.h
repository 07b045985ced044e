#pragma once

#include <cmath>
#include <string>

// A point or distance in the world: x to the right, y up.
struct Vec2 {
    float x = 0, y = 0;

    Vec2& operator+=(Vec2 b) { x += b.x, y += b.y; return *this; }
    Vec2& operator-=(Vec2 b) { x -= b.x, y -= b.y; return *this; }
    Vec2& operator*=(float k) { x *= k, y *= k; return *this; }
    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    friend Vec2 operator*(float k, Vec2 a) { return a * k; }
    friend Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
    bool operator==(const Vec2&) const = default;

    float Length() const { return std::hypot(x, y); }
};

inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }

// Each part from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
    bool operator==(const Color&) const = default;
};

// "#F4B63F", or with its opacity "#F4B63F80".
bool ParseColor(const std::string& text, Color& color);
std::string ColorText(const Color& color);

// A rectangle by its lower left corner and its size.
struct Box {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    Vec2 Size() const { return {width, height}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    bool Overlaps(const Box& o) const { return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top(); }
    bool operator==(const Box&) const = default;
};

// Maps points of one space to another: scaled, turned and moved.
struct Transform2D {
    float a = 1, b = 0, c = 0, d = 1;  // x' = a x + c y + x0, y' = b x + d y + y0
    float x = 0, y = 0;

    // Degrees count against the clock.
    static Transform2D From(Vec2 position, float degrees, Vec2 scale);

    Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    Vec2 ApplyDirection(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }
    Vec2 Position() const { return {x, y}; }
    Transform2D Inverse() const;
    // First the right one, then the left one.
    friend Transform2D operator*(const Transform2D& l, const Transform2D& r) {
        return {l.a * r.a + l.c * r.b, l.b * r.a + l.d * r.b, l.a * r.c + l.c * r.d, l.b * r.c + l.d * r.d,
                l.a * r.x + l.c * r.y + l.x, l.b * r.x + l.d * r.y + l.y};
    }
    bool operator==(const Transform2D&) const = default;
};
