/*
 * Shows a setting as a two-state button and writes it back on each tap. The base class holds the
 * state and the pictures, while the subclasses only say where the setting is read and written.
 */
#include "ui/switch_button.h"

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "profile/analytics_node.h"
#include "profile/settings_node.h"

REGISTER(SwitchButton);
REGISTER(SoundSettingsButton);
REGISTER(MusicSettingsButton);
REGISTER(NotificationButton);

void SwitchButton::Enabled() {
    // Read each time the button is enabled, so a setting changed meanwhile shows correctly.
    SetIsOn(Read());
    button->Add(Bind<&SwitchButton::OnClick>(this));
}

void SwitchButton::Disabled() {
    // Undoes the Add in Enabled. With two listeners left, one tap would switch twice and change
    // nothing.
    if (button) button->RemoveAll();
}

void SwitchButton::SetIsOn(bool isOn) {
    // Changes only what is shown. The setting itself is written in OnClick.
    _isOn = isOn;
    _bgImage->sprite = isOn ? _bgOnSprite : _bgOffSprite;
    targetGraphic->sprite = isOn ? enabledSprite : disabledSprite;
}

void SwitchButton::OnClick() {
    SetIsOn(!_isOn);
    Write(_isOn);
}

bool SoundSettingsButton::Read() const { return SettingsNode::SoundsOn(); }
void SoundSettingsButton::Write(bool isOn) const { SettingsNode::SetSoundsOn(isOn); }

bool MusicSettingsButton::Read() const { return SettingsNode::MusicOn(); }
void MusicSettingsButton::Write(bool isOn) const { SettingsNode::SetMusicOn(isOn); }

bool NotificationButton::Read() const { return AnalyticsNode::PushEnabled(); }
void NotificationButton::Write(bool isOn) const { AnalyticsNode::SetPushEnabled(isOn); }
