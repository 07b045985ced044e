#pragma once

#include <string>
#include <vector>

#include "engine/core/scene_object.h"
#include "engine/ui/button.h"

class Text;

// Shows one of several texts; a tap opens the list to choose from.
class Dropdown : public Selectable {
public:
    Callbacks<int> onValueChanged;
    Ref<Text> caption;  // the first text on it or below unless set

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> newOptions);
    int Value() const { return value; }
    void SetValue(int index);  // runs the handlers if that is new
    void Open();
    void Close();

protected:
    void Wake() override;
    void Tapped(const PointerEvent&) override { list ? Close() : Open(); }
    void Disabled() override;

private:
    void Show();
    void Choose(int index);

    std::vector<std::string> options;
    int value = 0;
    Ref<SceneObject> list;

    DESCRIBE(Dropdown, (Selectable), (options, value, onValueChanged, caption, SetValue))
};
