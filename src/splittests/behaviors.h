#pragma once

#include <string>

#include "splittests/game_behavior.h"
#include "splittests/storyline_group.h"

struct InstantCleaningSettings;

// The groups of the tests.
BOOST_DEFINE_ENUM_CLASS(LevelTestGroup, Config_1, Config_2)
BOOST_DEFINE_ENUM_CLASS(NewBalanceGroup, A_default, B_newbalance)
BOOST_DEFINE_ENUM_CLASS(AdditionalGuestGroup, A_control, B_hard, C_gold, D_ad_hard)
BOOST_DEFINE_ENUM_CLASS(MechanicsUnlockGroup, A_cont, B_test)
BOOST_DEFINE_ENUM_CLASS(SkinOfferGroup, A_low, B_avg, C_high, D_control)
BOOST_DEFINE_ENUM_CLASS(PreLevelBoosterGroup, A_control, B_no_booster, C_booster)
BOOST_DEFINE_ENUM_CLASS(PetGumGroup, A_cont, B_pwall, C_norm, D_SoftLevelLock)
BOOST_DEFINE_ENUM_CLASS(ClockGroup, A_cont, B_pwall, C_norm)
BOOST_DEFINE_ENUM_CLASS(BankWheelGroup, A_control, B_bank, C_wheel, D_all)
BOOST_DEFINE_ENUM_CLASS(GameEventsGroup, A_no_event, B_reward_common, C_reward_skin)
BOOST_DEFINE_ENUM_CLASS(InstantCleaningGroup, A_no_cleaning, B_3_active_request, C_2_active_request)
BOOST_DEFINE_ENUM_CLASS(AlternativeHotelGroup, A_default, B_lux, C_lux)
BOOST_DEFINE_ENUM_CLASS(LiftMiniGameGroup, A_default, B_inapp, C_add)
BOOST_DEFINE_ENUM_CLASS(PermanentHotelGroup, A_default, B_permanentHotel, C_permanentHotel)
BOOST_DEFINE_ENUM_CLASS(MaxAdUnitsGroup, Variant_1, Variant_2, Variant_3, Variant_4, Variant_5, Variant_6, Variant_7, Variant_8, Variant_9)
BOOST_DEFINE_ENUM_CLASS(MaxAdUnitsSegmentationGroup, Disabled, Enabled)
BOOST_DEFINE_ENUM_CLASS(LevelFourGroup, A_control, B_hard)
BOOST_DEFINE_ENUM_CLASS(LevelTestDecember21Group, A_default, B_upgrades, C_levels)

// The split tests, each with its groups and what the game asks it. What most of them try out isn't there yet: whatever
// group a player is in, they answer as for a player without tests.

// The whole level catalogue.
class LevelTestBehavior : public GameBehavior<LevelTestGroup> {};

// Prices and times of the first three hotels.
class NewBalanceBehavior : public GameBehavior<NewBalanceGroup> {
public:
    bool IsActive() const { return false; }
    bool IsNeedModifyConfigs() const { return false; }
    void ModifyFirstLocationUpgrades(bool /*returnToDefault*/) {}
    void ModifySecondLocationUpgrades(bool /*returnToDefault*/) {}
    void ModifyThirdLocationUpgrades(bool /*returnToDefault*/) {}
    void ModifyBoosterConfig(bool /*returnToDefault*/) {}

    void OnHotelOpened(HotelName hotel) override;
};

// What the second chance offers.
class AdditionalGuestBehavior : public GameBehavior<AdditionalGuestGroup> {
public:
    // Also for those who got the group as the result of the test.
    bool IsAskAdditionalGuest() const { return Enabled && GetCurrentGroupType() != GroupType::A_control; }
    void SendChanceBought() const;

protected:
    void CheckForEnable() override { Enabled = IsNew; }
};

// The first hotel's special upgrade, sold inside a level.
class MechanicsUnlockBehavior : public GameBehavior<MechanicsUnlockGroup> {
public:
    bool BubbleGumIsActive() const { return Enabled && GetCurrentGroupType() != GroupType::A_cont; }

protected:
    void CheckForEnable() override { Enabled = IsNew; }
    std::string GetAdditiveMetrics() const override { return GetLevelMetrics({5, 13, 14, 15, 25}); }
    void FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const override;
};

// What outfits cost.
class SkinOfferBehavior : public GameBehavior<SkinOfferGroup> {
public:
    static bool IsSkinOfferId(std::string_view id) { return id.starts_with("offer_skin_"); }

protected:
    void CheckForEnable() override { Enabled = IsNew; }
};

// A booster as a reward, offered before the level.
class PreLevelBoosterBehavior : public GameBehavior<PreLevelBoosterGroup> {
public:
    bool IsBoosterAvailable() const { return Enabled && isTesting && GetCurrentGroupType() == GroupType::C_booster; }

protected:
    void CheckForEnable() override { Enabled = IsNew; }
};

// A hard level that becomes an ordinary one with a pet, and in one group also for who has lost it often.
class PetGumBehavior : public GameBehavior<PetGumGroup> {
public:
    std::string Pet_HardLevelString = "Level_08_PetHard";
    std::string PetOfferId = "red_panda_offer", PetOfferIdDiscount = "red_panda_offer_discount";

    void OnLevelSetUp(TreeVariables& director) override;
    bool LengthensLine(const LevelSettings& level) const override;
    bool OnLevelLost(TreeVariables& director) override;

