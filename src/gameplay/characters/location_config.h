#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "framework/config/hotel_decorations.h"
#include "shared/guest_room_type.h"
#include "shared/hotel_name.h"
#include "shared/hotel_upgrade_type.h"

class GuestConfigBasic;
class HotelUpgradesAsset;
class RequestConfig;
class SceneObject;
class Picture;

// An item that staff carry: its object, the upgrade that sets its level, and its pictures per level.
struct ItemTypeData {
    Ref<SceneObject> itemTemplate;
    HotelUpgradeType upgradeDependence = HotelUpgradeType::None;
    int numberInType = 0;
    bool addGeneratorBonuses = false;
    HotelUpgradeType upgradeOfGenerator = HotelUpgradeType::None;
    int numberOfGenerator = 0;
    std::vector<Ref<Picture>> spriteList;
    std::vector<Ref<Picture>> bubbleSpriteList;

    DESCRIBE(ItemTypeData, (),
             (itemTemplate, upgradeDependence, numberInType, addGeneratorBonuses, upgradeOfGenerator, numberOfGenerator, spriteList, bubbleSpriteList))
};

struct DoorSpriteSet {
    Ref<Picture> doorFrame, closedDoor, openedDoor;

    DESCRIBE(DoorSpriteSet, (), (doorFrame, closedDoor, openedDoor))
};

struct DoorData {
    std::vector<DoorSpriteSet> doorSpriteSets;
    std::vector<DoorSpriteSet> coupleDoorSpriteSets;
    Ref<Picture> wishIcon, coupleWishIcon;  // of wishes for such a room that have no picture of their own

    DESCRIBE(DoorData, (), (doorSpriteSets, coupleDoorSpriteSets, wishIcon, coupleWishIcon))
};

// What belongs to one hotel: its guests, items, doors, upgrades and decorations. data/locations/NAME.json.
class LocationConfig : public Asset {
public:
    HotelName hotelName = HotelName::None;
    std::map<std::string, ItemTypeData> itemsConfig;
    std::map<GuestRoomType, DoorData> roomsConfig;
    std::map<std::string, Ref<Picture>> assistIcons;
    Ref<SceneObject> guestSample, vipGuestSample;  // what guests are copied from: the character and its trees
    Ref<GuestConfigBasic> vipGuestConfig;
    std::vector<Ref<RequestConfig>> specialRequests;  // their failure fails the goal of special requests
    std::vector<Ref<RequestConfig>> safeRequests;     // their failure can be forgiven
    float christmasGoldFactor = 1;  // on what requests pay, once the player has bought the Christmas decoration

    static LocationConfig* Instance();               // of the running scene, or none
    static void Reset(LocationConfig* ofThisScene);
    void InitData();  // compares the saved upgrades with those that the hotel has

    HotelUpgradesAsset* HotelUpgrades() const;
    std::vector<DecorationType>& DecorationData() const { return HotelDecorations::DataOf(hotelName); }

private:
    Ref<HotelUpgradesAsset> hotelUpgrades;

    DESCRIBE(LocationConfig, (Asset),
             (hotelName, itemsConfig, roomsConfig, assistIcons, guestSample, vipGuestSample, vipGuestConfig, specialRequests, safeRequests,
              christmasGoldFactor, hotelUpgrades))
};
