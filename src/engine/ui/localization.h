#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/callbacks.h"

// The game's texts in the player's language, from data/texts/CODE.json: {"Category": {"Key": "text"}}.
class Localization {
public:
    // The text of a term, "Category/Key". What a language lacks is shown in English; a term that English lacks is empty, and the
    // log says so once. Whoever may be without a text asks Has first.
    static const std::string& Get(std::string_view term);
    static bool Has(std::string_view term);

    // The text with {0}, {1}... replaced: Format("PlayWindowTab/LevelNumber", 12).
    template <class... Args>
    static std::string Format(std::string_view term, const Args&... arguments) { return FormatText(Get(term), {ArgumentText(arguments)...}); }

    // A number as the player writes it: "2.5", "2,5".
    static std::string Number(float number);
    static std::string Number(double number);

    struct Language {
        std::string name;         // "Русский": for players
        std::string code;         // "ru"
        std::string englishName;  // "Russian": for services
    };
    static const std::vector<Language>& Languages();  // those that there are texts in
    static const Language& Current();
    // By name or code; remembered for later runs. False where there is none such.
    static bool SetLanguage(std::string_view nameOrCode);
    static Callbacks<>& Changed();  // after each SetLanguage, also with the same one

    // Composite formatting: "{1} of {0}"; {{ and }} stand for braces, and a number without an argument stays as it is.
    static std::string FormatText(std::string_view pattern, std::initializer_list<std::string> arguments);

private:
    static std::string ArgumentText(const std::string& text) { return text; }
    static std::string ArgumentText(const char* text) { return text; }
    static std::string ArgumentText(float number) { return Number(number); }
    static std::string ArgumentText(double number) { return Number(number); }
    template <class T>
        requires std::is_integral_v<T>
    static std::string ArgumentText(T number) { return std::to_string(number); }
};
