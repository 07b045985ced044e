#include "profile/cloud_copy.h"

#include "engine/base/application.h"
#include "engine/core/type.h"
#include "profile/progress_node.h"

CloudCopy CloudCopy::Read(const std::string& text, const std::string& source) {
    using Sense = ProfileData::Sense;
    CloudCopy copy;
    copy.profile = ProfileData::Parse(text, source);
    // Names that an older version has left behind are dropped. Any other copy can hold some that are new, also one of the
    // same version: builds between two releases share their number.
    const int age = CompareVersions(copy.profile.Version, Application::Version());
    for (const auto& [name, record] : copy.profile.Dict) {
        const Sense sense = ProfileData::Judge(name, record);
        copy.isNewer |= (sense == Sense::Newer && age >= 0) || (sense == Sense::Damaged && age > 0);
        if (sense == Sense::Damaged) copy.damaged.push_back(name);
    }
    const auto progress = ProgressNode::In(copy.profile);
    if (!progress) throw DataError(source + ": it has no progress");
    copy.levelsPassed = progress->TotalLevelsPassed;
    return copy;
}

bool CloudCopy::Repair(const ProfileData& sound) {
    for (const std::string& name : damaged) {
        if (name == TypeOf<ProgressDataContainer>().name) return false;
        const auto record = sound.Dict.find(name);
        if (record == sound.Dict.end()) profile.Dict.erase(name);
        else profile.Dict[name] = record->second;
    }
    return true;
}
