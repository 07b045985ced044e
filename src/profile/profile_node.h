#pragma once

#include <memory>

#include "engine/core/describe.h"

struct ProfileData;

// The record that a node keeps in the profile. It is read on first use, and anew after another profile took its place.
class NodeRecord {
public:
    // What the record's class can do for it.
    struct Kind {
        const Type& (*type)();
        std::shared_ptr<void> (*create)();    // as a save without any of its fields reads
        std::shared_ptr<void> (*defaults)();  // as a new player has it
        void (*repair)(void* record);         // brings what was read back into its limits; may be none
        void (*join)(void* ours, const void* theirs);
    };

    explicit NodeRecord(const Kind& kind);

    void* Get() { return record ? record.get() : Load(); }
    void Save();
    void Reset();

    static void SaveAll();  // that were ever asked for
    // All nodes read their records anew from the profile when they are next asked.
    static void ForgetAll();
    // Joins what another device has. A record that the profile lacks is taken from there.
    static void JoinAll(const ProfileData& other);
    std::shared_ptr<void> Read(const ProfileData& other) const;  // or none

private:
    void* Load();
    void Join(const ProfileData& other);

    Kind kind;
    std::shared_ptr<void> record;
};

// A part of the player's profile: static operations over one described record, TData, which the profile stores
// under the record's name. The node says with GetDefaultData what a new player has, and with Join what becomes of its
// record when two devices of the player meet: `ours` belongs to the profile that goes on. What a player owns, has reached or
// learnt is there if either has it, so that joining twice adds nothing. Amounts that can be spent stay as they are.
template <class TData, class TNode>
class ProfileNode {
public:
    // Don't hold the reference beyond a call: a profile from the cloud may take its place.
    static TData& Data() { return *static_cast<TData*>(record.Get()); }

    // Puts the changed record into the profile. The disk is written at fixed moments: see ProfileManager::Save.
    static void Save() { record.Save(); }
    static void Reset() { record.Reset(); }

    // The record in another device's profile, or none.
    static std::shared_ptr<const TData> In(const ProfileData& other) { return std::static_pointer_cast<const TData>(record.Read(other)); }

private:
    static auto Repair() -> void (*)(void*) {
        if constexpr (requires(TData& data) { TNode::Repair(data); }) return [](void* data) { TNode::Repair(*static_cast<TData*>(data)); };
        else return nullptr;
    }

    // There from the program's start, so that all nodes are known when two profiles are joined.
    inline static NodeRecord record{{
        &TypeOf<TData>,
        [] { return std::shared_ptr<void>(std::make_shared<TData>()); },
        [] { return std::shared_ptr<void>(std::make_shared<TData>(TNode::GetDefaultData())); },
        Repair(),
        [](void* ours, const void* theirs) { TNode::Join(*static_cast<TData*>(ours), *static_cast<const TData*>(theirs)); },
    }};
};
