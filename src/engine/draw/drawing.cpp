#include "engine/draw/drawing.h"

#include <algorithm>
#include <tuple>

#include "engine/base/jobs.h"
#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"
#include "engine/draw/memory_target.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/draw/rasters.h"
#include "engine/draw/renderer.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/canvas.h"

namespace {

// Where a thing stands in the order of drawing: first by its group, then within it.
struct Entry {
    SortingLayer layer;
    int order;
    float back;           // the further down on the floor, the nearer
    std::uint32_t group;  // keeps a group together
    SortingLayer innerLayer;
    int innerOrder;
    float innerBack;
    std::uint32_t number;
    Renderer* renderer;

    bool operator<(const Entry& other) const {
        const auto key = [](const Entry& e) { return std::tie(e.layer, e.order, e.back, e.group, e.innerLayer, e.innerOrder, e.innerBack, e.number); };
        return key(*this) < key(other);
    }
};

DrawTarget* window = nullptr;

[[maybe_unused]] const bool registered = Frame::At(Phase::Draw, [] {
    if (!window) return;
    Drawing::Draw(*window);
    // While pictures are still being made, the last complete one stays for a moment: better than one with holes.
    constexpr int MostHeldFrames = 30;
    static int held = 0;
    held = Rasters::IsComplete() ? 0 : held + 1;
    if (held > 0 && held < MostHeldFrames) return;
    window->Present();
});

}  // namespace

void Drawing::ShowOn(DrawTarget* target) { window = target; }

std::vector<Renderer*>& Drawing::All() {
    static auto* all = new std::vector<Renderer*>;  // static objects may still hold renderers when the program ends
    return *all;
}

void Drawing::Draw(DrawTarget& target) {
    Rasters::BeginFrame(false);
    DrawViews(target);
}

void Drawing::DrawViews(DrawTarget& target) {
    const Camera* const camera = Camera::Main();
    target.Clear(camera ? camera->background : Camera::UsualBackground);
    Painter painter(target, Screen::Size());
    painter.Look(View::Main());
    DrawWorld(painter);
    painter.Look(View::Interface());
    for (Canvas* const canvas : Canvas::InDrawingOrder()) canvas->Draw(painter);
}

// Canvases draw all that lies below them.
void Drawing::DrawWorld(Painter& painter) {
    static std::vector<Entry> entries;
    entries.clear();
    for (Renderer* const renderer : All()) {
        if (!renderer->IsActiveAndEnabled()) continue;
        const Renderer::Above& above = renderer->GetAbove();
        if (above.isInterface) continue;
        Entry entry{renderer->sortingLayer, renderer->sortingOrder, -renderer->Feet(), renderer->Id().index, {}, 0, 0, renderer->Id().index, renderer};
        if (const SortingGroup* group = above.group; group && group->IsActiveAndEnabled()) {
            entry.innerLayer = entry.layer, entry.innerOrder = entry.order, entry.innerBack = entry.back;
            entry.layer = group->sortingLayer, entry.order = group->sortingOrder, entry.back = -group->Object().Position().y;
            entry.group = group->Id().index;
        }
        entries.push_back(entry);
    }
    std::sort(entries.begin(), entries.end());

    // Neighbours under the same mask are cut together.
    const SpriteMask* cutBy = nullptr;
    const auto cut = [&](const SpriteMask* mask) {
        if (mask == cutBy) return;
        if (cutBy) {
            cutBy->Cut(painter);
            painter.EndGroup();
        }
        if (mask) painter.BeginGroup(mask->Object().WorldTransform(), mask->Bounds());
        cutBy = mask;
    };
    for (const Entry& entry : entries) {
        const SpriteMask* const mask = entry.renderer->GetAbove().mask;
        cut(mask && mask->IsActiveAndEnabled() && mask->sprite ? mask : nullptr);
        entry.renderer->Draw(painter);
    }
    cut(nullptr);
}

Pixels Drawing::Picture() {
    MemoryTarget target(Screen::Width(), Screen::Height());
    // Each time round, workers have made what was missing; then that shows what it hid.
    for (int i = 0; i < 4; i++) {
        Rasters::BeginFrame(true);
        DrawViews(target);
        if (Rasters::IsComplete()) break;
        Jobs::WaitForAll();
        Rasters::TakeFinished();
    }
    return target.Read();
}
