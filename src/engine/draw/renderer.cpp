/*
 * Keeps the list of all renderers in step as they come and go, and remembers for each one what it
 * finds on itself and its ancestors, until its object's transform version changes.
 */
#include "engine/draw/renderer.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/drawing.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprite_renderer.h"

REGISTER(Renderer);
REGISTER(SortingGroup);

Renderer::Renderer() : place(Drawing::All().size()) { Drawing::All().push_back(this); }

Renderer::~Renderer() {
    // The last renderer fills the gap, so removal needs no search, but the list keeps no order.
    Drawing::All()[place] = Drawing::All().back();
    Drawing::All()[place]->place = place;
    Drawing::All().pop_back();
}

Box Renderer::Extent(const Painter& painter) const { return painter.Area(); }
float Renderer::Feet() const { return Object().Position().y; }

bool Renderer::IsInterface() const {
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (object->Rect()) return true;
    return false;
}

const Renderer::Above& Renderer::GetAbove() const {
    if (above.placeVersion == Object().TransformVersion()) return above;
    above = {};
    above.placeVersion = Object().TransformVersion();
    above.isInterface = IsInterface();
    for (const SceneObject* object = &Object(); object; object = object->Parent()) {
        // The walk goes upwards: each further group replaces the one before, while the first mask
        // found stays.
        if (auto* group = object->GetComponent<SortingGroup>()) above.group = group;
        if (auto* mask = object->GetComponent<SpriteMask>(); mask && !above.mask) above.mask = mask;
    }
    return above;
}
