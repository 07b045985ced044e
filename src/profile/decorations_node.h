#pragma once

#include <vector>

#include "framework/config/permanent_hotel_config.h"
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
    using ZoneConfig = PermanentZoneConfig::ZoneConfig;
    using DecorConfig = PermanentZoneConfig::DecorationType;

    static DecorationsDataContainer GetDefaultData() { return {}; }
    static void Join(DecorationsDataContainer& ours, const DecorationsDataContainer& theirs);

    static bool KnowsPermanentHotel();  // from before its split test, or from the test

    // The other hotels: their things and the looks of these, in the order of data/decorations. None where the table has none.
    static HotelDecorationsSaveToken* GetDecorationsDataForHotel(HotelName hotel);
    static DecorationsTypeData* GetDataForDecoration(HotelName hotel, int decorationType);
    static DecorationsSkinData* GetDataForSkin(HotelName hotel, int decorationType, int skinNumber);
    static void BuySkin(HotelName hotel, int decorationType, int skinNumber);  // it has been paid for
    static void ChooseSkin(HotelName hotel, int decorationType, int skinNumber);
    static void CheckForConfigUpdates(HotelName hotel);  // adds what the table has and the save hasn't

    static void CountWay(ResourceType way);  // in which a look of any hotel was got, on this device

    // The permanent hotel. Its records stand in the order of the table; those that are missing are made by
    // UpdatePermanentHotelDataSet, before anything else asks for them.
    static void UpdatePermanentHotelDataSet(const PermanentHotelConfig& config);
    static PermanentHotelZoneSaveToken* GetPermanentHotelZoneByConfig(const ZoneConfig& zone) { return GetPermanentHotelZoneById(zone.Id); }
    static PermanentHotelZoneSaveToken* GetPermanentHotelZoneById(int zoneId);  // or none
    static DecorationsTypeData* GetPermanentHotelDecorationByConfig(const ZoneConfig& zone, const DecorConfig& decor);
    static DecorationsTypeData* GetPermanentHotelDecorationById(int zoneId, int decorId);  // or none

    static void BuyPermanentHotelZone(const ZoneConfig& zone);
    static void BuyPermanentHotelDecoration(const ZoneConfig& zone, const DecorConfig& decor);
    static bool IsDecorationPurchased(const ZoneConfig& zone, const DecorConfig& decor);
    static void BuyPermanentHotelSkin(const ZoneConfig& zone, const DecorConfig& decor, int skinNumber);
    static void ChoosePermanentHotelSkin(const ZoneConfig& zone, const DecorConfig& decor, int skinNumber);
    // The look becomes the player's with its crowns, and is shown. False if he has it already.
    static bool ObtainPermanentHotelSkin(const ZoneConfig& zone, const DecorConfig& decor, int skinNumber);
    static int GetPurchasedSkinsAmountInZone(const ZoneConfig& zone);  // without those that are there from the start

    static void AddCrowns(const ZoneConfig& zone, int amount);
    static int GetCrownsAmount(const ZoneConfig& zone);
    static void UpdatePermanentHotelLastRewardCrownValue(const ZoneConfig& zone, int newValue);

    static void UnlockPermanentHotel();
    static void PermanentHotelVisited();
    static void UnlockDynamicTutor();  // the one that leads there
    static void SetPermanentHotelMainTutorPassed();
    static void CheckVisited();
    static void CheckForOldUser();  // once, before a split test could have shown it
};
