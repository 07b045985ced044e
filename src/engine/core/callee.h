#pragma once

#include <cstddef>
#include <string_view>

struct Method;
class Tracked;
class Type;

// Who answers when data calls an object by the name of a method: a component, or a scene object itself, or the first of its
// components that describes the method.
struct Callee {
    Tracked* object;
    const Type* type = nullptr;
    const Method* method = nullptr;  // none: nobody does

    static Callee Find(Tracked& target, std::string_view method);
    bool Takes(std::size_t arguments) const;
};
