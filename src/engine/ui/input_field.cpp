/*
 * Holds a line of text that is typed into the one field with the focus. Type and EraseLast go
 * through SetText, which filters the text and runs the handlers if something changed. Focus and
 * Leave move the shared `focused`, switch the keyboard and refresh the label.
 */
#include "engine/ui/input_field.h"

#include <algorithm>

#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"

REGISTER(InputField);

Ref<InputField> InputField::focused;

namespace {

// In UTF-8 the further bytes of a letter look like 10xxxxxx; any other byte starts one.
bool IsStartOfLetter(char byte) { return (byte & 0xC0) != 0x80; }

// The text as far as the field takes it: whole letters, and for numbers only what they are made of.
std::string Allowed(const std::string& text, InputField::Kind kind, int limit) {
    std::string allowed;
    int letters = 0;
    for (const char byte : text) {
        // Drops line breaks, for example from pasted text. Without the cast, bytes of a kanji
        // could be negative where char is signed, and be dropped as well.
        if (static_cast<unsigned char>(byte) < ' ') continue;
        const bool isSign = byte == '-' && allowed.empty();
        // As a Number, "1-2.5.3" becomes "12.53": a sign counts at the front, a point once.
        const bool isPoint = byte == '.' && kind == InputField::Kind::Number && allowed.find('.') == std::string::npos;
        if (kind != InputField::Kind::Any && !isSign && !isPoint && (byte < '0' || byte > '9')) continue;
        // Stops at the first byte of the letter too many, so no letter is cut in half.
        if (IsStartOfLetter(byte) && limit > 0 && ++letters > limit) break;
        allowed += byte;
    }
    return allowed;
}

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    if (InputField* field = InputField::Focused()) field->Leave();
});

}  // namespace

void InputField::Wake() {
    if (!label) label = Object().GetComponentInChildren<Text>(true);
    if (!label) return;
    label->rich = false;  // what a player types is shown as it stands
    Show();
}

void InputField::SetText(const std::string& newText) {
    const std::string allowed = Allowed(newText, kind, characterLimit);
    // Compared after filtering: a letter beyond the limit runs no handlers.
    if (allowed == text) return;
    text = allowed;
    Show();
    onValueChanged(text);
}

// A kanji takes three bytes, a Latin or Cyrillic letter two at most.
bool InputField::HoldsName(int leastLetters) const {
    const auto letters = std::ranges::count_if(text, IsStartOfLetter);
    return letters >= leastLetters || (letters == 1 && text.size() > 2);
}

void InputField::Focus() {
    if (IsFocused()) return;
    // The other field leaves while it still has the focus, as Leave does nothing without it.
    if (focused) focused->Leave();
    focused = this;
    Input::ShowKeyboard(true);
    Show();
}

void InputField::Leave() {
    if (!IsFocused()) return;
    // Cleared first, so that Show drops the bar and handlers find the field left.
    focused = nullptr;
    Input::ShowKeyboard(false);
    Show();
    onEndEdit(text);
}

void InputField::Disabled() {
    Selectable::Disabled();
    Leave();
}

void InputField::Type(const std::string& letters) {
    if (focused) focused->SetText(focused->text + letters);
}

void InputField::EraseLast() {
    if (!focused || focused->text.empty()) return;
    std::string shorter = focused->text;
    while (!IsStartOfLetter(shorter.back())) shorter.pop_back();
    shorter.pop_back();
    focused->SetText(shorter);
}

void InputField::Show() {
    // The bar stands for the cursor and never gets into `text`.
    if (label) label->SetText(IsFocused() ? text + "|" : text);
    if (placeholder) placeholder->Object().SetActive(text.empty() && !IsFocused());
}
