#pragma once

#include <string>
#include <string_view>
#include <vector>

class Type;
class ValueType;

// Reads the cells of one kind of field.
class CustomStringParser {
public:
    virtual ~CustomStringParser() = default;
    virtual bool IsOfType(const ValueType& type) const = 0;
    // Leaves the value as it is, and returns false, if the text doesn't fit.
    virtual bool TryParse(const std::string& text, void* value) const = 0;
};

namespace CustomParsers {
// What the tables share: lists of numbers, and vectors.
const std::vector<const CustomStringParser*>& Parsers();
}  // namespace CustomParsers

// Puts the text of a sheet into records, by the names of their fields, whatever the case of the letters.
class SheetParser {
public:
    SheetParser(char separator, const std::vector<const CustomStringParser*>& parsers) : separator(separator), parsers(parsers) {}

    // One field a row: its name, then its value.
    void ParseToObject(const Type& type, void* record, const std::vector<std::string>& rows) const;

    // The first row names the fields, each further one fills a record: existing ones first, then new ones.
    void ParseToList(const ValueType& listType, void* list, const std::vector<std::string>& rows) const;

    void SetField(const ValueType& type, void* field, const std::string& text) const;

private:
    char separator;
    const std::vector<const CustomStringParser*>& parsers;
};
