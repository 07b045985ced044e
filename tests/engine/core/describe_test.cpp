/*
 * Checks what DESCRIBE makes possible: writing types as JSON and reading them back, errors that
 * name the place, calling methods by name, and enums that data can extend. The small types at the
 * top supply the different kinds of fields. Reading is strict by default and throws DataError; a
 * Reading with its dropped callback set reports what it cannot use and goes on.
 */
#include <nlohmann/json.hpp>

#include "engine/base/files.h"
#include "engine/core/open_enum.h"
#include "engine/core/register.h"
#include "world.h"

// An open enum: kinds.json can add names to the two given here.
enum class Drink { Tea, Juice = 4 };
DESCRIBE_OPEN_ENUM(Drink, Tea, Juice)

namespace {

// A closed enum. The gap makes the value of Angry, 5, differ from its position, 1, so mixing up
// the two would show.
enum class Mood { Calm, Angry = 5 };
DESCRIBE_ENUM(Mood, Calm, Angry)

struct Bar {
    Drink favourite = Drink::Tea;
    std::map<Drink, int> prices;
    DESCRIBE(Bar, (), (favourite, prices))
};

// Holds a list of its own type, so reading and writing must cope with nesting. A gold of 3 in a
// result means that the field was not read.
struct Wish {
    std::string name;
    int gold = 3;
    std::vector<Wish> next;
    DESCRIBE(Wish, (), (name, gold, next))
};

// One field for each way of storing a value. Defaults such as 2.5 and {1, 2} show whether a field
// was left alone or reset to zero, and 1 << 40 does not fit into 32 bits.
struct GuestRecord {
    float patience = 2.5f;
    Mood mood = Mood::Calm;
    std::optional<std::vector<int>> rooms;
    std::vector<int> seats{1, 2};
    std::map<Mood, int> counts;
    std::shared_ptr<Wish> wish;
    DateTime since;
    std::int64_t total = 1LL << 40;
    DESCRIBE(GuestRecord, (), (patience, mood, rooms, seats, counts, wish, since, total))
};

class Desk : public Component {
public:
    int opened = 0;
    Ref<Desk> neighbour;

    // Adds to the running total and returns it; for an angry guest each time counts ten.
    int Open(int times, Mood mood) { return opened += times * (mood == Mood::Angry ? 10 : 1); }
    Desk* Neighbour() const { return neighbour; }

    DESCRIBE(Desk, (Component), (opened, neighbour, Open, Neighbour))
};

REGISTER(Wish);
REGISTER(GuestRecord);
REGISTER(Bar);
REGISTER(Desk);

}  // namespace

class DescribeTest : public WorldTest {};

TEST_F(DescribeTest, RecordsComeBackAsTheyWereWritten) {
    GuestRecord guest;
    guest.mood = Mood::Angry;
    guest.counts = {{Mood::Angry, 2}};
    guest.wish = std::make_shared<Wish>(Wish{"tea", 4, {{"cake", 5, {}}}});
    // Five units of 100 ns, the smallest step the text can show: .0000005.
    guest.since = DateTime(2026, 12, 22, 23, 37, 16) + TimeSpan(5);
    Json json;
    ToJson(guest, json);
    // A closed enum is written as its number when it is a value, but by name when it is a key of a
    // map. An optional without a value becomes null.
    EXPECT_EQ(json.dump(),
              R"({"patience":2.5,"mood":5,"rooms":null,"seats":[1,2],"counts":{"Angry":2},"wish":{"name":"tea","gold":4,"next":[{"name":"cake","gold":5,"next":[]}]},)"
              R"("since":"2026-12-22T23:37:16.0000005","total":1099511627776})");
    const GuestRecord back = FromJson<GuestRecord>(json, "test");
    // GuestRecord has no comparison of its own, so the copy is written once more and the two texts
    // of JSON are compared as trees.
    Json again;
    ToJson(back, again);
    EXPECT_EQ(again, json);
}

