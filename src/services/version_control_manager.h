#pragma once

#include "framework/core/dont_destroy_singleton.h"

enum class ResultVersionValidation;

// Asks whether this version of the game may still be played. An outdated one doesn't get past the next loading screen.
class VersionControlManager : public DontDestroySingleton<VersionControlManager> {
public:
    bool versionApplied = false;    // the answer has come, and the game may go on
    bool needUpdate = false;        // once said, it stays so until the end of the run
    bool isNetworkProblem = false;  // there was no answer worth the name

    // With the scene load, the start screen takes the place of the current scene meanwhile.
    void CheckVersionUpdate(bool withSceneLoad);

private:
    static void UpdateCustomChanges();
    void OnAnswer(ResultVersionValidation answer);

    DESCRIBE(VersionControlManager, (Component), (versionApplied, needUpdate, isNetworkProblem))
};
