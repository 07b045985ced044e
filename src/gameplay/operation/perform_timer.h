#pragma once

#include "engine/core/component.h"

class Image;

// The ring that fills while a station works.
class PerformTimer : public Component {
public:
    bool IsUsing() const;  // it is shown
    void SetTimerFill(float timeCoef);
    void ResetTimer() { SetTimerFill(0); }

private:
    Ref<Image> _timerImage, _timerImageFill;

    DESCRIBE(PerformTimer, (Component), (_timerImage, _timerImageFill))
};
