#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/reading.h"
#include "engine/core/value_type.h"

// Types are asked for when they are needed: they may refer to each other.
using ValueTypeFunction = const ValueType& (*)();

struct Field {
    std::string name;
    ValueTypeFunction type;
    std::ptrdiff_t offset;  // within the object

    void* Address(void* object) const { return static_cast<char*>(object) + offset; }
};

struct Method {
    std::string name;
    std::vector<ValueTypeFunction> parameters;
    std::ptrdiff_t offset;    // of the base that has it, within the object
    void (*call)(void* object, Value* arguments, Value& result);

    // Arguments are converted to what the method takes. Throws DataError where there is no way.
    Value Invoke(void* object, std::span<const Value> arguments) const;
};

// The run-time table of a described class: one for scene files, templates, trees, tables, levels and the save.
class Type {
public:
    // Which of a component's hooks its class overrides.
    enum Hook : unsigned {
        HookUpdate = 1, HookLateUpdate = 2, HookStart = 4, HookClicked = 8, HookApplicationPaused = 16, HookApplicationQuit = 32,
    };

    // `file` is the one that registers the class.
    Type(const char* name, const char* file);
    Type(const Type&) = delete;

    std::string name;
    std::vector<const Type*> bases;
    std::vector<Field> fields;  // in declared order, those of the bases first
    std::vector<Method> methods;
    ValueType value;      // of a record, if it can be copied
    ValueType reference;  // to an object of this class
    ValueTypeFunction references = nullptr;  // a list of such, of assets and scene objects
    std::unique_ptr<Tracked> (*create)() = nullptr;  // none for records and abstract classes
    void* (*self)(Tracked* object) = nullptr;  // the object as its own class, for fields and methods
    unsigned hooks = 0;
    bool partOfEngine;  // not of the game

    const Field* FindField(std::string_view name) const;    // exact name
    const Method* FindMethod(std::string_view name) const;  // the first of that name
    bool Is(const Type& other) const;                       // the same, or one of its descendants

    // The registered class of that name, or none.
    static const Type* Find(std::string_view name);
    // All registered classes, by name.
    static std::vector<const Type*> All();
    static bool Register(const char* name, const Type& (*type)());

    // While the table is built: first what the bases have, then its own members, which hide theirs.
    void Inherit(const Type& base, std::ptrdiff_t offset);
    void AddField(const char* name, ValueTypeFunction type, std::ptrdiff_t offset);
    void AddMethod(const char* name, std::vector<ValueTypeFunction> parameters, void (*call)(void* object, Value* arguments, Value& result));

private:
    std::size_t inheritedMethods = 0;
};

// Fills the present members of a record; lists are replaced as a whole. Throws DataError.
void ReadFields(const Type& type, void* object, const Json& json, Reading& reading);
void WriteFields(const Type& type, const void* object, Json& json);

// The value of a field by its path, such as "_hardLevelSetting.ActiveGO" or "goals[2]". With `append`, a list grows
// to hold the entry; "goals[]" adds one. None if there is no such field.
struct FieldPlace {
    void* value = nullptr;
    const ValueType* type = nullptr;
};
FieldPlace FindFieldPlace(const Type& type, void* object, std::string_view path, bool append = true);

// A new record: missing members keep the declared default.
template <class T>
T FromJson(const Json& json, const std::string& source, bool allowUnknown = false) {
    T record{};
    Reading reading(source);
    reading.allowUnknown = allowUnknown;
    ReadFields(TypeOf<T>(), &record, json, reading);
    return record;
}

// Overwrites a live record in place: only present members change.
template <class T>
void Overwrite(T& record, const Json& json, const std::string& source, bool allowUnknown = false) {
    Reading reading(source);
    reading.allowUnknown = allowUnknown;
    ReadFields(TypeOf<T>(), &record, json, reading);
}

// Members in declared order, enumerations as numbers.
template <class T>
void ToJson(const T& record, Json& json) {
    WriteFields(TypeOf<T>(), &record, json);
}
