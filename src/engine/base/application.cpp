/*
 * Answers what the game asks about itself and its device, and keeps its stored settings. The facts
 * of the run stand in one struct, which the setters change and Reset puts back to its defaults.
 * The settings are a JSON object, read from settings.json in the data folder at first use, changed
 * in memory, and written by Flush, which also runs in the phase Destroy. Each access compares the
 * folder, so after a change of folder the next one reads the file there.
 */
#include "engine/base/application.h"

#include <netdb.h>
#include <sys/socket.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <charconv>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <optional>
#include <random>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/text.h"

namespace {

// Each release raises it. Saves say by which version they were written, and the cloud keeps levels for each.
constexpr const char* ReleasedVersion = "1.2.0";

struct Facts {
    std::string version = ReleasedVersion;
    std::string identifier = "com.quendale.hotel";
    Platform platform = Platform::Android;
    bool editor = false, headless = false, quitting = false;
    std::optional<bool> internet;  // as the device says, unless set
    std::string folder;
};
Facts& Get() {
    static Facts facts;
    return facts;
}

// Asks for the way to addresses that nobody has. Nothing is sent.
bool HasRoute() {
    // The second address is for networks that have IPv6 only.
    for (const char* nowhere : {"192.0.2.1", "2001:db8::1"}) {
        addrinfo numeric{}, *address = nullptr;
        // The address is taken as digits, so no name server is asked and waited for.
        numeric.ai_flags = AI_NUMERICHOST;
        numeric.ai_socktype = SOCK_DGRAM;
        if (::getaddrinfo(nowhere, "80", &numeric, &address) != 0) continue;
        const int connection = ::socket(address->ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
        // Connecting a datagram socket only makes the kernel pick a route. Success means that
        // there is one, not that any server answers.
        const bool isReachable = connection >= 0 && ::connect(connection, address->ai_addr, address->ai_addrlen) == 0;
        if (connection >= 0) ::close(connection);
        ::freeaddrinfo(address);
        if (isReachable) return true;
    }
    return false;
}

// With HOME=/home/me and no XDG_DATA_HOME this is /home/me/.local/share/quendale. Without either
// it is a folder below the working directory.
std::string UsersFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/quendale";
    if (const char* home = std::getenv("HOME")) return std::string(home) + "/.local/share/quendale";
    return "quendale-data";
}

}  // namespace

const std::string& Application::Version() { return Get().version; }
const std::string& Application::Identifier() { return Get().identifier; }
Platform Application::GetPlatform() { return Get().platform; }
bool Application::IsEditor() { return Get().editor; }
bool Application::IsHeadless() { return Get().headless; }
void Application::SetVersion(std::string version) { Get().version = std::move(version); }
void Application::SetPlatform(Platform platform) { Get().platform = platform; }
void Application::SetEditor(bool editor) { Get().editor = editor; }
void Application::SetHeadless(bool headless) { Get().headless = headless; }
void Application::Quit() { Get().quitting = true; }
bool Application::IsQuitting() { return Get().quitting; }

// The user's folder is chosen, and created, only if none has been set by the first question. A run
// that is to leave it alone must set its own before that.
const std::string& Application::PersistentDataPath() {
    if (Get().folder.empty()) SetPersistentDataPath(UsersFolder());
    return Get().folder;
}

void Application::SetPersistentDataPath(std::string folder) {
    // A failure is only logged, and the path is used all the same.
    if (!Files::CreateFolder(folder)) LogError("can't create the folder " + folder);
    Get().folder = std::move(folder);
}

void Application::OpenUrl(const std::string& url) {
    static constexpr std::array<std::string_view, 4> allowed{"https://", "http://", "mailto:", "market://"};
    if (std::none_of(allowed.begin(), allowed.end(), [&](std::string_view start) { return url.starts_with(start); })) {
        LogWarning("won't open " + url);
        return;
    }
    LogInfo("opens " + url);
    if (Get().headless) return;
    // Twice, so that nobody has to wait for the browser's end.
    if (const pid_t child = ::fork(); child == 0) {
        // The address goes to the program as one argument, with no shell to interpret it. The
        // first child ends at once, so waitpid returns quickly, and the system adopts the second.
        // If the program can't be started, the second ends by _exit too, without running the
        // game's own exit handlers.
        if (::fork() == 0) ::execlp("xdg-open", "xdg-open", url.c_str(), nullptr);
        ::_exit(0);
    } else if (child > 0) {
        ::waitpid(child, nullptr, 0);
    }
}

// A value that was set wins; otherwise a headless run counts as connected, and only a run with a
// window depends on the route.
bool Application::HasInternet() { return Get().internet.value_or(Get().headless || HasRoute()); }
void Application::SetInternet(bool reachable) { Get().internet = reachable; }

// 32 random hexadecimal digits, or 128 bits, made at the first question and kept in the settings.
// Another data folder or DeleteAll therefore leads to a new one.
std::string Application::DeviceId() {
    static constexpr const char* key = "DeviceId";
    if (!StoredSettings::Has(key)) {
        std::random_device device;
        std::string id;
        while (id.size() < 32) id += "0123456789abcdef"[device() % 16];
        StoredSettings::SetString(key, id);
    }
    return StoredSettings::GetString(key);
}

// Linux makes this value anew at each start of the machine, so two equal answers come from the
// same boot.
std::string Application::DeviceBoot() { return Files::Read("/proc/sys/kernel/random/boot_id").value_or(""); }

std::string Application::DeviceModel() {
    utsname system{};
    return uname(&system) == 0 ? system.machine : "";
}

