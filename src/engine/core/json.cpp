#include "engine/core/json.h"

#include <nlohmann/json.hpp>
#include <set>
#include <vector>

namespace {
constexpr int DeepestNesting = 100;  // the game's own data reaches 20; whatever walks through a text uses stack for each
}

// Strict where a plain parser isn't: a member that stands twice would silently win or lose.
Json ParseJson(std::string_view text, const std::string& source) {
    std::vector<std::set<std::string>> open;
    const auto check = [&](int depth, Json::parse_event_t event, Json& parsed) {
        if (depth > DeepestNesting) throw DataError(source + ": it is nested more than " + std::to_string(DeepestNesting) + " deep");
        if (event == Json::parse_event_t::object_start) open.emplace_back();
        if (event == Json::parse_event_t::object_end) open.pop_back();
        if (event == Json::parse_event_t::key && !open.back().insert(parsed.get<std::string>()).second)
            throw DataError(source + ": the member " + parsed.dump() + " stands twice in one object");
        return true;
    };
    try {
        return Json::parse(text, check);
    } catch (const Json::exception& error) {
        std::string what = error.what();
        throw DataError(source + ": " + what.substr(what.find("] ") + 2));
    }
}
