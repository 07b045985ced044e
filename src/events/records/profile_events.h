#pragma once

#include <string>

// The player's save, settings, sign-in and skins.

// The disk is full, or can't be written for another reason. The next save tries again.
struct SaveFailedEvent {};

struct MusicChangedEvent {
    bool Enabled = false;
};
struct SoundChangedEvent {
    bool Enabled = false;
};
struct NotificationStateChangedEvent {
    bool Enabled = false;
};

struct AppleLoginEvent {
    bool isLogged = false;
};
struct PlayGamesLoginEvent {
    bool IsLogged = false;
};
struct FBLoginEvent {};
struct FBLogOut {};
struct CloudLoginPendingWindowDeactivateEvent {
    bool pendingOnly = false;
};

// A character wears something else.
struct ActiveSkinChanged {
    std::string CharacterName;
    std::string PreviouslyActiveSkin;
    std::string CurrentActiveSkin;
};

struct ProfileReplaced {};  // by the copy from the cloud