TEST_F(DescribeTest, MissingMembersKeepWhatIsThere) {
    GuestRecord guest = FromJson<GuestRecord>(Json::parse(R"({"mood": "Angry", "rooms": []})"), "test");
    EXPECT_EQ(guest.patience, 2.5f);
    EXPECT_EQ(guest.mood, Mood::Angry);
    // An empty list is still a value, unlike a member that is missing.
    ASSERT_TRUE(guest.rooms);
    // The list is replaced and not appended to, and the wish, null until now, is created to take
    // the gold. The mood from the first reading stays.
    Overwrite(guest, Json::parse(R"({"seats": [7], "wish": {"gold": 9}})"), "test");
    EXPECT_EQ(guest.seats, std::vector{7});
    EXPECT_EQ(guest.wish->gold, 9);
    EXPECT_EQ(guest.mood, Mood::Angry);
}

TEST_F(DescribeTest, ErrorsNameTheFileThePlaceAndWhatIsWrong) {
    // Each text with the beginning of its error: the file, the path to the field, then the cause.
    // Only the beginning is compared, so longer lists of names may follow.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"wish": {"next": [{"gld": 1}]}})", "data/a.json: wish.next[0].gld: Wish has no field of this name; it has gold, "},
        {R"({"patience": "long"})", "data/a.json: patience: expected a number, not \"long\""},
        {R"({"seats": [1, 2.5]})", "data/a.json: seats[1]: expected a whole number, not 2.5"},
        {R"({"mood": "Angri"})", "data/a.json: mood: there is no \"Angri\"; there is Angry, Calm"},
        {R"({"since": "soon"})", "data/a.json: since: expected a time such as"},
        {R"([])", "data/a.json: expected an object with members"},
    };
    for (const auto& [text, error] : cases) {
        try {
            FromJson<GuestRecord>(Json::parse(text), "data/a.json");
            // Reached only if nothing was thrown.
            ADD_FAILURE() << text << " was read";
        } catch (const DataError& thrown) {
            EXPECT_THAT(thrown.what(), testing::StartsWith(error));
        }
    }
    // A key given twice is an error rather than one value quietly replacing the other.
    EXPECT_THROW(ParseJson(R"({"a": 1, "a": 2})", "b.json"), DataError);
    EXPECT_THROW(ParseJson(R"({"a": 1} x)", "b.json"), DataError);
    // A hundred thousand nested lists must end in a DataError and not use up the stack.
    EXPECT_THROW(ParseJson(std::string(100'000, '[') + std::string(100'000, ']'), "b.json"), DataError);
}

TEST_F(DescribeTest, AForgivingReadingKeepsWhatIsSound) {
    std::vector<std::string> dropped;
    Reading reading("save");
    // Setting this turns errors into reports, and the reading goes on with the next value.
    reading.dropped = [&](const std::string& why) { dropped.push_back(why); };
    GuestRecord guest;
    ReadFields(TypeOf<GuestRecord>(), &guest, ParseJson(R"({
        "patience": "long", "mood": 7, "seats": [3, "x"], "counts": {"Angry": 2, "Calm": "many", "6": 1}, "total": 1e300,
        "wish": {"name": "tea", "gold": 99999999999}})", "save"), reading);
    EXPECT_EQ(guest.patience, 2.5f);
    EXPECT_EQ(guest.mood, Mood::Calm);
    // One bad item drops the whole list, so the 3 is not taken either. A map loses only its bad
    // entries, and an object only its bad fields, as the counts and the wish below show.
    EXPECT_THAT(guest.seats, testing::ElementsAre(1, 2));
    EXPECT_EQ(guest.counts, (std::map<Mood, int>{{Mood::Angry, 2}}));
    EXPECT_EQ(guest.total, 1LL << 40);
    EXPECT_EQ(guest.wish->name, "tea");
    EXPECT_EQ(guest.wish->gold, 3);
    // The seven are patience, mood 7, the seats, the counts of "Calm" and "6", the total, which is
    // too large for 64 bits, and the wish's gold, which is too large for an int.
    EXPECT_EQ(dropped.size(), 7u);
    EXPECT_EQ(dropped.front(), "save: patience: expected a number, not \"long\"");
}

