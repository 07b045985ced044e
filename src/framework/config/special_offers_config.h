#pragma once

#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "framework/config/config.h"
#include "framework/config/sheet_dictionary.h"
#include "framework/levels/level_config.h"
#include "profile/analytics_node.h"
#include "shared/game_event_type.h"
#include "shared/hotel_upgrade_type.h"
#include "shared/offer_show_reasons.h"
#include "shared/offer_types.h"
#include "shared/resource_reward_info.h"

class Picture;

// One operand of an offer's condition. What its parameters say depends on the kind.
struct OfferShowReasonsInfo {
    OfferShowReasons Type = OfferShowReasons::Forced;
    std::string Param1, Param2, Param3;

    DESCRIBE(OfferShowReasonsInfo, (), (Type, Param1, Param2, Param3))
};

// What an offer costs players of one group.
struct OfferByRFMInfo {
    ::RGroup RGroup = ::RGroup::R_0_LastPurchaseMore72Hrs;
    ::MGroup MGroup = ::MGroup::M_0_NotPayed;
    std::string InappId;
    float Discount = 0;  // 0.4: two fifths less than otherwise

    DESCRIBE(OfferByRFMInfo, (), (RGroup, MGroup, InappId, Discount))
};

struct UpgradeRewardInfo {
    HotelName LocationName = HotelName::WestRoad;
    HotelUpgradeType UpgradeType = HotelUpgradeType::None;
    int UpgradeNumber = 0, UpgradeLevel = 0;
    Ref<Picture> ImageOfUpgrade;

    DESCRIBE(UpgradeRewardInfo, (), (LocationName, UpgradeType, UpgradeNumber, UpgradeLevel, ImageOfUpgrade))
};

// A bundle for real money, for a limited time: when it begins, what it holds, how it looks.
struct SpecialOfferConfig : Config {
    static constexpr int Endless = -1, OneTime = 0;  // as OfferTime; a one-time offer is shown once, in its own window

    struct Definition {
        std::string OfferShowFormule;  // over the operands below: "{0} and not ({1} or {2})"; empty for "{0}"
        bool isShowOnce = false;
        std::vector<OfferShowReasonsInfo> OfferShowFormuleParams;  // without any it never begins
        std::string OfferHideFormule;
        std::vector<OfferShowReasonsInfo> OfferHideFormuleParams;
        ::OfferGraphicSet OfferGraphicSet = ::OfferGraphicSet::Base;
        Ref<Picture> CharacterSprite, OfferButtonSprite;
        Vec2 CharacterPosition;
        std::string LocalizeKeyName, LocalizeKeyDescription;
        std::vector<BoosterGiftSettings> Boosters;
        std::vector<ResourceRewardInfo> Resources;
        std::vector<::UniqueRewards> UniqueRewards;
        std::vector<UpgradeRewardInfo> UpgradeRewards;  // of a live event
        int ImmortalTime = 0;                           // seconds of endless lives
        int offerImportance = 0;                        // of two new ones the more important one is shown
        bool IsInstantOpen = false;                     // shown at once
        int OfferTime = OneTime;                        // seconds
        int LastChanceTime = 300;                       // seconds that it gets on top if it ran out while the game was closed
        std::vector<OfferByRFMInfo> RFMPriceVariants;   // only these groups get it

        DESCRIBE(Definition, (),
                 (OfferShowFormule, isShowOnce, OfferShowFormuleParams, OfferHideFormule, OfferHideFormuleParams, OfferGraphicSet, CharacterSprite,
                  OfferButtonSprite, CharacterPosition, LocalizeKeyName, LocalizeKeyDescription, Boosters, Resources, UniqueRewards, UpgradeRewards,
                  ImmortalTime, offerImportance, IsInstantOpen, OfferTime, LastChanceTime, RFMPriceVariants))
    };
    Definition OfferInfo;

    // The price for players of these groups; otherwise the first one, or none.
    const OfferByRFMInfo* PriceFor(RGroup r, MGroup m) const;

    DESCRIBE(SpecialOfferConfig, (Config), (OfferInfo))
};

struct EventSpecialOfferConfig : SpecialOfferConfig {
    GameEventName eventName = GameEventName::None;

    DESCRIBE(EventSpecialOfferConfig, (SpecialOfferConfig), (eventName))
};

// The offers of the hotels.
class SpecialOfferConfigManager : public SheetDictionarySingleton<SpecialOfferConfig, SpecialOfferConfigManager> {
public:
    static std::string ResourcesFolder();

private:
    DESCRIBE(SpecialOfferConfigManager, (SheetParserContainer), (_items))
};

// Those of live events.
class EventSpecialOffersConfigManager : public SheetDictionarySingleton<EventSpecialOfferConfig, EventSpecialOffersConfigManager> {
    DESCRIBE(EventSpecialOffersConfigManager, (SheetParserContainer), (_items))
};
