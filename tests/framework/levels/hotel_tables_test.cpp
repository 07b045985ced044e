// The tables of levels, wishes and upgrades, and what tools/write_tables makes of them.

#include <nlohmann/json.hpp>

#include "engine/core/text.h"
#include "tables/writers.h"
#include "world.h"

namespace {

class HotelTablesTest : public WorldTest {
protected:
    // tables is filled before this body runs, though it is declared further down. The director is
    // read first and written again after the tables, so the levels are built with the one that was
    // there and not with one made up for the test.
    HotelTablesTest() {
        const std::string director = ReadData("levels/director.json");
        for (const auto& [path, text] : tables) WriteData(path, text);
        WriteData("levels/director.json", director);
    }

    // Writes the tables with another text in one of them. Empty, or what is wrong with them.
    std::string Complaint(const std::string& path, std::string_view from, std::string_view to) {
        // Starts from the good text, not from the file, and writes it back at the end, so the
        // mistakes of several cases can't add up.
        const std::string& good = tables.at(path);
        EXPECT_NE(good.find(from), std::string::npos) << from;
        WriteData(path, ReplaceAll(good, from, to));
        std::string complaint;
        try {
            WriteTables();
        } catch (const DataError& error) {
            complaint = error.what();
        }
        WriteData(path, good);
        return complaint;
    }

    // One hotel with two levels. Island is its name and Hotel_02 its scene: the tables lie under
    // the scene, while the upgrades are written under the name. In requests.csv the last columns
    // are kinds of patience, with three times in a cell; an empty cell means that the wish isn't
    // known with that patience. In upgrades.csv a row without a number is the next level of the
    // upgrade above it.
    const std::map<std::string, std::string> tables{
        {"levels/hotels.json", R"({"Locations": [{"Name": "Island", "LocationMainScene": "Hotel_02", "Difficulties": [{"Difficulty": "Starting", "Chapters": [{}]}]}]})"},
        {"levels/requests.csv",
         "name,class,item,roomType,options,playableEntityPathpointName,Calm,Easy\n"
         "CheckInColor,RequestsPool,,,CheckIn;CheckInBlue,,,\n"
         "CheckIn,CheckInConfig,,,,,1;2;3,1;2;3\n"
         "CheckInBlue,CheckInConfig,,Blue,,,1;2;3,\n"
         "CheckOut,CheckInConfig,,,,,1;2;3,1;2;3\n"
         "DrinkItem,ItemRequestConfig,DrinkItem,,,,1;2;3,1;2;3\n"
         "FoodItem,ItemRequestConfig,FoodItem,,,,1;2;3,1;2;3\n"
         "Taxi,TaxiRequestConfig,,,,,1;2;3,\n"
         "Ballet,KindThatIsStillToCome,,,,Stage,1;2;3,1;2;3\n"},
        {"levels/customers.csv",
         "name,GuestId,wishes,minRequestCd,maxRequestCd,parameter\n"
         "Bather,Bather,DrinkItem;FoodItem,6,10,\n"
         "Monkey,Bather,Ballet,,,20\n"},
        {"levels/Hotel_02/Starting.csv",
         "LevelBehavior,GoalTargetValue,guestsInSession,patience,checkIn,wishes,lastWishes,MaxCountPerGuest,cooldown_min,cooldown_max,Taxi,regularGuests\n"
         "Level_01,9,4,Calm,CheckInColor,DrinkItem:5;FoodItem:3:1,Ballet:2,2,1;2,2;3,2,Bather:5;Monkey\n"
         "Level_02,9,4,Easy,,DrinkItem:4,,2,1;2,2;3,,\n"},
        {"levels/Hotel_02/gifts.csv", "difficulty,chapter,Level,Coins\nStarting,1,2,50\n"},
        {"levels/Hotel_02/upgrades.csv",
         "upgradeType,upgradeNumberId,upgradeEntity,opens,picture,Gold,goldCheckInPrice,advisedFrom\n"
         "GuestRoom,1,Service,Starting 1,,,2,\n"
         "GuestRoom,,,,,200,3,4\n"
         "GuestRoom,2,Service,Starting 1,,,2,\n"
         "GuestRoom,,,,,200,3,5\n"},
    };
};

}  // namespace

