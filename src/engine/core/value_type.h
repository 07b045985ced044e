#pragma once

#include <functional>
#include <span>
#include <string>

#include "engine/core/enums.h"
#include "engine/core/json.h"
#include "engine/core/ref.h"

class Reading;
class Type;

// What can be done with the values of one C++ type, without knowing it.
// Every file that uses a type compiles the functions that it brings. So they are few and small, and everything else
// follows from the kind, in one place for all types.
class ValueType {
public:
    enum class Kind { Bool, Integer, Real, Enumeration, Text, Reference, Record, Pointer, List, Set, Map, Other };

    std::string name;
    Kind kind = Kind::Other;
    std::size_t size = 0, alignment = 1;
    bool isSigned = true;                // of whole numbers
    bool isPlain = false;                // copied as bytes
    const ValueType* element = nullptr;  // of a list or set, the values of a map, or what a pointer leads to
    const ValueType* key = nullptr;      // of a map or set
    const Type* record = nullptr;        // of a described class, or the one that a reference leads to

    void Construct(void* at) const;                    // onto raw memory
    void Copy(void* at, const void* from) const;       // onto raw memory; records that are held by pointer are shared
    void Assign(void* value, const void* from) const;  // records that are held by pointer are copied, not shared
    void Reset(void* value) const;                     // to its default
    void Destroy(void* value) const;
    bool Equal(const void* a, const void* b) const;

    void Read(void* value, const Json& json, Reading& reading) const;
    void Write(const void* value, Json& json) const;

    // Calls visit for each reference to an object in the value, which it may exchange.
    void VisitReferences(void* value, const std::function<void(ObjectId&)>& visit) const;

    // Numbers, of any numeric type or enumeration.
    bool IsNumber() const { return kind <= Kind::Enumeration; }
    double ToNumber(const void* value) const;
    void FromNumber(void* value, double number) const;

    // The object that a reference leads to, and a new one if it fits, else none and false.
    Tracked* Object(const void* reference) const;
    bool SetObject(void* reference, Tracked* object) const;

    // Of a list whose entries can be reached: single bits can't.
    std::size_t Count(const void* list) const;
    void* Entry(void* list, std::size_t index) const;

    // What the type brings, as far as its kind needs it.
    void (*construct)(void* at) = nullptr;  // none: zeros
    void (*copy)(void* at, const void* from) = nullptr;
    void (*assign)(void* value, const void* from) = nullptr;
    void (*destroy)(void* value) = nullptr;
    bool (*equal)(const void* a, const void* b) = nullptr;

    std::span<const EnumEntry> (*names)() = nullptr;
    bool (*fits)(Tracked* object) = nullptr;                      // whether the reference may lead there
    void* (*target)(void* pointer, bool make) = nullptr;          // what the pointer leads to; makes a new one if asked to
    void* (*entries)(void* list, std::size_t& count) = nullptr;   // one behind the other
    void (*resize)(void* list, std::size_t count) = nullptr;      // none where the length is fixed
    void* (*insert)(void* container, const void* key) = nullptr;  // into a set or map: the place for the key's value
    void (*erase)(void* container, const void* key) = nullptr;
    void (*visit)(void* container, const std::function<void(const void* key, void* value)>& visit) = nullptr;

    // For what is read and written in a way of its own.
    void (*read)(const ValueType& type, void* value, const Json& json, Reading& reading) = nullptr;
    void (*write)(const ValueType& type, const void* value, Json& json) = nullptr;
    void (*visitReferences)(void* value, const std::function<void(ObjectId&)>& visit) = nullptr;
};
