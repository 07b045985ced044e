#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/json.h"
#include "engine/core/value.h"

class SceneObject;

// How data is read: who looks up what it refers to, and what to say when it is wrong.
class Reading {
public:
    explicit Reading(std::string source) : source(std::move(source)) {}

    std::string source;         // the file, for errors
    bool allowUnknown = false;  // a save may hold fields that this version doesn't know

    // For what a person may have changed, such as a save: a field that can't be read keeps its default, and this hears why.
    std::function<void(const std::string& why)> dropped;

    // Finds the scene object or asset that a text refers to, now or once everything has been read, and gives it to
    // `set`, which says whether it fits. Without it, references stay as they are.
    std::function<void(std::string text, std::function<bool(Tracked*)> set, const class ValueType& type)> resolve;

    [[noreturn]] void Fail(const std::string& what) const;

    // False if it couldn't be read, and was dropped.
    template <class Read>
    bool Try(Read read) const {
        if (!dropped) {
            read();
            return true;
        }
        try {
            read();
            return true;
        } catch (const DataError& error) {
            dropped(error.what());
            return false;
        }
    }

    // Where we are in the document, for errors: "levels[3]" and then "goals".
    class Step {
    public:
        Step(Reading& reading, std::string_view name) : reading(reading), length(reading.place.size()) {
            if (!reading.place.empty() && !name.starts_with('[')) reading.place += '.';
            reading.place += name;
        }
        ~Step() { reading.place.resize(length); }

    private:
        Reading& reading;
        std::size_t length;
    };
    std::string place;
};

// What can be done with the values of one C++ type, without knowing it.
class ValueType {
public:
    enum class Kind { Bool, Integer, Real, Text, Enumeration, Record, List, Map, Reference, Other };

    std::string name;
    Kind kind = Kind::Other;
    std::size_t size = 0, alignment = 1;
    const ValueType* element = nullptr;  // of a list, or the values of a map
    const class Type* record = nullptr;  // of a described class, or the one that a reference leads to

    void (*construct)(void* at) = nullptr;
    void (*copy)(void* at, const void* from) = nullptr;       // onto raw memory
    void (*move)(void* at, void* from) = nullptr;             // onto raw memory; `from` is still to be destroyed
    void (*destroy)(void* value) = nullptr;
    void (*assign)(void* value, const void* from) = nullptr;  // records that are held by pointer are copied, not shared
    bool (*equal)(const void* a, const void* b) = nullptr;

    void (*read)(void* value, const Json& json, Reading& reading) = nullptr;
    void (*write)(const void* value, Json& json) = nullptr;

    // Calls visit for each reference to an object in the value, which it may exchange.
    void (*visitReferences)(void* value, const std::function<void(ObjectId&)>& visit) = nullptr;

    void VisitReferences(void* value, const std::function<void(ObjectId&)>& visit) const {
        if (visitReferences) visitReferences(value, visit);
    }

    // Of a list.
    std::size_t (*count)(const void* list) = nullptr;
    void (*resize)(void* list, std::size_t count) = nullptr;  // none where the length is fixed
    void* (*entry)(void* list, std::size_t index) = nullptr;

    // Numbers, of any numeric type or enumeration.
    double (*toNumber)(const void* value) = nullptr;
    void (*fromNumber)(void* value, double number) = nullptr;
    // Of a reference: the object it leads to, and a new one if it fits, else false.
    Tracked* (*object)(const void* value) = nullptr;
    bool (*setObject)(void* value, Tracked* object) = nullptr;
};

struct Field {
    std::string name;
    const ValueType* type;
    void* (*address)(void* object);
};

struct Method {
    std::string name;
    std::vector<const ValueType*> parameters;
    const ValueType* result;  // none for void
    Value (*invoke)(void* object, std::span<const Value> arguments);
};

// The run-time table of a described class: one for scene files, templates, trees, tables, levels and the save.
class Type {
public:
    // Which of a component's hooks its class overrides.
    enum Hook : unsigned {
        HookUpdate = 1, HookLateUpdate = 2, HookStart = 4, HookClicked = 8, HookApplicationPaused = 16, HookApplicationQuit = 32,
    };

    std::string name;
    std::vector<const Type*> bases;
    std::vector<Field> fields;  // in declared order, those of the bases first
    std::vector<Method> methods;
    const ValueType* value = nullptr;          // none for what can't be copied
    const ValueType* reference = nullptr;      // to an object of this class, and a list of such: none for records
    const ValueType* references = nullptr;
    std::unique_ptr<Tracked> (*create)() = nullptr;  // none for records and abstract classes
    void* (*self)(Tracked* object) = nullptr;  // the object as its own class, for `address` and `invoke`
    unsigned hooks = 0;
    bool partOfEngine = false;                 // registered by the engine, not by the game

    const Field* FindField(std::string_view name) const;    // exact name
    const Method* FindMethod(std::string_view name) const;  // the first of that name
    bool Is(const Type& other) const;                       // the same, or one of its descendants

    // The registered class of that name, or none.
    static const Type* Find(std::string_view name);
    // All registered classes, by name.
    static std::vector<const Type*> All();
    static bool Register(const char* name, const Type& (*type)());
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
