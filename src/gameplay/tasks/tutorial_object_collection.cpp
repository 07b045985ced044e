/*
 * Turns the name that a tutorial step uses into a scene object. FindTutorialTarget asks a fixed
 * row of look-ups one after the other and takes the first object that one of them gives. Some read
 * the TutorialObjects of a collection, and two find booster buttons by a path built from the
 * booster's type. Collections that aren't created are passed over, so the same name can have a
 * target at one moment and none at another.
 */
#include "gameplay/tasks/tutorial_object_collection.h"

#include <algorithm>

#include "engine/core/register.h"
#include "shared/booster_type.h"

REGISTER(TutorialObjectCollectionScene);
REGISTER(TutorialObjectCollectionUI);
REGISTER(TutorialObjectCollectionPlayWindow);
REGISTER(TutorialObjectCollectionUpgradesWindow);
REGISTER(TutorialObjectCollectionMapWindow);
REGISTER(TutorialObjectCollectionEventsWindow);
REGISTER(TutorialObjectCollectionFortuneWheelWindow);
REGISTER(TutorialObjectCollectionBuyBoosterWindow);
REGISTER(TutorialObjectCollectionLevelCompleteWindow);
REGISTER(TutorialObjectCollectionPermanentHotelScene);
REGISTER(TutorialObjectCollectionMiniGameStartWindow);
REGISTER(TutorialObjectCollectionMiniGameWindow);

namespace {

// Ties the names in tutorials to booster types, whose enum names the buttons in the scene carry.
// The two differ, so a renamed enum value changes the path that is searched, not the name in the
// tutorial.
constexpr struct {
    const char* name;
    BoosterType type;
} boosterNames[] = {
    {"PlayBoost_FastVeruvo", BoosterType::ZavivUdivez}, {"PlayBoost_Rainbow", BoosterType::Rainbow}, {"PlayBoost_Sheikh", BoosterType::Sheikh},
    {"PlayBoost_FastReception", BoosterType::RororIdoze}, {"PlayBoost_CleanGuests", BoosterType::CleanGuests}, {"GameBoost_Candies", BoosterType::Candies},
    {"GameBoost_MagicService", BoosterType::Wand}, {"GameBoost_BusBooster", BoosterType::CallBus}, {"GameBoost_Change", BoosterType::Castling},
};

// Each booster's button has its type's name; or none.
SceneObject* FindBooster(const SceneObject& screen, const char* list, const std::string& name) {
    // In the play window "PlayBoost_FastVeruvo" gives the row with ZavivUdivez, and so the path
    // "boosters/ZavivUdivez". A name without a row ends here, before the screen is searched.
    const auto named = std::ranges::find(boosterNames, name, [](const auto& row) { return std::string(row.name); });
    return named == std::end(boosterNames) ? nullptr : screen.Find(list + EnumName(named->type));
}

// Of a window only while it is open.
template <class Collection>
SceneObject* In(const std::string& name) { return Collection::IsCreated() ? Collection::Instance()->GetTutorialObject(name) : nullptr; }

SceneObject* BoosterOfPlayWindow(const std::string& name) {
    using Window = TutorialObjectCollectionPlayWindow;
    return Window::IsCreated() ? Window::Instance()->GetBoosterButtonByType(name) : nullptr;
}

SceneObject* BoosterOfLevel(const std::string& name) {
    const auto* screen = TutorialObjectCollectionUI::IsCreated() ? TutorialObjectCollectionUI::Instance() : nullptr;
    // The table holds names for both screens; the prefix keeps a "PlayBoost_" name from being
    // looked for among the level's boosters.
    return screen && name.starts_with("GameBoost_") ? FindBooster(screen->Object(), "level_boosters/boosters/", name) : nullptr;
}

// The order is the precedence: a name that several collections know means the object of the
// earliest one here. BoosterOfPlayWindow stands before the play window's own collection, so a
// button found by its type wins over an entry of the same name.
constexpr SceneObject* (*lookUps[])(const std::string&) = {
    In<TutorialObjectCollectionScene>,
    In<TutorialObjectCollectionUI>,
    BoosterOfLevel,
    In<TutorialObjectCollectionUpgradesWindow>,
    In<TutorialObjectCollectionMapWindow>,
    BoosterOfPlayWindow,
    In<TutorialObjectCollectionPlayWindow>,
    In<TutorialObjectCollectionEventsWindow>,
    In<TutorialObjectCollectionFortuneWheelWindow>,
    In<TutorialObjectCollectionBuyBoosterWindow>,
    In<TutorialObjectCollectionLevelCompleteWindow>,
    In<TutorialObjectCollectionPermanentHotelScene>,
    In<TutorialObjectCollectionMiniGameStartWindow>,
    In<TutorialObjectCollectionMiniGameWindow>,
};

}  // namespace

SceneObject* TutorialObjectCollectionPlayWindow::GetBoosterButtonByType(const std::string& name) const { return FindBooster(Object(), "boosters/", name); }

SceneObject* FindTutorialTarget(const std::string& name) {
    // A null from one look-up only means that the next is asked, so a name whose object is gone
    // from one collection can still be found in a later one.
    for (const auto lookUp : lookUps)
        if (SceneObject* found = lookUp(name)) return found;
    return nullptr;
}
