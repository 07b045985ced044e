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
    const LocationSettings* next = FindNextHotel();
    const LocationSettings* harder = FindHarderRounds();
    const bool isOpen = harder || (next && !next->IsComingSoon);
    header->SetKey(harder ? "LastLevelWindowTab/HeaderHarder" : isOpen ? "LastLevelWindowTab/HeaderOpen" : "LastLevelWindowTab/HeaderBuild");
    description->SetKey(harder ? "LastLevelWindowTab/HarderRounds" : isOpen ? "LastLevelWindowTab/NewLevels" : "LastLevelWindowTab/SoonText");
    buildPicture->SetActive(!isOpen);
    openPicture->SetActive(isOpen);
    goButton->Object().SetActive(isOpen);
    goButton->Add(Bind<&NoLevelsWindow::OpenLocation>(this));
}

void NoLevelsWindow::OpenLocation() {
    if (const LocationSettings* harder = FindHarderRounds()) ProgressNode::ChangeLocation(harder->Name, false);
    else MoveToNextHotel();
    GetComponent<WindowStateController>()->ForcedHide();
}
