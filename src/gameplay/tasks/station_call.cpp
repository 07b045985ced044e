/*
 * Resolves names that trees carry as text: a method name through the described types of a
 * station's components, an object name through the scene's collection of tutorial objects.
 */
#include "gameplay/tasks/station_call.h"

#include "engine/core/scene_object.h"
#include "engine/core/type.h"
#include "framework/core/log.h"
#include "gameplay/tasks/tutorial_object_collection.h"

bool CallStation(SceneObject* station, std::string_view method, std::span<const Value> arguments, Value* result) {
    if (!station) return false;
    for (Component* component : station->Components()) {
        const Type& type = component->GetType();
        // The first component whose type has the method gets the call, and later ones are not
        // asked, so the order of the components decides.
        const Method* found = type.FindMethod(method);
        if (!found) continue;
        Value answer = found->Invoke(type.self(component), arguments);
        // The result is written only when a method was called; on false it keeps what it had.
        if (result) *result = std::move(answer);
        return true;
    }
    Log::Error("CallStation", station->Path() + " has nobody who answers to " + std::string(method));
    return false;
}

SceneObject* TutorialObject(const std::string& name) {
    const TutorialObjectCollectionScene* known = TutorialObjectCollectionScene::Instance();
    if (!known) return nullptr;
    // An unknown name is only logged here; the look-up below still runs and gives none.
    if (!known->TutorialObjects.contains(name)) Log::Error(known, "a tree asks for " + name + ", which isn't among the TutorialObjects");
    return known->GetTutorialObject(name);
}
