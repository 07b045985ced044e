/*
 * Checks how texts are looked up, filled in and written in the chosen language. LocalizationTest
 * brings its own small set of texts, in which Japanese lacks an entry on purpose, while the
 * GameTextsTest cases work on the texts of the game.
 */
#include "engine/ui/localization.h"

#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/files.h"
#include "engine/core/scene_object.h"
#include "engine/ui/text.h"
#include "world.h"

namespace {

class LocalizationTest : public WorldTest {
protected:
    LocalizationTest() {
        WriteData("texts/languages.json", R"({"en": {"name": "English", "englishName": "English"}, "ja": {"name": "日本語", "englishName": "Japanese"}})");
        WriteData("texts/en.json", R"({"Menu": {"Play": "Play", "Level": "Level {0}"}})");
        WriteData("texts/ja.json", R"({"Menu": {"Play": "あそぶ"}})");
    }
};

using GameTextsTest = WorldTest;

// "{0}", "{1}" and the like, in any order.
std::multiset<std::string> Places(const std::string& text) {
    std::multiset<std::string> places;
    // Takes three characters from each opening brace, which fits places with one digit. The
    // multiset ignores order but keeps repeats, so "{1} {0} {0}" differs from "{0} {1}".
    for (std::size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at + 1)) places.insert(text.substr(at, 3));
    return places;
}

}  // namespace

TEST_F(LocalizationTest, TextsFollowTheLanguage) {
    Text& label = SceneObject::Create("label").AddComponent<Text>();
    label.SetKey("Menu/Play");
    EXPECT_EQ(label.GetText(), "Play");
    // A language can be chosen by its own name as well as by its code. The label follows without
    // being set again, because it holds a key.
    EXPECT_TRUE(Localization::SetLanguage("日本語"));
    EXPECT_EQ(Localization::Current().code, "ja");
    EXPECT_EQ(label.GetText(), "あそぶ");

    label.SetText("12");  // a number is no term
    EXPECT_TRUE(Localization::SetLanguage("en"));
    EXPECT_EQ(label.GetText(), "12");
    EXPECT_FALSE(Localization::SetLanguage("Klingon"));
}

TEST_F(LocalizationTest, WhatALanguageLacksIsEnglishAndWhatEnglishLacksIsEmpty) {
    Localization::SetLanguage("ja");
    EXPECT_EQ(Localization::Format("Menu/Level", 12), "Level 12");
    for (int asked = 0; asked < 3; asked++) EXPECT_EQ(Localization::Get("Menu/Nothing"), "");
    // The lack is logged once, however often the text is asked for.
    EXPECT_EQ(std::ranges::count_if(lines, [](const std::string& line) { return line.find("no text Menu/Nothing") != line.npos; }), 1);
}

TEST_F(LocalizationTest, PatternsTakeTheirArguments) {
    // Doubled braces become single ones. {2} has no argument and {x} is no number, so both stay as
    // they are.
    EXPECT_EQ(Localization::FormatText("{1} of {0}, {{0}} {2} {x}", {"a", "b"}), "b of a, {0} {2} {x}");
    EXPECT_EQ(Localization::FormatText("{", {}), "{");
}

TEST_F(GameTextsTest, NumbersAreWrittenAsThePlayersWriteThem) {
    for (const auto& [language, number] : {std::pair{"en", "2.5"}, {"ru", "2,5"}}) {
        Localization::SetLanguage(language);
        EXPECT_EQ(Localization::Format("UpgradesWindowTab/SecLong", 2.5f).substr(0, 3), number);
    }
    // Runs in the last language of the loop, Russian, hence the comma in 4,99. Large numbers are
    // written out without an exponent.
    for (const auto& [price, text] : {std::pair{200000.0, "200000"}, {4.99, "4,99"}, {1e12, "1000000000000"}}) EXPECT_EQ(Localization::Number(price), text);
}

TEST_F(GameTextsTest, TranslationsHaveThePlacesOfTheirOriginals) {
    const Json english = ParseJson(*Resources::ReadText("texts/en.json"), "en");
    for (const Localization::Language& language : Localization::Languages()) {
        const Json texts = ParseJson(*Resources::ReadText("texts/" + language.code + ".json"), language.code);
        for (const auto& [category, entries] : texts.items())
            for (const auto& [key, text] : entries.items()) {
                const std::string term = language.code + ": " + category + "/" + key;
                // Has to come before the next line: indexing a constant Json with a missing key is
                // undefined.
                ASSERT_TRUE(english.contains(category) && english[category].contains(key)) << term << " has no English text";
                EXPECT_EQ(Places(text.get<std::string>()), Places(english[category][key].get<std::string>())) << term;
            }
    }
}
