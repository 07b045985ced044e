#pragma once

#include <vector>

#include "engine/core/component.h"

class Image;
class Picture;

// The ring that fills while a station works. One that shows how long something keeps runs empty instead.
class PerformTimer : public Component {
public:
    bool IsUsing() const;  // it is shown
    void SetTimerFill(float timeCoef);  // how much of the time is over, from 0 to 1
    void ResetTimer() { SetTimerFill(0); }

private:
    Ref<Image> _timerImage, _timerImageFill;
    std::vector<Ref<Picture>> freshness;  // of what spoils: its ring when fresh, later, and soon before the end

    DESCRIBE(PerformTimer, (Component), (_timerImage, _timerImageFill, freshness))
};
