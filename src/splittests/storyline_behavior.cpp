/*
 * Applies the story of the player's group to the levels and reports how fast dialogs are read. A
 * reading coefficient is turned into one of five words, logged and sent. The language goes along
 * as "Locale", as it was stored under LanguageKey.
 */
#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/text.h"
#include "engine/ui/localization.h"
#include "framework/levels/level_config_manager.h"
#include "services/analytics_manager.h"
#include "splittests/behaviors.h"

namespace {
constexpr const char* LanguageKey = "StorylineBehavior_LocalizeStore";
}

StorylineBehavior::StorylineBehavior() {
    // Written while the key is missing, so switching the language later doesn't change what is
    // reported.
    if (!StoredSettings::Has(LanguageKey)) StoredSettings::SetString(LanguageKey, Localization::Current().englishName);
}

std::string StorylineBehavior::GetLocalLang() { return StoredSettings::GetString(LanguageKey); }

void StorylineBehavior::CheckForEnable() {
    Enabled = IsNew;
    // Applied for players outside the test as well: they get A_no_story.
    LevelConfigManager::Instance()->ApplyStorylineData(IsNew && isTesting ? GetCurrentGroupType() : StorylineGroup::A_no_story);
}

bool StorylineBehavior::IsReadingSpeedRecordAvailable() const { return isTesting && Enabled && GetCurrentGroupType() != StorylineGroup::A_no_story; }

const char* StorylineBehavior::GetReadability(float readingTimeCoef) {
    // Compared as double, unlike the steps below. 0.4f is slightly more than 0.4 as a double, so a
    // coefficient of exactly 0.4f is "low", while 0.8f still belongs to "low" too.
    if (static_cast<double>(readingTimeCoef) <= 0.4) return "lowest";
    if (readingTimeCoef <= 0.8f) return "low";
    if (readingTimeCoef <= 1.2f) return "normal";
    return readingTimeCoef <= 1.5f ? "high" : "highest";
}

void StorylineBehavior::SendReadingSpeedData(const std::string& id, float readingTimeCoef) {
    const std::string readability = GetReadability(readingTimeCoef);
    LogInfo("***** Dialog id = " + id + ", readability = " + readability + ", coef = " + NumberText(readingTimeCoef));
    AnalyticsManager::SendEventDialogSpeed(id, readability);
}

std::string StorylineBehavior::GetAdditiveMetrics() const { return GetLevelMetrics({10, 25}); }

void StorylineBehavior::FillWithAdditiveAnalyticsParams(AnalyticsParameters& parameters) const { parameters.emplace_back("Locale", GetLocalLang()); }
