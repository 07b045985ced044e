#pragma once

#include <cstddef>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/core/json.h"
#include "engine/core/ref.h"

class SceneObject;
class ValueType;

// The one description of how values of type T are copied, read and written. Defined where T is registered:
// engine/core/register.h knows the common ones and builds those of described classes and enumerations.
template <class T>
const ValueType& ValueTypeOf();

// Holds one value of any registered type: what trees keep in variables and pass to methods by name.
class Value {
public:
    Value() = default;
    template <class T>
        requires(!std::is_same_v<std::decay_t<T>, Value>)
    Value(T&& value);
    Value(const Value& other);
    Value(Value&& other) noexcept { Take(other); }
    Value& operator=(Value other) noexcept {
        Clear();
        Take(other);
        return *this;
    }
    ~Value() { Clear(); }

    // The default value of a type.
    explicit Value(const ValueType& type);

    explicit operator bool() const { return type != nullptr; }
    const ValueType* Type() const { return type; }
    void* Data() { return heap ? heap : buffer; }
    const void* Data() const { return heap ? heap : buffer; }

    // The value itself, or none if it is of another type.
    template <class T>
    T* As() { return type == &ValueTypeOf<T>() ? static_cast<T*>(Data()) : nullptr; }
    template <class T>
    const T* As() const { return type == &ValueTypeOf<T>() ? static_cast<const T*>(Data()) : nullptr; }

    // The value as a T: numbers into each other, a text into an enumeration, an object into its component.
    // Throws DataError where there is no way.
    template <class T>
    T To() const {
        if (const T* same = As<T>()) return *same;
        T result{};
        ConvertTo(ValueTypeOf<T>(), &result);
        return result;
    }
    void ConvertTo(const ValueType& type, void* target) const;
    Value Converted(const ValueType& type) const;

    bool operator==(const Value& other) const;

private:
    void* Allocate(const ValueType& type);
    void Take(Value& other) noexcept;
    void Clear();

    const ValueType* type = nullptr;
    void* heap = nullptr;  // for what is more than a few bytes
    alignas(8) std::byte buffer[8]{};
};

template <class T>
    requires(!std::is_same_v<std::decay_t<T>, Value>)
Value::Value(T&& value) {
    using Plain = std::decay_t<T>;
    if constexpr (std::is_convertible_v<T, const char*>) {
        new (Allocate(ValueTypeOf<std::string>())) std::string(value);
    } else if constexpr (std::is_pointer_v<Plain>) {
        using Target = Ref<std::remove_const_t<std::remove_pointer_t<Plain>>>;
        new (Allocate(ValueTypeOf<Target>())) Target(const_cast<std::remove_const_t<std::remove_pointer_t<Plain>>*>(value));
    } else {
        new (Allocate(ValueTypeOf<Plain>())) Plain(std::forward<T>(value));
    }
}
