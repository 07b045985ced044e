/*
 * Turns terms into texts of the current language, with numbers and arguments filled in. Everything
 * is loaded when first asked for: a search needs the current language, that needs the list of
 * languages, and the texts of a language are read at the first search in them. All this lives in
 * one shared state, which a reset empties; references and pointers handed out before are then
 * void.
 */
#include "engine/ui/localization.h"

#include <charconv>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <unordered_map>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/text.h"

namespace {

// The player's choice is stored under this key; under another one it would not be found again.
constexpr const char* Setting = "Language";

using Texts = std::unordered_map<std::string, std::string>;

struct State {
    std::vector<Localization::Language> languages;
    std::map<std::string, Texts> texts;  // by code, as far as they have been needed
    // Points into languages, so that list must stay unchanged while this is set.
    const Localization::Language* current = nullptr;
    std::set<std::string, std::less<>> missing;  // terms of which the log has told
    Callbacks<> changed;
};

State& Kept() {
    static State state;
    return state;
}

// Flattens categories and keys into terms: "text" under "Key" in "Category" is kept as
// "Category/Key". A language without a file gets no texts, so its searches go on to the first
// language.
Texts ReadTexts(const std::string& code) {
    const std::string path = "texts/" + code;
    const std::optional<std::string> content = Resources::ReadText(path, ".json");
    Texts texts;
    if (!content) return texts;
    const std::string source = "data/" + path + ".json";
    const Json document = ParseJson(*content, source);
    for (const auto& [category, entries] : document.items())
        for (const auto& [key, text] : entries.items()) {
            if (!text.is_string()) throw DataError(source + ": " + category + "/" + key + ": expected a text");
            texts.emplace(category + "/" + key, text.get<std::string>());
        }
    return texts;
}

// A map keeps its entries in place when others are added, so texts found earlier stay valid while
// a further language is read.
const Texts& TextsOf(const std::string& code) {
    const auto [found, isNew] = Kept().texts.try_emplace(code);
    if (isNew) found->second = ReadTexts(code);
    return found->second;
}

const std::string* Find(std::string_view term) {
    for (const std::string& code : {Localization::Current().code, Localization::Languages().front().code}) {
        const Texts& texts = TextsOf(code);
        if (const auto found = texts.find(std::string(term)); found != texts.end()) return &found->second;
    }
    return nullptr;
}

const Localization::Language* FindLanguage(std::string_view nameOrCode) {
    for (const Localization::Language& language : Localization::Languages())
        if (EqualsIgnoringCase(language.name, nameOrCode) || EqualsIgnoringCase(language.code, nameOrCode)) return &language;
    return nullptr;
}

// What the player chose last, or else what the device speaks.
const Localization::Language* FirstLanguage() {
    if (const Localization::Language* chosen = FindLanguage(StoredSettings::GetString(Setting))) return chosen;
    // Two letters are compared with the codes, so a locale "ru-RU" finds "ru". Headless runs don't
    // ask the device.
    const Localization::Language* spoken = Application::IsHeadless() ? nullptr : FindLanguage(Application::DeviceLocale().substr(0, 2));
    return spoken ? spoken : &Localization::Languages().front();
}

// With "," as the mark, "2.5" becomes "2,5". Find is used rather than Get, so a language without a
// mark keeps the point and the log stays quiet.
std::string WithOwnMark(const std::string& number) {
    const std::string* mark = Find("Numbers/DecimalMark");
    return mark ? ReplaceAll(number, ".", *mark) : number;
}

// Replaces the state as a whole, so that current never outlives its list; the listeners go too.
[[maybe_unused]] const bool resets = Frame::OnReset([] { Kept() = State(); });

}  // namespace

const std::vector<Localization::Language>& Localization::Languages() {
    std::vector<Language>& languages = Kept().languages;
    if (languages.empty()) {
        if (const std::optional<std::string> content = Resources::ReadText("texts/languages", ".json")) {
            const Json document = ParseJson(*content, "data/texts/languages.json");
            for (const auto& [code, names] : document.items()) languages.push_back({names.at("name"), code, names.at("englishName")});
        }
        // With this the list is never empty, and others may take its front unchecked.
        if (languages.empty()) languages.push_back({"English", "en", "English"});
    }
    return languages;
}

const Localization::Language& Localization::Current() {
    if (!Kept().current) Kept().current = FirstLanguage();
    return *Kept().current;
}

bool Localization::SetLanguage(std::string_view nameOrCode) {
    const Language* language = FindLanguage(nameOrCode);
    if (!language) return false;
    // Set before the listeners are called, so that the texts they fetch are already in the new
    // language.
    Kept().current = language;
    StoredSettings::SetString(Setting, language->code);
    Kept().changed();
    return true;
}

Callbacks<>& Localization::Changed() { return Kept().changed; }

bool Localization::Has(std::string_view term) { return Find(term) != nullptr; }

const std::string& Localization::Get(std::string_view term) {
    static const std::string none;
    if (const std::string* text = Find(term)) return *text;
    if (!term.empty() && !Kept().missing.contains(term)) LogWarning("there is no text " + *Kept().missing.emplace(term).first + " in data/texts");
    return none;
}

std::string Localization::Number(float number) { return WithOwnMark(NumberText(number)); }
std::string Localization::Number(double number) { return WithOwnMark(NumberText(number)); }

std::string Localization::FormatText(std::string_view pattern, std::initializer_list<std::string> arguments) {
    std::string text;
    const char *at = pattern.data(), *const end = at + pattern.size();
    while (at != end) {
        const char letter = *at++;
        if (letter != '{' && letter != '}') {
            text += letter;
        } else if (at != end && *at == letter) {
            text += *at++;
        } else {
            std::size_t number = 0;
            const auto [after, error] = std::from_chars(at, end, number);
            // Whatever fails here leaves the brace as it is, and reading goes on right behind it:
            // with two arguments, "{7}" stays "{7}". Arguments are not scanned again, so braces in
            // them are harmless to the pattern.
            const bool isPlace = letter == '{' && error == std::errc() && after != end && *after == '}' && number < arguments.size();
            text += isPlace ? arguments.begin()[number] : std::string(1, letter);
            if (isPlace) at = after + 1;
        }
    }
    return text;
}
