/*
 * Gets the game ready and then leaves for a place to play, either the permanent hotel or the
 * selected location. The labels are filled first, then the saved profile is checked, sound stopped
 * and special offers set up, and only then is the destination chosen.
 */
#include "session/game_init_menu.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/services/scenes_manager.h"
#include "framework/services/sound_controller.h"
#include "meta/special_offers_mediator.h"
#include "profile/addressable_controller.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/game_events_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "ui/background_fit.h"
#include "ui/cloud_user_label.h"

REGISTER(GameInitMenu);

void GameInitMenu::Start() {
    // The label, the id and the background may each be missing; only those that are set are
    // filled.
    if (version) version->SetText(Application::Version());
    if (firebaseId) ShowCloudUser(*firebaseId);
    if (aspectFitter) FitBackground(*aspectFitter);

    GameEventsNode::BeginOutsideEvent();
    // Must come before the choice below, which reads progress and decorations that these checks
    // may change.
    CheckProfile();
    if (SoundController* sound = SoundController::Instance()) sound->StopAll();
    SpecialOffersMediator::Init();

    // Players who know the permanent hotel begin there until they have opened it. Whoever is offline plays first.
    const std::string permanentHotel = "Hotel_Permanent";
    // All four conditions must hold; otherwise the selected location is opened.
    const bool beginsThere = DecorationsNode::KnowsPermanentHotel() && !DecorationsNode::Data().PermanentHotelUnlocked && Scenes::Exists(permanentHotel) &&
                             AddressableController::IsPermanentHotelAtHand();
    // LocationChangeEvent is fired by the callback handed to GoToScene, not by this method itself.
    if (beginsThere) ScenesManager::GoToScene(permanentHotel, Bind(nullptr, [] { EventsController::Fire(LocationChangeEvent{}); }));
    else ProgressNode::ChangeLocation(ProgressNode::CurrentSelectedLocation(), true);
}

void GameInitMenu::CheckProfile() {
    ProgressNode::CheckForProgressUpdates();
    ProgressNode::CheckAllLevelsEnded();
    ProgressNode::CheckLocationsForUnlock();
    PetsNode::CheckForConfigUpdates();
    PassivesNode::CheckForConfigUpdates();
    BalanceNode::CheckForCascadeReward();
    GameEventsNode::CheckForConfigUpdates();
    SettingsNode::ConvertKeys();
    DecorationsNode::CheckVisited();
    DecorationsNode::CheckForOldUser();
}
