/*
 * Works on values that are known only by their address and a ValueType. A function that the type
 * brings goes first; otherwise the kind decides, and pointers, lists, sets and maps hand their
 * inner values on to the element type, down to numbers and references. Construct and Copy expect
 * raw memory, while Assign, Reset and Destroy expect a live value.
 */
#include "engine/core/value_type.h"

#include <algorithm>
#include <cstring>

#include "engine/core/type.h"

namespace {

template <class T>
T Load(const void* value) {
    // Copied as bytes, since the memory may hold another type of the same size, such as an
    // enumeration that is read as its whole number.
    T loaded;
    std::memcpy(&loaded, value, sizeof loaded);
    return loaded;
}

// Calls use with a zero of the number's own type.
template <class Use>
auto AsNumber(const ValueType& type, Use use) {
    // Must come before the sizes: as a whole number of one byte, a bool could be given a 2, while
    // the cast to bool makes it true.
    if (type.kind == ValueType::Kind::Bool) return use(false);
    if (type.kind == ValueType::Kind::Real) return type.size == sizeof(float) ? use(0.0f) : use(0.0);
    switch (type.size) {
        case 1:  return type.isSigned ? use(std::int8_t{}) : use(std::uint8_t{});
        case 2:  return type.isSigned ? use(std::int16_t{}) : use(std::uint16_t{});
        case 4:  return type.isSigned ? use(std::int32_t{}) : use(std::uint32_t{});
        default: return type.isSigned ? use(std::int64_t{}) : use(std::uint64_t{});
    }
}

using Entries = std::vector<std::pair<const void*, void*>>;

Entries EntriesOf(const ValueType& type, const void* container) {
    Entries entries;
    type.visit(const_cast<void*>(container), [&](const void* key, void* value) { entries.emplace_back(key, value); });
    return entries;
}

}  // namespace

void ValueType::Construct(void* at) const {
    if (construct) construct(at);
    else std::memset(at, 0, size);
}

void ValueType::Copy(void* at, const void* from) const {
    if (isPlain) {
        std::memcpy(at, from, size);
        return;
    }
    if (copy) {
        copy(at, from);
        return;
    }
    Construct(at);
    const auto copyInner = [&](void* place, const void* original) {
        // Construct or resize has already put a default value there, but Copy wants raw memory.
        element->Destroy(place);
        element->Copy(place, original);
    };
    if (kind == Kind::Pointer) {
        if (const void* inner = target(const_cast<void*>(from), false)) copyInner(target(at, true), inner);
    } else if (entries) {
        if (resize) resize(at, Count(from));
        for (std::size_t i = 0; i < Count(from); i++) copyInner(Entry(at, i), Entry(const_cast<void*>(from), i));
    } else {
        for (const auto& [key, value] : EntriesOf(*this, from))
            if (void* place = insert(at, key)) copyInner(place, value);
    }
}

void ValueType::Assign(void* value, const void* from) const {
    // The ways below may empty the value before they read the original, which would lose the
    // content if both were the same.
    if (value == from) return;
    if (assign) {
        assign(value, from);
    } else if (kind == Kind::Pointer) {
        Reset(value);
        // The reset pointer gets an object of its own, so later changes to it don't show in the
        // original. A null original leaves it at its default.
        if (const void* original = target(const_cast<void*>(from), false)) element->Assign(target(value, true), original);
    } else if (entries) {
        // Emptied first, so that no entry keeps anything of its old content: a list of 3 that
        // takes over 2 goes from 3 to 0 to 2.
        if (resize) resize(value, 0), resize(value, Count(from));
        for (std::size_t i = 0; i < Count(from); i++) element->Assign(Entry(value, i), Entry(const_cast<void*>(from), i));
    } else {
        Destroy(value);
        Copy(value, from);
    }
}

void ValueType::Reset(void* value) const {
    Destroy(value);
    Construct(value);
}

void ValueType::Destroy(void* value) const {
    if (destroy) destroy(value);
}

