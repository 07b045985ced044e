/*
 * Lets the player step through the unlocked pets and passives, one tap at a time, and shows the
 * current choice. Both buttons work alike: a tap builds the list of unlocked types, takes the one
 * that follows the selected, stores it in the profile node and redraws from there. The components
 * keep no copy of the selection, so the node decides what is shown. The passive button can also
 * open a purchase offer while nothing is unlocked.
 */
#include "meta/menu/helper_select_buttons.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/puppets/puppet.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "events/events_controller.h"
#include "events/records/window_events.h"
#include "framework/config/passives_config.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/pets_config.h"
#include "framework/util/helper.h"
#include "framework/windows/ui_manager.h"
#include "meta/purchases_manager.h"
#include "meta/special_offer_window.h"
#include "meta/special_offers_mediator.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/purchases_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "stations/pets/pet.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(PetSelectButton);
REGISTER(PassiveSelectButton);

namespace {

// In the order of the table.
std::vector<PetType> UnlockedPets() {
    std::vector<PetType> pets;
    // The table may hold empty entries, so each pointer is checked before its type is read.
    for (const PetUpgradeBase* pet : PetsConfigManager::Main().PetsConfigList)
        if (pet && PetsNode::IsPetUnlocked(pet->petType)) pets.push_back(pet->petType);
    return pets;
}

// Keeps the order of the config, which is also the order in which taps go through them.
std::vector<PassivesType> UnlockedPassives() {
    std::vector<PassivesType> passives;
    for (const PassivesConfig::PassiveInfo& passive : PassivesConfigManager::Main().Passives)
        if (PassivesNode::IsPassiveUnlocked(passive.PassiveType)) passives.push_back(passive.PassiveType);
    return passives;
}

}  // namespace

void PetSelectButton::Wake() {
    selectButton->Add(Bind<&PetSelectButton::OnPetSelectPressed>(this));
    // With no pet or a single one there is nothing to switch to. This is decided once, at waking;
    // UpdateInfo doesn't look at it again.
    selectButton->Object().SetActive(UnlockedPets().size() > 1);
    UpdateInfo();
}

void PetSelectButton::UpdateInfo() {
    const PetType selected = PetsNode::CurrentSelectedPet();
    // None has no prefab to ask for. Without a prefab the picture and the tooltip stay as they
    // were.
    const Pet* pet = selected == PetType::None ? nullptr : Pet::GetPetPrefab(selected);
    if (!pet) return;
    // The look is copied from the puppet inside the pet's prefab, without spawning the pet. The
    // prefab must contain one, as the result is dereferenced at once.
    petImage->DressLike(*pet->Object().GetComponentInChildren<Puppet>(true));
    petImage->Play(0, "Sit_idle", true);
    tooltip->SetText(Localization::Get(PetsConfigManager::GetPetConfig(selected)->petDescription), false);
}

void PetSelectButton::CheckForNonePet() {
    // Takes the same path as a tap, so the choice is stored and drawn in the same way.
    if (PetsNode::CurrentSelectedPet() == PetType::None) OnPetSelectPressed();
}

void PetSelectButton::OnPetSelectPressed() {
    // With the second of three unlocked pets selected, a tap takes the third. If there is no next
    // one, the selection is neither stored nor redrawn.
    const std::optional<PetType> next = Helper::GetNext(UnlockedPets(), PetsNode::CurrentSelectedPet());
    if (!next) return;
    PetsNode::SelectPet(*next);
    UpdateInfo();
}

void PassiveSelectButton::Wake() {
    selectButton->Add(Bind<&PassiveSelectButton::OnPassiveSelectPressed>(this));
    buyPassiveButton->Add(Bind<&PassiveSelectButton::OpenEnabledPassiveOffer>(this));
    // The offer opened from here may change what is unlocked, so the button redraws when a window
    // hides.
    EventsController::Subscribe<WindowHideEvent, &PassiveSelectButton::UpdateInfo>(this);
    UpdateInfo();
}

void PassiveSelectButton::UpdateInfo() {
    // The count decides which parts are seen: with 0 just the buy button, with 1 just the tooltip,
    // from 2 on the select button and the tooltip.
    const std::size_t unlocked = UnlockedPassives().size();
    selectButton->Object().SetActive(unlocked > 1);
    buyPassiveButton->Object().SetActive(unlocked == 0);
    tooltip->Object().SetActive(unlocked > 0);

    const PassivesType selected = PassivesNode::CurrentSelectedPassive();
    lockedImage->SetActive(!PassivesNode::IsPassiveUnlocked(selected));
    // With nothing selected the clock stands in, so there is still an icon, the inactive one, and
    // a description to show.
    const PassivesConfig::PassiveInfo* info = PassivesConfigManager::Get(selected == PassivesType::None ? PassivesType::Clock : selected);
    if (!info) return;
    petImage->sprite = selected == PassivesType::None ? info->DeactiveIcon : info->ActiveIcon;
    tooltip->SetText(Localization::Get(info->DescriptionKey), false);
}

void PassiveSelectButton::OnPassiveSelectPressed() {
    const std::optional<PassivesType> next = Helper::GetNext(UnlockedPassives(), PassivesNode::CurrentSelectedPassive());
    if (!next) return;
    PassivesNode::SelectPassive(*next);
    UpdateInfo();
}

void PassiveSelectButton::OpenEnabledPassiveOffer() {
    const auto* clock = BehaviorsManager::GetBehavior<ClockBehavior>();
    if (!clock || !PurchasesManager::IsInitialized()) return;
    // Both ids are handed over, the discounted one first. An empty answer means that neither can
    // be offered, and no window opens.
    const std::string offer = PurchasesNode::GetAvailableOfferId({clock->PassiveOfferIdDiscount, clock->PassiveOfferId});
    if (offer.empty()) return;
    UIManager::Show<SpecialOfferWindow>([&](SpecialOfferWindow& window) {
        window.SetOffer(offer, SpecialOfferWindow::OfferShowPlacment::InMainMenu);
        window.Show();
        // A one-time offer that is still pending could hold back the tutorials in
        // DynamicTutorActivation, so it is cleared as this window opens.
        SpecialOffersMediator::SetOneTimeOfferToShow(nullptr);
    });
}
