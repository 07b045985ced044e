#pragma once

#include <vector>

#include "gameplay/operation/playable_entity.h"

// Several stations that are operated as one.
class PlayableEntitySelector : public PlayableEntity {
public:
    enum class SelectionType { First, UntilFirstSuccess, Everyone };

    SelectionType selectionType = SelectionType::First;
    std::vector<Ref<PlayableEntity>> playableEntities;

    void Invoke() override;  // does nothing once none of them wants to be operated
    bool OnStart(Employee& employee) override;
    TaskStatus OnUpdate(Employee& employee) override;
    void OnEnd(Employee& employee, TaskStatus status) override;
    bool IsInstant() const override;  // as long as one takes time, its operator is seen at work

private:
    std::vector<TaskStatus> statuses;  // of the stations, in their order; 0 for those that weren't started

    DESCRIBE_NESTED_ENUM(SelectionType, First, UntilFirstSuccess, Everyone)
    DESCRIBE(PlayableEntitySelector, (PlayableEntity), (selectionType, playableEntities))
};
