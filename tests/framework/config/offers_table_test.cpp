// The table of offers, and what tools/write_tables makes of it.

#include <nlohmann/json.hpp>

#include "engine/core/text.h"
#include "framework/config/special_offers_config.h"
#include "tables/writers.h"
#include "world.h"

namespace {

const std::string Table =
    "Id,eventName,name,OfferButtonSprite,begins,ends,pause,again,days,InappId,Discount,resources,UniqueRewards,upgrades\n"
    "bag,,Offers/Bag,art/bag,LevelCompletedCount >= 7 and not (OfferActive door or LoseAnyLevel),,3,,1,offer_1,0.3,Gems:20,,\n"
    "door,,Offers/Bag,art/bag,,,,,,offer_1,,,ClockPassive,\n"
    "ticket,,Offers/Bag,art/bag,UpgradeLevelCheck Island:GuestRoom2 >= 1,OfferPurchased ticket,3,10,endless,offer_1,,Tokens:2,,\n"
    "basket,FirstEvent,Offers/Bag,art/bag,CloseUpgradesWithoutBuy,,1,6,1,offer_1,,Gems:5,,Island:GuestRoom2:1\n";

class OffersTableTest : public WorldTest {
protected:
    // What the rows refer to, good or spoiled, is looked up in this data: the text, the picture
    // (named without its extension), the test with its group and the product. gems_1 stands there
    // without an InappType, so that a mistake can name a product that exists but isn't Universal.
    OffersTableTest() {
        WriteData("texts/en.json", R"({"Offers": {"Bag": "A bag", "BagDescription": "It is full."}})");
        WriteData("art/bag.svg", "<svg/>");
        WriteData("configs/prod/android/behaviors.json", R"({"PetGum": {"Variants": {"C_norm": {}}}})");
        WriteData("configs/InappConfigManager.json",
                  R"({"_localInstance": {"RealInApps": [{"ShopId": "offer_1", "InappType": "Universal"}, {"ShopId": "gems_1"}]}})");
    }

    WrittenFiles Write(const std::string& table) const {
        WriteData("configs/offers.csv", table);
        // files goes in with the upgrade that ticket and basket refer to and comes out with the
        // tables of offers added, so the upgrade has to be there before the call. Its levels are 0
        // and 1, and just the second has a picture.
        WrittenFiles files{{"upgrades/Island/GuestRoom2.json",
                            R"({"upgradeType": "GuestRoom", "upgradeNumberId": 2, "upgradeLevels": [{}, {"upgradeSpriteUI": "art/room"}]})"}};
        WriteOffers(files);
        return files;
    }
};

}  // namespace

TEST_F(OffersTableTest, SayEachThingOnce) {
    const WrittenFiles files = Write(Table);
    // The lambda returns by value, so the items are copied out of the parsed document before that
    // is gone.
    const auto read = [&](const std::string& path) { return ParseJson(files.at(path), path).at("_items"); };
    const Json hotels = read("configs/SpecialOfferConfigManager.json"), events = read("configs/EventSpecialOffersConfigManager.json");
    ASSERT_EQ(hotels.size(), 3u);
    // A row with an eventName goes to the table of events instead of the one for hotels.
    ASSERT_EQ(events.size(), 1u);
    const Json &bag = hotels[0]["OfferInfo"], &door = hotels[1]["OfferInfo"], &ticket = hotels[2]["OfferInfo"], &basket = events[0]["OfferInfo"];

    EXPECT_EQ(bag["OfferShowFormule"], "{0} and not ({1} or {2}) and {3}");
    EXPECT_EQ(bag["OfferShowFormuleParams"][0], Json({{"Type", "LevelCompletedCount"}, {"Param1", ">="}, {"Param2", "7"}}));
    // The pause of 3 days joins the formula as {3} and concerns the other offer, ticket: 3 * 86400
    // = 259200 seconds.
    EXPECT_EQ(bag["OfferShowFormuleParams"][3], Json({{"Type", "OfferShowTimeFrequency"}, {"Param1", "ticket"}, {"Param2", ">="}, {"Param3", "259200"}}));
    // Nothing stands under again, so bag is shown once; ticket has 10 there and gets no such mark.
    EXPECT_EQ(bag["isShowOnce"], true);
    EXPECT_EQ(bag["RFMPriceVariants"].size(), 6u);  // for each group of players
    // With a const Json, [] must not be given a missing key, so what should be absent is asked for
    // with contains.
    EXPECT_FALSE(door.contains("OfferShowFormuleParams"));
    EXPECT_EQ(door["OfferTime"], SpecialOfferConfig::OneTime);
    EXPECT_EQ(ticket["OfferShowFormuleParams"][0]["Param1"], "1,2,2");
    EXPECT_EQ(ticket["OfferShowFormuleParams"][1]["Param3"], "864000");  // since its own last time
    EXPECT_FALSE(ticket.contains("isShowOnce"));
    EXPECT_EQ(ticket["OfferTime"], SpecialOfferConfig::Endless);
    EXPECT_EQ(basket["OfferShowFormuleParams"].size(), 4u);
    // Island:GuestRoom2:1 means the level at index 1, whose upgradeSpriteUI is art/room.
    EXPECT_EQ(basket["UpgradeRewards"][0]["ImageOfUpgrade"], "art/room");
}

