/*
 * Puts a sprite on a goal's icon: the one handed to NewSpriteSet, or the config's "def" sprite for
 * the goal's type. The switcher drives such an icon and keeps the completed flag, from which it
 * picks the "green" or "red" sprite and decides whether the labels or the mark are shown.
 */
#include "ui/hud/goal_image.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/levels/goals_config.h"

REGISTER(GoalImage);
REGISTER(GoalImageSwitcher);

Image* GoalImage::GetImage() const { return GetComponent<Image>(); }

// A sprite handed over before the start is kept.
void GoalImage::Start() {
    if (customSprite) GetImage()->sprite = customSprite;
    else ShowDefault();
}

void GoalImage::SetType(LevelGoalType type) {
    _type = type;
    ShowDefault();
}

void GoalImage::NewSpriteSet(Picture* sprite) { GetImage()->sprite = customSprite = sprite; }
void GoalImage::ShowDefault() { GetImage()->sprite = GoalsConfigManager::GetSprite(_type, "def"); }

// Brings labels, mark and icon in line with the stored flag from the outset.
void GoalImageSwitcher::Wake() { SetCompleted(_completed); }

LevelGoalType GoalImageSwitcher::Type() const { return objIcon->Type(); }

void GoalImageSwitcher::SetCompleted(bool completed) {
    _completed = completed;
    if (collectedText) collectedText->Object().SetActive(!completed);
    if (targetText) targetText->Object().SetActive(!completed);
    if (completeMark) completeMark->SetActive(completed);
    objIcon->NewSpriteSet(GoalsConfigManager::GetSprite(Type(), completed ? "green" : "red"));
}

void GoalImageSwitcher::SetInfoInLabels(int goal) {
    if (targetText) targetText->SetText(std::to_string(goal));
}

void GoalImageSwitcher::SetInfoInLabels(int earned, int goal) {
    // Both labels or nothing: 3 of 10 reads "3" and "/10".
    if (!collectedText || !targetText) return;
    collectedText->SetText(std::to_string(earned));
    targetText->SetText("/" + std::to_string(goal));
}

void GoalImageSwitcher::SetDefaultIcon() { objIcon->NewSpriteSet(nullptr); }
