#pragma once

#include "engine/core/component.h"

class Button;
class Image;
class Picture;

// A button that switches one of the player's settings, and shows how it stands.
class SwitchButton : public Component {
public:
    bool IsOn() const { return _isOn; }
    void SetIsOn(bool isOn);

protected:
    void Enabled() override;
    void Disabled() override;

    virtual bool Read() const = 0;
    virtual void Write(bool isOn) const = 0;

private:
    void OnClick();

    Ref<Image> _bgImage;
    Ref<Picture> _bgOnSprite, _bgOffSprite;
    Ref<Image> targetGraphic;
    Ref<Picture> enabledSprite, disabledSprite;
    Ref<Button> button;
    bool _isOn = false;

    DESCRIBE(SwitchButton, (Component), (_bgImage, _bgOnSprite, _bgOffSprite, targetGraphic, enabledSprite, disabledSprite, button))
};

class SoundSettingsButton : public SwitchButton {
    bool Read() const override;
    void Write(bool isOn) const override;
    DESCRIBE(SoundSettingsButton, (SwitchButton), ())
};

class MusicSettingsButton : public SwitchButton {
    bool Read() const override;
    void Write(bool isOn) const override;
    DESCRIBE(MusicSettingsButton, (SwitchButton), ())
};

// Whether the phone may call the player back to the hotel.
class NotificationButton : public SwitchButton {
    bool Read() const override;
    void Write(bool isOn) const override;
    DESCRIBE(NotificationButton, (SwitchButton), ())
};
