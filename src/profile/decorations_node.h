#pragma once

#include <vector>

#include "profile/profile_node.h"
#include "shared/hotel_name.h"
#include "shared/resource_type.h"

struct DecorationsSkinData {
    bool isOwned = false;

    DESCRIBE(DecorationsSkinData, (), (isOwned))
};

// A place for a decoration, and the looks it can have.
struct DecorationsTypeData {
    int id = 0;
    int choosedSkin = 0;
    bool isPurchased = false;
    std::vector<DecorationsSkinData> SkinsData;

    DESCRIBE(DecorationsTypeData, (), (id, choosedSkin, isPurchased, SkinsData))
};

struct HotelDecorationsSaveToken {
    ::HotelName HotelName = ::HotelName::None;
    std::vector<DecorationsTypeData> DecorationsData;

    DESCRIBE(HotelDecorationsSaveToken, (), (HotelName, DecorationsData))
};

struct PermanentHotelZoneSaveToken {
    int id = 0;
    bool isOwned = false;
    int lastCrownAmountReward = 0;
    int crownsAmount = 0;
    std::vector<DecorationsTypeData> DecorationsData;

    DESCRIBE(PermanentHotelZoneSaveToken, (), (id, isOwned, lastCrownAmountReward, crownsAmount, DecorationsData))
};

struct DecorationsDataContainer {
    std::vector<HotelDecorationsSaveToken> DecorationsData;
    std::vector<PermanentHotelZoneSaveToken> PermanentHotelDecorationsData;
    bool PermanentHotelVisited = false;
    bool PermanentHotelUnlocked = false;
    bool PermanentHotelDynamicTutorUnlocked = false;
    bool PermanentHotelMainTutorCompleted = false;
    bool IsOldUser = false;  // knew the permanent hotel before its split test
    bool IsCheckedForOldUser = false;

    DESCRIBE(DecorationsDataContainer, (), (DecorationsData, PermanentHotelDecorationsData, PermanentHotelVisited, PermanentHotelUnlocked,
                                            PermanentHotelDynamicTutorUnlocked, PermanentHotelMainTutorCompleted, IsOldUser, IsCheckedForOldUser))
};

// What the player has chosen for the hotels, and for the permanent hotel.
class DecorationsNode : public ProfileNode<DecorationsDataContainer, DecorationsNode> {
public:
    static DecorationsDataContainer GetDefaultData() { return {}; }

    static bool KnowsPermanentHotel();  // from before its split test, or from the test

    // The other hotels: their things and the looks of these, in the order of data/decorations. None where the table has none.
    static HotelDecorationsSaveToken* GetDecorationsDataForHotel(HotelName hotel);
    static DecorationsTypeData* GetDataForDecoration(HotelName hotel, int decorationType);
    static DecorationsSkinData* GetDataForSkin(HotelName hotel, int decorationType, int skinNumber);
    static void BuySkin(HotelName hotel, int decorationType, int skinNumber);  // it has been paid for
    static void ChooseSkin(HotelName hotel, int decorationType, int skinNumber);
    static void CheckForConfigUpdates(HotelName hotel);  // adds what the table has and the save hasn't

    static void CountWay(ResourceType way);  // in which a look of any hotel was got, on this device

    static void CheckVisited() {}
    static void CheckForOldUser() {}
};
