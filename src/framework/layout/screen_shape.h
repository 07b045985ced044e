#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/scene_object.h"
#include "engine/draw/camera.h"

// Width to height. Below 3:2, as on tablets, some things are smaller or lie elsewhere.
inline float ScreenAspect() {
    const Vec2 screen = View::Interface().Area().Size();
    return screen.x / screen.y;
}
inline bool IsNarrowScreen() { return ScreenAspect() < 1.5f; }

// How much larger the buttons of a hotel's screens are, on screens that are at least so wide for their height.
inline float ButtonScale() {
    struct ScaleByAspect {
        float aspect, scale;
    };
    constexpr ScaleByAspect Scales[] = {{2.2f, 1.3f}, {1.9f, 1.2f}, {1.7f, 1.1f}, {1.5f, 1.0f}, {0, 0.9f}};
    return std::ranges::find_if(Scales, [aspect = ScreenAspect()](const ScaleByAspect& row) { return aspect >= row.aspect; })->scale;
}

// In each frame, as the window may change its shape at any time.
inline void ScaleAll(const std::vector<Ref<SceneObject>>& elements, float scale) {
    for (SceneObject* element : elements) element->SetLocalScale({scale, scale});
}
