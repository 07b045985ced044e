#pragma once

#include <string>

#include "framework/windows/base_window.h"

class Text;

// All levels of this hotel are played. The next ones are being built, or wait in another hotel.
class NoLevelsWindow : public BaseWindow {
protected:
    void Start() override;

private:
    void Say(const std::string& headerTerm, const std::string& descriptionTerm);
    void OpenLocation();

    Ref<Text> header, description;
    Ref<Button> goButton;
    Ref<SceneObject> buildPicture, openPicture;

    DESCRIBE(NoLevelsWindow, (BaseWindow), (header, description, goButton, buildPicture, openPicture))
};
