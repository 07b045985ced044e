/*
 * Turns tab-separated lines into fields and tables, with classes made up for the test. Dish is the
 * row: TestDishManager keeps a list of them, one for each line below a header, while
 * TestKitchenManager holds a single Dish, with a field's name and its value on a line. A table is
 * found through Assets under Configs/ and its class name, so it has to be added before Instance or
 * Main can give it. The last test replaces the web by a function, and the results are looked at
 * after Run has let time pass.
 */
#include "framework/config/sheet_parser.h"

#include "engine/base/application.h"
#include "engine/core/register.h"
#include "framework/config/sheet_dictionary.h"
#include "platform/http_client.h"
#include "profile/version_node.h"
#include "world.h"

namespace {

// The fields start with values that a bad or empty cell doesn't give, such as 7 for a number, so
// that a field left alone differs from one set to zero.
struct Dish {
    std::string Id;
    int livePrice = 7;
    float weight = 7;
    std::string name = "before";
    std::vector<std::string> tags;
    std::vector<float> prices{7};
    Vec2 place{7, 7};
    bool sold = true;
    DESCRIBE(Dish, (), (Id, livePrice, weight, name, tags, prices, place, sold))
};
REGISTER(Dish);

class TestDishManager : public SheetDictionarySingleton<Dish, TestDishManager> {
    DESCRIBE(TestDishManager, (SheetParserContainer), (_items))
};
REGISTER(TestDishManager);

class TestKitchenManager : public SheetSingleton<Dish, TestKitchenManager> {
public:
    TestKitchenManager() {
        _url = "https://sheets/kitchen";
        _devUrl = "https://sheets/trial";
    }

    DESCRIBE(TestKitchenManager, (SheetParserContainer), (_localInstance))
};
REGISTER(TestKitchenManager);

// Assets takes the table over. The reference stays good because moving the unique_ptr doesn't move
// the table itself.
template <class Table>
Table& Add(const std::string& path) {
    auto table = std::make_unique<Table>();
    Table& made = *table;
    Assets::Add(std::move(table), path);
    return made;
}

}  // namespace

class SheetParserTest : public WorldTest {};

TEST_F(SheetParserTest, CellsBecomeValues) {
    const SheetParser parser('\t', CustomParsers::Parsers());
    const auto read = [&](const std::string& field, const std::string& cell) {
        Dish dish;
        parser.ParseToObject(TypeOf<Dish>(), &dish, {field + "\t" + cell + "\tignored"});
        return dish;
    };
    // Apart from spaces around it, the whole cell has to be an int that fits: 12.5 and 99999999999
    // give 0, not 12 or a cut number.
    for (const auto& [cell, number] : std::vector<std::pair<std::string, int>>{{" 7 ", 7}, {"-3", -3}, {"12.5", 0}, {"word", 0}, {"", 0}, {"99999999999", 0}})
        EXPECT_EQ(read("LivePrice", cell).livePrice, number) << cell;
    // Commas and the dollar sign are dropped, so 1,5 is 15. Brackets around a number or a minus
    // after it make it negative.
    for (const auto& [cell, number] : std::vector<std::pair<std::string, float>>{
             {"1,5", 15}, {"(2.5)", -2.5f}, {"2.5-", -2.5f}, {"1e3", 1000}, {" $1,250.5 ", 1250.5f}, {"-$3", -3}, {".5", 0.5f}, {"inf", 0}, {"x", 0}, {"", 0}})
        EXPECT_FLOAT_EQ(read("weight", cell).weight, number) << cell;
    EXPECT_EQ(read("name", " a b ").name, " a b ");
    EXPECT_EQ(read("tags", "a, b").tags, (std::vector<std::string>{"a", "b"}));
    // A comma parts texts if a space follows it, and a hyphen does so too; in a list of numbers a
    // bare comma is enough.
    EXPECT_EQ(read("tags", "x,y-z").tags, (std::vector<std::string>{"x,y", "z"}));
    EXPECT_EQ(read("tags", "a b").tags, (std::vector<std::string>{"a b"}));
    EXPECT_EQ(read("prices", "1,a,3").prices, (std::vector<float>{1, 0, 3}));
    EXPECT_EQ(read("prices", "").prices, std::vector<float>{});
    EXPECT_EQ(read("place", "1,2,3").place, (Vec2{1, 2}));
    // One number is too few for a place, so the field is left as it was.
    EXPECT_EQ(read("place", "1").place, (Vec2{7, 7}));
    EXPECT_TRUE(read("sold", "false").sold);  // a sheet has no such cells
    EXPECT_EQ(read("name ", "x").name, "before");
}

