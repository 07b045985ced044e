#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

class Tracked;

// The game's log lines: "[TypeName] message", and where the sender is to be found, if it has a place.
//
//     Log::Warning(this, "No room is free");
//     Log::Error<ProgressNode>("No such level");    // where there is no object
//     Log::Info("Store", "Ready");
class Log {
public:
    static void Info(const Tracked* sender, std::string_view message);
    static void Warning(const Tracked* sender, std::string_view message);
    static void Error(const Tracked* sender, std::string_view message);

    template <class Sender>
    static void Info(std::string_view message) { Info(ShortName(typeid(Sender)), message); }
    template <class Sender>
    static void Warning(std::string_view message) { Warning(ShortName(typeid(Sender)), message); }
    template <class Sender>
    static void Error(std::string_view message) { Error(ShortName(typeid(Sender)), message); }

    static void Info(std::string_view senderName, std::string_view message);
    static void Warning(std::string_view senderName, std::string_view message);
    static void Error(std::string_view senderName, std::string_view message);

    // "key = value, key = value"
    template <class Dictionary>
    static std::string GetDictLog(const Dictionary& dictionary) {
        std::string text;
        for (const auto& [key, value] : dictionary) text += (text.empty() ? "" : ", ") + key + " = " + value;
        return text;
    }

private:
    static std::string ShortName(const std::type_info& type);
};
