#include "engine/draw/painter.h"

struct Painter::Inside {
    Box view;
};

Painter::Painter() : inside(std::make_unique<Inside>()) {}
Painter::~Painter() = default;

void Painter::Draw(const Picture&, const Transform2D&, const Box&, Color, Fill, Blend) {}
void Painter::DrawStretched(const Picture&, const Transform2D&, const Box&, Color, Fill, float) {}
void Painter::Draw(const TextLayout&, const Transform2D&, Color) {}
void Painter::FillBox(const Transform2D&, const Box&, Color, Blend) {}
void Painter::PushClip(const Transform2D&, const Box&) {}
void Painter::PopClip() {}
void Painter::BeginGroup(const Transform2D&, const Box&) {}
void Painter::KeepInside(const Picture&, const Transform2D&, const Box&) {}
void Painter::EndGroup(Color) {}
void Painter::Darken(Color, Color, std::span<const Hole>) {}
const Box& Painter::View() const { return inside->view; }
float Painter::PixelsPerUnit() const { return 1; }
