/*
 * Tells the player where play goes on after a finished hotel, and takes him there. Start picks one
 * of four pairs of texts from what FindMoreLevels returns, and the button uses the same search.
 */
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
    const MoreLevels more = FindMoreLevels();
    if (!more.hotel) Say("HeaderBuild", "SoonText");
    else if (!more.isHarder) Say("HeaderOpen", "NewLevels");
    else if (FindNextHotel()) Say("HeaderHarder", "HarderRounds");
    else Say("HeaderRoomNine", "RoomNine");  // the story's last page
    buildPicture->SetActive(!more.hotel);
    openPicture->SetActive(more.hotel);
    goButton->Object().SetActive(more.hotel);
    goButton->Add(Bind<&NoLevelsWindow::OpenLocation>(this));
}

void NoLevelsWindow::Say(const std::string& headerTerm, const std::string& descriptionTerm) {
    header->SetKey("LastLevelWindowTab/" + headerTerm);
    description->SetKey("LastLevelWindowTab/" + descriptionTerm);
}

void NoLevelsWindow::OpenLocation() {
    // Searched anew at the tap, since Start doesn't keep its result. The window closes either way.
    if (const LocationSettings* hotel = FindMoreLevels().hotel) ProgressNode::ChangeLocation(hotel->Name, false);
    GetComponent<WindowStateController>()->ForcedHide();
}
