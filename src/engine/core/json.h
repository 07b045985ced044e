#pragma once

#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

// Keeps the order of members. Include <nlohmann/json.hpp> in the .cpp that looks into one.
using Json = nlohmann::ordered_json;

// Data that is not what it should be. The text names the file, the place in it and what is wrong.
class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The whole text must be one document of sane depth; a member that stands twice is an error. `source` is named in errors.
Json ParseJson(std::string_view text, const std::string& source);
