#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/core/value.h"

class SceneObject;

// Calls a method of the first component that describes it, as scenes and trees do. False, and nothing happens, where
// there is none, or no object: level scripts may name what a hotel doesn't have.
bool CallStation(SceneObject* station, std::string_view method, std::span<const Value> arguments = {}, Value* result = nullptr);

// What tutorials and level scripts know by this name, or none.
SceneObject* TutorialObject(const std::string& name);
