#pragma once

#include <string>
#include <vector>

#include "engine/core/callbacks.h"
#include "framework/core/singleton.h"

class Assistance;
class Employee;
class ObjectPool;
class Personality;
class Picture;

// Over whom a hint concerns.
class HintBubble : public Component {
public:
    Ref<Employee> fullHands;  // it goes as soon as one of them is free; none for other hints

protected:
    void Update() override;

    DESCRIBE(HintBubble, (Component), ())
};

// Shows the player what is missing: arrows at everything tagged with a hint, and a bubble over whom it concerns.
class AssistanceController : public Singleton<AssistanceController> {
public:
    static constexpr const char* FullHands = "no-hands";  // a hint

    Callbacks<const std::string&> onNewAssist;  // something that is tagged with a hint came or was switched on

    static void Show(const std::string& hint, Personality* personality);

    void CallHintArrows(SceneObject& target) const;
    void CallHintBubble(Personality& personality, const std::string& hint) const;
    static Picture* GetHintIcon(const std::string& hint);  // or none

private:
    friend class Assistance;

    Ref<ObjectPool> hintArrows, hintBubbles;
    std::vector<Ref<Assistance>> hintArrowsList;

    DESCRIBE(AssistanceController, (Component), (onNewAssist, hintArrows, hintBubbles))
};

// Tags something in the hotel with a hint: the name of the item that is to be had there, or of an icon.
class Assistance : public Component {
public:
    std::string infoValue;

    static Assistance& AddTo(SceneObject& object, const std::string& hint);
    void Show(Personality* personality) const;

protected:
    void Wake() override;
    void Enabled() override;
    void Destroyed() override;

    DESCRIBE(Assistance, (Component), (infoValue))
};
