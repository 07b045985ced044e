#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "ui/tutorial/wrap_line.h"

class CustomContentFitter;
class HorizontalLayoutGroup;
class Text;
enum class Portrait;

// What a tutorial says: a text in short lines, as large as it needs, with the speaker's name on top.
class SpeechBubble : public Component {
public:
    // A limit of 0 takes the bubble's own. An empty text keeps the one before.
    void SetBubbleText(const std::string& bubbleText, int maxWords, int maxChars);
    void SetTapToContinueText();  // adds the hint that a tap leads on, once for each text
    void SetCharacterName(Portrait portrait);
    void SetBubblePosition(float y);  // 0: where it usually is
    void SetTextScale(Vec2 scale);    // against a mirrored bubble
    void StepAside(const Box& thing);  // up or down, whichever is nearer, if that place of the world lies behind the text

protected:
    void Wake() override;

private:
    void RefreshLayout(float roomBelow);

    Ref<CustomContentFitter> _contentFitter;
    Ref<HorizontalLayoutGroup> _bubbleLayout;  // the text in its margins
    Ref<Text> _bubbleText, _characterNameText;
    Ref<SceneObject> _characterName;
    WrapLineDescription _wrapLineDescription, _wrapLineDescriptionJapanese{6, 15};
    float _widestText = 1050;  // that the narrowest screen has room for beside a speaker
    float _defaultY = 0;       // of the bubble
    bool _tapToContinueSet = false;

    DESCRIBE(SpeechBubble, (Component),
             (_contentFitter, _bubbleLayout, _bubbleText, _characterNameText, _characterName, _wrapLineDescription, _wrapLineDescriptionJapanese, _widestText))
};
