#pragma once

#include "gameplay/characters/guest.h"
#include "shared/hotel_upgrade_type.h"

class GazeboHoneymoon;
class ServiceUpgradeController;
struct Game_Clear;
struct GameTutorBehaviorEvent;
struct RegularGuestsSatEvent;
struct SessionStartedEvent;

// A customer with a name, who stands in the scene from the start and comes back in every level that has wishes for it.
class RegularGuest : public Guest {
public:
    Emotion specialEmotion = Emotion::Special;
    HotelUpgradeType serviceDependency = HotelUpgradeType::None;  // the service whose upgrade prices its wishes

    void PlaySpecialEmotion();

protected:
    void OnGuestAwake() override;
    virtual void OnSessionStarted(const SessionStartedEvent& event);
    virtual void OnGameClear(const Game_Clear& event);
    virtual void OnRegularGuestsSat(const RegularGuestsSatEvent& event);

    void StartAnew();     // its trees are as they were before the level
    void HideReceiver();  // where staff would hand it something

private:
    void OnTutorial(const GameTutorBehaviorEvent& event);

    bool isSessionStarted = false, isTutorActive = false;

    DESCRIBE(RegularGuest, (Guest), (specialEmotion, serviceDependency, PlaySpecialEmotion))
};

// The newly-weds of the honeymoon gazebo: two figures, one guest.
class MarriedCoupleGuest : public RegularGuest {
public:
    Ref<SceneObject> spawnPoint;
    Ref<SceneObject> husbandPosition, wifePosition;
    Ref<SceneObject> husbandTransform, wifeTransform;
    bool isSitting = false;

    void PlaceCoupleIn(SceneObject* husbandPos, SceneObject* wifePos);
    void SetIdleAnimation();
    void SetSittingState(bool isSitting);
    void ShowMenuInHands();
    void ResetPositions();

    void PlayEmote(Emotion emotion) override;

protected:
    void OnGuestAwake() override;
    void OnSessionStarted(const SessionStartedEvent& event) override;
    void OnGameClear(const Game_Clear& event) override;
    void OnRegularGuestsSat(const RegularGuestsSatEvent& event) override;

private:
    void OnExpired();

    Ref<GazeboHoneymoon> gazeboHoneymoonRef;
    Ref<ServiceUpgradeController> serviceUpgrade;

    DESCRIBE(MarriedCoupleGuest, (RegularGuest),
             (spawnPoint, husbandPosition, wifePosition, husbandTransform, wifeTransform, gazeboHoneymoonRef, serviceUpgrade, PlaceCoupleIn, SetIdleAnimation,
              SetSittingState, ShowMenuInHands, ResetPositions))
};

// The friend of the bathhouse, who brings a monkey.
class BathmanGuest : public RegularGuest {
public:
    Ref<SceneObject> monkey;  // comes and goes with him
    Ref<SceneObject> spawnPoint;

    void SetIdleAnimation();

protected:
    void Enabled() override;
    void Disabled() override;
    void OnGuestAwake() override;
    void OnSessionStarted(const SessionStartedEvent& event) override;
    void OnGameClear(const Game_Clear& event) override;

private:
    Ref<ServiceUpgradeController> bathServiceUpgrade;

    DESCRIBE(BathmanGuest, (RegularGuest), (monkey, spawnPoint, bathServiceUpgrade, SetIdleAnimation))
};
