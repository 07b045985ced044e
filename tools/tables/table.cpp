/*
 * Reads comma-separated tables into rows of named cells and turns single cells into JSON, lists or
 * amounts; in the other direction it reduces records to what differs from a new one and lays JSON
 * out as text. ReadTable drops empty cells, so for a row an empty cell and a missing column are
 * the same. Callers use up a row through Take, which lets them treat the rest of its cells as a
 * group.
 */
#include "tables/table.h"

#include "engine/base/files.h"
#include "engine/core/text.h"

std::string ReadData(const std::string& path) {
    if (std::optional<std::string> text = Resources::ReadText(path)) return *text;
    throw DataError("data/" + path + " is missing");
}

bool TableRow::Has(const std::string& column) const { return std::ranges::find(cells, column, &std::pair<std::string, std::string>::first) != cells.end(); }

// A second Take of the same column finds nothing and gives an empty text, so the order of calls
// decides who gets a cell.
std::string TableRow::Take(const std::string& column) {
    const auto cell = std::ranges::find(cells, column, &std::pair<std::string, std::string>::first);
    if (cell == cells.end()) return {};
    std::string text = std::move(cell->second);
    cells.erase(cell);
    return text;
}

std::vector<TableRow> ReadTable(const std::string& path) {
    const std::vector<std::string> lines = Split(ReplaceAll(ReadData(path), "\r", ""), '\n');
    // Each comma separates, also one within quotes; that is why lists in a cell use semicolons.
    const std::vector<std::string> header = Split(lines[0], ',');
    std::vector<TableRow> rows;
    for (std::size_t i = 1; i < lines.size(); i++) {
        if (Trim(lines[i]).empty()) continue;
        TableRow row{"data/" + path + ", line " + std::to_string(i + 1), {}};
        const std::vector<std::string> cells = Split(lines[i], ',');
        // Also keeps the loop below within `cells`, as it counts by the header.
        if (cells.size() != header.size()) throw DataError(row.place + ": it has " + std::to_string(cells.size()) + " cells, not " + std::to_string(header.size()));
        for (std::size_t column = 0; column < header.size(); column++)
            if (!cells[column].empty()) row.cells.emplace_back(header[column], cells[column]);
        rows.push_back(std::move(row));
    }
    return rows;
}

Json ReadCell(const std::string& cell) {
    // With false as its last argument, parse gives a discarded value instead of throwing: "5"
    // becomes a number, "Calm" stays text.
    const Json value = Json::parse(cell, nullptr, false);
    return value.is_discarded() ? Json(cell) : value;
}

Json ReadCell(const std::string& cell, const ValueType& type) {
    // Text is never parsed, or a name such as "12" would turn into a number.
    if (type.kind == ValueType::Kind::Text) return cell;
    if (type.kind != ValueType::Kind::List) return ReadCell(cell);
    Json list = Json::array();
    for (const std::string& entry : Split(cell, ';')) list.push_back(ReadCell(Trim(entry), *type.element));
    return list;
}

Amount ReadAmount(const std::string& cell, int unlessSaid) {
    const std::vector<std::string> parts = Split(cell, ':');
    const auto number = [&](std::size_t part) { return std::atoi(parts[part].c_str()); };
    // "DrinkItem:5:1" gives count 5 and limit 1. Without a count `unlessSaid` is used, and if that
    // is 0 the check below throws, as it does for "Candies:x", where atoi gives 0.
    const Amount amount{parts[0], parts.size() > 1 ? number(1) : unlessSaid, parts.size() > 2 ? number(2) : 0};
    if (amount.count <= 0 || parts.size() > 3) throw DataError("how many are \"" + cell + "\"? Expected something like " + parts[0] + ":5");
    return amount;
}

Json WhatDiffers(const ValueType& type, void* value) {
    Json json;
    if (type.kind == ValueType::Kind::Record) {
        Value fresh(type);
        json = Json::object();
        for (const Field& field : type.record->fields) {
            // Both sides are reduced the same way before they are compared, so a nested record is
            // left out when it equals the one in a new parent.
            const Json member = WhatDiffers(field.type(), field.Address(value));
            if (member != WhatDiffers(field.type(), field.Address(fresh.Data()))) json[field.name] = member;
        }
    } else if (type.kind == ValueType::Kind::List && type.element->kind == ValueType::Kind::Record) {
        json = Json::array();
        // An entry without differences still goes in as {}, which keeps the number and order of
        // entries.
        for (std::size_t i = 0; i < type.Count(value); i++) json.push_back(WhatDiffers(*type.element, type.Entry(value, i)));
    } else {
        type.Write(value, json);
        // A float widened to double would show digits it never had, 0.1 as 0.10000000149011612.
        if (json.is_number_float()) json = Json::parse(NumberText(static_cast<float>(json)));
    }
    return json;
}

namespace {

// In one line what fits there.
std::string Pretty(const Json& json, const std::string& indent, bool inOneLine) {
    if (!json.is_structured()) return json.dump();
    const std::string inner = indent + "  ";
    std::string text;
    for (const auto& [name, value] : json.items()) {
        if (!text.empty()) text += inOneLine ? ", " : ",";
        if (!inOneLine) text += "\n" + inner;
        if (json.is_object()) text += Json(name).dump() + ": ";
        text += inOneLine ? Pretty(value, "", true) : Pretty(value, inner, false);
    }
    if (!inOneLine) {
        // Tries the whole value in one line once its parts are laid out, and keeps that if it ends
        // within 140 characters, indent included. The call with inOneLine set doesn't come here
        // again, which ends the recursion.
        if (const std::string line = Pretty(json, "", true); indent.size() + line.size() <= 140) return line;
        text += "\n" + indent;
    }
    return json.is_array() ? "[" + text + "]" : "{" + text + "}";
}

}  // namespace

std::string Pretty(const Json& json) { return Pretty(json, "", false) + "\n"; }
