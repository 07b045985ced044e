/*
 * Answers from a component's object and type, and passes destruction and changes of the enabled
 * flag on to World.
 */
#include "engine/core/component.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/world.h"

const std::string& Component::Name() const { return object->Name(); }
bool Component::Is(const Type& other) const { return type->Is(other); }

void Component::SetEnabled(bool on) {
    // World hears of real changes only, after the flag is set.
    if (enabled == on) return;
    enabled = on;
    World::UpdateEnabled(*this);
}

bool Component::IsActiveAndEnabled() const { return enabled && object->IsActive(); }

void Component::Destroy() { World::Destroy(*this); }

REGISTER(Component);
