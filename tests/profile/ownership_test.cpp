#include "events/records/profile_events.h"
#include "events/records/startup_events.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/skins_config.h"
#include "platform/http_client.h"
#include "platform/service_settings.h"
#include "platform/stand_in.h"
#include "profile/addressable_controller.h"
#include "profile/ads_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/profile_world.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/skins_manager.h"
#include "profile/skins_node.h"

class OwnershipTest : public ProfileTest {};

TEST_F(OwnershipTest, PetsOfNewerTablesGetTheirRecords) {
    PetUpgradeBase cat, panda;
    cat.petType = PetType::Cat;
    panda.petType = PetType::RedPanda;
    PetsConfigManager::Main().PetsConfigList = {&cat, nullptr};
    EXPECT_EQ(PetsNode::Data().PetsData.size(), 1u);
    PetsNode::UnlockPet(PetType::RedPanda);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no pet RedPanda")));
    EXPECT_EQ(PetsNode::CurrentSelectedPet(), PetType::None);
    PetsConfigManager::Main().PetsConfigList.push_back(&panda);
    PetsNode::CheckForConfigUpdates();
    EXPECT_FALSE(PetsNode::IsPetUnlocked(PetType::RedPanda));
    PetsNode::UnlockPet(PetType::RedPanda);
    EXPECT_TRUE(PetsNode::IsPetUnlocked(PetType::RedPanda));
    EXPECT_EQ(PetsNode::CurrentSelectedPet(), PetType::RedPanda);
}

TEST_F(OwnershipTest, ASkinIsWornOnlyOnceItIsUnlocked) {
    auto table = std::make_unique<SkinsConfig>();
    SkinData base, black, hermes;
    base.skinName = "Base";
    black.skinName = "Black";
    black.skinObtainWay.skinObtainWayType = SkinObtainWayType::BuyForGold;
    hermes.skinName = "Hermes";
    hermes.skinObtainWay.skinObtainWayType = SkinObtainWayType::BuyOffer;
    hermes.skinObtainWay.offerNames = {"HermesOffer"};
    table->characterSkinConfigs = {{"Veruvo", HotelPosition::Pellarin, {base, black, hermes}}};
    Assets::Add(std::move(table), "Configs/SkinsConfig");

    const Heard<ActiveSkinChanged> heard;
    EXPECT_EQ(SkinsNode::GetCurrentSkin("Veruvo"), "Base");
    EXPECT_EQ(SkinsNode::GetSkinCondition("Veruvo", "Black"), SkinConditionType::CanBuy);
    EXPECT_EQ(SkinsNode::GetSkinCondition("Veruvo", "Hermes"), SkinConditionType::Locked);
    PurchasesNode::SetOfferActivated("HermesOffer", OfferShowReasons::WinLevel);
    EXPECT_EQ(SkinsNode::GetSkinCondition("Veruvo", "Hermes"), SkinConditionType::CanBuy);
    SkinsNode::SetCharacterSkin("Veruvo", "Black");
    EXPECT_TRUE(heard.events.empty());
    SkinsNode::UnlockSkin("Veruvo", "Black");
    SkinsNode::SetSkinEnabledForBuy("Veruvo", "Black");
    SkinsNode::SetCharacterSkin("Veruvo", "Black");
    EXPECT_EQ(heard.events.at(0).PreviouslyActiveSkin, "Base");
    EXPECT_EQ(SkinsNode::GetCurrentSkin(SkinsNode::GetCharacterNameForSkinData(HotelPosition::Pellarin)), "Black");
    // A character that is newer than the save has what all start with.
    EXPECT_EQ(SkinsNode::GetCurrentSkin("Newcomer"), "Base");
    EXPECT_EQ(SkinsNode::GetSkinCondition("Newcomer", "Base"), SkinConditionType::Unlocked);
}

