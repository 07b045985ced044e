/*
 * Fills one hotel's card on the map with the values its owner hands in, and passes taps back
 * through two actions. Once StoreLocationData has named the hotel, the card keeps its countdown
 * current by itself on each timer update, and switches to the waiting gold when that hotel's
 * income is ready. Until then both kinds of news are ignored.
 */
#include "meta/menu/locations_map_element.h"

#include <cstdio>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/time/timers_manager.h"
#include "profile/progress_node.h"

REGISTER(LocationsMapElement);

namespace {

// "42:10" or "01:42:10". Days don't count.
std::string ClockText(TimeSpan left) {
    // The longest text for a span that isn't negative, such as "01:42:10", takes 8 characters and
    // the closing zero, so 16 are enough. SetTime keeps negative spans out.
    char text[16];
    if (left.Hours() > 0) std::snprintf(text, sizeof text, "%02d:%02d:%02d", left.Hours(), left.Minutes(), left.Seconds());
    else std::snprintf(text, sizeof text, "%02d:%02d", left.Minutes(), left.Seconds());
    return text;
}

}  // namespace

void LocationsMapElement::Wake() {
    _actionButton->Add(Bind<&LocationsMapElement::OnButtonClicked>(this));
    _tutorButton->Add(Bind<&LocationsMapElement::OnTutorClicked>(this));
    // The manager may be absent, here as well as in Destroyed, hence both checks.
    if (TimersManager* timers = TimersManager::Instance()) timers->OnTimerUpdated.Add(Bind<&LocationsMapElement::OnTimerUpdate>(this));
    EventsController::Subscribe<&LocationsMapElement::OnIncomeReady>(this);
}

void LocationsMapElement::Destroyed() {
    if (TimersManager* timers = TimersManager::Instance()) timers->OnTimerUpdated.Remove(Bind<&LocationsMapElement::OnTimerUpdate>(this));
    EventsController::Unsubscribe<&LocationsMapElement::OnIncomeReady>(this);
}

void LocationsMapElement::SetLocationName(const std::string& key) {
    for (Text* name : _locationName) name->SetKey(key);
}

void LocationsMapElement::SetLocationImage(Picture* picture) {
    for (Image* image : _locationImage) image->sprite = picture;
}

void LocationsMapElement::SetContentLockedState(LocationState state) {
    // The state's number is the index: Unlocked is 1, so object 1 is shown and the others are
    // hidden.
    for (std::size_t i = 0; i < _statesObjects.size(); i++) _statesObjects[i]->SetActive(i == static_cast<std::size_t>(state));
}

void LocationsMapElement::SetLocationLevelProgress(int current, int max) { _upgradesText->SetText(std::to_string(current) + "/" + std::to_string(max)); }

void LocationsMapElement::SetLocationStarsOpened(int completed, int enabled) {
    // With completed 1 and enabled 3, three marks are seen and the first is on. With enabled 0
    // none is seen.
    for (int i = 0; i < static_cast<int>(_hardnessCompetetionsMarks.size()); i++) {
        Toggle& mark = *_hardnessCompetetionsMarks[static_cast<std::size_t>(i)];
        mark.Object().SetActive(i < enabled);
        mark.SetOn(i < completed);
    }
}

void LocationsMapElement::SetIncomeGold(int value) { _locationGoldIncomeText->SetText(std::to_string(value)); }

void LocationsMapElement::SetTimerState(bool isRunning) {
    _incomeTimer->SetActive(isRunning);
    _incomeReady->SetActive(!isRunning);
}

void LocationsMapElement::StoreLocationData(HotelName hotel) {
    _hotel = hotel;
    // Shows the time left at once instead of at the next timer update.
    OnTimerUpdate();
}

Vec2 LocationsMapElement::GetGoldButtonPosition() const { return _actionButtonGold->Position(); }

void LocationsMapElement::OnTimerUpdate() {
    const LocationsDataContainer* record = _hotel == HotelName::None ? nullptr : ProgressNode::GetLocationDataByName(_hotel);
    // Without a record or a running timer the old text stays.
    if (record && record->IncomeTimer) SetTime(record->IncomeTimer->LeftTime());
}

void LocationsMapElement::OnIncomeReady(const LocationGoldIncomeReadyEvent& event) {
    // The event reaches every card that subscribed, so each one picks out its own hotel.
    if (_hotel != HotelName::None && event.locationName == _hotel) SetTimerState(false);
}

// A timer that has run over would give a negative span; it is shown as "00:00".
void LocationsMapElement::SetTime(TimeSpan left) { _locationIncomeTimerText->SetText(ClockText(std::max(left, TimeSpan()))); }