TEST_F(DescribeTest, MethodsAreCalledByName) {
    Desk& desk = SceneObject::Create("desk").AddComponent<Desk>();
    desk.neighbour = &SceneObject::Create("other").AddComponent<Desk>();
    // The arguments are converted to the method's parameters: 2.0 to the int 2 and "Angry" to
    // Mood, so Open adds 2 * 10 = 20.
    const Value arguments[] = {2.0f, "Angry"};
    // Called on the object, which finds the component that has the method; the next call goes to
    // the component itself.
    EXPECT_EQ(CallByName(desk.Object(), "Open", arguments).To<int>(), 20);
    // The method returns a Desk, and the value can be taken as the scene object that the desk
    // belongs to.
    EXPECT_EQ(CallByName(desk, "Neighbour", {}).To<Ref<SceneObject>>()->Name(), "other");
    // An unknown method and missing arguments both throw.
    EXPECT_THROW(CallByName(desk, "Close", {}), DataError);
    EXPECT_THROW(CallByName(desk, "Open", {}), DataError);
}

TEST_F(DescribeTest, DataAddsKindsThatAreSavedByName) {
    WriteData("kinds.json", R"({"Drink": ["Cocoa", "Punch"]})");
    Bar bar = FromJson<Bar>(Json::parse(R"({"favourite": "Punch", "prices": {"Juice": 2, "Cocoa": 3}})"), "test");
    EXPECT_EQ(EnumName(bar.favourite), "Punch");
    // Tea and Juice from the code, Cocoa and Punch from the data.
    EXPECT_EQ(EnumValues<Drink>().size(), 4u);
    Json saved;
    ToJson(bar, saved);
    // Unlike Mood, an open enum is written by name as a value too, since the number of an added
    // kind depends on the data. The map is sorted by number, so Juice, which is 4, comes before
    // the added Cocoa.
    EXPECT_EQ(saved.dump(), R"({"favourite":"Punch","prices":{"Juice":2,"Cocoa":3}})");

    // A later version has other kinds, in another order.
    WriteData("later/kinds.json", R"({"Drink": ["Milk", "Punch"]})");
    // With another root the kinds are read anew: Cocoa is gone and Milk is there.
    Resources::SetRoot(folder + "/data/later");
    std::vector<std::string> dropped;
    Reading reading("save");
    reading.dropped = [&](const std::string& why) { dropped.push_back(why); };
    ReadFields(TypeOf<Bar>(), &bar, saved, reading);
    EXPECT_EQ(EnumName(bar.favourite), "Punch");
    // The bar still held a price for Cocoa from before; the map read from the save replaces the
    // old one, so that price does not linger.
    EXPECT_EQ(bar.prices, (std::map<Drink, int>{{Drink::Juice, 2}}));
    EXPECT_THAT(dropped,
                testing::ElementsAre(
                    "save: prices.Cocoa: there is no \"Cocoa\"; there is Tea, Juice, Milk, Punch; a new one gets its name in data/kinds.json"));
}

TEST_F(DescribeTest, MistakesInTheKindsAreNamed) {
    // An enum that does not exist, a name that differs from Tea only in case and so counts as
    // taken, and a text in place of a list.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"Drinks": ["Cocoa"]})", "kinds.json: there is no \"Drinks\"; there is Drink, "},
        {R"({"Drink": ["Cocoa", "tea"]})", "kinds.json: Drink: there is a \"tea\" already"},
        {R"({"Drink": "Cocoa"})", "kinds.json: Drink: expected a list, not \"Cocoa\""},
    };
    for (const auto& [text, error] : cases) {
        WriteData("kinds.json", text);
        // Asking for a name reads the kinds first, so even Tea, which the code defines, brings out
        // a mistake in the file.
        EXPECT_THAT([] { EnumName(Drink::Tea); }, testing::ThrowsMessage<DataError>(testing::HasSubstr(error))) << text;
    }
}
