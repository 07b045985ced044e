/*
 * Answers whether the RedPanda is unlocked and whether it is the selected pet, and reports the
 * test's conversion, as an event with payer and state or as an analytics parameter taken from
 * GetConversionState.
 */
#include "profile/pets_node.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"

bool PetGumBehavior::IsHelpOwned() const { return PetsNode::IsPetUnlocked(PetType::RedPanda); }
bool PetGumBehavior::IsHelpChosen() const { return PetsNode::CurrentSelectedPet() == PetType::RedPanda; }

void PetGumBehavior::SendConversion(const std::string& payer, const std::string& state) const {
    AnalyticsManager::SendEventPetGumTest(Name, Variant(), payer, state, "none");
}

void PetGumBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const { parameters.emplace_back("Conversion", GetConversionState()); }
