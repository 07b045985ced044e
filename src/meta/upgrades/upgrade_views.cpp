/*
 * Draws the rows and small parts of the upgrades window from the values handed to them; none of
 * them looks into the profile. A list row passes its press on through OnSelectButtonClicked, and
 * the owner decides what follows. A difference row has two looks, maxed and changing, and each
 * Show method sets the look before it fills in the texts.
 */
#include "meta/upgrades/upgrade_views.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/draw/picture.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/config/hotel_upgrade.h"

REGISTER(StarsPanel);
REGISTER(UpgradeElementLevelMarker);
REGISTER(UpgradeElement);
REGISTER(UpgradeElementDifference);
REGISTER(ResourseLabel);

namespace {

// In canvas units.
constexpr float StarWidth = 60, RowHeight = 180, RecommendedRowHeight = 212, SelectedShift = 50;

std::string WithUnit(float number, const std::string& unit) { return Localization::Number(number) + (unit.empty() ? "" : " " + unit); }

}  // namespace

void StarsPanel::SetActiveCount(int count) {
    // The width follows the count so that the row of stars keeps its place in the layout: 3 stars
    // give 180.
    Object().Rect()->SetSize({static_cast<float>(count) * StarWidth, Object().Rect()->Height()});
    for (int i = 0; i < static_cast<int>(_stars.size()); i++) _stars[static_cast<std::size_t>(i)]->SetActive(i < count);
}

void UpgradeElementLevelMarker::Show(bool background, bool obtained, bool delivering) {
    _backgroundImage->SetActive(background);
    _obtainedImage->SetActive(obtained);
    _deliveringImage->SetActive(delivering);
}

// Select calls OnSelectButtonClicked at the moment of the press, so the owner may assign another
// action later without touching the button.
void UpgradeElement::Start() { _selectButton->SetOnly(Bind<&UpgradeElement::Select>(this)); }

void UpgradeElement::SetUpgradeName(const std::string& name) { _upgradeName->SetText(name); }
void UpgradeElement::IsUpgradeEnabled(bool state) { _selectButton->interactable = state; }

void UpgradeElement::SetPanelSelected(bool state) {
    Tween::MoveAnchored(_contentTransform->Rect(), {state ? SelectedShift : 0, 0}, 0.5f).Play();
    _panelImage->sprite = state ? _selectedSprite : _defaultSprite;
    // Has to come after the sprite is set: it may replace it with the recommended one, or return
    // early and leave it.
    CheckRecommended(state);
    _selectedImageArrow->SetActive(state);
}

void UpgradeElement::CheckRecommended(bool wasSelected) {
    if (!_recommendationsEnabled) return;
    _recommendationText->Object().SetActive(isRecommended);
    // Recommended wins over selected; a row that is both is still told apart by its arrow and its
    // shift.
    _panelImage->sprite = isRecommended ? _recommendedSprite : wasSelected ? _selectedSprite : _defaultSprite;
    RectTransform& row = *Object().Rect();
    row.SetSize({row.Width(), isRecommended ? RecommendedRowHeight : RowHeight});
}

// At most one of the three marks is on: under way while the delivery runs, arrived once it has
// ended, and affordable only when nothing is being delivered.
void UpgradeElement::SetDeliveryState(bool isDelivering, bool isDeliveryInProcess, bool canBuyUpgrade) {
    _deliveringImage->SetActive(isDelivering && isDeliveryInProcess);
    _deliveredImage->SetActive(isDelivering && !isDeliveryInProcess);
    _enoughMoneyImage->SetActive(!isDelivering && canBuyUpgrade);
}

// One marker for each level that can be bought.
void UpgradeElement::FillLevelsData(int maxLevel, int currentLevel, bool isDelivering) {
    constexpr int MostMarkersInFullSize = 8;
    // Level 0 needs no marker, so 5 levels give 4. The max keeps a maximum of 0 from turning into
    // a huge unsigned count. Further markers are copies of the first, so the list must hold one
    // before any can be added.
    const std::size_t count = static_cast<std::size_t>(std::max(maxLevel - 1, 0));
    while (_levelMarkers.size() < count) _levelMarkers.push_back(&Instantiate(*_levelMarkers.front(), _levelMarkers.front()->Object().Parent()));
    for (std::size_t i = 0; i < _levelMarkers.size(); i++) {
        UpgradeElementLevelMarker& marker = *_levelMarkers[i];
        // Marker i stands for the step from level i to i + 1. With current level 2 and a delivery,
        // 0 and 1 are obtained, 2 is on its way, and the rest are empty.
        const int level = static_cast<int>(i);
        // Markers left over from a longer use of this row are hidden and kept for later.
        marker.Object().SetActive(i < count);
        // Goes by levels, not markers: 8 levels, with 7 markers, keep the full size, and 9 shrink
        // to 0.9.
        marker.Object().SetLocalScale(maxLevel <= MostMarkersInFullSize ? Vec2{1, 1} : Vec2{0.9f, 0.9f});
        if (level == currentLevel && isDelivering) marker.SetDeliveringState();
        else if (level < currentLevel) marker.SetObtainedState();
        else marker.SetEmptyState();
    }
}

void UpgradeElementDifference::SetImage(Picture* picture) { _parameterImage->sprite = picture; }

void UpgradeElementDifference::ShowMaxed(const UpgradeDiffParamsSetup& parameter, bool isHighest) {
    SetMaxedState(true);
    _parameterName->SetText(parameter.paramName);
    // isHighest picks which of the two numbers stands as the final one.
    _maxedValue->SetText(WithUnit(isHighest ? parameter.paramNewValue : parameter.paramOldValue, parameter.paramMeasureString));
}

void UpgradeElementDifference::ShowChange(const UpgradeDiffParamsSetup& parameter, int level, int maxLevel) {
    SetMaxedState(false);
    _parameterName->SetText(parameter.paramName);
    _oldValue->SetText(WithUnit(parameter.paramOldValue, parameter.paramMeasureString));
    _newValue->SetText(WithUnit(parameter.paramNewValue, parameter.paramMeasureString));
    // One of the two arrows shows; an equal value takes the ordinary one.
    const bool isSmaller = parameter.paramNewValue < parameter.paramOldValue;
    _arrowReverseFiller->Object().SetActive(isSmaller);
    _arrowFiller->Object().SetActive(!isSmaller);
    SetDiffFiller(level, maxLevel);
}

void UpgradeElementDifference::SetMaxedState(bool state) {
    _maxFillImage->SetActive(state);
    _maxedValue->Object().SetActive(state);
    _oldValue->Object().SetActive(!state);
    _newValue->Object().SetActive(!state);
    _arrowImage->SetActive(!state);
}

// Both numbers are shares of all steps: level 2 of 4 fills 0.5 for now and 0.75 for the next
// level. maxed must be above 0, which holds for a caller that passes the last level and shows
// changes only below it.
void UpgradeElementDifference::SetDiffFiller(int current, int maxed) {
    _currentFiller->fillAmount = static_cast<float>(current) / static_cast<float>(maxed);
    _arrowFiller->fillAmount = _arrowReverseFiller->fillAmount = static_cast<float>(current + 1) / static_cast<float>(maxed);
}
