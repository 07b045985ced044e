#pragma once

#include <vector>

#include "framework/windows/base_window.h"

class Image;
class Picture;

// Asks how the player likes the game. Whoever does is led to the store, to say so there.
class RateUsWindow : public BaseWindow {
public:
    void OnRate(int rate);  // 1 to 5 stars

protected:
    void Start() override;

private:
    void ShowStars(int count) const;
    void OnReviewRequested(bool isPossible) { canReview = isPossible; }
    void OnClosed();
    void Decline();
    void Leave();

    std::vector<Ref<Button>> _rateButtons;
    std::vector<Ref<Image>> _stars;  // on the buttons
    Ref<Picture> _starSprite, _emptyStarSprite;
    int _initialRate = 0;  // stars that shine before the player has tapped any
    bool canReview = false, isAnswered = false;

    DESCRIBE(RateUsWindow, (BaseWindow), (_rateButtons, _stars, _starSprite, _emptyStarSprite, _initialRate, OnRate))
};

// A button that leads to the game's page in the store.
class RateUsButton : public Component {
protected:
    void Start() override;

    DESCRIBE(RateUsButton, (Component), ())
};
