/*
 * Loads the player's profile on first use, lets the nodes read and replace their records in it,
 * joins it with another device's and writes it to disk. SaveNode changes the profile in memory and
 * sets dataWasModified; Save turns the whole into JSON on the calling thread and queues a job that
 * writes the save and then its backup. A failed write reports back to the main thread, which marks
 * the data as modified again. Whoever replaces the profile must also make the nodes forget their
 * records, as SetData and Forget do.
 */
#include "profile/profile_manager.h"

#include <algorithm>
#include <atomic>
#include <nlohmann/json.hpp>
#include <optional>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/profile_events.h"
#include "framework/core/log.h"
#include "framework/time/time_helper.h"
#include "framework/time/timers_manager.h"
#include "profile/balance_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/crypto_util.h"
#include "profile/encryption_manager.h"
#include "profile/game_events_node.h"
#include "profile/profile_node.h"
#include "profile/purchases_node.h"
#include "services/helpshift_controller.h"

REGISTER(ProfileData);

namespace {

std::optional<ProfileData> profile;
bool dataWasModified = false;
bool savesWereDeleted = false;
// Written by the worker and read by SaveAndWait on the caller's thread, hence atomic.
std::atomic<bool> lastWriteFailed = false;
[[maybe_unused]] const bool resets = Frame::OnReset(ProfileManager::Forget);

std::string SavesFolder() { return Application::PersistentDataPath() + "/saves"; }
std::string BackupPath() { return SavesFolder() + "/backup.json"; }

void LogDropped(const std::string& why) { Log::Warning<ProfileManager>("Dropped from the save: " + why); }

// For whoever can make more of it: the next save replaces it. The same text is kept once.
void KeepAside(const std::string& path, const std::optional<std::string>& text, const std::string& why) {
    constexpr int Most = 9;
    // For game.json and "damaged" the names run from game.json.damaged over game.json.damaged2 to
    // game.json.damaged9.
    const auto aside = [&](int number) { return path + "." + why + (number > 1 ? std::to_string(number) : ""); };
    int number = 1;
    // Stops at the first free name. With the first eight taken it ends at 9 without looking at
    // that file, so the ninth is overwritten from then on.
    for (; number < Most && Files::Exists(aside(number)); number++)
        if (text && Files::Read(aside(number)) == text) return;
    // A file that can't be read has no text to copy, so the file itself is moved.
    if (text) Files::Write(aside(number), *text);
    else Files::Rename(path, aside(number));
}

// A save ends with a sum over all that stands before it, as one wrong bit can still make a profile, but a poorer one.
// Older versions wrote none.
constexpr std::string_view SumName = R"(,"sum":")";

std::string SumOf(std::string_view json) { return std::string(SumName) + CryptoUtil::ComputeSha256Hash(json) + "\"}"; }

std::string WithSum(std::string json) {
    // The sum becomes the last field of the same object: {"a":1} loses its brace, {"a":1 is
    // hashed, and SumOf supplies the field together with a new closing brace. The file thus
    // remains valid JSON.
    json.pop_back();  // its last brace
    return json + SumOf(json);
}

bool IsIntact(std::string_view json) {
    const std::size_t sum = json.rfind(SumName);
    // The whole tail is compared, closing brace included, so a text with anything after the sum
    // fails as well.
    return sum == std::string_view::npos || json.substr(sum) == SumOf(json.substr(0, sum));
}

// What a file holds: none if it can't be read at all.
struct Copy {
    std::optional<ProfileData> profile;
    bool isIntact = false;
};

// Files from the development editor, and edited ones, are plain. All others are ciphered, from their first brace on.
Copy TryLoad(const std::string& path) {
    Copy copy;
    const std::optional<std::string> text = Files::Read(path);
    // A missing or empty file is simply no save. One that exists but can't be read goes on, to be
    // treated as damaged.
    if (text ? text->empty() : !Files::Exists(path)) return copy;
    try {
        if (!text) throw DataError(path + ": it can't be opened");
        // The same function ciphers and deciphers, so the file is ciphered if it starts as a
        // ciphered brace does.
        const bool isCiphered = text->starts_with(EncryptionManager::EncryptDecryptString("{"));
        const std::string json = isCiphered ? EncryptionManager::EncryptDecryptString(*text) : *text;
        // Set before the sum is checked: a profile that can be parsed but fails the check still
        // reaches Load, which may mend it from the backup.
        copy.profile = ProfileData::Parse(json, path);
        if (isCiphered && !IsIntact(json)) throw DataError(path + ": it isn't as it was written");
        copy.isIntact = true;
        // This version skips fields it doesn't know, and its next save would lose them.
        if (CompareVersions(copy.profile->Version, Application::Version()) > 0) KeepAside(path, text, "newer");
        return copy;
    } catch (const DataError& error) {
        Log::Error<ProfileManager>(std::string("Error while deserializing the save file: ") + error.what());
    }
    KeepAside(path, text, "damaged");
    HelpshiftController::SendSave(false, "save parsing");
    return copy;
}

