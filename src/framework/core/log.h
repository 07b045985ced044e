#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

class Tracked;

// The game's log lines: "[TypeName] message", and where the sender is to be found, if it has a place.
//
//     Log::Warning(this, "No room is free");
//     Log::Error<ProgressNode>("No such level");  // where there is no object
//     Log::Info("Store", "Ready");
class Log {
public:
    class Sender {
    public:
        Sender(const Tracked* object);
        Sender(const std::type_info& type);
        Sender(std::string name) : name(std::move(name)) {}
        Sender(const char* name) : name(name) {}

    private:
        friend class Log;
        std::string name;
        std::string place;  // "\nat Hotel_01/Reception/desk"
    };

    static void Info(const Sender& sender, std::string_view message);
    static void Warning(const Sender& sender, std::string_view message);
    static void Error(const Sender& sender, std::string_view message);

    template <class T>
    static void Info(std::string_view message) { Info(typeid(T), message); }
    template <class T>
    static void Warning(std::string_view message) { Warning(typeid(T), message); }
    template <class T>
    static void Error(std::string_view message) { Error(typeid(T), message); }

    // "key = value, key = value"
    template <class Dictionary>
    static std::string GetDictLog(const Dictionary& dictionary) {
        std::string text;
        for (const auto& [key, value] : dictionary) text += (text.empty() ? "" : ", ") + key + " = " + value;
        return text;
    }

private:
    static std::string Line(const Sender& sender, std::string_view message);
};
