/*
 * Keeps the player's settings, tester switches, names, sign-in flags and clock marks in one saved
 * container, and pays out what hangs on them. Plain setters go through one of two helpers: Change
 * writes a field and tells whether it differed, Store writes and saves at once. Music and sound
 * also fire an event between the write and the save. The two sign-ins pay their gems before they
 * raise their flag, and ConvertKeys rebuilds the key balance from progress and the permanent
 * hotel, then marks itself done.
 */
#include "profile/settings_node.h"

#include <algorithm>
#include <limits>

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "framework/config/global_config.h"
#include "framework/config/permanent_hotel_config.h"
#include "framework/core/log.h"
#include "profile/balance_node.h"
#include "profile/decorations_node.h"
#include "profile/join.h"
#include "profile/progress_node.h"

REGISTER(SettingsDataContainer);

// Not part of the saved container, so it starts as false with the program and goes back to false
// on a reset.
bool SettingsNode::gameInitializationStarted = false;

namespace {

// The constant is there for its initializer, which hooks up the reset while statics are set up;
// nothing reads its value.
[[maybe_unused]] const bool resets = Frame::OnReset([] { SettingsNode::gameInitializationStarted = false; });

// True if it wasn't so before.
template <class T>
bool Change(T SettingsDataContainer::*field, const T& value) {
    // Doesn't save: the caller does that, and can skip it along with any event if nothing changed.
    if (SettingsNode::Data().*field == value) return false;
    SettingsNode::Data().*field = value;
    return true;
}

// Unlike Change it saves even if the value is the same as before.
template <class T>
void Store(T SettingsDataContainer::*field, const T& value) {
    SettingsNode::Data().*field = value;
    SettingsNode::Save();
}

void RewardFirstConnection() {
    // Looks at the flags as they are now, so it has to run before the new sign-in is marked.
    if (!SettingsNode::HaveAnyConnectedProfileToCloud()) BalanceNode::AddGems(GlobalConfigManager::Main().facebookLoginReward);
}

// Decorations count only in a zone that is owned. An owned zone for 5 keys with parts for 2 and 3,
// of which the first is bought, gives 7.
int KeysSpentInPermanentHotel() {
    int spent = 0;
    for (const PermanentHotelConfigLite::ZoneData& zone : PermanentHotelConfigLite::Instance().zonesData) {
        const PermanentHotelZoneSaveToken* owned = DecorationsNode::GetPermanentHotelZoneById(zone.zoneId);
        if (!owned || !owned->isOwned) continue;
        spent += zone.zoneKeysPrice;
        for (const PermanentHotelConfigLite::DecorationPartData& part : zone.decorations) {
            const DecorationsTypeData* bought = DecorationsNode::GetPermanentHotelDecorationById(zone.zoneId, part.decorationId);
            if (bought && bought->isPurchased) spent += part.decorationKeysPrice;
        }
    }
    return spent;
}

}  // namespace

// Our own names win, and theirs only fill the empty ones. Music, sound, tester switches and clock
// marks aren't touched here, so they stay those of this device.
void SettingsNode::Join(SettingsDataContainer& ours, const SettingsDataContainer& theirs) {
    join::Any(ours.IsFacebookConnected, theirs.IsFacebookConnected);
    join::Any(ours.IsAppleConnected, theirs.IsAppleConnected);
    for (std::string SettingsDataContainer::*name :
         {&SettingsDataContainer::UserName, &SettingsDataContainer::UserSupportID, &SettingsDataContainer::UserSupportName})
        if ((ours.*name).empty()) ours.*name = theirs.*name;
}

SettingsDataContainer SettingsNode::GetDefaultData() {
    SettingsDataContainer settings;
    settings.MusicOn = settings.SoundsOn = true;
    // A new profile has nothing to convert. An older save lacks the field and reads as false,
    // which is what lets ConvertKeys run for it.
    settings.PermanentKeysConverted = true;
    return settings;
}

