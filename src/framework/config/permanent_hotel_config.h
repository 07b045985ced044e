#pragma once

#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "framework/config/self_loading_config.h"
#include "framework/levels/level_config.h"
#include "profile/at_level_data.h"
#include "shared/resource_type.h"

class Picture;
class PermanentZoneConfig;

// The player's own hotel, which is furnished zone by zone.
class PermanentHotelConfig : public SelfLoadingConfig<PermanentHotelConfig> {
public:
    enum class GiftType { BlueLittle, BigRed, Crown };

    // For so many crowns in a zone.
    struct GiftSettings : ::GiftSettings {
        GiftType Gift = GiftType::BlueLittle;
        int CrownCount = 0;
        int positionOnBarPercent = 0;  // of the bar that shows all gifts

        DESCRIBE(GiftSettings, (::GiftSettings), (Gift, CrownCount, positionOnBarPercent))
    };

    std::vector<int> HotelVisualUpgradeLevels;  // looks obtained in the whole hotel before it shows its next stage, ascending

    const std::vector<Ref<PermanentZoneConfig>>& AllZones() const { return _allZones; }  // also the order of their records in the profile
    const PermanentZoneConfig* FindZone(int zoneId) const;  // or none
    int GetStage(int looks) const;                          // of the house

private:
    std::vector<Ref<PermanentZoneConfig>> _allZones;

    DESCRIBE_NESTED_ENUM(GiftType, BlueLittle, BigRed, Crown)
    DESCRIBE(PermanentHotelConfig, (AbstractGameConfig), (_allZones, HotelVisualUpgradeLevels))
};

// A zone, with what can stand in it. Places are those of the interface, from the middle of the screen.
class PermanentZoneConfig : public Asset {
public:
    enum class PurchaseButtonSide { Top, Bottom };

    // How something moves while nobody touches it, there and back again.
    struct Life {
        Vec2 Pivot{0.5f, 0.5f};  // the point of its picture that stays
        float Turns = 0;         // degrees to either side
        float Rises = 0;
        float Widens = 0;        // by a share of its width
        float Seconds = 0;
        bool OnlyChosen = false;  // what is there from the start lies still

        DESCRIBE(Life, (), (Pivot, Turns, Rises, Widens, Seconds, OnlyChosen))
    };
    // Where one part of a decoration is drawn.
    struct ItemSettings {
        Vec2 PositionOfItem, SizeOfItem;
        int SortingOrder = 0;
        PermanentZoneConfig::Life Life;

        DESCRIBE(ItemSettings, (), (PositionOfItem, SizeOfItem, SortingOrder, Life))
    };
    // One look.
    struct DecorationSet {
        ResourceType Resource = ResourceType::Gold;
        std::string InappId;  // of the store, where it costs real money
        int Price = 0;
        int Crowns = 0;  // that the zone gains with it
        Ref<Picture> Icon;
        std::vector<Ref<Picture>> PartSprites;  // none: that part shows nothing

        DESCRIBE(DecorationSet, (), (Resource, InappId, Price, Crowns, Icon, PartSprites))
    };
    struct DecorationType {
        int Id = 0;
        AtLevelData LevelOpen;
        int KeysToUnlock = 0;
        std::vector<PermanentZoneConfig::ItemSettings> ItemSettings;
        Ref<Picture> BubbleIcon;
        PermanentZoneConfig::PurchaseButtonSide PurchaseButtonSide = PermanentZoneConfig::PurchaseButtonSide::Top;
        Vec2 PositionOfBubble, PositionOfChoosePanel;
        std::vector<DecorationSet> DecorationSets;  // the first is there from the start

        DESCRIBE(DecorationType, (), (Id, LevelOpen, KeysToUnlock, ItemSettings, BubbleIcon, PurchaseButtonSide, PositionOfBubble, PositionOfChoosePanel, DecorationSets))
    };
    struct ZoneConfig {
        std::string ZoneName;  // in reports
        int Id = 0;
        int KeyCount = 0;  // 0: the player has it from the start
        bool IsComingSoon = false;
        Ref<Picture> BubbleIcon, Background;
        Vec2 PositionOfBubble;
        std::vector<DecorationType> DecorationData;

        DESCRIBE(ZoneConfig, (), (ZoneName, Id, KeyCount, IsComingSoon, BubbleIcon, Background, PositionOfBubble, DecorationData))
    };

    ZoneConfig Zone;
    std::vector<PermanentHotelConfig::GiftSettings> Gifts;  // by ascending CrownCount

    const DecorationType* FindDecoration(int decorationId) const;  // or none

private:
    DESCRIBE_NESTED_ENUM(PurchaseButtonSide, Top, Bottom)
    DESCRIBE(PermanentZoneConfig, (Asset), (Zone, Gifts))
};

// What the other hotels know of it: prices in keys, and when things open.
class PermanentHotelConfigLite : public SelfLoadingConfig<PermanentHotelConfigLite> {
public:
    struct DecorationPartData {
        int decorationId = 0;
        int decorationKeysPrice = 0;
        AtLevelData levelOpen;

        DESCRIBE(DecorationPartData, (), (decorationId, decorationKeysPrice, levelOpen))
    };
    struct ZoneData {
        int zoneId = 0;
        int zoneKeysPrice = 0;
        bool isComingSoon = false;
        std::vector<DecorationPartData> decorations;

        DESCRIBE(ZoneData, (), (zoneId, zoneKeysPrice, isComingSoon, decorations))
    };

    std::string _info, _info2;  // for whoever opens the file
    std::vector<ZoneData> zonesData;

    DESCRIBE(PermanentHotelConfigLite, (AbstractGameConfig), (_info, _info2, zonesData))
};
