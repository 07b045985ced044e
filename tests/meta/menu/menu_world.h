/*
 * Builds a menu for tests in which the clock and the wallet obey the test. The constructor fixes
 * the time, sets up the managers and opens the hotel; after that a test moves time, sets balances
 * and reads texts through the static helpers.
 */
#pragma once

#include "engine/base/date_time.h"
#include "events/events_controller.h"
#include "events/records/level_events.h"
#include "framework/time/timers_manager.h"
#include "framework/windows/ui_manager.h"
#include "meta/menu/menu_ui_controller.h"
#include "profile/balance_node.h"
#include "profile/daily_login_node.h"
#include "profile/progress_node.h"
#include "stations/hotel_player.h"
#include "world.h"

// The menu of the first hotel, with windows and timers.
class MenuWorldTest : public WorldTest {
protected:
    // The clock comes first, as the gift's date is read from it, and the managers are there before
    // the hotel opens.
    explicit MenuWorldTest(int level) {
        DeviceTime::Set({2026, 12, 22, 12, 0, 0}, 1000, {});
        SceneObject& managers = SceneObject::Create("managers");
        managers.AddComponent<UIManager>();
        managers.AddComponent<TimersManager>().StartTimersFromSave();
        DailyLoginNode::Data() = {2, DeviceTime::Now().Date()};  // today's gift was taken
        HotelPlayer::Open(level);
    }

    // The jump of the clock is followed by a little over a second of frames, in which the menu can
    // react to it.
    static void Pass(TimeSpan time) {
        DeviceTime::Shift(time);
        Run(1.05);
    }
    // Both balances are emptied before anything is added, so the result is the same whatever was
    // there.
    static void SetWallet(int gold, int gems) {
        BalanceNode::RemoveResource(BalanceNode::GetResourceCount(ResourceType::Gold), ResourceType::Gold);
        BalanceNode::RemoveResource(BalanceNode::GetResourceCount(ResourceType::Gems), ResourceType::Gems);
        BalanceNode::AddResource(gold, ResourceType::Gold);
        BalanceNode::AddResource(gems, ResourceType::Gems);
    }
    static int Gold() { return BalanceNode::GetResourceCount(ResourceType::Gold); }
    static int Gems() { return BalanceNode::GetResourceCount(ResourceType::Gems); }

    // What a text of that object says, or nothing while it can't be seen.
    static std::string Says(const std::string& path);
};
