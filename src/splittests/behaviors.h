#pragma once

#include <string>

#include "splittests/game_behavior.h"
#include "splittests/storyline_group.h"

class GameSessionSetup;
struct InstantCleaningSettings;

// The split tests, each with its groups and what the game asks it. None of them runs yet: nobody takes part, and all of
// them answer as for a player without tests.

// The whole level catalogue.
class LevelTestBehavior : public GameBehavior {
public:
    enum class GroupType { Config_1, Config_2 };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }
};

// Prices and times of the first three hotels.
class NewBalanceBehavior : public GameBehavior {
public:
    enum class GroupType { A_default, B_newbalance };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsActive() const { return false; }
    bool IsNeedModifyConfigs() const { return false; }
    void ModifyFirstLocationUpgrades(bool /*returnToDefault*/) {}
    void ModifySecondLocationUpgrades(bool /*returnToDefault*/) {}
    void ModifyThirdLocationUpgrades(bool /*returnToDefault*/) {}
    void ModifyBoosterConfig(bool /*returnToDefault*/) {}
};

// What the second chance offers.
class AdditionalGuestBehavior : public GameBehavior {
public:
    enum class GroupType { A_control, B_hard, C_gold, D_ad_hard };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsAskAdditionalGuest() const { return false; }
};

class MechanicsUnlockBehavior : public GameBehavior {
public:
    enum class GroupType { A_cont, B_test };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }
};

class SkinOfferBehavior : public GameBehavior {
public:
    enum class GroupType { A_low, B_avg, C_high, D_control };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }
};

// A booster as a reward, offered before the level.
class PreLevelBoosterBehavior : public GameBehavior {
public:
    enum class GroupType { A_control, B_no_booster, C_booster };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsBoosterAvailable() const { return false; }
};

// A hard level that becomes an ordinary one with a pet.
class PetGumBehavior : public GameBehavior {
public:
    enum class GroupType { A_cont, B_pwall, C_norm, D_SoftLevelLock };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    std::string Pet_HardLevelString = "Level_08_PetHard";
    std::string PetOfferId = "red_panda_offer", PetOfferIdDiscount = "red_panda_offer_discount";

    void PetMechanicsTreeLogic() {}       // takes over a lost level
    void PetMechanicsParamSwapLogic() {}  // how fast guests come
    void SetLevelRequestsForTest(GameSessionSetup& /*director*/) {}
};

// The same with the clock.
class ClockBehavior : public GameBehavior {
public:
    enum class GroupType { A_cont, B_pwall, C_norm };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    std::string HardLevelString = "Level_08_PetHard";
    std::string PassiveOfferId = "clock_passive_offer", PassiveOfferIdDiscount = "clock_passive_offer_discount";

    bool IsShowPassives() const { return false; }
    void ClockMechanicsTreeLogic() {}  // how much time the clock gives
    void ClockBehaviorTreeLogic() {}
    void ClockBehaviorParamSwapLogic() {}
    void SetLevelRequestsForTest(GameSessionSetup& /*director*/) {}
};

// Which story the tutorials tell.
class StorylineBehavior : public GameBehavior {
public:
    using GroupType = StorylineGroup;
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsReadingSpeedRecordAvailable() const { return false; }
    void SendReadingSpeedData(const std::string& /*dialogId*/, float /*coefficient*/) {}
};

// The money box and the fortune wheel.
class BankWheelBehavior : public GameBehavior {
public:
    enum class GroupType { A_control, B_bank, C_wheel, D_all };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsPiggyBankEnabled() const { return false; }
    bool IsFortuneWheelEnabled() const { return false; }
    void IncreaseSpinCount() {}
    void CheckForBankMetricsEvent(int /*gems*/, int /*boxNumber*/) {}
    void SetConversionStateBank(const std::string& /*state*/) {}
};

// Live events.
class GameEventsBehavior : public GameBehavior {
public:
    enum class GroupType { A_no_event, B_reward_common, C_reward_skin };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsEventsAvailable() const { return false; }
    void CheckStartStartEvent(int /*locationTotalLevel*/) {}
    void CheckForEventMetricsEvent(int /*eventTotalLevels*/) {}
};

// Rooms cleaned at once, for gems.
class InstantCleaningBehavior : public GameBehavior {
public:
    enum class GroupType { A_no_cleaning, B_3_active_request, C_2_active_request };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsGetSettingsFromAbTest() const { return false; }
    const InstantCleaningSettings* GetSettings() const { return nullptr; }
};

// Another first hotel.
class AlternativeHotelBehavior : public GameBehavior {
public:
    enum class GroupType { A_default, B_lux, C_lux };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    std::string GetSceneName() const { return "Hotel_01"; }
    void CheckForEnable() {}
};

// The game with the lift.
class LiftMiniGameBehavior : public GameBehavior {
public:
    enum class GroupType { A_default, B_inapp, C_add };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }
};

class PermanentHotelBehavior : public GameBehavior {
public:
    enum class GroupType { A_default, B_permanentHotel, C_permanentHotel };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }
};

class MaxAdUnitsBehavior : public GameBehavior {};
class MaxAdUnitsSegmentationBehavior : public GameBehavior {};

class LevelFourBehavior : public RetiredBehavior {
public:
    enum class GroupType { A_control, B_hard };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }
};

// Levels and upgrades of the first hotel.
class LevelTestDecember21Behavior : public RetiredBehavior {
public:
    enum class GroupType { A_default, B_upgrades, C_levels };
    GroupType GetCurrentGroupType() const { return GroupType(CurrentVariant); }

    bool IsNeedModifyConfigs() const { return false; }
    void ModifyUpgradeConfigs(bool /*returnToDefault*/) {}
};
