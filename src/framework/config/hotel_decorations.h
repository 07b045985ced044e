#pragma once

#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/geometry.h"
#include "shared/hotel_name.h"
#include "shared/resource_type.h"

class Picture;

// One look of a thing in the hotel, and how the player gets it.
struct DecorationSet {
    int LevelOpen = 0;  // so many levels won in the hotel open it
    ResourceType Resource = ResourceType::Gold;
    int Price = 0;              // 0: a gift; 1 video; 1 where the store has the price
    std::string InappId;        // the store's product that sells it
    std::string DecorationKey;  // its name in reports of purchases
    Ref<Picture> Icon;          // where the looks are compared
    std::vector<Ref<Picture>> PartSprites;  // one for each object that draws the thing; none draws nothing

    DESCRIBE(DecorationSet, (), (LevelOpen, Resource, Price, InappId, DecorationKey, Icon, PartSprites))
};

// A thing in the hotel that can look differently. The first look is there from the start.
struct DecorationType {
    int Id = 0;                            // its place in the list: saves count by it
    bool IsShowWithHidedFrontline = false;  // whoever stands in front steps aside while its looks are compared
    Vec2 Position;                         // where its bubble points to, as a pixel of the hotel's picture
    Ref<Picture> BubbleIcon;
    std::vector<DecorationSet> DecorationSets;

    DESCRIBE(DecorationType, (), (Id, IsShowWithHidedFrontline, Position, BubbleIcon, DecorationSets))
};

// The things of a hotel that its player can choose the looks of. data/decorations/NAME.json.
class HotelDecorations : public Asset {
public:
    bool IsHideFrontByDefault = false;  // nobody stands in front while the player decorates
    std::vector<DecorationType> decorationData;

    static HotelDecorations* Of(HotelName hotel);                 // or none
    static std::vector<DecorationType>& DataOf(HotelName hotel);  // empty where there are none

private:
    DESCRIBE(HotelDecorations, (Asset), (IsHideFrontByDefault, decorationData))
};
