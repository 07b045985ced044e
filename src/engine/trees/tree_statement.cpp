/*
 * Rewrites a sentence as the JSON object of a task, which the plan reader then treats like one
 * written out. ReadStatement tries a call first, then a lone variable, then the operators. Null
 * means that the text is no sentence, and the caller takes it for the name of a task. Only the
 * form is looked at here, not whether a variable or method exists.
 */
#include <algorithm>
#include <array>

#include "engine/core/text.h"
#include "engine/trees/tree_plan.h"

namespace {

bool IsName(std::string_view text) {
    // The characters are taken as unsigned because std::isalnum must not be given negative values.
    return !text.empty() && std::all_of(text.begin(), text.end(), [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}
bool IsVariable(std::string_view text) { return text.starts_with('$') && IsName(text.substr(1)); }

// A number, true, false, none, $variable, 'a text' or a word.
Json Term(const std::string& text) {
    if (text == "none") return nullptr;
    // Quotes keep 'true' or '5' a text. The size test stops a single quote from counting as both
    // ends.
    if (text.size() > 1 && text.front() == '\'' && text.back() == '\'') return text.substr(1, text.size() - 2);
    // Parsing without exceptions gives a discarded value for a plain word, which is neither number
    // nor boolean and so stays text.
    const Json value = Json::parse(text, nullptr, false);
    return value.is_number() || value.is_boolean() ? value : Json(text);
}

// Terms between commas; a comma inside 'a text' belongs to it.
Json Terms(std::string_view text) {
    Json terms = Json::array();
    std::string term;
    bool quoted = false;
    // The added comma closes the last term. "$a, 'x, y', 3" gives "$a", "x, y" and the number 3;
    // empty terms are dropped, so "()" has no arguments.
    for (const char c : std::string(text) + ',') {
        if (c == '\'') quoted = !quoted;
        if (c != ',' || quoted) {
            term += c;
        } else if (const std::string whole = Trim(std::exchange(term, {})); !whole.empty()) {
            terms.push_back(Term(whole));
        }
    }
    return terms;
}

// "$result = $object.Method(arguments)", where only the method must be there.
Json ReadCall(std::string_view text) {
    // "$seat = $desk.GetSeat($Self)" gives result $seat, object $desk, method GetSeat and the
    // argument "$Self".
    const std::size_t open = text.find('(');
    std::string head = Trim(text.substr(0, open));
    Json call = Json::object();
    if (const std::size_t equals = head.find('='); equals != std::string::npos) {
        call["result"] = Trim(head.substr(0, equals));
        if (!IsVariable(call["result"].get<std::string>())) return nullptr;
        // For "$a == F()" this leaves "= F", which is no name, so it isn't taken for a call.
        head = Trim(head.substr(equals + 1));
    }
    if (const std::size_t dot = head.find('.'); dot != std::string::npos) {
        const std::string target = head.substr(0, dot);
        if (!IsVariable(target) && !IsName(target)) return nullptr;
        // With $ it is a variable that holds the object, without it the name of a component class.
        call[target.starts_with('$') ? "object" : "component"] = target;
        head = head.substr(dot + 1);
    }
    if (!IsName(head)) return nullptr;
    call["method"] = head;
    // Leaves out both brackets: in "F(1, 2)", with the bracket at 1 and 7 characters, these are
    // the 4 from position 2.
    call["arguments"] = Terms(text.substr(open + 1, text.size() - open - 2));
    return {{"Call", std::move(call)}};
}

struct Operator {
    std::string_view sign;
    const char* comparison;  // none for an assignment
};
// Signs of two characters come first, or "<=" would be taken for "<".
constexpr std::array<Operator, 9> Operators{{
    {"==", "Equal"}, {"!=", "Different"}, {"<=", "AtMost"}, {">=", "AtLeast"}, {"+=", nullptr}, {"-=", nullptr}, {"<", "Less"}, {">", "More"}, {"=", nullptr},
}};

}  // namespace

Json ReadStatement(std::string_view text) {
    if (text.ends_with(')') && text.find('(') != std::string_view::npos) return ReadCall(text);
    if (!text.starts_with('$')) return nullptr;
    if (IsVariable(text)) return {{"Compare", {{"left", text}, {"right", true}}}};

    // In "$RequestCount > 0" the sign is at 14, which gives Compare with "More" and 0. Without a
    // sign `end` is the size, no operator fits, and the result is null.
    const std::size_t end = std::min(text.size(), text.find_first_of("=!<>+-"));
    const std::string left = Trim(text.substr(0, end));
    for (const auto& [sign, comparison] : Operators) {
        if (!text.substr(end).starts_with(sign) || !IsVariable(left)) continue;
        const Json right = Term(Trim(text.substr(end + sign.size())));
        if (comparison) return {{"Compare", {{"left", left}, {"is", comparison}, {"right", right}}}};
        if (sign == "=") return {{"SetVar", {{"variable", left}, {"value", right}}}};
        // Both += and -= become AddInt, so "$n -= 2" adds -2, and "$n += 1.5" is no sentence.
        if (!right.is_number_integer()) return nullptr;
        return {{"AddInt", {{"variable", left}, {"amount", sign == "+=" ? right.get<int>() : -right.get<int>()}}}};
    }
    return nullptr;
}
