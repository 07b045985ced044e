#include "profile/cloud_copy.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/core/type.h"

namespace {

// Records that only another version knows are kept as they are. What a newer one has added to ours would get lost.
bool IsSound(const std::string& name, const std::string& text, bool isFromNewerVersion) {
    const Type* type = Type::Find(name);
    if (!type || !type->value.construct) return true;
    bool isSound = true;
    Reading reading(name);
    reading.allowUnknown = !isFromNewerVersion;
    reading.dropped = [&isSound](const std::string&) { isSound = false; };
    try {
        Value record(type->value);
        ReadFields(*type, record.Data(), ParseJson(text, name), reading);
    } catch (const DataError&) {
        isSound = false;
    }
    return isSound;
}

// False if it isn't there, or can't be read at all.
template <class Data>
bool ReadRecord(const ProfileData& profile, Data& data) {
    const auto text = profile.Dict.find(TypeOf<Data>().name);
    return text != profile.Dict.end() && ProfileManager::DeserializeNode(TypeOf<Data>(), &data, text->second);
}

}  // namespace

CloudCopy CloudCopy::Read(const std::string& text, const std::string& source) {
    CloudCopy copy;
    copy.profile = ProfileData::Parse(text, source);
    for (const auto& [name, record] : copy.profile.Dict)
        if (!IsSound(name, record, copy.IsFromNewerVersion())) copy.flawed.push_back(name);
    if (!ReadRecord(copy.profile, copy.progress)) throw DataError(source + ": it has no progress");
    ReadRecord(copy.profile, copy.purchases);
    return copy;
}

bool CloudCopy::IsFromNewerVersion() const { return CompareVersions(profile.Version, Application::Version()) > 0; }

bool CloudCopy::Repair(const ProfileData& sound) {
    for (const std::string& name : flawed) {
        if (name == TypeOf<ProgressDataContainer>().name) return false;
        const auto record = sound.Dict.find(name);
        if (record == sound.Dict.end()) profile.Dict.erase(name);
        else profile.Dict[name] = record->second;
    }
    return true;
}
