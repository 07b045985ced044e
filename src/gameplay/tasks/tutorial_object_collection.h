#pragma once

#include <map>
#include <string>

#include "framework/core/singleton.h"

// Scene objects under the names by which tutorials and trees know them.
template <class T>
class TutorialObjectCollection : public Singleton<T> {
public:
    std::map<std::string, Ref<SceneObject>> TutorialObjects;

    SceneObject* GetTutorialObject(const std::string& name) const {  // or none
        const auto found = TutorialObjects.find(name);
        return found == TutorialObjects.end() ? nullptr : found->second.Get();
    }
    void AddTutorialObject(const std::string& name, SceneObject* object) { TutorialObjects[name] = object; }
};

class TutorialObjectCollectionScene : public TutorialObjectCollection<TutorialObjectCollectionScene> {
    DESCRIBE(TutorialObjectCollectionScene, (Component), (TutorialObjects))
};
