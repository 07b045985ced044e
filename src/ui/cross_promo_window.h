#pragma once

#include <string>

#include "framework/windows/base_window.h"

// Everything is played: another game to look at meanwhile.
class CrossPromoWindow : public BaseWindow {
public:
    void OnInstallClicked();

protected:
    void Start() override;

private:
    std::string crossPromoLink;  // the game's id in the store
    Ref<Button> installButton;

    DESCRIBE(CrossPromoWindow, (BaseWindow), (crossPromoLink, installButton, OnInstallClicked))
};
