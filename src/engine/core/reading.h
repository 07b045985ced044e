#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/json.h"
#include "engine/core/value.h"

// How data is read: who looks up what it refers to, and what to say when it is wrong.
class Reading {
public:
    explicit Reading(std::string source) : source(std::move(source)) {}

    std::string source;         // the file, for errors
    bool allowUnknown = false;  // a save may hold fields that this version doesn't know

    // For what a person may have changed, such as a save: a field that can't be read keeps its default, and this hears why.
    std::function<void(const std::string& why)> dropped;

    // What a newer version of the game may know: fields that were passed over, and values that were dropped.
    int unknownFields = 0, unknownValues = 0;

    // Finds the scene object or asset that a text refers to, now or once everything has been read, and gives it to
    // `set`, which says whether it fits. Without it, references stay as they are.
    std::function<void(std::string text, std::function<bool(Tracked*)> set, const ValueType& type)> resolve;

    [[noreturn]] void Fail(const std::string& what) const;

    // False if it couldn't be read, and was dropped.
    template <class Read>
    bool Try(Read read) const {
        if (!dropped) {
            read();
            return true;
        }
        try {
            read();
            return true;
        } catch (const DataError& error) {
            dropped(error.what());
            return false;
        }
    }

    // Where we are in the document, for errors: "levels[3]" and then "goals".
    class Step {
    public:
        Step(Reading& reading, std::string_view name) : reading(reading), length(reading.place.size()) {
            if (!reading.place.empty() && !name.starts_with('[')) reading.place += '.';
            reading.place += name;
        }
        ~Step() { reading.place.resize(length); }

    private:
        Reading& reading;
        std::size_t length;
    };
    std::string place;
};

// Each of them throws DataError where the document says something else.
namespace value_types {

void ReadBool(bool& value, const Json& json, Reading& reading);
long long ReadInteger(const Json& json, Reading& reading, long long min, long long max);
double ReadReal(const Json& json, Reading& reading);
void ReadText(std::string& value, const Json& json, Reading& reading);
const Json& RequireList(const Json& json, Reading& reading);
const Json& RequireObject(const Json& json, Reading& reading);
[[noreturn]] void FailEnumeration(const std::string& text, const std::vector<std::string>& names, Reading& reading);
void ReadReference(const Json& json, Reading& reading, const ValueType& type, std::function<bool(Tracked*)> set);
Value ReadPlainValue(const Json& json, Reading& reading);

}  // namespace value_types
