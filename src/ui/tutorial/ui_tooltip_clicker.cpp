/*
 * Opens a tooltip for its object when that is tapped, and keeps the text in step with the language
 * until SetText gives it one of its own. A further tap while the tooltip is there changes nothing,
 * whereas SetText and a change of language also reach the open one.
 */
#include "ui/tutorial/ui_tooltip_clicker.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/templates.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "events/records/window_events.h"
#include "events/while_enabled.h"
#include "ui/tutorial/ui_tooltip_controller.h"

REGISTER(UITooltipClicker);

void UITooltipClicker::Enabled() { SubscribeWhileEnabled<ChangeLanguage, &UITooltipClicker::OnLanguage>(this); }

void UITooltipClicker::Clicked(const PointerEvent&) {
    if (!ignoreTap) TooltipClicked();
}

void UITooltipClicker::TooltipClicked() {
    if (tooltip) return;
    // Looked up at the first tap and then kept; OnLanguage renews it.
    if (localizedText.empty()) localizedText = Localization::Get(localizationKey);
    tooltip = Instantiate(GetTooltipPath(), &Object()).GetComponent<UITooltipController>();
    tooltip->Show(localizedText, *Object().Rect(), withSplit, customOffset);
    // Has to follow Show, which places the body itself. Both coordinates turn over: (30, 150)
    // becomes (-30, -150).
    if (isFixedPos) tooltip->FixPosition(Object().Position().y <= 0 ? FixedPos : -FixedPos);
}

void UITooltipClicker::SetText(const std::string& text, bool inShortLines) {
    isCustomLocalization = true;
    localizedText = text;
    withSplit = inShortLines;
    if (tooltip) tooltip->SetText(text, inShortLines);
}

void UITooltipClicker::OnLanguage() {
    if (isCustomLocalization) return;
    localizedText = Localization::Get(localizationKey);
    if (tooltip) tooltip->SetText(localizedText, false);
}
