#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Image;
class MenuButton;
class Text;

// One running offer in the menu, with what is left of its time.
class SpecialOfferButtonUI : public Component {
public:
    void Bind(const std::string& offerId);  // none: it isn't there

protected:
    void Start() override;
    void Enabled() override;
    void Disabled() override;

private:
    void UpdateTimer();
    void OnButtonClicked();

    Ref<Text> _timerLabel;
    Ref<SceneObject> _animParent;
    Ref<Image> _offerButtonImage;
    std::string offerTimerId;

    DESCRIBE(SpecialOfferButtonUI, (Component), (_timerLabel, _animParent, _offerButtonImage, OnButtonClicked))
};

// Shows as many running offers as there are buttons, those that end first. The store must be there to sell them.
class SpecialOfferButtonsController : public Component {
protected:
    void Start() override;

private:
    void CheckForOffersUnlocked();

    std::vector<Ref<SpecialOfferButtonUI>> OfferButtonUis;

    DESCRIBE(SpecialOfferButtonsController, (Component), (OfferButtonUis))
};