TEST_F(OwnershipTest, OutfitsComeOfThemselves) {
    using enum SkinObtainWayType;
    auto table = std::make_unique<SkinsConfig>();
    std::vector<SkinData>& outfits = table->characterSkinConfigs.emplace_back("Veruvo", HotelPosition::Pellarin).skins;
    for (const auto& [name, way] : {std::pair{"level", WinLevel}, {"levels", LevelsCompleted}, {"hotel", UnlockLocation}, {"days", DailyLogin}}) {
        SkinData& outfit = outfits.emplace_back();
        outfit.skinName = name;
        outfit.skinObtainWay.skinObtainWayType = way;
        outfit.skinObtainWay.OpenAtLevel = {HotelName::WestRoad, LevelDifficulty::Starting, 2};
        outfit.skinObtainWay.levelsCompletedCount = outfit.skinObtainWay.dailyLoginAmount = 3;
        outfit.skinObtainWay.hotelName = HotelName::Island;
    }
    Assets::Add(std::move(table), "Configs/SkinsConfig");
    const auto worn = [](const std::function<void()>& happens) {
        happens();
        return SkinsNode::GetCurrentSkin("Veruvo");
    };
    EXPECT_EQ(worn([] { ProgressNode::CompleteLevel(); }), "Base");
    EXPECT_EQ(worn([] { ProgressNode::CompleteLevel(); }), "level");
    EXPECT_EQ(worn([] { ProgressNode::CompleteLevel(); }), "levels");
    EXPECT_EQ(worn([] { SkinsManager::OnLocationUnlocked(HotelName::Island); }), "hotel");
    EXPECT_EQ(worn([] { SkinsManager::OnDailyLogin(2); }), "hotel");
    EXPECT_EQ(worn([] { SkinsManager::OnDailyLogin(3); }), "days");
}

// What the server says about the place, and whether the player counts as a Californian.
TEST_F(OwnershipTest, OnlyTheStateOfTheUnitedStatesIsCalifornia) {
    const struct {
        int status;
        std::string answer;
        bool isCalifornia;
        std::size_t errors;
    } cases[] = {{200, R"({"country_code":"US","region":"California"})", true, 0}, {503, "", true, 0},  // unknown: as it was
                 {200, R"({"country_code":"MX","region":"California"})", false, 0}, {200, "<html>", false, 1}};
    ServiceSettings::Main().GeoService = "https://place.example.com/";
    AdsNode::GdprAgreementAccept();
    const Heard<OnGdrpAccepted> accepted;
    for (const auto& one : cases) {
        HttpClient::SetStandIn([&](const HttpRequest& request) {
            EXPECT_EQ(request.address, "https://place.example.com/");
            HttpResponse response;
            response.result = one.status == 200 ? HttpResponse::Result::Success : HttpResponse::Result::Refused;
            response.body = one.answer;
            return response;
        });
        AdsNode::regionChecked = false;
        AdsNode::InstantCountryCheck();
        EXPECT_FALSE(AdsNode::regionChecked);
        Run(0.2);
        EXPECT_TRUE(AdsNode::regionChecked);
        EXPECT_EQ(AdsNode::Data().IsFromCalifornia, one.isCalifornia) << one.answer;
        EXPECT_EQ(TakeErrors().size(), one.errors);
    }
    EXPECT_EQ(accepted.events.size(), 4u);
}

TEST_F(OwnershipTest, TheContentOfEveryReachedHotelIsLoaded) {
    const Heard<AddressablesDownloadCompleteEvent> complete;
    const Heard<AddressablesDownloadExceptionEvent> failed;
    AddressableController& bundles = SceneObject::Create("Bundles").AddComponent<AddressableController>();
    EXPECT_EQ(bundles.GetBundleDownloadSize(), "");
    bundles.Initialize();
    Run(0.1);
    EXPECT_EQ(complete.events.size(), 1u);

    ProgressNode::Data().MaxLocation = HotelName::ForestLake;
    StandIn::Set("bundles", StandIn::Mood::Fail);
    bundles.StartLocationLoadingCheck();
    Run(0.1);
    EXPECT_EQ(failed.events.size(), 1u);
    EXPECT_TRUE(bundles.HasLocationsToLoad());
    StandIn::Set("bundles", StandIn::Mood::Ok, 4);
    bundles.StartLocationLoadingCheck();
    Run(1);
    EXPECT_EQ(bundles.GetBundleDownloadSize(), "3/12 Mb");
    EXPECT_FALSE(bundles.IsLocationLoaded(HotelName::ForestLake));
    Run(8);
    EXPECT_TRUE(bundles.IsLocationLoaded(HotelName::ForestLake));
    EXPECT_EQ(complete.events.size(), 2u);

    // The highest hotel has a number far above the others'.
    ProgressNode::Data().MaxLocation = HotelName::Space;
    StandIn::Set("bundles", StandIn::Mood::Ok);
    bundles.StartLocationLoadingCheck();
    Run(1);
    EXPECT_FALSE(bundles.HasLocationsToLoad());
}
