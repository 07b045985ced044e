#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/register.h"

// Reads tables of data/ and writes files as a person would.

std::string ReadData(const std::string& path);

// The content of each file, by its path below data/.
using WrittenFiles = std::map<std::string, std::string>;

struct TableRow {
    std::string place;  // for messages
    std::vector<std::pair<std::string, std::string>> cells;  // by column, without those that are empty

    bool Has(const std::string& column) const;
    std::string Take(const std::string& column);  // and removes it; empty if there is none
};

// The first row names the columns.
std::vector<TableRow> ReadTable(const std::string& path);

// Numbers and true or false as such, everything else as text; a list where its type is one.
Json ReadCell(const std::string& cell);
Json ReadCell(const std::string& cell, const ValueType& type);

// The record whose fields the columns name; what has no cell stays as a new one has it.
template <class T>
T ReadRow(const TableRow& row) {
    Json json = Json::object();
    for (const auto& [column, cell] : row.cells) {
        const Field* field = TypeOf<T>().FindField(column);
        if (!field) throw DataError(row.place + ": there is no column \"" + column + "\"");
        json[column] = ReadCell(cell, field->type());
    }
    return FromJson<T>(json, row.place);
}

// "Candies:2": what, and how many; "DrinkItem:5:1": and how many of them at most for one guest. Where nothing is said, there
// are as many as `unlessSaid`, if that is anything.
struct Amount {
    std::string what;
    int count = 0, limit = 0;
};
Amount ReadAmount(const std::string& cell, int unlessSaid = 0);

// A record without what a new one has as well.
Json WhatDiffers(const ValueType& type, void* value);
template <class T>
Json WhatDiffers(T& record) { return WhatDiffers(ValueTypeOf<T>(), &record); }

std::string Pretty(const Json& json);
