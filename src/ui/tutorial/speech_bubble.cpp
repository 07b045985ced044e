/*
 * Wraps a tutorial's text, fits the bubble around it, names the speaker and moves the bubble out
 * of the way. SetBubbleText has to come before SetTapToContinueText, which appends its hint to
 * whatever text is there and leaves less room below. SetBubblePosition sets the height outright
 * while StepAside shifts the bubble from where it stands, so the position has to be set first.
 */
#include "ui/tutorial/speech_bubble.h"

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/core/log.h"
#include "framework/layout/custom_content_fitter.h"
#include "ui/tutorial/portrait.h"

REGISTER(SpeechBubble);

namespace {

constexpr float RoomBelow = 30, RoomBelowHint = 10;  // between the text and the lower margin

std::string NameTerm(Portrait portrait) {
    if (portrait == Portrait::Veruvo) return "TutorTab/Char_Ruzide";
    if (portrait == Portrait::Hostess_WithCat) return "TutorTab/Char_Wendy";
    return "TutorTab/Char_" + EnumName(portrait);
}

}  // namespace

void SpeechBubble::Wake() { _defaultY = Object().Rect()->AnchoredPosition().y; }

void SpeechBubble::SetBubbleText(const std::string& bubbleText, int maxWords, int maxChars) {
    _tapToContinueSet = false;
    if (bubbleText.empty()) return Log::Info(this, "Empty");
    const bool isJapanese = Localization::Current().code == "ja";
    // A copy, so that neither the limits of this one text nor the narrowing below stay for the
    // next.
    WrapLineDescription lines = isJapanese ? _wrapLineDescriptionJapanese : _wrapLineDescription;
    if (maxWords > 0) lines.maxWordCountPerLine = maxWords;
    if (maxChars > 0) lines.maxCharCountPerLine = maxChars;
    const std::string text = Trim(bubbleText);
    // Each round wraps the whole text anew with one character less per line: 15, then 14, until it
    // fits or the limit reaches 0.
    do _bubbleText->SetText(Trim(isJapanese ? lines.WrapUnspaced(text) : lines.Wrap(text)));
    while (_bubbleText->PreferredSize().x > _widestText && --lines.maxCharCountPerLine > 0);  // a line ends after a word, however long
    RefreshLayout(RoomBelow);
}

void SpeechBubble::SetTapToContinueText() {
    // The window asks once for each target it points at; without the flag the hint would be added
    // as often.
    if (std::exchange(_tapToContinueSet, true)) return;
    _bubbleText->SetText(_bubbleText->GetText() + "\n\n<size=40><color=#9b866c>" + Localization::Get("TutorTab/TutorialSkip") + "</color></size>");
    RefreshLayout(RoomBelowHint);
}

void SpeechBubble::RefreshLayout(float roomBelow) {
    _bubbleLayout->padding.bottom = _bubbleLayout->padding.top + roomBelow;
    _contentFitter->RefreshSize();
}

void SpeechBubble::SetCharacterName(Portrait portrait) {
    _characterName->SetActive(portrait != Portrait::None);
    if (portrait != Portrait::None) _characterNameText->SetText(Localization::Get(NameTerm(portrait)));
}

void SpeechBubble::SetBubblePosition(float y) {
    RectTransform& rect = *Object().Rect();
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, y == 0 ? _defaultY : y});
}

void SpeechBubble::SetTextScale(Vec2 scale) {
    _bubbleText->Object().SetLocalScale(scale);
    _characterNameText->Object().SetLocalScale(scale);
}

void SpeechBubble::StepAside(const Box& thing) {
    const Box text = _bubbleText->Object().Rect()->WorldBox();
    if (!text.Overlaps(thing)) return;
    // A text from 2 to 4 and a thing from 3 to 5 give up = 5 - 2 = 3 and down = 4 - 3 = 1, so the
    // bubble sinks by 1. Equal ways go down. WorldUnit turns the distance in the world into the
    // rect's own units.
    const float up = thing.Top() - text.y, down = text.Top() - thing.y;
    RectTransform& rect = *Object().Rect();
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vec2{0, (up < down ? up : -down) / RectTransform::WorldUnit});
}