    void SetPetConversionState(const std::string& state);  // "show", then "purch"; is reported, too

protected:
    void CheckForEnable() override { Enabled = IsNew; }
    std::string GetAdditiveMetrics() const override { return GetLevelMetrics({4, 7, 8, 9, 15, 25}); }
    void FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const override;

private:
    bool IsOnHardLevel() const;
    bool IsLostOften() const;
    void SetSpawnTimes(TreeVariables& director, bool hasPet) const;
};

// The same with the clock. Where both run, the pet comes first.
class ClockBehavior : public GameBehavior<ClockGroup> {
public:
    std::string HardLevelString = "Level_08_PetHard";
    std::string PassiveOfferId = "clock_passive_offer", PassiveOfferIdDiscount = "clock_passive_offer_discount";

    bool IsShowPassives() const { return false; }
    void ClockMechanicsTreeLogic() {}  // how much time the clock gives
    void ClockBehaviorTreeLogic() {}
    void ClockBehaviorParamSwapLogic() {}
    void SetLevelRequestsForTest(TreeVariables& /*director*/) {}

    void OnLevelLoaded() override { ClockMechanicsTreeLogic(); }
    void OnLevelSetUp(TreeVariables& director) override;
    bool LengthensLine(const LevelSettings& level) const override;
    bool OnLevelLost(TreeVariables& director) override;
};

// Which story the tutorials tell, and how fast it is read.
class StorylineBehavior : public GameBehavior<StorylineGroup> {
public:
    StorylineBehavior();

    bool IsReadingSpeedRecordAvailable() const;
    // How long a dialog stayed open, compared with what it should take.
    static void SendReadingSpeedData(const std::string& id, float readingTimeCoef);
    static const char* GetReadability(float readingTimeCoef);
    static std::string GetLocalLang();  // the language of the first start

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override;
    void FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const override;
};

// The money box and the fortune wheel.
class BankWheelBehavior : public GameBehavior<BankWheelGroup> {
public:
    bool IsPiggyBankEnabled() const { return IsOn(GroupType::B_bank); }
    bool IsFortuneWheelEnabled() const { return IsOn(GroupType::C_wheel); }

    // How far the player has come with them, for reports.
    void SendFirstShowBankEvent();
    void SendFirstShowWheelEvent();
    void SetConversionStateBank(const std::string& state);  // "show", then "purch"
    void IncreaseSpinCount();
    void CheckForBankMetricsEvent(int gems, int boxNumber) const;

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override;
    void FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const override;

private:
    bool IsOn(GroupType group) const { return isTesting && Enabled && (GetCurrentGroupType() == group || GetCurrentGroupType() == GroupType::D_all); }
    void CheckForWheelMetricsEvent(int spins) const;
};

// Live events, and what their first great gift holds.
class GameEventsBehavior : public GameBehavior<GameEventsGroup> {
public:
    bool IsEventsAvailable() const { return isTesting && Enabled && GetCurrentGroupType() != GroupType::A_no_event; }

    void OnEventLevelStarted(int level) override;
    void OnEventLevelWon(int level) override;

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override;
};

// Rooms cleaned at once, for gems.
class InstantCleaningBehavior : public GameBehavior<InstantCleaningGroup> {
public:
    bool IsGetSettingsFromAbTest() const { return false; }
    const InstantCleaningSettings* GetSettings() const { return nullptr; }
};

// Another first hotel.
class AlternativeHotelBehavior : public GameBehavior<AlternativeHotelGroup> {
public:
    std::string GetSceneName() const { return "Hotel_01"; }
    void CheckForEnable() override {}
};

// The game with the lift: paid with bought tokens, or with videos as well.
class LiftMiniGameBehavior : public GameBehavior<LiftMiniGameGroup> {
public:
    bool IsMiniGameOffered() const { return isTesting && Enabled && GetCurrentGroupType() != GroupType::A_default; }

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override { return GetHotelMetrics(); }
};

// The player's own hotel, from the first start on.
class PermanentHotelBehavior : public GameBehavior<PermanentHotelGroup> {
protected:
    void CheckForEnable() override { Enabled = true; }
    std::string GetAdditiveMetrics() const override { return GetHotelMetrics(); }
};

// Which units of advertisements a device gets: those of its group, handed to whoever uses them.
class MaxAdUnitsBehavior : public GameBehavior<MaxAdUnitsGroup>, public Tracked {
public:
    using SetAdUnitsDelegate = Action<const std::string&, const std::string&>;  // for rewarded videos, and for others

    void Process(SetAdUnitsDelegate setAdUnitsDelegate);

protected:
    void CheckForEnable() override;

private:
    void SetAdUnits();
    void SetAdUnitsWithMediationScript();
    void SetNewRewardedUnitId(const std::string& newRewardedId);

    bool _configured = false;
    SetAdUnitsDelegate _setAdUnitsDelegate;
    std::string _rewardedId, _interstitialId;
};

// Whether a service chooses them by the device.
class MaxAdUnitsSegmentationBehavior : public GameBehavior<MaxAdUnitsSegmentationGroup> {
protected:
    void CheckForEnable() override { Enabled = GetCurrentGroupType() == GroupType::Enabled; }
};

// The last two are over: nobody finds them any more.
class LevelFourBehavior : public GameBehavior<LevelFourGroup> {
protected:
    void CheckForEnable() override { Enabled = true; }
};

// Levels and upgrades of the first hotel.
class LevelTestDecember21Behavior : public GameBehavior<LevelTestDecember21Group> {
public:
    bool IsNeedModifyConfigs() const { return false; }
    void ModifyUpgradeConfigs(bool /*returnToDefault*/) {}

    void OnHotelOpened(HotelName hotel) override;
};