std::string Application::OperatingSystem() {
    utsname system{};
    return uname(&system) == 0 ? std::string(system.sysname) + " " + system.release : "";
}

std::string Application::DeviceName() {
    utsname system{};
    return uname(&system) == 0 ? system.nodename : "";
}

std::string Application::DeviceManufacturer() {
    const std::string vendor = Files::Read("/sys/class/dmi/id/sys_vendor").value_or("");
    return vendor.substr(0, vendor.find('\n'));
}

std::string Application::DeviceLocale() {
    const char* language = std::getenv("LANG");
    const std::string locale = language ? language : "";
    // "de_DE.UTF-8" becomes "de_DE"; a text without either sign stays whole.
    return locale.substr(0, locale.find_first_of(".@"));
}

std::string Application::TimeZone() {
    static constexpr std::string_view folder = "/zoneinfo/";
    const char* set = std::getenv("TZ");
    std::error_code error;
    // Without TZ the link is followed: /usr/share/zoneinfo/Europe/Berlin is cut to
    // "Europe/Berlin", and the answer is "CET Europe/Berlin". If the link can't be resolved, the
    // name stays empty and so does the answer.
    std::string name = set ? set : std::filesystem::canonical("/etc/localtime", error).string();
    if (const std::size_t place = name.find(folder); place != name.npos) name.erase(0, place + folder.size());
    ::tzset();
    return name.empty() ? "" : std::string(tzname[0]) + " " + name;
}

// The folder is forgotten too, so the next question for it leads back to the user's own.
void Application::Reset() { Get() = Facts{}; }

// Above zero if `a` is the later one, below if `b` is. Parts compare as numbers, so "1.10" comes
// after "1.9" (10 - 9 = 1). A missing part counts as 0, which makes "1.2" equal to "1.2.0", and so
// does one that doesn't begin with a number.
int CompareVersions(const std::string& a, const std::string& b) {
    const std::vector<std::string> left = Split(a, '.'), right = Split(b, '.');
    const auto number = [](const std::vector<std::string>& parts, std::size_t i) {
        int value = 0;
        if (i < parts.size()) std::from_chars(parts[i].data(), parts[i].data() + parts[i].size(), value);
        return value;
    };
    for (std::size_t i = 0; i < std::max(left.size(), right.size()); i++)
        if (const int difference = number(left, i) - number(right, i)) return difference;
    return 0;
}

namespace {

struct Stored {
    std::string folder;  // where `values` came from
    Json values = Json::object();
    bool changed = false;

    std::string Path() const { return folder + "/settings.json"; }
};

Stored& GetStored() {
    static Stored stored;
    [[maybe_unused]] static const bool resets = Frame::OnReset([] { stored = {}; });
    const std::string& folder = Application::PersistentDataPath();
    if (stored.folder == folder) return stored;
    // All values are replaced, so whoever wants to keep changes must flush before switching
    // folders.
    stored = {folder, Json::object(), false};
    const std::string path = stored.Path();
    if (const std::optional<std::string> text = Files::Read(path)) {
        try {
            stored.values = ParseJson(*text, path);
        } catch (const DataError& error) {
            LogError(error.what());
        }
        // Look-ups by key need an object. A file that can't be parsed, or holds something else,
        // counts as empty.
        if (!stored.values.is_object()) stored.values = Json::object();
    }
    return stored;
}

void Store(const std::string& key, Json value) {
    GetStored().values[key] = std::move(value);
    GetStored().changed = true;
}

// The pointer leads into the stored object itself: use it before the next change.
const Json* FindStored(const std::string& key) {
    const auto found = GetStored().values.find(key);
    return found == GetStored().values.end() ? nullptr : &*found;
}

// However many values a frame sets, they cost one write, and a frame without changes costs none.
[[maybe_unused]] const bool registered = Frame::At(Phase::Destroy, [] { StoredSettings::Flush(); });

}  // namespace

bool StoredSettings::Has(const std::string& key) { return FindStored(key) != nullptr; }

int StoredSettings::GetInt(const std::string& key, int fallback) {
    const Json* value = FindStored(key);
    // A value of another kind counts as missing and gives the fallback. Numbers convert: a stored
    // 2.7 is read as 2.
    return value && value->is_number() ? value->get<int>() : fallback;
}

float StoredSettings::GetFloat(const std::string& key, float fallback) {
    const Json* value = FindStored(key);
    return value && value->is_number() ? value->get<float>() : fallback;
}

std::string StoredSettings::GetString(const std::string& key, const std::string& fallback) {
    const Json* value = FindStored(key);
    return value && value->is_string() ? value->get<std::string>() : fallback;
}

void StoredSettings::SetInt(const std::string& key, int value) { Store(key, value); }
void StoredSettings::SetFloat(const std::string& key, float value) { Store(key, value); }
void StoredSettings::SetString(const std::string& key, const std::string& value) { Store(key, value); }

void StoredSettings::Delete(const std::string& key) {
    // Deleting a key that isn't there leaves nothing to write.
    if (GetStored().values.erase(key)) GetStored().changed = true;
}

void StoredSettings::DeleteAll() {
    GetStored().values = Json::object();
    GetStored().changed = true;
}

bool StoredSettings::Flush() {
    Stored& stored = GetStored();
    if (!stored.changed) return true;
    // Cleared before the write, so a failure is told once, by false, and the next attempt comes
    // with the next change.
    stored.changed = false;
    return Files::Write(stored.Path(), stored.values.dump(1));
}
