/*
 * Holds the list of all nodes and carries their records between memory and the profile's texts. A
 * record is loaded when first asked for, falls back to its defaults, and is dropped by ForgetAll
 * when the profile changes.
 */
#include "profile/profile_node.h"

#include <vector>

#include "engine/base/log.h"
#include "engine/core/type.h"
#include "profile/profile_manager.h"

namespace {

std::vector<NodeRecord*>& Records() {
    // Nodes register while the program's static objects are being built, in no fixed order across
    // files; a local static exists from the first call on.
    static std::vector<NodeRecord*> records;
    return records;
}

}  // namespace

NodeRecord::NodeRecord(const Kind& kind) : kind(kind) { Records().push_back(this); }

void* NodeRecord::Load() {
    std::shared_ptr<void> saved = kind.create();
    if (ProfileManager::GetNode(kind.type(), saved.get())) {
        record = std::move(saved);
        if (kind.repair) kind.repair(record.get());
    } else {
        LogInfo("Creating default node: " + kind.type().name);
        // Must be set before Save, whose Get would otherwise call Load again without end.
        record = kind.defaults();
        Save();
    }
    return record.get();
}

void NodeRecord::Save() { ProfileManager::SaveNode(kind.type(), Get()); }

void NodeRecord::Reset() {
    record = kind.defaults();
    Save();
}

void NodeRecord::SaveAll() {
    for (NodeRecord* node : Records())
        if (node->record) node->Save();
}

void NodeRecord::ForgetAll() {
    for (NodeRecord* node : Records()) node->record = nullptr;
}

void NodeRecord::JoinAll(const ProfileData& other) {
    for (NodeRecord* node : Records()) node->Join(other);
}

std::shared_ptr<void> NodeRecord::Read(const ProfileData& other) const {
    const auto text = other.Dict.find(kind.type().name);
    std::shared_ptr<void> read = kind.create();
    if (text == other.Dict.end() || !ProfileManager::DeserializeNode(kind.type(), read.get(), text->second)) return nullptr;
    if (kind.repair) kind.repair(read.get());
    return read;
}

void NodeRecord::Join(const ProfileData& other) {
    const std::shared_ptr<void> theirs = Read(other);
    if (!theirs) return;
    // Get would create defaults for a record that the profile lacks, so it is called only if there
    // is something to join.
    if (record || ProfileManager::Data().Dict.contains(kind.type().name)) kind.join(Get(), theirs.get());
    else record = theirs;
    Save();
}
