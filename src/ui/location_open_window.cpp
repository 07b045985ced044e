/*
 * Announces the next hotel and takes the player there. Start chooses the texts by whether the
 * hotel is still to come, and the picture by whether _tabs has an entry for it; the button then
 * makes the move and hides the window.
 */
#include "ui/location_open_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/config/service_configs.h"
#include "framework/layout/screen_shape.h"
#include "framework/levels/level_config.h"
#include "framework/services/sound_fx_controller.h"
#include "framework/windows/window_state_controller.h"
#include "ui/next_hotel.h"

REGISTER(LocationOpenWindow::LocationTabSettings);
REGISTER(LocationOpenWindow);

void LocationOpenWindow::Start() {
    goButton->Add(Bind<&LocationOpenWindow::OpenLocation>(this));
    const LocationSettings* next = FindNextHotel();
    // Without a next hotel the texts and pictures stay as the scene has them.
    if (!next) return;
    SoundFXController::Play(SoundType::UpgradeAppear);
    descriptionText->SetKey(next->IsComingSoon ? "LastLevelWindowTab/SoonText" : "LocationOpenWindow/NewHotel" + EnumName(next->Name) + "Desc");
    goText->SetKey(next->IsComingSoon ? "LocationOpenWindow/Wait" : "LocationOpenWindow/Go");
    // Uses find because operator[] would add an empty entry for a hotel that has none, and the map
    // picture would then not be chosen.
    if (const auto look = _tabs.find(next->Name); look != _tabs.end()) {
        background->sprite = look->second.Background;
        tab->SetAnchoredPosition(IsNarrowScreen() ? look->second.IpadPosition : look->second.Position);
    } else {
        mapPicture->Object().Parent()->SetActive(true);
        mapPicture->sprite = LocationSpritesConfigManager::GetSpriteFor(next->Name);
    }
}

void LocationOpenWindow::OpenLocation() {
    MoveToNextHotel();
    GetComponent<WindowStateController>()->ForcedHide();
}
