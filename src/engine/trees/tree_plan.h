#pragma once

#include <string>
#include <utility>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/core/type.h"

// A tree's file, understood: subtrees put in their places, short forms written out.
struct TreePlan {
    struct Node {
        const Type* type;
        Json fields;
        int parent;         // -1 for the root
        std::string place;  // in the file, for errors
    };
    std::vector<Node> nodes;  // in tree order
    Json variables = Json::object();

    // Adds a line to `errors` for each thing that is wrong.
    static TreePlan Read(const Json& document, const std::string& source, std::vector<std::string>& errors);
};

// A task written as a sentence: "$RequestCount > 0", "$Taxi = true", "$seat = $desk.GetSeat($Self)". None if it is no such thing.
Json ReadStatement(std::string_view text);
