#pragma once

#include "engine/core/component.h"

class Text;

// Opens the links of a text: <link="https://...">, or <link="PrivacyPage">, whose address is a setting.
class TextLink : public Component {
public:
    Ref<Text> _textWithLinks;

protected:
    void Clicked(const PointerEvent& event) override;

    DESCRIBE(TextLink, (Component), (_textWithLinks))
};
