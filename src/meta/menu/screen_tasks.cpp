// What scripted scenes, tutorials and levels do to screens, to the player's purse, and to the scenery.

#include <cmath>

#include "engine/core/scenes.h"
#include "engine/trees/register.h"
#include "framework/levels/level_config_manager.h"
#include "framework/time/timers_manager.h"
#include "framework/windows/ui_manager.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/tasks/station_call.h"
#include "gameplay/upgrades/location_upgrades.h"
#include "meta/decoration/decoration_ui_controller.h"
#include "meta/menu/level_start_window.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/upgrades/upgrades_window.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/node_timers.h"
#include "profile/progress_node.h"
#include "profile/upgrades_node.h"
#include "services/analytics_manager.h"
#include "ui/hud/game_ui_controller.h"

namespace {

// Screens

class OpenWindowAction : public TreeTask {
public:
    WindowsEnum window = WindowsEnum::Unknown;

protected:
    void OnStart() override {
        // An open window is left as it is, so a scene may run this task again without showing the
        // window twice.
        if (UIManager::IsWindowsOpened(window)) return;
        // A value that no window stands behind gives null here, and then nothing is shown.
        if (const BaseWindow* original = UIManager::GetTypeByWindow(window)) UIManager::Show(*original);
    }

    DESCRIBE(OpenWindowAction, (TreeTask), (window))
};

// Works only on an upgrades window that is already open and never opens one itself, so a tree has
// to do that first, for instance with OpenWindowAction.
class OpenUpgradeWindowFolder : public TreeTask {
public:
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int upgradeNumberInType = 0;

protected:
    void OnStart() override {
        // Checked before GetWindow, whose result is used below without a further test.
        if (!UIManager::IsWindowsOpened(WindowsEnum::UpgradesWindows)) return;
        auto* upgrades = UIManager::GetWindow<UpgradesWindow>(WindowsEnum::UpgradesWindows);
        upgrades->ScrollToUpgrade(upgradeType, upgradeNumberInType);
        upgrades->ForceScrollUpgrade = upgradeType;
    }

    DESCRIBE(OpenUpgradeWindowFolder, (TreeTask), (upgradeType, upgradeNumberInType))
};

// Success if the player hasn't bought that upgrade yet, and could.
class CanBuyFirstTime : public TreeTask {
public:
    HotelUpgradeType upgradeType = HotelUpgradeType::None;
    int upgradeNumberInType = 0;

protected:
    // The answer is the task's status, so it is given in OnUpdate and not in OnStart. An upgrade
    // that isn't found leaves state null and isNew false; the && then stops before either pointer
    // is dereferenced, and the task fails. An upgrade at level 0 that isn't on its way and that
    // CanBuyUpgrade allows gives Success; at level 1 the answer is Failure, whatever the player
    // owns.
    TaskStatus OnUpdate() override {
        const HotelUpgradeBase* upgrade = FindUpgrade(upgradeType, upgradeNumberInType);
        const UpgradeSaveToken* state = upgrade ? UpgradesNode::GetDataForUpgrade(*upgrade) : nullptr;
        const bool isNew = state && state->level == 0 && !state->isDelivering;
        return isNew && UpgradesNode::CanBuyUpgrade(*upgrade, *state, false) ? TaskStatus::Success : TaskStatus::Failure;
    }

    DESCRIBE(CanBuyFirstTime, (TreeTask), (upgradeType, upgradeNumberInType))
};

class CloseAllWindows : public TreeTask {
protected:
    void OnStart() override { UIManager::ForceHideAll(); }

    DESCRIBE(CloseAllWindows, (TreeTask), ())
};

// Does nothing while the play window is closed.
class RefreshPlayWindow : public TreeTask {
protected:
    void OnStart() override {
        if (UIManager::IsWindowsOpened(WindowsEnum::PlayWindow)) UIManager::GetWindow<LevelStartWindow>(WindowsEnum::PlayWindow)->RefreshInfo();
    }

