// What the player reads: complete, in every language.

#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <sstream>

#include "engine/base/files.h"
#include "engine/core/enums.h"
#include "engine/core/json.h"
#include "engine/ui/localization.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/config/inapp_config.h"
#include "framework/config/resource_config.h"
#include "shared/level_goal_type.h"
#include "world.h"

namespace {

using Texts = std::map<std::string, std::string>;

// Flattens the file of a language, so that a text is found under its category and key joined by a
// slash. The file has to exist.
Texts ReadTexts(const std::string& language) {
    Texts texts;
    const std::string file = "texts/" + language;
    const Json categories = ParseJson(*Resources::ReadText(file, ".json"), file);
    for (const auto& [category, keys] : categories.items())
        for (const auto& [key, text] : keys.items()) texts[category + "/" + key] = text.get<std::string>();
    return texts;
}

// Collects the first group of each match, so a pattern needs one; the set drops repeats and order.
std::set<std::string> All(const std::string& text, const char* pattern) {
    const std::regex regex(pattern);
    std::set<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), regex), end; match != end; ++match) found.insert((*match)[1]);
    return found;
}

}  // namespace

class TextsTest : public WorldTest {};

TEST_F(TextsTest, EveryLanguageSaysTheSame) {
    const Texts english = ReadTexts("en");
    for (const Localization::Language& language : Localization::Languages()) {
        const Texts own = ReadTexts(language.code);
        for (const auto& [term, text] : english) {
            const auto found = own.find(term);
            // A missing term becomes an empty text and fails the same check as one left blank.
            const std::string translated = found == own.end() ? "" : found->second;
            EXPECT_FALSE(translated.empty()) << language.name << " lacks " << term;
            // Placeholders are compared as sets: "{1} of {0}" agrees with "{0} of {1}", as word
            // order differs between languages, but a text without {1} fails.
            EXPECT_EQ(All(translated, "(\\{\\d\\})"), All(text, "(\\{\\d\\})")) << language.name << ": " << term;
        }
        // The other way round, for terms left over in a translation.
        for (const auto& [term, text] : own) EXPECT_TRUE(english.contains(term)) << "English lacks " << term;
    }
}

TEST_F(TextsTest, WhateverTheGameAsksForIsThere) {
    // The path is relative, so the test has to run in the folder that holds src.
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".cpp") continue;
        std::stringstream code;
        code << std::ifstream(file.path()).rdbuf();
        // Finds quoted terms whose category ends in Tab or Window. One followed by " +", such as
        // "LocationOpenWindow/NewHotel" +, is just the beginning of a term put together at run
        // time and can't be looked up, so it is left out.
        for (const std::string& term : All(code.str(), "\"(\\w+(?:Tab|Window)/\\w+)\"(?! \\+)")) EXPECT_TRUE(Localization::Has(term)) << term << ", in " << file.path();
    }
    for (const LevelGoalType goal : EnumValues<LevelGoalType>()) {
        // None and Goals are not shown to the player, so they need no text.
        const bool isShown = goal != LevelGoalType::None && goal != LevelGoalType::Goals;
        EXPECT_TRUE(!isShown || Localization::Has("ObjectivesTab/" + EnumName(goal))) << EnumName(goal);
    }
    // A term has to begin with a capital here, which keeps out a path such as items/tea.
    for (const char* folder : {"trees/tutorials", "configs"})  // where names of files begin with a small letter
        for (const std::string& file : Resources::List(folder, ".json"))
            for (const std::string& term : All(*Resources::ReadText(file), "\"([A-Z]\\w+/\\w+)\""))
                EXPECT_TRUE(Localization::Has(term)) << term << ", in " << file;
    for (const BundleInApp& bundle : InappConfigManager::Main().Bundles) EXPECT_TRUE(Localization::Has("ShopWindowTab/" + bundle.Name)) << bundle.ShopId;
}

TEST_F(TextsTest, EachUpgradeSaysWhatItIsAndWhatItChanges) {
    ResourceConfigManager::ReloadMainCoinResource();
    for (const HotelName hotel : EnumValues<HotelName>()) {
        const std::string file = "upgrades/" + EnumName(hotel);
        // A hotel without a file of upgrades is passed over.
        if (!Resources::ReadText(file, ".json")) continue;
        for (const HotelUpgradeBase* upgrade : Assets::Load<HotelUpgradesAsset>(file)->setOfUpgradesForHotel) {
            for (const std::string& text : {upgrade->upgradeName, upgrade->upgradeDescription})
                EXPECT_TRUE(Localization::Has("UpgradesWindowTab/" + text)) << file << ": " << text;
            for (const UpgradeDiffParamsSetup& parameter : upgrade->GetUpgradeParamsInfo(0))
                EXPECT_FALSE(parameter.paramName.empty()) << file << ": " << EnumName(parameter.paramImage);
        }
    }
}
