#include "profile/cloud_copy.h"

#include <algorithm>

#include "engine/base/application.h"
#include "engine/core/type.h"

namespace {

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
    // What a newer version has added to our records would get lost.
    for (const auto& [name, record] : copy.profile.Dict)
        if (!ProfileData::IsSound(name, record, !copy.IsFromNewerVersion())) copy.flawed.push_back(name);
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
