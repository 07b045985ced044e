#pragma once

#include <string>

#include "splittests/behaviors_manager.h"
#include "splittests/table_changes.h"

struct LevelConfig;

// A level of the first hotel that stays hard until the player owns what a test sells, and in one group until it was lost often.
// Both tests of this kind have the same groups, but for those who notice nothing.
template <class Group>
class HardLevelBehavior : public GameBehavior<Group> {
public:
    std::string HardLevelString = "Level_08_PetHard";

    void OnLevelSetUp(TreeVariables& director) override;
    bool LengthensLine(const LevelSettings& level) const override;
    bool OnLevelLost(TreeVariables& director) override;

    // The player takes part, and is in one of the two groups that get the level.
    bool IsTriedOut() const {
        const Group group = this->GetCurrentGroupType();
        return this->isTesting && this->Enabled && (group == Group::B_pwall || group == Group::C_norm);
    }

    // How far the player has come with what is sold: "show" once it was offered, then "purch". Is reported each time.
    void SetConversionState(const std::string& state);
    std::string GetConversionState() const;
    void ReportConversion() const;

protected:
    struct Keys {
        const char *tries, *conversion;
    };
    virtual Keys StoredKeys() const = 0;
    virtual bool IsLevelOfOtherTest() const { return false; }
    virtual bool IsHelpOwned() const = 0;
    virtual bool IsHelpChosen() const = 0;  // for the next level
    virtual void SendConversion(const std::string& payer, const std::string& state) const = 0;

    void CheckForEnable() override;

private:
    void MakeLevelHard(LevelConfig& catalogue);
    bool IsOnHardLevel() const;
    bool IsLostOften() const;
    void SetSpawnTimes(TreeVariables& director, bool hasHelp) const;

    TableChanges level;
};

// The test if the player is among those who try out its hard level, or none.
template <class Test>
Test* HardLevelTest() {
    Test* test = BehaviorsManager::GetBehavior<Test>();
    return test && test->IsTriedOut() ? test : nullptr;
}
