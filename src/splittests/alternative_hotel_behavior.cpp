/*
 * Swaps the first hotel's scene, map sprite, tutorials and one offer text for those of the test's
 * other groups. CheckForEnable changes the looks itself and hands ChangeLevels to the level
 * catalogue. Both take their earlier changes back first, so applying the test again doesn't pile
 * one set upon another.
 */
#include "engine/draw/picture.h"
#include "framework/config/service_configs.h"
#include "framework/config/special_offers_config.h"
#include "framework/levels/level_config_manager.h"
#include "profile/addressable_controller.h"
#include "splittests/behaviors.h"

void AlternativeHotelBehavior::CheckForEnable() {
    // Set before Patch, because ChangeLevels reads it through IsOpen.
    Enabled = IsNew;
    looks.TakeBack();
    LevelConfigManager::Instance()->Patch(Bind<&AlternativeHotelBehavior::ChangeLevels>(this));
    // Leaving only after TakeBack means that a closed test keeps none of its looks.
    if (!IsOpen()) return;
    if (AddressableController* content = AddressableController::Instance()) content->MakeLocationNotLoaded(HotelName::WestRoad);
    looks.Set(LocationSpritesConfigManager::Main().LocationSprites.front().locationSprite,
              ABTestReferencesConfigManager::Main().AlternativeHotelReference.MapSprite);
    if (SpecialOfferConfig* inspector = SpecialOfferConfigManager::Instance()->GetById("inspector_1"))
        looks.Set(inspector->OfferInfo.LocalizeKeyDescription, "OfferWindowTab/InspectorText3");
}

void AlternativeHotelBehavior::ChangeLevels(LevelConfig& catalogue) {
    levels.TakeBack();
    if (!IsOpen()) return;
    levels.Set(catalogue.Locations.front().LocationMainScene, GetSceneName());
    const struct {
        int level;
        // A member pointer lets one row pick either tutorial field; level 9 has a row for each.
        std::string LevelSettings::*place;
        const char* tutorial;
    } changes[] = {
        {1, &LevelSettings::TutorBehavior, "LUX_TEST_Level_01_Tutor 1"},
        {2, &LevelSettings::BetweenLevelTutorBehavior, "LUX_TEST_Tutor_01_02_Soda"},
        {5, &LevelSettings::BetweenLevelTutorBehavior, ""},
        {9, &LevelSettings::TutorBehavior, "LUX_TEST_Level_09_Tutor_Hotdog"},
        {9, &LevelSettings::BetweenLevelTutorBehavior, "LUX_TEST_Tutor_08_09_Hotdog"},
        {10, &LevelSettings::BetweenLevelTutorBehavior, "LUX_TEST_Tutor_09_10_MrRich"},
        {40, &LevelSettings::BetweenLevelTutorBehavior, "LUX_TEST_Tutor_39_40_MrRich"},
    };
    // A level that the catalogue lacks is skipped, and the other rows still apply.
    for (const auto& change : changes)
        if (LevelSettings* level = FindLevel(catalogue, change.level)) levels.Set(level->*change.place, change.tutorial);
}