    DESCRIBE(RefreshPlayWindow, (TreeTask), ())
};

class StartLevelAnimation : public TreeTask {
protected:
    void OnStart() override {
        if (GameUIController* screen = GameUIController::Instance()) screen->StartLevelAnimation();
    }

    DESCRIBE(StartLevelAnimation, (TreeTask), ())
};

// Until it is told otherwise, nothing in the hotel and on its screens answers to taps.
class BlockUI : public TreeTask {
public:
    // The default lifts the block: a task left as it is sets the screens and stations free.
    bool IsBlocked = false;

protected:
    // Screens that don't exist at the moment are skipped. Stations are looked up once, now, so one
    // that appears later isn't touched. Their flag is set outright and not restored: with
    // IsBlocked false, each station found becomes interactable whatever it was before.
    void OnStart() override {
        Block(DecorationUIController::Instance());
        Block(MenuUIController::Instance());
        Block(GameUIController::Instance());
        for (PlayableEntity* station : Scenes::FindAllInScene<PlayableEntity>()) station->isInteractable = !IsBlocked;
    }

private:
    // Takes any type that has BlockInterface, so the three screens need no common base.
    template <class Screen>
    void Block(Screen* screen) const {
        if (screen) screen->BlockInterface(IsBlocked);
    }

    DESCRIBE(BlockUI, (TreeTask), (IsBlocked))
};

// Gifts

class GiveBooster : public TreeTask {
public:
    // The leading :: reaches the global enum, because the field has the same name as its type.
    struct GiveBoost {
        ::BoosterType BoosterType = ::BoosterType::None;
        int Amount = 0;

        DESCRIBE(GiveBoost, (), (BoosterType, Amount))
    };
    std::vector<GiveBoost> BoostersInfo;

protected:
    void OnStart() override {
        // Entries left at None are skipped. A type listed twice is given twice, say 2 and then 3.
        // The last argument is the booster's time, none here.
        for (const GiveBoost& gift : BoostersInfo)
            if (gift.BoosterType != BoosterType::None) BoostersNode::AddBooster(gift.BoosterType, gift.Amount, 0);
    }

    DESCRIBE(GiveBooster, (TreeTask), (BoostersInfo))
};

// Only to a player who has fewer than so many.
class CheckBoosterGive : public TreeTask {
public:
    struct GiveBoost {
        // A strict bound: with 3 here, a player who has 2 gets the gift and one who has 3 doesn't.
        int LessThen = 0;
        ::BoosterType BoosterType = ::BoosterType::None;
        int Amount = 0;

        DESCRIBE(GiveBoost, (), (LessThen, BoosterType, Amount))
    };
    std::vector<GiveBoost> BoostersInfo;

protected:
    void OnStart() override {
        // The count is read anew for each entry, so what an earlier one gave can keep a later one
        // of the same type from being given.
        for (const GiveBoost& gift : BoostersInfo)
            if (gift.BoosterType != BoosterType::None && BoostersNode::GetBoosterCount(gift.BoosterType) < gift.LessThen)
                BoostersNode::AddBooster(gift.BoosterType, gift.Amount, 0);
    }

    DESCRIBE(CheckBoosterGive, (TreeTask), (BoostersInfo))
};

// Only to a player who couldn't pay one less than so much.
class CheckResourceGive : public TreeTask {
public:
    struct GiveResource {
        // The balance itself isn't read; CanSpend is asked about one less than this. With 100 here
        // the question is whether 99 can be spent: a player with 98 can't and gets the gift, one
        // with 99 can and gets nothing.
        int LessThen = 0;
        ::ResourceType ResourceType = ::ResourceType::Gold;
        int Amount = 0;

        DESCRIBE(GiveResource, (), (LessThen, ResourceType, Amount))
    };
    std::vector<GiveResource> ResourceInfo;

protected:
    void OnStart() override {
        for (const GiveResource& gift : ResourceInfo)
            if (!BalanceNode::CanSpend(gift.LessThen - 1, gift.ResourceType)) BalanceNode::AddResource(gift.Amount, gift.ResourceType);
    }

