#pragma once

#include <functional>
#include <string>
#include <vector>

// A condition over numbered operands, as tables write it: "{0} or {1} and not ({2} or {3})". It goes from left to right,
// without precedence; two operands without a word between them are joined by "and". A group ends at the next ")".
class OfferFormula {
public:
    OfferFormula() = default;
    // Throws DataError if it makes no sense with so many operands.
    OfferFormula(const std::string& text, std::size_t operands);

    // One without any operation: it is as true as its first operand.
    bool IsPlain() const { return operations.empty(); }
    bool IsTrue(const std::function<bool(int)>& operand) const;

private:
    struct Side {
        int operand = -1, result = -1;  // either an operand or what an earlier operation has given
        bool negated = false;

        bool IsSet() const { return operand != -1 || result != -1; }
    };
    struct Operation {
        Side left, right;
        bool isOr = false;
    };
    struct Parser;

    std::vector<Operation> operations;
};
