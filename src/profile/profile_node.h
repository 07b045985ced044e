#pragma once

#include <memory>

#include "engine/core/describe.h"

// The record that a node keeps in the profile. It is read on first use, and anew after another profile took its place.
class NodeRecord {
public:
    // What the record's class can do for it.
    struct Kind {
        const Type& type;
        std::shared_ptr<void> (*create)();    // as a save without any of its fields reads
        std::shared_ptr<void> (*defaults)();  // as a new player has it
        void (*repair)(void* record);         // brings what was read back into its limits; may be none
    };

    explicit NodeRecord(const Kind& kind);

    void* Get() { return record ? record.get() : Load(); }
    void Save();
    void Reset();

    static void SaveAll();  // that were ever asked for
    // All nodes read their records anew from the profile when they are next asked.
    static void ForgetAll();

private:
    void* Load();

    Kind kind;
    std::shared_ptr<void> record;
};

// A part of the player's profile: static operations over one described record, TData, which the profile stores
// under the record's name. The node says with GetDefaultData what a new player has.
template <class TData, class TNode>
class ProfileNode {
public:
    // Don't hold the reference beyond a call: a profile from the cloud may take its place.
    static TData& Data() { return *static_cast<TData*>(Record().Get()); }

    // Puts the changed record into the profile. The disk is written at fixed moments: see ProfileManager::Save.
    static void Save() { Record().Save(); }
    static void Reset() { Record().Reset(); }

private:
    static NodeRecord& Record() {
        static NodeRecord record({
            TypeOf<TData>(),
            [] { return std::shared_ptr<void>(std::make_shared<TData>()); },
            [] { return std::shared_ptr<void>(std::make_shared<TData>(TNode::GetDefaultData())); },
            Repair(),
        });
        return record;
    }

    static auto Repair() -> void (*)(void*) {
        if constexpr (requires(TData& data) { TNode::Repair(data); }) return [](void* data) { TNode::Repair(*static_cast<TData*>(data)); };
        else return nullptr;
    }
};