TEST_F(OffersTableTest, MistakesAreNamedWithTheirRow) {
    // from is replaced wherever it occurs, so it is long enough to hit the right place: ticket
    // with the line break before it changes the Id but not the name after OfferPurchased, and the
    // piece with 0.3 fits bag alone. An empty begins is a mistake for bag, though door passes
    // without one.
    const struct {
        std::string from, to, complaint;
    } cases[] = {
        {"pause", "pauze", "line 2: there is no column \"pauze\""},
        {"door,,Offers/Bag", "door,,Offers/Door", "line 3: data/texts has no Offers/Door"},
        {"door,,Offers/Bag", "door,,", "line 3: it needs a name"},
        {"basket,FirstEvent,Offers/Bag,art/bag", "basket,FirstEvent,Offers/Bag,art/bug", "line 5: OfferButtonSprite: there is no picture \"data/art/bug\""},
        {"1,offer_1,0.3", "1,gems_1,0.3", "line 2: InappId: data/configs/InappConfigManager.json has no Universal product \"gems_1\""},
        {"Tokens:2", "Tokens", "line 4: how many are \"Tokens\"?"},
        {"Tokens:2", "Tockens:2", "line 4: ticket: OfferInfo.Resources[0].Type"},
        {"ClockPassive", "ClockPasive", "line 3: door: OfferInfo.UniqueRewards[0]"},
        {"GuestRoom2:1", "GuestRoom2:2", "line 5: which level is \"Island:GuestRoom2:2\"?"},
        {"GuestRoom2 >=", "GuestRoom3 >=", "line 4: there is no upgrade \"Island:GuestRoom3\""},
        {"FirstEvent", "FirstEvnt", "line 5: basket: eventName"},
        {",10,", ",ten,", "line 4: \"ten\" is no number of days"},
        {"LevelCompletedCount", "LevelsCompletedCount", "line 2: there is no condition \"LevelsCompletedCount\""},
        {">= 7", "=> 7", "line 2: LevelCompletedCount: \"=>\" is no comparison"},
        {">= 7", ">=", "line 2: \"LevelCompletedCount >=\" lacks its number"},
        {"LevelCompletedCount >= 7 and not (OfferActive door or LoseAnyLevel)", "", "line 2: it never begins by itself"},
        {">= 7", ">= seven", "line 2: LevelCompletedCount: \"seven\" is no number"},
        {"and not (", "adn not (", "line 2: LevelCompletedCount: \"adn\" is unknown"},
        {"not (", "and (", "\"and\" is in the wrong place"},
        {"LoseAnyLevel)", "LoseAnyLevel", "line 2: the formula \"{0} and not ({1} or {2}\": a \")\" is missing"},
        {"OfferActive door", "OfferActive dor", "line 2: OfferActive: there is no offer \"dor\""},
        {"OfferActive door", "OfferActive door please", "line 2: OfferActive: \"please\" means nothing"},
        {"LoseAnyLevel", "AbTestGroupEnabled PetGum C_norn", "line 2: data/configs/prod/android/behaviors.json has no test PetGum with the group \"C_norn\""},
        {"\nticket", "\nbag", "line 4: each offer needs an Id of its own"},
    };
    for (const auto& mistake : cases) {
        // If the table no longer held this piece, nothing would be changed and the case would try
        // the good table.
        ASSERT_THAT(Table, testing::HasSubstr(mistake.from));
        // Stays empty if nothing is thrown, and then the check of how the complaint starts fails.
        std::string complaint;
        try {
            Write(ReplaceAll(Table, mistake.from, mistake.to));
        } catch (const DataError& error) {
            complaint = error.what();
        }
        EXPECT_THAT(complaint, testing::AllOf(testing::StartsWith("data/configs/offers.csv, "), testing::HasSubstr(mistake.complaint)));
    }
}
