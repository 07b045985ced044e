#pragma once

#include <string>

#include "splittests/hard_level_behavior.h"
#include "splittests/storyline_group.h"
#include "splittests/table_changes.h"

struct InstantCleaningSettings;
struct LevelConfig;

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

// The split tests, each with its groups and what the game asks it.

// The whole level catalogue.
class LevelTestBehavior : public GameBehavior<LevelTestGroup> {
protected:
    void CheckForEnable() override;
};

// Another economy: shorter hotels, and cheaper upgrades in the first three of them.
class NewBalanceBehavior : public GameBehavior<NewBalanceGroup> {
public:
    bool IsActive() const { return isTesting && Enabled && GetCurrentGroupType() == GroupType::B_newbalance; }
    bool IsNeedModifyConfigs() const { return IsActive(); }

    void OnHotelOpened(HotelName hotel) override;

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override;

private:
    TableChanges boosters, numbers;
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

// A hard level that the red panda makes an ordinary one.
class PetGumBehavior : public HardLevelBehavior<PetGumGroup> {
public:
    std::string PetOfferId = "red_panda_offer", PetOfferIdDiscount = "red_panda_offer_discount";

protected:
    std::string GetAdditiveMetrics() const override { return GetLevelMetrics({4, 7, 8, 9, 15, 25}); }
    void FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const override;

    Keys StoredKeys() const override { return {"PetGumBehavior_PetTries_Hotel_01_Level_08", "GumPetTest_Pets_Conversion"}; }
    bool IsHelpOwned() const override;
    bool IsHelpChosen() const override;
    void SendConversion(const std::string& payer, const std::string& state) const override;
};

// The same with the clock, which gives guests more patience. Where both tests run, the level is the pet's.
class ClockBehavior : public HardLevelBehavior<ClockGroup> {
public:
    std::string PassiveOfferId = "clock_passive_offer", PassiveOfferIdDiscount = "clock_passive_offer_discount";

    bool IsShowPassives() const { return IsTriedOut(); }

    void OnLevelLoaded() override;

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override;
    void FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const override;

    Keys StoredKeys() const override { return {"ClockBehavior_LevelTries_Hotel_01_Level_08", "ClockTest_Conversion"}; }
    bool IsLevelOfOtherTest() const override;
    bool IsHelpOwned() const override;
    bool IsHelpChosen() const override;
    void SendConversion(const std::string& payer, const std::string& state) const override;

private:
    TableChanges bonus;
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
    void PutTutorials(LevelConfig& catalogue);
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

// Rooms cleaned at once, for gems, while so many guests wait.
class InstantCleaningBehavior : public GameBehavior<InstantCleaningGroup> {
public:
    InstantCleaningSettings GetSettings() const;  // for the current hotel

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override { return GetLevelMetrics({17}); }
    void FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const override;

private:
    void PutTutorial(LevelConfig& catalogue);
};

// Another first hotel.
class AlternativeHotelBehavior : public GameBehavior<AlternativeHotelGroup> {
public:
    std::string GetLocalizationName() const { return IsOther() ? "LocationsTab/GoldenCrown" : "LocationsTab/WestRoad"; }
    std::string GetSceneName() const { return IsOther() ? "Hotel_01_Alternative" : "Hotel_01"; }

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override { return GetLevelMetrics({5, 10, 20, 30}); }

private:
    bool IsOther() const { return GetCurrentGroupType() != GroupType::A_default; }
    bool IsOpen() const { return isTesting && Enabled && IsOther(); }
    void ChangeLevels(LevelConfig& catalogue);

    TableChanges looks, levels;
};

// The game with the lift: paid with bought tokens, or with videos as well.
class LiftMiniGameBehavior : public GameBehavior<LiftMiniGameGroup> {
public:
    bool IsMiniGameOffered() const { return isTesting && Enabled && GetCurrentGroupType() != GroupType::A_default; }

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override { return GetHotelMetrics(); }

private:
    void PutTutorial(LevelConfig& catalogue);
};

// The player's own hotel, from the first start on.
class PermanentHotelBehavior : public GameBehavior<PermanentHotelGroup> {
protected:
    void CheckForEnable() override { Enabled = true; }
    std::string GetAdditiveMetrics() const override { return GetHotelMetrics(); }
};

// Which units of advertisements a device gets: those of its group, handed to whoever uses them.
class MaxAdUnitsBehavior : public GameBehavior<MaxAdUnitsGroup> {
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
    bool IsNeedModifyConfigs() const { return isTesting && Enabled && GetCurrentGroupType() == GroupType::B_upgrades; }

    void OnHotelOpened(HotelName hotel) override;

protected:
    void CheckForEnable() override;
    std::string GetAdditiveMetrics() const override { return GetLevelMetrics({1, 5, 10, 20}); }

private:
    void ChangeLevels(LevelConfig& catalogue);

    TableChanges levels, upgrades;
};
