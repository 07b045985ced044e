#pragma once

#include <string>
#include <vector>

#include "engine/core/bind.h"
#include "gameplay/presentation/bubble_view.h"
#include "shared/bubble_state.h"

class ObjectPool;

// A bubble that isn't a guest's wish: it goes through colours, each for some seconds, and then bursts.
class ActionBubbleView : public BubbleView {
public:
    static Ref<ObjectPool> Pool;  // of the running hotel

    void Init(SceneObject* position, Picture* icon, std::vector<BubbleState> bubbleStates, Action<> bubbleButtonClicked, Action<> onBubbleExpired,
              Action<int> bubbleStateChanged, const std::string& labelText);
    void Complete();  // its owner got what it wanted
    void ForceEnd();  // it bursts now
    void Clear();
    float SecondsOfColour() const;  // until the next one, or the end

    void OnBubbleButtonPressed() override { _bubbleButtonClicked(); }
    void ApplyRequestBonusVisual() {}  // for the animation that it shares with requests: there is no reward

protected:
    void Update() override;
    void Disabled() override { Clear(); }

private:
    void LaunchNextState();

    std::vector<BubbleState> _bubbleStates;
    Action<> _bubbleButtonClicked, _expireCallback;
    Action<int> _bubbleStateChanged;
    int _stateCounter = -1;
    bool _isTimed = false;  // the current state ends by itself
    double _taskStartTime = 0;

    DESCRIBE(ActionBubbleView, (BubbleView), (Complete, ApplyRequestBonusVisual))
};
