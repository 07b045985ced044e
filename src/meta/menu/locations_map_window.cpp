/*
 * Lists the catalogue's hotels as cards, and turns a tap on one into either taking its gold or
 * travelling there. Wake fills the cards and Start scrolls to the selected hotel, unless a
 * tutorial is running, which gets a short fixed list instead. Element i always belongs to hotel i
 * of the catalogue, and both scrolling and the coins' flight find their card by that index. Taking
 * gold fills all cards again.
 */
#include "meta/menu/locations_map_window.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/config/service_configs.h"
#include "framework/levels/level_config_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/locations_map_element.h"
#include "meta/menu/menu_ui_controller.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"
#include "ui/money_flights.h"

REGISTER(LocationsMapWindow);

namespace {

const LevelConfigManager& Catalogue() { return *LevelConfigManager::Instance(); }

std::string NameOf(HotelName hotel) {
    // Only WestRoad can be renamed, and only while the test runs. Others get a key such as
    // "LocationsTab/" followed by the name of the enum value.
    const auto* test = BehaviorsManager::RunningTest<AlternativeHotelBehavior>();
    return hotel == HotelName::WestRoad && test ? test->GetLocalizationName() : "LocationsTab/" + EnumName(hotel);
}

constexpr double SecondTapTime = 0.5;  // real seconds: who taps twice to be sure only wants the gold

bool IsTeaching() {
    // Without a menu there is no lesson either.
    const MenuUIController* menu = MenuUIController::Instance();
    return menu && menu->IsTutorInProgress();
}

}  // namespace

void LocationsMapWindow::Wake() {
    FillLocationsData();
    if (IsTeaching()) ShowOnlyWhatIsTaught();
}

void LocationsMapWindow::Start() {
    if (!IsTeaching()) ScrollTo(ProgressNode::CurrentSelectedLocation());
}

void LocationsMapWindow::FillLocationsData() {
    const std::vector<LocationSettings>& hotels = Catalogue().GetLocations();
    // The scene must bring at least one element to copy. With one element and five hotels four
    // copies are added; later calls find enough and add none.
    while (_locationsMapElements.size() < hotels.size()) {
        const LocationsMapElement& first = *_locationsMapElements.front();
        _locationsMapElements.push_back(&Instantiate(first, first.Object().Parent()));
    }
    for (std::size_t i = 0; i < hotels.size(); i++) ShowHotel(*_locationsMapElements[i], hotels[i]);
}

void LocationsMapWindow::ShowHotel(LocationsMapElement& element, const LocationSettings& hotel) {
    using enum LocationsMapElement::LocationState;
    element.SetLocationImage(LocationSpritesConfigManager::GetSpriteFor(hotel.Name));
    element.SetLocationName(NameOf(hotel.Name));
    // Returns before the record is read and the taps are bound, since neither is needed for a
    // hotel that can't be visited yet.
    if (hotel.IsComingSoon) return element.SetContentLockedState(ComingSoon);

    const LocationsDataContainer& record = *ProgressNode::GetLocationDataByName(hotel.Name);
    const GameProgressStats& progress = *record.LocationProgress;
    const int max = Catalogue().GetMaxAmountOfLevelInLocationWithCurrendDifficulty(progress);
    // Capped so that the text never exceeds "40/40" for a maximum of 40, and so that the
    // comparison with max below recognises a finished difficulty.
    const int current = std::min(max, Catalogue().GetAmountOfLevelInLocationWithCurrendDifficulty(progress));
    const int difficulties = static_cast<int>(hotel.Difficulties.size());
    element.SetContentLockedState(record.LocationUnlocked ? Unlocked : Locked);
    element.SetLocationLevelProgress(current, max);
    // The difficulty's number counts the ones already behind, and a finished current one adds a
    // star: number 1 with all levels done gives 2. A hotel with a single difficulty passes 0,
    // which hides the stars.
    element.SetLocationStarsOpened(static_cast<int>(progress.Difficulty) + (current == max ? 1 : 0), difficulties >= 2 ? difficulties : 0);
    element.SetIncomeGold(hotel.GoldIncome);
    element.SetTimerState(!record.IncomeReady);
    element.StoreLocationData(hotel.Name);
    // Assigned, not added, so filling the cards again doesn't make one tap count twice.
    element.OnButtonClickedAction = Bind<&LocationsMapWindow::OnLocationButtonClicked>(this, hotel.Name);
    element.OnTutorialClickedAction = Bind<&LocationsMapWindow::TutorialButtonClicked>(this, hotel.Name);
}

// The finger points at hotels that stay where they are.
void LocationsMapWindow::ShowOnlyWhatIsTaught() {
    // Cards 0 to 2 stay. Start doesn't scroll during the lesson, so they are the first ones in
    // view.
    constexpr std::size_t Shown = 3;
    for (std::size_t i = Shown; i < _locationsMapElements.size(); i++) _locationsMapElements[i]->Object().SetActive(false);
    _scrollMask->SetEnabled(false);
}

LocationsMapElement& LocationsMapWindow::ScrollTo(HotelName hotel) {
    // Cards just copied have no place yet, and the scroll position depends on the full width.
    LayoutController::Rebuild(*Object().Rect());
    const int index = Catalogue().GetLocationIndex(hotel), last = static_cast<int>(_locationsMapElements.size()) - 1;
    // From 0 to 1 along the row: index 2 of five cards gives 2 / 4 = 0.5. With a single card the
    // divisor is kept at 1.
    _scrollMask->GetComponent<ScrollView>()->SetHorizontalPosition(static_cast<float>(index) / static_cast<float>(std::max(last, 1)));
    return *_locationsMapElements[static_cast<std::size_t>(index)];
}

void LocationsMapWindow::OnLocationButtonClicked(HotelName hotel) {
    const LocationsDataContainer* record = ProgressNode::GetLocationDataByName(hotel);
    // The order matters. A locked hotel gives nothing; a tap that takes gold goes no further; and
    // for the time set in TakeIncome no tap leads away, whichever hotel it hits.
    if (!record->LocationUnlocked || TakeIncome(hotel) || Clock::Real() < _travelsFrom) return;
    ProgressNode::ChangeLocation(hotel, false);
    GetComponent<WindowStateController>()->Hide();
}

// Takes the gold but never travels, so the result doesn't matter.
void LocationsMapWindow::TutorialButtonClicked(HotelName hotel) { TakeIncome(hotel); }

bool LocationsMapWindow::TakeIncome(HotelName hotel) {
    if (!ProgressNode::TakeIncome(hotel)) return false;
    // Gold taken at 10.0 seconds holds travel back until 10.5.
    _travelsFrom = Clock::Real() + SecondTapTime;
    // LocationsMapButtonUI checks its indicator again on this event.
    EventsController::Fire(LocationGoldCollected{});
    FillLocationsData();
    // Whole coins only: an income of 300 sends 20 icons, one of 100 sends 6.
    constexpr int GoldPerCoin = 15;
    const int index = Catalogue().GetLocationIndex(hotel);
    MoneyFlights::FlyFrom(ResourceType::Gold, _locationsMapElements[static_cast<std::size_t>(index)]->GetGoldButtonPosition(),
                          {.icons = Catalogue().GetLocationInfoByName(hotel)->GoldIncome / GoldPerCoin, .time = 2, .way = GoldPool::TrajectoryType::Alternation});
    return true;
}
