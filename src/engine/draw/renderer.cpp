#include "engine/draw/renderer.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(Renderer);
REGISTER(SortingGroup);

float Renderer::Feet() const { return Object().Position().y; }

bool Renderer::IsInterface() const {
    if (placeVersion != Object().TransformVersion()) {
        placeVersion = Object().TransformVersion();
        const SceneObject* object = &Object();
        while (object && !object->Rect()) object = object->Parent();
        isInterface = object != nullptr;
    }
    return isInterface;
}

void Renderer::Enabled() {}
void Renderer::Disabled() {}
