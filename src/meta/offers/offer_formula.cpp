#include "meta/offers/offer_formula.h"

#include <utility>

#include "engine/base/numbers.h"
#include "engine/core/json.h"

struct OfferFormula::Parser {
    const std::string& text;
    const std::size_t operands;
    std::vector<Operation>& done;
    std::size_t at = 0;

    [[noreturn]] void Fail(const std::string& why) const { throw DataError("the formula \"" + text + "\": " + why); }

    std::size_t Find(char end, std::size_t from) const {
        const std::size_t found = text.find(end, from);
        if (found == std::string::npos) Fail(std::string("a \"") + end + "\" is missing");
        return found;
    }

    int LastResult() const { return static_cast<int>(done.size()) - 1; }

    // Gives what is left without a partner.
    Side Parse(std::size_t end) {
        Operation current;
        // The first value becomes the left side, the second one completes the operation.
        const auto put = [&](int Side::*kind, int value) {
            if (!current.left.IsSet()) {
                current.left.*kind = value;
                return;
            }
            current.right.*kind = value;
            done.push_back(std::exchange(current, {}));
        };
        const auto join = [&](bool isOr, std::size_t length) {
            at += length;
            current.isOr = isOr;
            if (!current.left.IsSet()) current.left.result = LastResult();
        };
        while (at < end) {
            switch (text[at]) {
                case '{':
                    put(&Side::operand, ReadOperand());
                    break;
                case 'a':
                    join(false, 3);
                    break;
                case 'o':
                    join(true, 2);
                    break;
                case 'n':
                    at += 3;
                    (current.left.IsSet() ? current.right : current.left).negated = true;
                    break;
                case '(': {
                    at++;
                    const std::size_t before = done.size();
                    const Side only = Parse(Find(')', at));
                    if (done.size() == before && !only.IsSet()) Fail("a group is empty");
                    if (done.size() == before) done.push_back({only, only});
                    put(&Side::result, LastResult());
                    break;
                }
                default:
                    at++;
            }
        }
        return current.left;
    }

    int ReadOperand() {
        const std::size_t end = Find('}', at + 2);
        const int number = NumberFrom<int>(std::string_view(text).substr(at + 1, end - at - 1)).value_or(-1);
        if (number < 0 || static_cast<std::size_t>(number) >= operands)
            Fail("there is no operand " + text.substr(at, end + 1 - at));
        at = end + 1;
        return number;
    }
};

OfferFormula::OfferFormula(const std::string& text, std::size_t operands) { Parser{text, operands, operations}.Parse(text.size()); }

bool OfferFormula::IsTrue(const std::function<bool(int)>& operand) const {
    std::vector<bool> results;
    const auto value = [&](const Side& side) {
        const bool plain = side.operand != -1 ? operand(side.operand) : results[static_cast<std::size_t>(side.result)];
        return plain != side.negated;
    };
    for (const Operation& operation : operations) {
        const bool left = value(operation.left), right = value(operation.right);
        results.push_back(operation.isOr ? left || right : left && right);
    }
    return !results.empty() && results.back();
}