// Two damaged files seldom lack the same.
void TakeSoundRecords(ProfileData& profile, const ProfileData& backup) {
    for (const auto& [name, text] : backup.Dict) {
        // A record from a newer version counts as sound on both sides: it isn't replaced here, and
        // it may be taken from the backup.
        const auto isSound = [&name](const std::string& record) { return ProfileData::Judge(name, record) != ProfileData::Sense::Damaged; };
        const auto own = profile.Dict.find(name);
        const bool isLost = own == profile.Dict.end() || !isSound(own->second);
        if (isLost && isSound(text)) profile.Dict[name] = text;
    }
}

ProfileData Load() {
    Copy save = TryLoad(ProfileManager::GetSavePath());
    if (save.isIntact) return *std::move(save.profile);
    Copy backup = TryLoad(BackupPath());
    // An intact backup wins over a damaged save, even if it is older. If the save gave nothing,
    // whatever the backup holds is used, and with neither the player gets a new profile.
    if (backup.isIntact || !save.profile) return std::move(backup.profile).value_or(ProfileData());
    // Both are damaged but can be parsed: the save leads, and the backup fills its gaps.
    if (backup.profile) TakeSoundRecords(*save.profile, *backup.profile);
    return *std::move(save.profile);
}

// On a worker. The backup follows only once the save itself is whole.
void Write(const std::string& json, bool isPlain, const std::string& path, const std::string& backupPath) {
    // A plain save gets no sum, and TryLoad asks for none there.
    const std::string text = isPlain ? json : EncryptionManager::EncryptDecryptString(WithSum(json));
    lastWriteFailed = !Files::Write(path, text) || !Files::Write(backupPath, text);
    if (!lastWriteFailed) return;
    // dataWasModified isn't atomic and belongs to the main thread, so the worker doesn't touch it.
    Jobs::OnMainThread([path] {
        Log::Error<ProfileManager>("While writing save was thrown exception: " + path);
        dataWasModified = true;  // the next save tries again
        EventsController::Fire(SaveFailedEvent{});
    });
}

}  // namespace

ProfileData::ProfileData() : Version(Application::Version()) {}

ProfileData ProfileData::Parse(std::string_view text, const std::string& source) {
    const Json json = ParseJson(text, source);
    Reading reading(source);
    reading.allowUnknown = true;
    // Missing fields keep their defaults, so without this check any JSON object would pass as an
    // empty profile.
    if (!json.is_object() || !json.contains("Dict") || !json["Dict"].is_object()) reading.Fail("this is not a profile");
    reading.dropped = LogDropped;
    ProfileData data;
    ReadFields(TypeOf<ProfileData>(), &data, json, reading);
    return data;
}

ProfileData::Sense ProfileData::Judge(const std::string& record, const std::string& text) {
    const Type* type = Type::Find(record);
    // A record whose type isn't known here can't be judged; it is taken for one that a newer
    // version added.
    if (!type || !type->value.construct) return Sense::Newer;
    int dropped = 0;
    Reading reading(record);
    reading.allowUnknown = true;
    reading.dropped = [&dropped](const std::string&) { dropped++; };
    try {
        // The record is read into a value that is thrown away; only the counters matter.
        Value value(type->value);
        ReadFields(*type, value.Data(), ParseJson(text, record), reading);
    } catch (const DataError&) {
        return Sense::Damaged;
    }
    // Values unknown to this version are set off against the dropped ones. Three dropped with two
    // unknown leave one that is really broken; two and two leave none, and the record is merely
    // newer.
    if (dropped > reading.unknownValues) return Sense::Damaged;
    return reading.unknownFields + reading.unknownValues > 0 ? Sense::Newer : Sense::Whole;
}

ProfileData& ProfileManager::Data() {
    if (!profile) {
        profile = Load();
        // The profile has to be in place before this call: a node that reads its record comes back
        // through Data, which would otherwise load again.
        BalanceNode::Init();
    }
    return *profile;
}

// What the nodes still hold belongs to the old profile and must not get into the new one.
void ProfileManager::SetData(ProfileData data) {
    profile = std::move(data);
    NodeRecord::ForgetAll();
}

namespace {

// What is left here of what was bought here. What they have bought is given once more, with all that their purchases hold.
int PaidEventGold(const ProfileData& other) {
    const auto record = PurchasesNode::In(other);
    const PurchasesDataContainer &ours = PurchasesNode::Data(), &theirs = record ? *record : PurchasesDataContainer();
    // With 50 event coins left here, 80 granted only here and 30 only there, this gives min(50,
    // 80) - 30 = 20. The result is negative if their grants exceed what is left.
    return std::min(BalanceNode::Data().EventCoins, PurchasesNode::EventGoldOnlyGrantedIn(ours, theirs)) - PurchasesNode::EventGoldOnlyGrantedIn(theirs, ours);
}

}  // namespace