void SettingsNode::SetMusicOn(bool on) {
    if (!Change(&SettingsDataContainer::MusicOn, on)) return;
    // The new value is already in Data, so a listener that asks MusicOn() gets the same answer as
    // from the event.
    EventsController::Fire(MusicChangedEvent{on});
    Save();
}

void SettingsNode::SetSoundsOn(bool on) {
    if (!Change(&SettingsDataContainer::SoundsOn, on)) return;
    EventsController::Fire(SoundChangedEvent{on});
    Save();
}

void SettingsNode::SetFileLogsOn(bool on) {
    if (Change(&SettingsDataContainer::EnableFileLogs, on)) Save();
}
void SettingsNode::SetAutowin(bool on) {
    if (Change(&SettingsDataContainer::EnableAutoWin, on)) Save();
}
void SettingsNode::SetTimeRewind(bool on) {
    if (Change(&SettingsDataContainer::CanRewindT, on)) Save();
}
void SettingsNode::SetSkipAds(bool on) { Store(&SettingsDataContainer::SkipAds, on); }
void SettingsNode::SetSkipDelivery(bool on) { Store(&SettingsDataContainer::SkipDelivery, on); }
void SettingsNode::SetUserName(const std::string& name) { Store(&SettingsDataContainer::UserName, name); }
void SettingsNode::SetUserSupportName(const std::string& name) { Store(&SettingsDataContainer::UserSupportName, name); }

void SettingsNode::GenerateSupportId() {
    Data().UserSupportID = GenerateSomeUniqString();
    LogInfo("**** Generated support id " + Data().UserSupportID);
}

std::string SettingsNode::GenerateSomeUniqString() {
    // Up to ten characters of the device id, the time in seconds and a random number of at least
    // six digits, joined by dashes. A shorter device id is taken whole.
    return Application::DeviceId().substr(0, 10) + "-" + std::to_string(static_cast<long long>(DeviceTime::UtcNow().UnixSeconds())) + "-" +
           std::to_string(Random::Range(100'000, std::numeric_limits<int>::max()));
}

void SettingsNode::SetTimeZoneOffset(TimeSpan value) { Store(&SettingsDataContainer::TimeZoneOffset, value); }

// The two times and the boot mark belong to one moment, so they are written together and saved
// once.
void SettingsNode::UpdateLastOnlineTime(DateTime normalTime, DateTime rawTime) {
    Data().LastOnlineTime = normalTime;
    Data().LastRawOnlineTime = rawTime;
    Data().LastBoot = Application::DeviceBoot();
    Save();
}

void SettingsNode::SetFacebookConnected() {
    // Must come before the flag is stored: after that the player would count as connected and get
    // no gems.
    RewardFirstConnection();
    Store(&SettingsDataContainer::IsFacebookConnected, true);
}

void SettingsNode::SetAppleConnected() {
    RewardFirstConnection();
    Store(&SettingsDataContainer::IsAppleConnected, true);
}

// Less what their zones and decorations in the permanent hotel would have cost.
void SettingsNode::ConvertKeys() {
    if (Data().PermanentKeysConverted) return;
    const int passed = ProgressNode::Data().LevelsPassedOfDifficulty[LevelDifficulty::Starting];
    // The first two levels bring no keys: with 3 passed it is KeysPerLevel once, with 10 passed
    // eight times.
    const int earned = passed < 3 ? 0 : GlobalConfigManager::Main().KeysPerLevel * (passed - 2);
    Log::Info<SettingsNode>("Total keys for levels: " + std::to_string(earned));
    const int keys = earned - KeysSpentInPermanentHotel();
    // The balance is set, not added to, and doesn't go below zero: 16 earned and 20 spent leave 0.
    BalanceNode::Data().Keys = std::max(keys, 0);
    BalanceNode::Init();
    BalanceNode::Save();
    Log::Info<SettingsNode>("Final keys balance: " + std::to_string(BalanceNode::Data().Keys));
    // Marked last, after the balance was saved. If the game stops in between, the next run sets
    // the balance anew instead of adding the keys twice.
    Store(&SettingsDataContainer::PermanentKeysConverted, true);
}