TEST_F(SheetParserTest, RowsFillTheTableInOrder) {
    TestDishManager& dishes = Add<TestDishManager>("Configs/TestDishManager");
    dishes.ParseSheet({"Id", "soup", "bread", "cake"});
    // Rows overwrite the items by position: soup becomes tea, bread becomes soup, and cake stays
    // because this sheet is shorter. The column without a heading and the cell beyond the last
    // heading are skipped, and LIVEPRICE finds livePrice in spite of its case.
    dishes.ParseSheet({"Id\t\tLIVEPRICE", "tea\tx\t3\tbeyond", "soup"});
    EXPECT_EQ(dishes.Items().size(), 3u);
    EXPECT_EQ(dishes.GetById("tea")->livePrice, 3);
    EXPECT_EQ(dishes.GetById("cake")->livePrice, 7);
    EXPECT_EQ(dishes.GetById("bread"), nullptr);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("Item with Id: bread not found in the config TestDishManager"));

    dishes.ParseSheet({"Id", "tea", "tea", "cake", ""});
    EXPECT_EQ(dishes.GetById("tea"), &dishes.Items()[0]);
    EXPECT_EQ(dishes.GetById(""), &dishes.Items()[3]);
    EXPECT_EQ(TakeErrors().size(), 1u);  // tea stands there twice
}

TEST_F(SheetParserTest, AMissingTableIsNamed) {
    EXPECT_EQ(TestKitchenManager::Instance(), nullptr);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("Cannot find instance of Dish under path: Configs/TestKitchenManager"));
    EXPECT_THROW(TestKitchenManager::Main(), DataError);
    TakeErrors();
    Add<TestKitchenManager>("Configs/TestKitchenManager");
    TestKitchenManager::Main().livePrice = 5;
    EXPECT_EQ(TestKitchenManager::Main().livePrice, 5);
}

TEST_F(SheetParserTest, ATableIsRefreshedFromTheWeb) {
    struct Listener : Tracked {
        std::vector<bool> results;
        void Ended(bool success) { results.push_back(success); }
    } listener;
    TestKitchenManager& kitchen = Add<TestKitchenManager>("Configs/TestKitchenManager");
    Application::SetInternet(true);
    HttpResponse answer{HttpResponse::Result::Success, 200, {}, "LivePrice\t12\r\nname\tSoup\r\n", {}};
    std::vector<std::string> asked;
    // The function reads answer by reference, so setting answer anew changes the next reply.
    HttpClient::SetStandIn([&](const HttpRequest& request) {
        asked.push_back(request.address);
        return answer;
    });
    kitchen.StartDownloading(Bind<&Listener::Ended>(&listener));
    Run(0.1);
    EXPECT_EQ(kitchen.Main().livePrice, 12);
    EXPECT_EQ(kitchen.Main().name, "Soup");

    // Makes the next download ask _devUrl instead of _url.
    VersionNode::Data().UseDevBalance = true;
    // The body would give 13, but a refused answer isn't read into the table, so 12 stays. Without
    // internet nothing is asked at all, hence two addresses for three calls.
    answer = {HttpResponse::Result::Refused, 500, {}, "LivePrice\t13", "status 500"};
    kitchen.StartDownloading(Bind<&Listener::Ended>(&listener));
    Run(0.1);
    Application::SetInternet(false);
    kitchen.StartDownloading(Bind<&Listener::Ended>(&listener));
    Run(0.1);
    EXPECT_EQ(kitchen.Main().livePrice, 12);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("status 500", "No internet!"));
    EXPECT_EQ(listener.results, (std::vector<bool>{true, false, false}));
    EXPECT_EQ(asked, (std::vector<std::string>{"https://sheets/kitchen", "https://sheets/trial"}));
}
