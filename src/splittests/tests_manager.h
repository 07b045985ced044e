#pragma once

#include "engine/core/callbacks.h"
#include "framework/core/dont_destroy_singleton.h"

// Starts the cloud, and the split tests when the player has pressed play.
class TestsManager : public DontDestroySingleton<TestsManager> {
public:
    Callbacks<> onBehaviorsManagerInit;  // each time the tests have been applied; add yourself before InitBehaviors
    bool isInitialized = false;

    void InitBehaviors();

protected:
    void Start() override;

private:
    void OnBehaviorsManagerInit();

    DESCRIBE(TestsManager, (Component), ())
};
