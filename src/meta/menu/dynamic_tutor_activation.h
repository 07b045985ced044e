#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "profile/at_level_data.h"

// Tutorials between levels that start by themselves, once the player has come far enough and nothing else is going on.
// Their trees record "{key}TutorStart" and "{key}TutorComplete": one that was broken off starts anew.
class DynamicTutorActivation : public Component {
public:
    enum class TutorKey { Hardness, PermanentHotelKeysPart1, LiveEvent };
    enum class ActivationPlace { MainScreen, LevelCompleteWindow };

    struct TutorSettings {
        std::string tutorPrefab;  // the template with its tree
        AtLevelData tutorStartLevel;
        TutorKey tutorSpecialKey = TutorKey::Hardness;
        ActivationPlace activationPlace = ActivationPlace::MainScreen;

        DESCRIBE(TutorSettings, (), (tutorPrefab, tutorStartLevel, tutorSpecialKey, activationPlace))
    };
    std::vector<TutorSettings> tutorsForCheck;

    // True when one has started now.
    bool TryStartDynamicTutor(ActivationPlace activationPlace);

private:
    static bool IsShowConditionsPassed(const TutorSettings& tutor);
    static void TryUnlockTutor(const TutorSettings& tutor);
    bool TryStartTutor(const TutorSettings& tutor);
    void SpawnTutorPrefab(const TutorSettings& tutor);

    std::map<TutorKey, Ref<SceneObject>> _spawnedTutorsMap;

    DESCRIBE_NESTED_ENUM(TutorKey, Hardness, PermanentHotelKeysPart1, LiveEvent)
    DESCRIBE_NESTED_ENUM(ActivationPlace, MainScreen, LevelCompleteWindow)
    DESCRIBE(DynamicTutorActivation, (Component), (tutorsForCheck))
};