TEST_F(HotelTablesTest, SayWhatEachHotelNeeds) {
    const WrittenFiles files = WriteTables();
    const auto read = [&](const std::string& path) { return ParseJson(files.at(path), path); };

    const Json level = read("levels/Hotel_02/Starting/Level_01.json"), plain = read("levels/Hotel_02/Starting/Level_02.json");
    // The first three come from the wishes and last wishes of the level. The other six are the
    // customer's pool: Bather:5 shared out over two wishes makes three DrinkItem and two FoodItem,
    // Monkey adds one Ballet, and they are dealt in turns until each runs out.
    std::string names;
    for (const Json& name : level["sessionSetupReferences"]["Mapping"]) names += name["UniqGUID"].get<std::string>() + " ";
    EXPECT_EQ(names, "DrinkItem_Calm FoodItem_Calm Ballet_Calm DrinkItem_Calm FoodItem_Calm Ballet_Calm DrinkItem_Calm FoodItem_Calm DrinkItem_Calm ");
    // The 1 at the end of FoodItem:3:1 takes the place of the 2 in the column MaxCountPerGuest.
    EXPECT_EQ(level["sessionSetup"]["RequestsForSessionSettings"]["RequestsForSession"][1]["MaxCountPerGuest"], 1);
    // Bather and Monkey have the same GuestId, so they become one customer with 5 + 1 wishes and
    // Monkey's parameter.
    const Json& customer = level["sessionSetup"]["regularGuestsConfig"]["GuestInfos"][0];
    EXPECT_EQ(customer["RequestsPool"].size(), 6u);
    EXPECT_EQ(customer["parameter"], 20);
    EXPECT_EQ(level["level"]["variables"]["CheckInPool"]["RequestConfig"], "CheckInColor_Calm");
    EXPECT_TRUE(level["level"]["variables"].contains("Taxi"));
    EXPECT_THAT(level["level"].dump(), testing::HasSubstr("$Number >= 2"));
    // Level_02 has an empty Taxi cell, so no trace of the taxi may be left in it.
    EXPECT_THAT(plain.dump(), testing::Not(testing::AnyOf(testing::HasSubstr("Taxi"), testing::HasSubstr("with "))));

    EXPECT_EQ(read("requests/CheckInColor_Calm.json")["options"], Json({"requests/CheckIn_Calm", "requests/CheckInBlue_Calm"}));
    EXPECT_FALSE(files.contains("requests/CheckInColor_Easy.json"));  // nobody wishes blue so quickly
    EXPECT_EQ(read("upgrades/Island/GuestRoom2.json")["upgradeNumberId"], 2);
    EXPECT_EQ(read("upgrades/Island.json")["upgradeRecommendations"][1]["upgradeNumber"], 2);
}

TEST_F(HotelTablesTest, MistakesAreNamedWithTheirRow) {
    const std::string levels = "levels/Hotel_02/Starting.csv", upgrades = "levels/Hotel_02/upgrades.csv", requests = "levels/requests.csv";
    const struct {
        std::string path, from, to, complaint;
    } cases[] = {
        {levels, ",Taxi,", ",Taksi,", "line 2: there is no column \"Taksi\""},
        {levels, "FoodItem:3", "SoupItem:3", "line 2: Level_01: data/levels/requests.csv doesn't say what SoupItem_Calm is"},
        {levels, "DrinkItem:4", "DrinkItem:9", "line 3: Level_02: 9 wishes for 4 guests"},
        {levels, "FoodItem:3:1", "FoodItem:5:1", "line 2: Level_01: 5 FoodItem for 4 guests"},
        {levels, "Bather:5", "Batman:5", "line 2: Level_01: data/levels/customers.csv has no Batman"},
        {levels, "9,4,Easy,", "9,4,Easy,CheckInColor", "line 3: Level_02: data/levels/requests.csv doesn't say what CheckInColor_Easy is"},
        {upgrades, "GuestRoom,2", "GuestRoom,1", "line 4: GuestRoom1 stands there twice"},
        {upgrades, "GuestRoom", "GuestRum", "line 2: there is no upgradeType GuestRum"},
        {upgrades, "goldCheckInPrice", "goldCheckinPrice", "line 2: goldCheckinPrice"},
        {upgrades, "200,3,4", "-200,3,4", "line 3: Gold can't be -200"},
        {requests, "roomType", "roomTyp", "line 4: roomTyp"},
        {requests, "Blue,,,1;2;3", "Blue,,,3;2;1", "line 4: Calm needs three times, the longest last"},
        {requests, "CheckIn;CheckInBlue", "CheckIn;CheckInPink", "line 2: there is no patience that all options of CheckInColor know"},
    };
    for (const auto& mistake : cases) EXPECT_THAT(Complaint(mistake.path, mistake.from, mistake.to), testing::HasSubstr(mistake.complaint));
}

// Stands on WorldTest itself, as HotelTablesTest would put its own tables into the data. A colour
// must have a couple icon of its own exactly when the hotel's scene has a room for two of that
// colour, so both a missing room and a missing icon fail.
TEST_F(WorldTest, CouplesAskForNoColourThatHasNoRoomForTwo) {
    for (int number = 2; number <= 8; number++) {
        const auto scene = Json::parse(ReadData("scenes/Hotel_0" + std::to_string(number) + ".json"));
        std::set<std::string> forTwo;
        // Objects without a with or a capacity get empty defaults and are passed over instead of
        // throwing.
        for (const Json& object : scene["objects"])
            if (const Json with = object.value("with", Json::object()); with.value("capacity", "") == "Couple") forTwo.insert(with.value("type", ""));
        const std::string hotel = scene["with"]["hotel"];
        const Json rooms = Json::parse(ReadData("locations/" + hotel + ".json"))["roomsConfig"];
        for (const auto& [colour, room] : rooms.items())
            EXPECT_EQ(room["coupleWishIcon"] != "art/interface/icons/check_in_couple", forTwo.contains(colour)) << hotel << " " << colour;
    }
}
