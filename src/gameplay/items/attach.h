#pragma once

class SceneObject;

// Puts a thing where a figure holds or wears it, upright. Without such a place it lies in the open.
void AttachTo(SceneObject* place, SceneObject& thing);
