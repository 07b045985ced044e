#pragma once

// While the game starts, and what ends such waits.

struct AddressablesDownloadCompleteEvent {};       // the unlocked hotels' content is there
struct AddressablesDownloadExceptionEvent {};
struct BehaviorsInitializedEvent {};               // the split tests have been applied
struct CloudInitializationProcessCompleteEvent {};
struct FirebaseStorageInitEvent {};                // the cloud back end has started
struct TimeInitializationProcessCompleteEvent {};  // the trusted clock is ready
struct OnGdrpAccepted {};                          // may come more than once
struct ReloadSystem {};                            // back to the boot scene

struct AdStartedEvent {};
struct AdFinishedEvent {};

// The player has done nothing for a while: analytics services count a new session.
struct OnHashNeedRegeneration {};
