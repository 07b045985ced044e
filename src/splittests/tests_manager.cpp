/*
 * Initializes the cloud storage at the start; InitBehaviors later starts the tests, and its
 * callback tells the listeners, updates the profile and lets the active tests send their starting
 * metrics.
 */
#include "splittests/tests_manager.h"

#include "engine/core/register.h"
#include "profile/firebase_storage_manager.h"
#include "profile/profile_manager.h"
#include "splittests/behaviors_manager.h"

REGISTER(TestsManager);

void TestsManager::Start() { FirebaseStorageManager::Instance().Initialize(); }

void TestsManager::InitBehaviors() { BehaviorsManager::Init(Bind<&TestsManager::OnBehaviorsManagerInit>(this)); }

void TestsManager::OnBehaviorsManagerInit() {
    // Set before the listeners are called, so they already find it true.
    isInitialized = true;
    onBehaviorsManagerInit();
    ProfileManager::UpdateData();
    for (IGameBehavior* test : BehaviorsManager::GetActiveTests()) test->SendStartingMetric();
}