    DESCRIBE(CheckResourceGive, (TreeTask), (ResourceInfo))
};

// Pays what a hotel has earned so far, without a word, and lets it earn anew.
class SilentClaimIncome : public TreeTask {
public:
    HotelName locationName = HotelName::None;

protected:
    // Three cases: income that is ready is paid in full, a running timer pays for the part that
    // has passed, and with neither nothing is paid. In each of them a new timer is started at the
    // end. An unknown hotel, or one without settings, is left untouched.
    void OnStart() override {
        LocationsDataContainer* hotel = ProgressNode::GetLocationDataByName(locationName);
        const LocationSettings* settings = LevelConfigManager::Instance()->GetLocationInfoByName(locationName);
        if (!hotel || !settings) return;
        if (hotel->IncomeReady) {
            BalanceNode::AddResource(settings->GoldIncome, ResourceType::Gold);
        } else if (const auto timer = std::exchange(hotel->IncomeTimer, nullptr)) {
            // The timer has already been taken off the hotel by std::exchange. Time passed and
            // time left make up the whole run: after 1800 seconds with 5400 left and a GoldIncome
            // of 200, the share is 1800 / 7200 * 200 = 50.
            const double passed = timer->TimePassed().TotalSeconds(), whole = passed + timer->LeftTime().TotalSeconds();
            // Guards the division when the timer has no length. Parts of a coin are rounded down.
            if (whole > 0) BalanceNode::AddResource(static_cast<int>(std::floor(passed / whole * settings->GoldIncome)), ResourceType::Gold);
            // After its times have been read; left alone, it would go on beside the new one.
            node_timers::Cancel(timer);
        }
        // If this stayed true, the next claim would pay the full sum again at once.
        hotel->IncomeReady = false;
        ProgressNode::StartIncomeTimer(locationName);
    }

    DESCRIBE(SilentClaimIncome, (TreeTask), (locationName))
};

// A hotel has earned its gold, however short the player was away.
class FinishIncome : public TreeTask {
public:
    HotelName locationName = HotelName::None;

protected:
    // Pays nothing itself: it only brings the running timer to its end, found by its ActionId. A
    // hotel without a timer is left as it is.
    void OnStart() override {
        const LocationsDataContainer* hotel = ProgressNode::GetLocationDataByName(locationName);
        if (hotel && hotel->IncomeTimer) TimersManager::Instance()->ForceComplete(hotel->IncomeTimer->ActionId);
    }

    DESCRIBE(FinishIncome, (TreeTask), (locationName))
};

// Scenery and reports

class ObjectActivation : public TreeTask {
public:
    std::string Object;  // as tutorials know it
    bool IsActive = true;

protected:
    void OnStart() override {
        // A name that finds no object is passed over.
        if (SceneObject* object = TutorialObject(Object)) object->SetActive(IsActive);
    }

    DESCRIBE(ObjectActivation, (TreeTask), (Object, IsActive))
};

class SendAnalyticsEvent : public TreeTask {
public:
    std::string EventName;

protected:
    void OnStart() override { AnalyticsManager::SendCustomEvent(EventName); }

    DESCRIBE(SendAnalyticsEvent, (TreeTask), (EventName))
};

// The classes sit in an unnamed namespace, so no other file can name them; registration is how
// they are reached from outside. A new task needs its own line here.
REGISTER(OpenWindowAction);
REGISTER(OpenUpgradeWindowFolder);
REGISTER(CanBuyFirstTime);
REGISTER(CloseAllWindows);
REGISTER(RefreshPlayWindow);
REGISTER(StartLevelAnimation);
REGISTER(BlockUI);
// The entry types are registered as well, each before the task whose list is made of them. The two
// GiveBoost structs are different types, hence the full names.
REGISTER(GiveBooster::GiveBoost);
REGISTER(GiveBooster);
REGISTER(CheckBoosterGive::GiveBoost);
REGISTER(CheckBoosterGive);
REGISTER(CheckResourceGive::GiveResource);
REGISTER(CheckResourceGive);
REGISTER(SilentClaimIncome);
REGISTER(FinishIncome);
REGISTER(ObjectActivation);
REGISTER(SendAnalyticsEvent);

}  // namespace
