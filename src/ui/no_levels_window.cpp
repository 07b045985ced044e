#include "ui/no_levels_window.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "framework/levels/level_config.h"
#include "framework/windows/window_state_controller.h"
#include "profile/progress_node.h"
#include "ui/next_hotel.h"

REGISTER(NoLevelsWindow);

void NoLevelsWindow::Start() {
    const auto [hotel, isHarder] = FindMoreLevels();
    header->SetKey(isHarder ? "LastLevelWindowTab/HeaderHarder" : hotel ? "LastLevelWindowTab/HeaderOpen" : "LastLevelWindowTab/HeaderBuild");
    description->SetKey(isHarder ? "LastLevelWindowTab/HarderRounds" : hotel ? "LastLevelWindowTab/NewLevels" : "LastLevelWindowTab/SoonText");
    buildPicture->SetActive(!hotel);
    openPicture->SetActive(hotel);
    goButton->Object().SetActive(hotel);
    goButton->Add(Bind<&NoLevelsWindow::OpenLocation>(this));
}

void NoLevelsWindow::OpenLocation() {
    if (const LocationSettings* hotel = FindMoreLevels().hotel) ProgressNode::ChangeLocation(hotel->Name, false);
    GetComponent<WindowStateController>()->ForcedHide();
}
