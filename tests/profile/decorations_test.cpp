/*
 * Checks how the saved decorations follow the tables of two hotels: what is owned from the start,
 * what a purchase adds, and what happens when a table grows or lacks the thing asked for. The
 * fixture registers a table for each hotel, and the node is then asked by hotel, thing and look,
 * which are all counted from zero.
 */
#include "framework/config/hotel_decorations.h"
#include "profile/decorations_node.h"
#include "profile/profile_world.h"

namespace {

constexpr HotelName Here = HotelName::WestRoad, Elsewhere = HotelName::Island;

class DecorationsTest : public ProfileTest {
protected:
    DecorationsTest() {
        AddTable(Here, {2, 3});  // the looks of each thing
        AddTable(Elsewhere, {4});
    }

    // One thing for each number in the list, with that many looks. The id is the place in the
    // table: the new entry is already counted, hence the minus one.
    static void AddTable(HotelName hotel, std::initializer_list<std::size_t> looks) {
        auto table = std::make_unique<HotelDecorations>();
        for (const std::size_t count : looks) {
            DecorationType& thing = table->decorationData.emplace_back();
            thing.Id = static_cast<int>(table->decorationData.size()) - 1;
            thing.DecorationSets.resize(count);
        }
        Assets::Add(std::move(table), "decorations/" + EnumName(hotel));
    }
    // A missing entry gives null and counts as not owned.
    static bool IsOwned(HotelName hotel, int thing, int look) {
        const DecorationsSkinData* saved = DecorationsNode::GetDataForSkin(hotel, thing, look);
        return saved && saved->isOwned;
    }
};

}  // namespace

TEST_F(DecorationsTest, EachHotelHasItsOwnThings) {
    DecorationsNode::BuySkin(Elsewhere, 0, 3);  // paid for earlier: the player is in another hotel by now
    DecorationsNode::ChooseSkin(Elsewhere, 0, 3);
    // The first look belongs to the player without a purchase, the second doesn't. Buying for the
    // other hotel has changed neither.
    EXPECT_TRUE(IsOwned(Here, 0, 0));
    EXPECT_FALSE(IsOwned(Here, 0, 1));
    Restart();
    // Here one entry for each hotel; in the next line the two things of this one.
    EXPECT_EQ(DecorationsNode::Data().DecorationsData.size(), 2u);
    EXPECT_EQ(DecorationsNode::GetDecorationsDataForHotel(Here)->DecorationsData.size(), 2u);
    EXPECT_EQ(DecorationsNode::GetDataForDecoration(Elsewhere, 0)->choosedSkin, 3);
    EXPECT_TRUE(IsOwned(Elsewhere, 0, 3));
}

TEST_F(DecorationsTest, WhatTheTableGetsLaterIsAdded) {
    // Bought while the table is still small, to see that the purchase survives its growth.
    DecorationsNode::BuySkin(Here, 0, 1);
    HotelDecorations& table = *HotelDecorations::Of(Here);
    table.decorationData[0].DecorationSets.emplace_back();
    // The copy keeps the id 1 but is asked for as thing 2 below, so the place in the table is what
    // counts.
    table.decorationData.push_back(table.decorationData[1]);
    // The new look is known but not owned, and asking for it logs no error, unlike the questions
    // in the next test.
    EXPECT_FALSE(IsOwned(Here, 0, 2));
    EXPECT_TRUE(IsOwned(Here, 0, 1));
    EXPECT_TRUE(IsOwned(Here, 2, 0));
    EXPECT_TRUE(TakeErrors().empty());
}

TEST_F(DecorationsTest, WhatNoTableHasIsMissing) {
    EXPECT_FALSE(DecorationsNode::GetDecorationsDataForHotel(HotelName::Space));
    // The table has things 0 and 1, and thing 1 has looks 0 to 2, so 2 and 3 are each the first
    // number past the end.
    EXPECT_FALSE(DecorationsNode::GetDataForDecoration(Here, 2));
    EXPECT_FALSE(DecorationsNode::GetDataForSkin(Here, 1, 3));
    EXPECT_FALSE(DecorationsNode::GetDataForSkin(Here, 1, -1));
    // One error for each question, in the order they were asked.
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("No decoration data for hotel: Space"),
                                                   testing::HasSubstr("No decoration for hotel: WestRoad, type: 2"),
                                                   testing::HasSubstr("No skin for hotel: WestRoad, type: 1, skin: 3"),
                                                   testing::HasSubstr("No skin for hotel: WestRoad, type: 1, skin: -1")));
}
