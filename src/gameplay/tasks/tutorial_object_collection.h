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

// Of the level's screen, and of the menu, which every hotel has beside it.
class TutorialObjectCollectionUI : public TutorialObjectCollection<TutorialObjectCollectionUI> {
    DESCRIBE(TutorialObjectCollectionUI, (Component), (TutorialObjects))
};

// Of the window in which a level is started: its boosters, too, which come and go with the player's progress.
class TutorialObjectCollectionPlayWindow : public TutorialObjectCollection<TutorialObjectCollectionPlayWindow> {
public:
    SceneObject* GetBoosterButtonByType(const std::string& name) const;  // "PlayBoost_FastVeruvo", or none

    DESCRIBE(TutorialObjectCollectionPlayWindow, (Component), (TutorialObjects))
};

// Of windows.
class TutorialObjectCollectionUpgradesWindow : public TutorialObjectCollection<TutorialObjectCollectionUpgradesWindow> {
    DESCRIBE(TutorialObjectCollectionUpgradesWindow, (Component), (TutorialObjects))
};
class TutorialObjectCollectionMapWindow : public TutorialObjectCollection<TutorialObjectCollectionMapWindow> {
    DESCRIBE(TutorialObjectCollectionMapWindow, (Component), (TutorialObjects))
};
class TutorialObjectCollectionEventsWindow : public TutorialObjectCollection<TutorialObjectCollectionEventsWindow> {
    DESCRIBE(TutorialObjectCollectionEventsWindow, (Component), (TutorialObjects))
};
class TutorialObjectCollectionFortuneWheelWindow : public TutorialObjectCollection<TutorialObjectCollectionFortuneWheelWindow> {
    DESCRIBE(TutorialObjectCollectionFortuneWheelWindow, (Component), (TutorialObjects))
};
class TutorialObjectCollectionBuyBoosterWindow : public TutorialObjectCollection<TutorialObjectCollectionBuyBoosterWindow> {
    DESCRIBE(TutorialObjectCollectionBuyBoosterWindow, (Component), (TutorialObjects))
};
class TutorialObjectCollectionLevelCompleteWindow : public TutorialObjectCollection<TutorialObjectCollectionLevelCompleteWindow> {
    DESCRIBE(TutorialObjectCollectionLevelCompleteWindow, (Component), (TutorialObjects))
};
class TutorialObjectCollectionMiniGameStartWindow : public TutorialObjectCollection<TutorialObjectCollectionMiniGameStartWindow> {
    DESCRIBE(TutorialObjectCollectionMiniGameStartWindow, (Component), (TutorialObjects))
};
class TutorialObjectCollectionMiniGameWindow : public TutorialObjectCollection<TutorialObjectCollectionMiniGameWindow> {
    DESCRIBE(TutorialObjectCollectionMiniGameWindow, (Component), (TutorialObjects))
};

// Of the permanent hotel: "ZoneButton,2,Enter", "ZoneItemButton,0,Purchase", "DecorationChoiceButton,1,CrownsImage", and
// each of the three with "Default" for the whole.
class TutorialObjectCollectionPermanentHotelScene : public TutorialObjectCollection<TutorialObjectCollectionPermanentHotelScene> {
    DESCRIBE(TutorialObjectCollectionPermanentHotelScene, (Component), (TutorialObjects))
};

// What a step of a tutorial means by a name, wherever it is; or none.
SceneObject* FindTutorialTarget(const std::string& name);
