#pragma once

#include <map>

#include "engine/core/geometry.h"
#include "framework/windows/base_window.h"
#include "shared/hotel_name.h"

class Image;
class Picture;
class RectTransform;
class Text;

// The next hotel can be opened, or is being built.
class LocationOpenWindow : public BaseWindow {
public:
    // How a hotel presents itself, and where on its picture the tab lies with what there is to say.
    struct LocationTabSettings {
        Ref<Picture> Background;
        Vec2 Position, IpadPosition;  // the second one on narrow screens

        DESCRIBE(LocationTabSettings, (), (Background, Position, IpadPosition))
    };

protected:
    void Start() override;

private:
    void OpenLocation();

    Ref<Button> goButton;
    Ref<Text> goText, descriptionText;
    Ref<Image> background;
    Ref<Image> mapPicture;  // of a hotel that doesn't present itself
    Ref<RectTransform> tab;
    std::map<HotelName, LocationTabSettings> _tabs;

    DESCRIBE(LocationOpenWindow, (BaseWindow), (goButton, goText, descriptionText, background, mapPicture, tab, _tabs))
};
