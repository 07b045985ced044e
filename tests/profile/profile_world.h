#pragma once

#include "engine/base/date_time.h"
#include "engine/base/jobs.h"
#include "engine/core/scene_object.h"
#include "engine/core/type.h"
#include "events/events_controller.h"
#include "framework/config/booster_config.h"
#include "framework/config/game_events_config.h"
#include "framework/config/global_config.h"
#include "framework/config/passives_config.h"
#include "framework/config/pets_config.h"
#include "framework/config/reward_configs.h"
#include "framework/levels/level_config_manager.h"
#include "framework/time/timers_manager.h"
#include "profile/profile_manager.h"
#include "world.h"

// A small game of its own, so that no test depends on the balance: two hotels, five lives, two chapters.
class ProfileTest : public WorldTest {
protected:
    ProfileTest() {
        DeviceTime::Set(Start, 1000, {});
        AddTables<GlobalConfigManager, GameEventsConfigManager, BoosterConfigManager, PassivesConfigManager, PetsConfigManager,
                  FortuneWheelConfigManager, MoneyBoxConfigManager, LevelConfigManager>();
        GlobalConfig& global = GlobalConfigManager::Main();
        global.InitialGems = 20;
        global.facebookLoginReward = 15;
        global.userSandboxPath = "users/{UserId}/";
        global.StorageUrl = folder + "/cloud";
        global.BoosterInitialAmount = {{BoosterType::Candies, 3}};
        GameEventsConfigManager::Main().EventMaxLives = 3;
        GameEventsConfigManager::Main().EventLiveRestoreSeconds = 600;
        FortuneWheelConfigManager::Main().FreeSpinGetTimeSeconds = 3600;
        AddHotels();
        timers = &SceneObject::Create("Managers").AddComponent<TimersManager>();
        timers->StartTimersFromSave();
    }

    // Time goes by while the game is open; the second that a tick takes included.
    void Pass(TimeSpan time) {
        DeviceTime::Shift(time);
        Run(1.05);
    }
    // The game ends, and starts again after a while.
    void Restart(TimeSpan closedFor = {}) {
        ProfileManager::SetData(ProfileData::Parse(ProfileManager::GetJson(), "save"));
        DeviceTime::Shift(closedFor);
        timers->StartTimersFromSave();
        Run(1.05);
    }

    template <class Event>
    struct Heard : Tracked {
        std::vector<Event> events;
        Heard() { EventsController::Subscribe<&Heard::Hear>(this); }
        void Hear(const Event& event) { events.push_back(event); }
    };

    inline static const DateTime Start{2026, 12, 22, 12, 0, 0};
    TimersManager* timers;

private:
    template <class... Managers>
    static void AddTables() { (Assets::Add(std::make_unique<Managers>(), "Configs/" + TypeOf<Managers>().name), ...); }

    static void AddHotels() {
        const auto chapter = [](std::size_t levels) {
            ChapterSettings settings;
            settings.Levels.resize(levels);
            for (LevelSettings& level : settings.Levels) level.LevelScene = "Hotel_01";
            return settings;
        };
        LocationSettings first, second;
        first.Name = HotelName::WestRoad;
        first.Difficulties = {{LevelDifficulty::Starting, {chapter(5), chapter(2)}}, {LevelDifficulty::Normal, {chapter(2)}}};
        GiftSettings gift;
        gift.Level = 3;
        gift.Gems = 7;
        GiftSettings last = gift;
        last.Level = 5;
        first.Difficulties[0].Chapters[0].Gifts = {gift, last};
        first.GoldIncomeTimeMinutes = 60;
        first.PreboostersSet = {BoosterType::Candies};
        second = first;
        second.Name = HotelName::Island;
        second.LocationMainScene = "Hotel_02";
        second.LocationUnlockProgress = {HotelName::WestRoad, LevelDifficulty::Starting, 7};
        LevelConfigManager::Main().Locations = {first, second};
    }
};
