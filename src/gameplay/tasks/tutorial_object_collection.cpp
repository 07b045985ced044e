#include "gameplay/tasks/tutorial_object_collection.h"

#include <algorithm>

#include "engine/core/register.h"
#include "shared/booster_type.h"

REGISTER(TutorialObjectCollectionScene);
REGISTER(TutorialObjectCollectionUI);
REGISTER(TutorialObjectCollectionPlayWindow);
REGISTER(TutorialObjectCollectionUpgradesWindow);
REGISTER(TutorialObjectCollectionBuyBoosterWindow);
REGISTER(TutorialObjectCollectionLevelCompleteWindow);

namespace {

constexpr struct {
    const char* name;
    BoosterType type;
} boosterNames[] = {
    {"PlayBoost_FastVeruvo", BoosterType::ZavivUdivez},
    {"PlayBoost_Rainbow", BoosterType::Rainbow},
    {"PlayBoost_Sheikh", BoosterType::Sheikh},
    {"PlayBoost_FastReception", BoosterType::RororIdoze},
};

// Of a window only while it is open.
template <class Collection>
SceneObject* In(const std::string& name) { return Collection::IsCreated() ? Collection::Instance()->GetTutorialObject(name) : nullptr; }

SceneObject* BoosterOfPlayWindow(const std::string& name) {
    using Window = TutorialObjectCollectionPlayWindow;
    return Window::IsCreated() ? Window::Instance()->GetBoosterButtonByType(name) : nullptr;
}

constexpr SceneObject* (*lookUps[])(const std::string&) = {
    In<TutorialObjectCollectionScene>,
    In<TutorialObjectCollectionUI>,
    In<TutorialObjectCollectionUpgradesWindow>,
    BoosterOfPlayWindow,
    In<TutorialObjectCollectionPlayWindow>,
    In<TutorialObjectCollectionBuyBoosterWindow>,
    In<TutorialObjectCollectionLevelCompleteWindow>,
};

}  // namespace

SceneObject* TutorialObjectCollectionPlayWindow::GetBoosterButtonByType(const std::string& name) const {
    const auto named = std::ranges::find(boosterNames, name, [](const auto& row) { return std::string(row.name); });
    if (named == std::end(boosterNames)) return nullptr;
    return Object().Find("boosters/" + EnumName(named->type));
}

SceneObject* FindTutorialTarget(const std::string& name) {
    for (const auto lookUp : lookUps)
        if (SceneObject* found = lookUp(name)) return found;
    return nullptr;
}