bool ValueType::Equal(const void* a, const void* b) const {
    if (equal) return equal(a, b);
    // Not by bytes: 0.0 and -0.0 differ in theirs but are equal, and a NaN equals nothing, not
    // even itself.
    if (kind == Kind::Real) return ToNumber(a) == ToNumber(b);
    if (IsNumber()) return std::memcmp(a, b, size) == 0;
    if (kind == Kind::Reference) return Object(a) == Object(b);
    if (kind == Kind::Pointer) {
        const void* left = target(const_cast<void*>(a), false);
        const void* right = target(const_cast<void*>(b), false);
        return left == right || (left && right && element->Equal(left, right));
    }
    if (entries) {
        if (Count(a) != Count(b)) return false;
        for (std::size_t i = 0; i < Count(a); i++)
            if (!element->Equal(Entry(const_cast<void*>(a), i), Entry(const_cast<void*>(b), i))) return false;
        return true;
    }
    if (visit) {
        const Entries left = EntriesOf(*this, a), right = EntriesOf(*this, b);
        // The order doesn't count: {1: a, 2: b} equals {2: b, 1: a}. As keys don't repeat, the
        // same size and a match for each left entry are enough. Each entry may be held against all
        // others, so 100 entries can take 10,000 comparisons.
        return left.size() == right.size() && std::ranges::all_of(left, [&](const auto& one) {
                   return std::ranges::any_of(right, [&](const auto& other) {
                       return key->Equal(one.first, other.first) && (!one.second || element->Equal(one.second, other.second));
                   });
               });
    }
    return false;
}

void ValueType::VisitReferences(void* value, const std::function<void(ObjectId&)>& visitor) const {
    if (visitReferences) {
        visitReferences(value, visitor);
    } else if (kind == Kind::Reference) {
        // The visitor gets a copy of the id, which is written back afterwards; that is how it can
        // exchange the reference.
        ObjectId id = Load<ObjectId>(value);
        visitor(id);
        std::memcpy(value, &id, sizeof id);
    } else if (kind == Kind::Record) {
        for (const Field& field : record->fields) field.type().VisitReferences(field.Address(value), visitor);
    } else if (kind == Kind::Pointer) {
        if (void* inner = target(value, false)) element->VisitReferences(inner, visitor);
    } else if (entries && !element->IsNumber() && element->kind != Kind::Text) {
        // Numbers and texts hold no references, so long lists of them are not walked.
        for (std::size_t i = 0; i < Count(value); i++) element->VisitReferences(Entry(value, i), visitor);
    } else if (kind == Kind::Map) {
        visit(value, [&](const void*, void* entry) { element->VisitReferences(entry, visitor); });
    }
}

// A double holds whole numbers exactly up to 2^53; beyond that a 64-bit number may come back
// rounded.
double ValueType::ToNumber(const void* value) const {
    return AsNumber(*this, [&](auto zero) { return static_cast<double>(Load<decltype(zero)>(value)); });
}

void ValueType::FromNumber(void* value, double number) const {
    AsNumber(*this, [&](auto own) {
        // The cast cuts off the fraction: for an int, 2.9 becomes 2 and -2.9 becomes -2. The
        // number must be within the range of the type, as C++ defines no result beyond it.
        own = static_cast<decltype(own)>(number);
        std::memcpy(value, &own, sizeof own);
    });
}

Tracked* ValueType::Object(const void* reference) const { return Tracked::Find(Load<ObjectId>(reference)); }

bool ValueType::SetObject(void* reference, Tracked* object) const {
    // Null fits everywhere. An object that doesn't fit leaves a null reference, not the old one,
    // so a caller that gets false has already lost what was there.
    const bool isFitting = !object || fits(object);
    const ObjectId id = object && isFitting ? object->Id() : ObjectId{};
    std::memcpy(reference, &id, sizeof id);
    return isFitting;
}

std::size_t ValueType::Count(const void* list) const {
    std::size_t count = 0;
    entries(const_cast<void*>(list), count);
    return count;
}

void* ValueType::Entry(void* list, std::size_t index) const {
    std::size_t count = 0;
    // With elements of 4 bytes, index 3 lies 12 bytes behind the first. The index must be below
    // Count, and the address holds only until the list is resized.
    return static_cast<char*>(entries(list, count)) + index * element->size;
}
