/*
 * Turns the cells of a sheet into typed fields of records that are known only by their type
 * descriptions. ParseToObject and ParseToList split the rows, find each field by name and pass the
 * cell to SetField, which asks the custom parsers first and then tries the built-in kinds. Names
 * without a field are skipped and unreadable numbers become 0, so a bad cell doesn't stop the
 * rest.
 */
#include "framework/config/sheet_parser.h"

#include <cmath>

#include "engine/base/numbers.h"
#include "engine/core/register.h"
#include "engine/core/text.h"

namespace {

// "12.5" or "a word" is no whole number.
int ParseInteger(const std::string& text) {
    std::string digits = Trim(text);
    // A leading plus is dropped, but "+-5" is left alone, or it would turn into "-5".
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.erase(0, 1);
    return NumberFrom<int>(digits).value_or(0);
}

// As sheets write numbers in the American way: "1,500.25", "$3", "(2.5)" or "2.5-" for -2.5. Anything else is 0.
float ParseNumber(const std::string& text) {
    std::string number = Trim(text);
    bool negative = false;
    if (number.size() > 2 && number.front() == '(' && number.back() == ')') {
        negative = true;
        number = Trim(std::string_view(number).substr(1, number.size() - 2));
    } else if (number.size() > 1 && (number.back() == '-' || number.back() == '+') && std::isdigit(static_cast<unsigned char>(number[number.size() - 2]))) {
        // A sign at the end counts only after a digit: "2.5-" becomes "2.5" and negative.
        negative = number.back() == '-';
        number.pop_back();
    }
    const auto take = [&](char sign) {
        if (!number.starts_with(sign)) return false;
        number = Trim(std::string_view(number).substr(1));
        return true;
    };
    // The dollar may stand before or after the sign, so "$-3" and "-$3" both give -3. Inside
    // brackets a minus turns the sign back: "(-3)" is 3.
    take('$');
    if (take('-')) negative = !negative;
    else take('+');
    take('$');

    // Turns away a second sign, as in "--3", and words such as "inf" that a float reader might
    // accept.
    if (number.empty() || !(std::isdigit(static_cast<unsigned char>(number[0])) || number[0] == '.')) return 0;
    // Commas go only from the whole part: "1,500.25" splits into "1,500" and ".25" and joins as
    // "1500.25". Without a dot, find gives npos and min takes the full length.
    const std::size_t fraction = std::min(number.find('.'), number.size());
    number = ReplaceAll(number.substr(0, fraction), ",", "") + number.substr(fraction);
    const float value = NumberFrom<float>(number).value_or(0);
    return negative ? -value : value;
}

// "a, b" and "a-b" are two texts each; dashes win over commas.
std::vector<std::string> ParseTexts(const std::string& text) {
    const char separator = text.find('-') != std::string::npos ? '-' : ',';
    if (text.find(separator) == std::string::npos) return {text};
    // Spaces inside the texts go too: "Old Inn, Bar" gives "OldInn" and "Bar", while a lone "Old
    // Inn" keeps its space.
    return Split(ReplaceAll(text, " ", ""), separator);
}

class FloatArrayParser : public CustomStringParser {
    bool IsOfType(const ValueType& type) const override { return &type == &ValueTypeOf<std::vector<float>>(); }
    bool TryParse(const std::string& text, void* value) const override {
        std::vector<float>& numbers = *static_cast<std::vector<float>*>(value);
        numbers.clear();
        if (text.empty()) return true;
        // A part that is no number still takes its place: "1,x,3" gives 1, 0 and 3.
        for (const std::string& part : Split(text, ',')) numbers.push_back(ParseNumber(part));
        return true;
    }
};

class Vector2Parser : public CustomStringParser {
    bool IsOfType(const ValueType& type) const override { return &type == &ValueTypeOf<Vec2>(); }
    bool TryParse(const std::string& text, void* value) const override {
        const std::vector<std::string> parts = Split(text, ',');
        if (parts.size() < 2) return false;
        *static_cast<Vec2*>(value) = {ParseNumber(parts[0]), ParseNumber(parts[1])};
        return true;
    }
};

const Field* FindFieldOfSheet(const Type& type, std::string_view name) {
    for (const Field& field : type.fields)
        if (EqualsIgnoringCase(field.name, name)) return &field;
    return nullptr;
}

}  // namespace

const std::vector<const CustomStringParser*>& CustomParsers::Parsers() {
    // Static, because SheetParser keeps only a reference to the list, and the list only pointers
    // to the parsers.
    static const FloatArrayParser numbers;
    static const Vector2Parser vectors;
    static const std::vector<const CustomStringParser*> parsers{&numbers, &vectors};
    return parsers;
}

void SheetParser::ParseToObject(const Type& type, void* record, const std::vector<std::string>& rows) const {
    for (const std::string& row : rows) {
        const std::vector<std::string> cells = Split(row, separator);
        if (cells.size() < 2) continue;
        if (const Field* field = FindFieldOfSheet(type, cells[0])) SetField(field->type(), field->Address(record), cells[1]);
    }
}

void SheetParser::ParseToList(const ValueType& listType, void* list, const std::vector<std::string>& rows) const {
    if (rows.empty()) return;
    const std::vector<std::string> header = Split(rows[0], separator);
    const Type& type = *listType.element->record;
    for (std::size_t i = 1; i < rows.size(); i++) {
        // Row i fills entry i - 1, so the list needs at least i entries; one that is already
        // longer isn't shortened.
        if (listType.Count(list) < i) listType.resize(list, i);
        const std::vector<std::string> cells = Split(rows[i], separator);
        for (std::size_t column = 0; column < std::min(cells.size(), header.size()); column++)
            if (const Field* field = FindFieldOfSheet(type, header[column]))
                SetField(field->type(), field->Address(listType.Entry(list, i - 1)), cells[column]);
    }
}

void SheetParser::SetField(const ValueType& type, void* field, const std::string& text) const {
    for (const CustomStringParser* parser : parsers) {
        if (!parser->IsOfType(type)) continue;
        // The first parser for the type decides alone: if the text doesn't fit, the cell isn't
        // tried as another kind.
        parser->TryParse(text, field);
        return;
    }
    // A field of a kind not listed here, and without a parser, stays as it is.
    if (&type == &ValueTypeOf<int>()) *static_cast<int*>(field) = ParseInteger(text);
    else if (&type == &ValueTypeOf<float>()) *static_cast<float*>(field) = ParseNumber(text);
    else if (&type == &ValueTypeOf<std::string>()) *static_cast<std::string*>(field) = text;
    else if (&type == &ValueTypeOf<std::vector<std::string>>()) *static_cast<std::vector<std::string>*>(field) = ParseTexts(text);
}
