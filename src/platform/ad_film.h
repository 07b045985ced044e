#pragma once

#include "engine/core/callbacks.h"
#include "platform/phone_sheet.h"

class Button;
class Image;

// The advertisement that AdService shows: a few seconds on a beach.
class AdFilm : public PhoneSheet {
public:
    static constexpr float Length = 5;  // seconds

    // Says in the end whether it was seen whole.
    static void Play(Action<bool> ended);

protected:
    void Start() override;

private:
    void End(bool wasWhole);

    Ref<Image> progress;
    Ref<Button> close;
    Action<bool> _ended;

    DESCRIBE(AdFilm, (PhoneSheet), (progress, close))
};
