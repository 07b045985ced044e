#pragma once

#include "engine/core/component.h"

// What the phone itself shows over everything that the game does: advertisements, its store, its help desk. The back key is
// its own as long as it is there: nothing of the game must close behind a video that is about to pay.
class PhoneSheet : public Component {
protected:
    void Wake() override;
    void Update() override;

    virtual void OnBack() {}

private:
    DESCRIBE(PhoneSheet, (Component), ())
};
