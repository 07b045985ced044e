#pragma once

#include <vector>

#include "framework/windows/base_window.h"
#include "shared/hotel_name.h"

class LocationsMapElement;
class Mask;
struct LocationSettings;

// All hotels of the catalogue. Each earns gold while one is away: a tap takes it, the next one leads there.
class LocationsMapWindow : public BaseWindow {
public:
    LocationsMapElement& ScrollTo(HotelName hotel);

protected:
    void Wake() override;
    void Start() override;

private:
    void FillLocationsData();
    void ShowHotel(LocationsMapElement& element, const LocationSettings& hotel);
    void ShowOnlyWhatIsTaught();
    void OnLocationButtonClicked(HotelName hotel);
    void TutorialButtonClicked(HotelName hotel);
    bool TakeIncome(HotelName hotel);  // false if there is none

    Ref<Mask> _scrollMask;
    std::vector<Ref<LocationsMapElement>> _locationsMapElements;  // in the order of the catalogue; copies of the first are added
    double _travelsFrom = 0;  // in real seconds

    DESCRIBE(LocationsMapWindow, (BaseWindow), (_scrollMask, _locationsMapElements))
};
