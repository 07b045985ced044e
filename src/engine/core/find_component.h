#pragma once

class Component;
class Type;

// A search through scenes for headers that nearly every file includes: they needn't know what a scene is.
// The first component of that class or of one that derives from it; none if there is none.
Component* FindActiveComponent(const Type& type);   // in all scenes, lasting objects included
Component* FindComponentInScene(const Type& type);  // in the active scene, also an inactive one
