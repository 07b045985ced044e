#pragma once

#include "engine/core/ref.h"
#include "shared/level_goal_type.h"

struct GoalGuestServed;
struct GoalIspectorFailed;
struct GoalRequestFailed;
struct LevelSettings;

// What a level asks for. It is won when all goals that are active on it are complete.
class LevelGoalBase : public Tracked {
public:
    virtual LevelGoalType Type() const = 0;
    virtual bool IsGoalComplete() const = 0;
    virtual bool IsFinishingLevel() const { return false; }  // ends the level at once
    virtual bool CanContinueLevel() const { return false; }  // keeps a level going whose goals are met
    virtual bool IsActiveOnLevel() const = 0;
    virtual void Start() {}
    virtual void Reset() = 0;
    virtual void RemoveEvents() {}  // another level's goals take over
};

// So much gold, or so many likes, stars or check-ins.
class LevelMainGoal : public LevelGoalBase {
public:
    explicit LevelMainGoal(const LevelSettings* level);

    int Score() const { return _score; }
    void SetScore(int score);
    int TargetScore() const { return _targetScore; }

    LevelGoalType Type() const override { return _goalType; }
    bool IsGoalComplete() const override { return _score >= _targetScore; }
    bool IsActiveOnLevel() const override { return true; }
    void Reset() override { SetScore(0); }

private:
    int _score = 0, _targetScore = 0;
    LevelGoalType _goalType = LevelGoalType::GetGold;
};

// Something that must not happen, or the level ends.
class LevelAdditionalGoal : public LevelGoalBase {
public:
    bool IsFailed() const { return _isFailed; }
    void SetFailed(bool failed);

    bool IsGoalComplete() const override { return !_isFailed; }
    bool IsFinishingLevel() const override { return _isFailed; }
    void Reset() override { _isFailed = false; }

protected:
    // The first failure of an active goal is remembered as the one that lost the level.
    void Fail();

private:
    bool _isFailed = false;
};

// No item falls from the player's hands.
class ItemsDropGoal : public LevelAdditionalGoal {
public:
    explicit ItemsDropGoal(const LevelSettings* level);

    void Failed() { Fail(); }

    LevelGoalType Type() const override { return LevelGoalType::NoTrash; }
    bool IsActiveOnLevel() const override { return isActive; }

private:
    bool isActive;
};

// No special request of the hotel fails.
class SpecialRequestsFailGoal : public LevelAdditionalGoal {
public:
    explicit SpecialRequestsFailGoal(const LevelSettings* level);
    void RemoveEvents() override;

    LevelGoalType Type() const override { return LevelGoalType::NoLose; }
    bool IsActiveOnLevel() const override { return isActive; }

private:
    void OnRequestFailed(const GoalRequestFailed& event);

    bool isActive;
};

// No request runs out of time.
class RequestsFailedGoal : public LevelAdditionalGoal {
public:
    explicit RequestsFailedGoal(const LevelSettings* level);
    void RemoveEvents() override;

    LevelGoalType Type() const override { return LevelGoalType::NoMiss; }
    bool IsActiveOnLevel() const override { return isActive; }

private:
    void OnRequestFailed(const GoalRequestFailed& event);

    bool isActive;
};

// The inspector leaves content.
class InspectorGoal : public LevelAdditionalGoal {
public:
    InspectorGoal();
    void RemoveEvents() override;

    LevelGoalType Type() const override { return LevelGoalType::Inspector; }
    bool IsActiveOnLevel() const override { return true; }

private:
    void OnInspectorFailed(const GoalIspectorFailed& event);
};

// Always met: it only watches how many guests are still to come. With the last of them the level ends.
class GuestsServedGoal : public LevelGoalBase {
public:
    GuestsServedGoal(int guestCount, int tutorGuestCount);

    int TotalGuestsOnLevel() const { return _totalGuestsOnLevel; }
    int RegularGuests() const { return _regularGuests; }
    void SetRegularGuests(int guests) { _regularGuests = guests; }
    int RegularGuestsCounter() const { return _regularGuestsInCounter; }  // those that the HUD adds to the total
    void SetRegularGuestsCounter(int guests) { _regularGuestsInCounter = guests; }
    int GuestsServed() const { return _guestsServed; }
    int GuestsToCome() const { return _totalGuestsOnLevel + _regularGuests - _guestsServed; }
    void SetGuestsServed(int guests);
    int GuestsCheckedIn() const { return _guestsCheckedIn; }
    void SetGuestsCheckedIn(int guests);

    // More guests after a second chance.
    void AddExtraResources(int guests);

    LevelGoalType Type() const override { return LevelGoalType::Served; }
    bool IsGoalComplete() const override { return true; }
    bool IsFinishingLevel() const override;
    bool CanContinueLevel() const override { return GuestsToCome() > 0; }
    bool IsActiveOnLevel() const override { return _totalGuestsOnLevel > 0; }
    void Start() override;
    void Reset() override { SetGuestsServed(0); }
    void RemoveEvents() override;

private:
    void OnGuestServed(const GoalGuestServed& event);

    int _totalGuestsOnLevel = 0, _regularGuests = 0, _guestsServed = 0, _guestsCheckedIn = 0, _regularGuestsInCounter = 0;
};
