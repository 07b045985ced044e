#pragma once

#include <string>
#include <vector>

#include "engine/trees/tree_body.h"

class Guest;

// A part of a level's tutorial that is taught once: {"Lesson": "drinks", "do": [...]}. It counts as learned when its
// tasks have ended, also if the player was faster than the teacher.
class Lesson : public TreeBranch {
public:
    Lesson() : TreeBranch(1) {}
    std::string name;

protected:
    void OnStart() override;
    void OnChildEnded(TreeTask& child, TaskStatus status) override;

private:
    std::string Mark() const;

    DESCRIBE(Lesson, (TreeBranch), (name))
};

// Waits for a situation in the hotel that a tutorial explains. Succeeds if it lasts, once Veruvo can do what is then asked
// of him, and fails if the player has dealt with it before the teacher could open his mouth: whoever taps ahead is never
// held back.
class TeachingMoment : public TreeTask {
public:
    float hesitation = 0.7f;  // game seconds

protected:
    void OnStart() override { since = -1; }
    TaskStatus OnUpdate() override;
    virtual bool Holds() = 0;
    virtual bool IsDealtWith() const { return false; }  // before it could be seen
    virtual bool CanVeruvoHelp() const { return true; }

private:
    double since = -1;
    bool isKeptWaiting = false;  // by Veruvo

    DESCRIBE(TeachingMoment, (TreeTask), (hesitation))
};
