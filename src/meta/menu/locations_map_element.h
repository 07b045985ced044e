/*
 * Declares the card of one hotel. Its owner sets the content piece by piece and assigns the two
 * actions; the card itself only follows the timer and the income of the hotel it was given.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/core/bind.h"
#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "shared/hotel_name.h"

class Button;
class Image;
class Picture;
class Text;
class Toggle;
struct LocationGoldIncomeReadyEvent;

// A hotel on the map: how far the player is there, and what it earns meanwhile.
class LocationsMapElement : public Component {
public:
    // The order is that of _statesObjects, which is indexed by these values. A new state needs its
    // object at the same place.
    enum class LocationState { Locked, Unlocked, ComingSoon };

    // Called on a tap with no arguments, so the hotel has to be bound in by whoever assigns them.
    Action<> OnButtonClickedAction, OnTutorialClickedAction;

    void SetLocationName(const std::string& key);
    void SetLocationImage(Picture* picture);
    void SetContentLockedState(LocationState state);
    void SetLocationLevelProgress(int current, int max);
    void SetUpgradesAmount(int current, int max) { SetLocationLevelProgress(current, max); }  // in their place
    // The first counts the marks that are on, the second those that are seen at all; zero hides
    // them.
    void SetLocationStarsOpened(int completed, int enabled);
    void SetIncomeGold(int value);
    void SetTimerState(bool isRunning);  // or the gold waits
    void StoreLocationData(HotelName hotel);  // whose record says when it has earned its gold
    // Where the coins set off when the gold is taken.
    Vec2 GetGoldButtonPosition() const;

protected:
    void Wake() override;
    void Destroyed() override;

private:
    void OnButtonClicked() { OnButtonClickedAction(); }
    void OnTutorClicked() { OnTutorialClickedAction(); }
    void OnTimerUpdate();
    void OnIncomeReady(const LocationGoldIncomeReadyEvent& event);
    void SetTime(TimeSpan left);

    std::vector<Ref<SceneObject>> _statesObjects;  // by LocationState
    // Every text and image in these two lists gets the same name or picture.
    std::vector<Ref<Text>> _locationName;
    std::vector<Ref<Image>> _locationImage;
    std::vector<Ref<Toggle>> _hardnessCompetetionsMarks;  // a star for each difficulty
    Ref<SceneObject> _incomeReady, _incomeTimer, _actionButtonGold;
    Ref<Text> _locationGoldIncomeText, _locationIncomeTimerText, _upgradesText;
    Ref<Button> _actionButton, _tutorButton;

    // None until StoreLocationData, and for a hotel that is coming soon the map window never calls
    // it.
    HotelName _hotel = HotelName::None;

    DESCRIBE_NESTED_ENUM(LocationState, Locked, Unlocked, ComingSoon)
    DESCRIBE(LocationsMapElement, (Component), (_statesObjects, _locationName, _locationImage, _hardnessCompetetionsMarks, _incomeReady, _incomeTimer,
                                                _actionButtonGold, _locationGoldIncomeText, _locationIncomeTimerText, _upgradesText, _actionButton, _tutorButton))
};