bool ProfileManager::Join(const ProfileData& other) {
    // Brings changes that the nodes still hold in memory into Dict. Otherwise they would be
    // missing from the snapshot below and look like something that the other profile brought.
    NodeRecord::SaveAll();
    const std::map<std::string, std::string> before = Data().Dict;
    const auto theirEvents = GameEventsNode::In(other);
    const auto theirWallet = BalanceNode::In(other);
    std::optional<int> eventGold;  // of their event, if it is further: the gold belongs to it, though the wallet holds it
    // Has to be worked out before JoinAll, which changes the events, wallet and purchases that are
    // compared here.
    if (theirEvents && theirWallet && GameEventsNode::IsBehind(GameEventsNode::Data(), *theirEvents))
        eventGold = theirWallet->EventCoins + PaidEventGold(other);
    NodeRecord::JoinAll(other);
    if (eventGold) {
        BalanceNode::Data().EventCoins = *eventGold;
        BalanceNode::Save();
    }
    Data().saveVersion = std::max(Data().saveVersion, other.saveVersion);
    // Only the records count: a higher saveVersion alone gives false.
    return Data().Dict != before;
}

void ProfileManager::Save(bool force) {
    // After DeleteSaves even a forced save does nothing, until Forget clears the mark.
    if (savesWereDeleted || (!dataWasModified && !force)) return;
    // Raised before GetJson, so that the written text carries the new number.
    Data().saveVersion++;
    Log::Info<ProfileManager>("Store save, version: " + std::to_string(Data().saveVersion));
    Files::CreateFolder(SavesFolder());
    const std::string json = GetJson();
    // Cleared before the job is queued, so that a failure reported later can set it again.
    dataWasModified = false;
    // The job gets copies of the text and both paths, so the game can go on changing the profile
    // while the worker writes.
    Jobs::RunInOrder([json, isPlain = Application::IsEditor(), path = GetSavePath(), backup = BackupPath()] { Write(json, isPlain, path, backup); });
    if (CloudSaveController* cloud = CloudSaveController::Instance()) cloud->StoreSave(json);
}

bool ProfileManager::SaveAndWait() {
    Save(false);
    Jobs::WaitForOrdered();
    // If Save had nothing to write, this is the outcome of the write before.
    return !lastWriteFailed;
}

void ProfileManager::Forget() {
    profile.reset();
    dataWasModified = savesWereDeleted = lastWriteFailed = false;
    NodeRecord::ForgetAll();
}

std::string ProfileManager::GetJson() {
    Json json;
    ToJson(Data(), json);
    // Bytes that aren't valid UTF-8 are replaced; by default dump would throw on them, and one bad
    // name would prevent the save.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::string ProfileManager::GetSavePath() { return SavesFolder() + "/game.json"; }

void ProfileManager::LoadDataFromSave() {
    if (TimersManager* timers = TimersManager::Instance()) timers->StopTimers();
    BalanceNode::Init();
    if (TimeHelper* clock = TimeHelper::Instance()) clock->ReinitSave();
}

void ProfileManager::UpdateData() {
    Data().IsNew = false;
    Data().Version = Application::Version();
    Save(true);
}

void ProfileManager::SetUpdateGiftReceivedState(bool state) {
    Data().UpdateGiftReceived = state;
    Save(true);
}

void ProfileManager::DeleteAll() {
    SetData(ProfileData());
    Save(true);
}

// After whatever is still being written.
void ProfileManager::DeleteSaves() {
    // Set at once, though the files are removed later on the worker: a save called in between
    // would write them anew behind the removal.
    savesWereDeleted = true;
    Jobs::RunInOrder([path = GetSavePath(), backup = BackupPath()] {
        Files::Remove(path);
        Files::Remove(backup);
    });
}

bool ProfileManager::GetNode(const Type& type, void* record) {
    const auto text = Data().Dict.find(type.name);
    if (text == Data().Dict.end()) return false;
    if (DeserializeNode(type, record, text->second)) return true;
    // The caller puts defaults in place of the unreadable record, so the profile is first kept as
    // it was.
    KeepAside(GetSavePath(), GetJson(), "damaged");
    return false;
}

void ProfileManager::SaveNode(const Type& type, const void* record) {
    LogInfo(type.name + " was modified");
    Json json;
    WriteFields(type, record, json);
    Data().Dict[type.name] = json.dump(-1, ' ', false, Json::error_handler_t::replace);
    dataWasModified = true;
}

// On false the record may be partly filled, so callers have to discard it, as NodeRecord does.
bool ProfileManager::DeserializeNode(const Type& type, void* record, std::string_view text) {
    try {
        Reading reading(type.name);
        const Json json = ParseJson(text, type.name);
        value_types::RequireObject(json, reading);
        reading.allowUnknown = true;
        reading.dropped = LogDropped;
        ReadFields(type, record, json, reading);
        return true;
    } catch (const DataError& error) {
        Log::Error<ProfileManager>("Error while deserializing the save node: " + std::string(error.what()));
        HelpshiftController::SendSave(false, type.name + " parsing");
        return false;
    }
}
