#pragma once

#include <string>

#include "engine/ui/button.h"

class Text;

// A line of text that the player types. A tap brings the keyboard. What its template shows is only a sample.
class InputField : public Selectable {
public:
    enum class Kind { Any, WholeNumber, Number };

    Kind kind = Kind::Any;
    int characterLimit = 0;  // 0: none
    Ref<Text> label;         // the first text on it or below unless set
    Ref<Text> placeholder;   // seen while it is empty; may be absent
    Callbacks<const std::string&> onValueChanged, onEndEdit;

    const std::string& GetText() const { return text; }
    void SetText(const std::string& newText);  // cut to what is allowed; runs the handlers if that is new
    bool HoldsName(int leastLetters) const;   // at least so many letters, or one kanji: that often is a whole name
    bool IsFocused() const { return focused == this; }
    void Focus();
    void Leave();

    // What the keyboard says; the field that has the focus gets it.
    static void Type(const std::string& letters);
    static void EraseLast();
    static InputField* Focused() { return focused; }

protected:
    void Wake() override;
    void Disabled() override;
    void Tapped(const PointerEvent&) override { Focus(); }

private:
    void Show();

    std::string text;
    static Ref<InputField> focused;

    DESCRIBE_NESTED_ENUM(Kind, Any, WholeNumber, Number)
    DESCRIBE(InputField, (Selectable), (text, kind, characterLimit, label, placeholder, onValueChanged, onEndEdit, SetText))
};
