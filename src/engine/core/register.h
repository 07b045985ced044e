#pragma once

// Builds the run-time table of a described class. Only the .cpp of that class includes this file.

#include <array>
#include <boost/describe/bases.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <set>
#include <unordered_map>

#include "engine/base/date_time.h"
#include "engine/core/asset.h"
#include "engine/core/callbacks.h"
#include "engine/core/component.h"
#include "engine/core/enums.h"
#include "engine/core/geometry.h"
#include "engine/core/type.h"

#ifdef QUENDALE_ENGINE
#define QUENDALE_IN_ENGINE true
#else
#define QUENDALE_IN_ENGINE false
#endif

// REGISTER(Class), outside any function of the class's .cpp.
#define REGISTER(CLASS) QUENDALE_REGISTER(CLASS, __COUNTER__)
#define QUENDALE_REGISTER(CLASS, NUMBER) QUENDALE_REGISTER_2(CLASS, NUMBER)
#define QUENDALE_REGISTER_2(CLASS, NUMBER)                                  \
    const Type& DescribedType(const CLASS*) {                               \
        static Type* type = nullptr; /* a record may hold itself, in a list: then this is called while it fills */ \
        if (!type) ClassAccess::Fill<CLASS>(*(type = new Type), #CLASS, QUENDALE_IN_ENGINE); \
        return *type;                                                       \
    }                                                                       \
    [[maybe_unused]] static const bool registered##NUMBER = Type::Register(#CLASS, [] () -> const Type& { return TypeOf<CLASS>(); })

template <class T>
concept Described = requires { DescribedType(static_cast<const T*>(nullptr)); };

namespace value_types {

template <class T>
struct Make;

// Containers claim to be comparable whatever they hold.
template <class T>
struct IsComparable : std::bool_constant<std::equality_comparable<T>> {};
template <class T>
struct IsComparable<std::vector<T>> : IsComparable<T> {};
template <class T, std::size_t N>
struct IsComparable<std::array<T, N>> : IsComparable<T> {};
template <class T>
struct IsComparable<std::optional<T>> : IsComparable<T> {};
template <class Key, class T>
struct IsComparable<std::map<Key, T>> : IsComparable<T> {};
template <class Key, class T>
struct IsComparable<std::unordered_map<Key, T>> : IsComparable<T> {};

// What every copyable type has in common.
template <class T>
ValueType Basic(std::string name, ValueType::Kind kind) {
    ValueType type;
    type.name = std::move(name);
    type.kind = kind;
    type.size = sizeof(T);
    type.alignment = alignof(T);
    type.construct = [](void* at) { new (at) T(); };
    type.copy = [](void* at, const void* from) { new (at) T(*static_cast<const T*>(from)); };
    type.move = [](void* at, void* from) { new (at) T(std::move(*static_cast<T*>(from))); };
    type.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
    type.assign = [](void* value, const void* from) { *static_cast<T*>(value) = *static_cast<const T*>(from); };
    if constexpr (IsComparable<T>::value)
        type.equal = [](const void* a, const void* b) { return static_cast<bool>(*static_cast<const T*>(a) == *static_cast<const T*>(b)); };
    return type;
}

void ReadBool(bool& value, const Json& json, Reading& reading);
long long ReadInteger(const Json& json, Reading& reading, long long min, long long max);
double ReadReal(const Json& json, Reading& reading);
void ReadText(std::string& value, const Json& json, Reading& reading);
const Json& RequireList(const Json& json, Reading& reading);
const Json& RequireObject(const Json& json, Reading& reading);
[[noreturn]] void FailEnumeration(const std::string& text, const std::vector<std::string>& names, Reading& reading);
void ReadReference(const Json& json, Reading& reading, const ValueType& type, std::function<bool(Tracked*)> set);
void WriteReference(Tracked* object, Json& json);
Value ReadPlainValue(const Json& json, Reading& reading);
void ReadCall(DataCall& call, const Json& json, Reading& reading);

template <class T>
    requires std::is_arithmetic_v<T>
struct Make<T> {
    static ValueType Type() {
        constexpr bool isBool = std::is_same_v<T, bool>;
        ValueType type = Basic<T>(isBool ? "bool" : std::is_integral_v<T> ? "int" : "float",
                                  isBool ? ValueType::Kind::Bool : std::is_integral_v<T> ? ValueType::Kind::Integer : ValueType::Kind::Real);
        type.read = [](void* value, const Json& json, Reading& reading) {
            T& number = *static_cast<T*>(value);
            if constexpr (isBool) ReadBool(number, json, reading);
            else if constexpr (std::is_integral_v<T>)
                number = static_cast<T>(ReadInteger(json, reading, static_cast<long long>(std::numeric_limits<T>::min()),
                                                    std::is_same_v<T, std::uint64_t> ? std::numeric_limits<long long>::max()
                                                                                     : static_cast<long long>(std::numeric_limits<T>::max())));
            else number = static_cast<T>(ReadReal(json, reading));
        };
        type.write = [](const void* value, Json& json) { json = *static_cast<const T*>(value); };
        type.toNumber = [](const void* value) { return static_cast<double>(*static_cast<const T*>(value)); };
        type.fromNumber = [](void* value, double number) { *static_cast<T*>(value) = static_cast<T>(number); };
        return type;
    }
};

template <class T>
    requires std::is_enum_v<T>
struct Make<T> {
    static ValueType Type() {
        ValueType type = Basic<T>("enumeration", ValueType::Kind::Enumeration);
        type.read = [](void* value, const Json& json, Reading& reading) {
            if (json.is_string()) {
                const std::string text = json.template get<std::string>();
                const std::optional<T> parsed = ParseEnum<T>(text);
                if (!parsed) {
                    std::vector<std::string> names;
                    for (T one : EnumValues<T>()) names.push_back(EnumName(one));
                    FailEnumeration(text, names, reading);
                }
                *static_cast<T*>(value) = *parsed;
            } else {
                *static_cast<T*>(value) = static_cast<T>(ReadInteger(json, reading, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
            }
            if (reading.dropped && !IsEnumValue(*static_cast<T*>(value))) reading.Fail("there is no value " + json.dump());
        };
        type.write = [](const void* value, Json& json) { json = static_cast<std::underlying_type_t<T>>(*static_cast<const T*>(value)); };
        type.toNumber = [](const void* value) { return static_cast<double>(*static_cast<const T*>(value)); };
        type.fromNumber = [](void* value, double number) { *static_cast<T*>(value) = static_cast<T>(static_cast<long long>(number)); };
        return type;
    }
};

template <>
struct Make<std::string> {
    static ValueType Type();
};
template <>
struct Make<Json> {
    static ValueType Type();
};
template <>
struct Make<DateTime> {
    static ValueType Type();
};
template <>
struct Make<TimeSpan> {
    static ValueType Type();
};
template <>
struct Make<Vec2> {
    static ValueType Type();
};
template <>
struct Make<Color> {
    static ValueType Type();
};

// A described class that is held by value.
template <class T>
    requires(Described<T> && !std::is_base_of_v<Component, T>)
struct Make<T> {
    static ValueType Type() {
        ValueType type = Basic<T>(TypeOf<T>().name, ValueType::Kind::Record);
        type.record = &TypeOf<T>();
        type.read = [](void* value, const Json& json, Reading& reading) { ReadFields(TypeOf<T>(), value, json, reading); };
        type.write = [](const void* value, Json& json) { WriteFields(TypeOf<T>(), value, json); };
        type.visitReferences = [](void* value, const std::function<void(ObjectId&)>& visit) {
            for (const Field& field : TypeOf<T>().fields) field.type->VisitReferences(field.address(value), visit);
        };
        return type;
    }
};

// Records that several owners share, and those that may be absent.
template <class Pointer, class T>
ValueType MakePointer(const std::string& prefix) {
    const ValueType& element = ValueTypeOf<T>();
    ValueType type = Basic<Pointer>(prefix + element.name, element.kind);
    type.element = &element;
    type.record = element.record;
    type.read = [](void* value, const Json& json, Reading& reading) {
        Pointer& pointer = *static_cast<Pointer*>(value);
        if (json.is_null()) {
            pointer = Pointer();
            return;
        }
        if (!pointer) {
            if constexpr (std::is_same_v<Pointer, std::optional<T>>) pointer.emplace();
            else pointer = std::make_shared<T>();
        }
        ValueTypeOf<T>().read(&*pointer, json, reading);
    };
    type.write = [](const void* value, Json& json) {
        const Pointer& pointer = *static_cast<const Pointer*>(value);
        if (pointer) ValueTypeOf<T>().write(&*pointer, json);
        else json = nullptr;
    };
    type.visitReferences = [](void* value, const std::function<void(ObjectId&)>& visit) {
        Pointer& pointer = *static_cast<Pointer*>(value);
        if (pointer) ValueTypeOf<T>().VisitReferences(&*pointer, visit);
    };
    return type;
}

template <class T>
struct Make<std::shared_ptr<T>> {
    static ValueType Type() {
        ValueType type = MakePointer<std::shared_ptr<T>, T>("");
        type.assign = [](void* value, const void* from) {
            const auto& original = *static_cast<const std::shared_ptr<T>*>(from);
            *static_cast<std::shared_ptr<T>*>(value) = original ? std::make_shared<T>(*original) : nullptr;
        };
        return type;
    }
};
template <class T>
struct Make<std::optional<T>> {
    static ValueType Type() { return MakePointer<std::optional<T>, T>(""); }
};

// std::vector, and arrays of a fixed length.
template <class List, class T>
ValueType MakeList() {
    const ValueType& element = ValueTypeOf<T>();
    ValueType type = Basic<List>("list of " + element.name, ValueType::Kind::List);
    type.element = &element;
    type.read = [](void* value, const Json& json, Reading& reading) {
        // In place: what refers to something is set later, where it then lies.
        RequireList(json, reading);
        List& entries = *static_cast<List*>(value);
        entries = List{};
        if constexpr (requires { entries.resize(1); }) entries.resize(json.size());
        else if (json.size() != entries.size()) reading.Fail("expected " + std::to_string(entries.size()) + " entries");
        for (std::size_t i = 0; i < json.size(); i++) {
            const Reading::Step step(reading, "[" + std::to_string(i) + "]");
            if constexpr (std::is_same_v<List, std::vector<bool>>) {
                bool entry = false;
                ReadBool(entry, json[i], reading);
                entries[i] = entry;
            } else {
                ValueTypeOf<T>().read(&entries[i], json[i], reading);
            }
        }
    };
    type.count = [](const void* value) { return static_cast<const List*>(value)->size(); };
    if constexpr (requires(List list) { list.resize(1); }) type.resize = [](void* value, std::size_t size) { static_cast<List*>(value)->resize(size); };
    if constexpr (!std::is_same_v<List, std::vector<bool>>) type.entry = [](void* value, std::size_t i) -> void* { return &(*static_cast<List*>(value))[i]; };
    type.write = [](const void* value, Json& json) {
        json = Json::array();
        for (const auto& entry : *static_cast<const List*>(value)) {
            if constexpr (std::is_same_v<List, std::vector<bool>>) json.push_back(static_cast<bool>(entry));
            else ValueTypeOf<T>().write(&entry, json.emplace_back());
        }
    };
    if constexpr (!std::is_same_v<List, std::vector<bool>>) {
        type.visitReferences = [](void* value, const std::function<void(ObjectId&)>& visit) {
            for (auto& entry : *static_cast<List*>(value)) ValueTypeOf<T>().VisitReferences(&entry, visit);
        };
        type.assign = [](void* value, const void* from) {
            const List& original = *static_cast<const List*>(from);
            List entries{};
            if constexpr (requires { entries.resize(1); }) entries.resize(original.size());
            for (std::size_t i = 0; i < original.size(); i++) ValueTypeOf<T>().assign(&entries[i], &original[i]);
            *static_cast<List*>(value) = std::move(entries);
        };
    }
    return type;
}

template <class T>
struct Make<std::vector<T>> {
    static ValueType Type() { return MakeList<std::vector<T>, T>(); }
};
template <class T, std::size_t N>
struct Make<std::array<T, N>> {
    static ValueType Type() { return MakeList<std::array<T, N>, T>(); }
};

template <class T>
struct Make<std::set<T>> {
    static ValueType Type() {
        ValueType type = Basic<std::set<T>>("list of " + ValueTypeOf<T>().name, ValueType::Kind::List);
        type.read = [](void* value, const Json& json, Reading& reading) {
            std::vector<T> entries;
            ValueTypeOf<std::vector<T>>().read(&entries, json, reading);
            *static_cast<std::set<T>*>(value) = std::set<T>(entries.begin(), entries.end());
        };
        type.write = [](const void* value, Json& json) {
            json = Json::array();
            for (const T& entry : *static_cast<const std::set<T>*>(value)) ValueTypeOf<T>().write(&entry, json.emplace_back());
        };
        return type;
    }
};

// Maps are objects whose keys are texts, names of an enumeration, or numbers.
template <class Key>
std::string KeyText(const Key& key) {
    if constexpr (std::is_enum_v<Key>) return EnumName(key);
    else if constexpr (std::is_arithmetic_v<Key>) return std::to_string(key);
    else return key;
}

template <class Key>
Key ReadKey(const std::string& text, Reading& reading) {
    if constexpr (std::is_same_v<Key, std::string>) {
        return text;
    } else {
        Key key{};
        if constexpr (std::is_enum_v<Key>) ValueTypeOf<Key>().read(&key, Json(text), reading);
        else ValueTypeOf<Key>().read(&key, ParseJson(text, reading.source), reading);
        return key;
    }
}

template <class Map>
ValueType MakeMap() {
    using Key = typename Map::key_type;
    using T = typename Map::mapped_type;
    const ValueType& element = ValueTypeOf<T>();
    ValueType type = Basic<Map>("map of " + element.name, ValueType::Kind::Map);
    type.element = &element;
    type.read = [](void* value, const Json& json, Reading& reading) {
        RequireObject(json, reading);
        Map& entries = *static_cast<Map*>(value);
        entries.clear();
        for (const auto& [name, member] : json.items()) {
            const Reading::Step step(reading, name);
            std::optional<Key> key;
            const bool sound = reading.Try([&] {
                key = ReadKey<Key>(name, reading);
                ValueTypeOf<T>().read(&entries[*key], member, reading);
            });
            if (!sound && key) entries.erase(*key);
        }
    };
    type.write = [](const void* value, Json& json) {
        json = Json::object();
        for (const auto& [key, entry] : *static_cast<const Map*>(value)) ValueTypeOf<T>().write(&entry, json[KeyText(key)]);
    };
    type.visitReferences = [](void* value, const std::function<void(ObjectId&)>& visit) {
        for (auto& [key, entry] : *static_cast<Map*>(value)) ValueTypeOf<T>().VisitReferences(&entry, visit);
    };
    return type;
}

template <class Key, class T>
struct Make<std::map<Key, T>> {
    static ValueType Type() { return MakeMap<std::map<Key, T>>(); }
};
template <class Key, class T>
struct Make<std::unordered_map<Key, T>> {
    static ValueType Type() { return MakeMap<std::unordered_map<Key, T>>(); }
};

template <class T>
struct Make<Ref<T>> {
    static ValueType Type() {
        ValueType type = Basic<Ref<T>>("reference", ValueType::Kind::Reference);
        if constexpr (Described<T>) type.record = &TypeOf<T>();
        type.read = [](void* value, const Json& json, Reading& reading) {
            *static_cast<Ref<T>*>(value) = nullptr;
            ReadReference(json, reading, ValueTypeOf<Ref<T>>(), [value](Tracked* object) { return ValueTypeOf<Ref<T>>().setObject(value, object); });
        };
        type.write = [](const void* value, Json& json) { WriteReference(Tracked::Find(static_cast<const Ref<T>*>(value)->Id()), json); };
        type.visitReferences = [](void* value, const std::function<void(ObjectId&)>& visit) {
            Ref<T>& ref = *static_cast<Ref<T>*>(value);
            ObjectId id = ref.Id();
            visit(id);
            ref = Ref<T>::FromId(id);
        };
        type.object = [](const void* value) { return Tracked::Find(static_cast<const Ref<T>*>(value)->Id()); };
        type.setObject = [](void* value, Tracked* object) {
            T* fitting = dynamic_cast<T*>(object);
            *static_cast<Ref<T>*>(value) = fitting;
            return fitting != nullptr || object == nullptr;
        };
        return type;
    }
};

// What data binds to a callback list: [{"object": "desk", "method": "Open", "arguments": [2]}].
template <class... Args>
struct Make<Callbacks<Args...>> {
    static ValueType Type() {
        ValueType type = Basic<Callbacks<Args...>>("calls", ValueType::Kind::Other);
        type.read = [](void* value, const Json& json, Reading& reading) {
            RequireList(json, reading);
            for (std::size_t i = 0; i < json.size(); i++) {
                const Reading::Step step(reading, "[" + std::to_string(i) + "]");
                // The list may have moved by the time its object is found, but never its entry.
                ReadCall(*static_cast<Callbacks<Args...>*>(value)->lasting.emplace_back(std::make_shared<DataCall>()), json[i], reading);
            }
        };
        type.write = [](const void*, Json& json) { json = Json::array(); };
        type.assign = [](void* value, const void* from) {
            auto& lasting = static_cast<Callbacks<Args...>*>(value)->lasting;
            lasting.clear();
            for (const auto& call : static_cast<const Callbacks<Args...>*>(from)->lasting) lasting.push_back(std::make_shared<DataCall>(*call));
        };
        type.visitReferences = [](void* value, const std::function<void(ObjectId&)>& visit) {
            for (const auto& call : static_cast<Callbacks<Args...>*>(value)->lasting) {
                ObjectId id = call->target.Id();
                visit(id);
                call->target = Ref<Tracked>::FromId(id);
                for (Value& argument : call->arguments) argument.Type()->VisitReferences(argument.Data(), visit);
            }
        };
        return type;
    }
};

}  // namespace value_types

template <class T>
[[gnu::noinline]] const ValueType& ValueTypeOf() {
    static ValueType* type = nullptr;
    if (!type) {
        type = new ValueType;
        *type = value_types::Make<T>::Type();
    }
    return *type;
}

// Builds the tables; described classes let it see their private members.
struct ClassAccess {
    template <class T>
    static void Fill(Type& type, const char* name, bool partOfEngine) {
        type.name = name;
        type.partOfEngine = partOfEngine;
        boost::mp11::mp_for_each<boost::mp11::mp_transform<boost::mp11::mp_identity, boost::describe::describe_bases<T, boost::describe::mod_any_access>>>([&](auto base) {
            type.bases.push_back(&TypeOf<typename decltype(base)::type::type>());
        });
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>>([&](auto member) {
            AddField<T, decltype(member)>(type);
        });
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited | boost::describe::mod_function>>(
            [&](auto member) { AddMethod<T, decltype(member)>(type); });
        if constexpr (std::is_base_of_v<Tracked, T>) {
            type.self = [](Tracked* object) -> void* { return static_cast<T*>(object); };
            if constexpr (!std::is_abstract_v<T>) {
                if constexpr (requires { new T(); }) type.create = []() -> std::unique_ptr<Tracked> { return std::unique_ptr<Tracked>(new T()); };
            }
        }
        if constexpr (std::is_base_of_v<Component, T>) {
            type.hooks = Hook<Type::HookUpdate>(&T::Update, &Component::Update) |
                          Hook<Type::HookLateUpdate>(&T::LateUpdate, &Component::LateUpdate) |
                          Hook<Type::HookStart>(&T::Start, &Component::Start) |
                          Hook<Type::HookClicked>(&T::Clicked, &Component::Clicked) |
                          Hook<Type::HookApplicationPaused>(&T::ApplicationPaused, &Component::ApplicationPaused) |
                          Hook<Type::HookApplicationQuit>(&T::ApplicationQuit, &Component::ApplicationQuit);
        }
        if constexpr (std::is_base_of_v<Tracked, T>) type.reference = &ValueTypeOf<Ref<T>>();
        if constexpr (std::is_base_of_v<Asset, T> || std::is_same_v<SceneObject, T>) type.references = &ValueTypeOf<std::vector<Ref<T>>>();
        if constexpr (std::is_copy_constructible_v<T> && std::is_copy_assignable_v<T> && std::is_default_constructible_v<T> && !std::is_base_of_v<Component, T>)
            type.value = &ValueTypeOf<T>();
    }

private:
    // The hook, if the class has a method of its own for it.
    template <unsigned Which, class Own, class Inherited>
    static constexpr unsigned Hook(Own, Inherited) {
        return std::is_same_v<Own, Inherited> ? 0 : Which;
    }

    template <class T, class Member>
    static void AddField(Type& type) {
        using V = std::remove_cvref_t<decltype(std::declval<T&>().*Member::pointer)>;
        type.fields.push_back({Member::name, &ValueTypeOf<V>(), [](void* object) -> void* { return &(static_cast<T*>(object)->*Member::pointer); }});
    }

    template <class T, class Member>
    static void AddMethod(Type& type) {
        using Pointer = std::remove_cv_t<decltype(Member::pointer)>;
        type.methods.push_back(MethodOf<T, Member>(Member::name, Pointer{}));
    }

    template <class T, class Member, class C, class R, class... A>
    static Method MethodOf(const char* name, R (C::*)(A...)) { return MakeMethod<T, Member, R, A...>(name, std::index_sequence_for<A...>()); }
    template <class T, class Member, class C, class R, class... A>
    static Method MethodOf(const char* name, R (C::*)(A...) const) { return MakeMethod<T, Member, R, A...>(name, std::index_sequence_for<A...>()); }
    template <class T, class Member, class R, class... A>
    static Method MethodOf(const char* name, R (*)(A...)) { return MakeMethod<T, Member, R, A...>(name, std::index_sequence_for<A...>()); }

    // Pointers to objects travel as references.
    template <class A>
    struct Passed {
        using Plain = std::remove_cvref_t<A>;
        using type = Plain;
        static decltype(auto) Give(type& value) { return (value); }
    };
    template <class A>
        requires std::is_pointer_v<std::remove_cvref_t<A>>
    struct Passed<A> {
        using type = Ref<std::remove_const_t<std::remove_pointer_t<std::remove_cvref_t<A>>>>;
        static auto Give(type& value) { return value.Get(); }
    };

    template <class T, class Member, class R, class... A, std::size_t... I>
    static Method MakeMethod(const char* name, std::index_sequence<I...>) {
        Method method;
        method.name = name;
        method.parameters = {&ValueTypeOf<typename Passed<A>::type>()...};
        method.result = nullptr;
        if constexpr (!std::is_void_v<R>) method.result = &ValueTypeOf<typename Passed<R>::type>();
        method.invoke = [](void* object, [[maybe_unused]] std::span<const Value> arguments) -> Value {
            if (arguments.size() != sizeof...(A))
                throw DataError(std::string(Member::name) + " takes " + std::to_string(sizeof...(A)) + " arguments, not " + std::to_string(arguments.size()));
            [[maybe_unused]] std::tuple<typename Passed<A>::type...> values{arguments[I].template To<typename Passed<A>::type>()...};
            const auto call = [&]() -> R {
                if constexpr (std::is_member_function_pointer_v<std::remove_cv_t<decltype(Member::pointer)>>)
                    return (static_cast<T*>(object)->*Member::pointer)(Passed<A>::Give(std::get<I>(values))...);
                else return Member::pointer(Passed<A>::Give(std::get<I>(values))...);
            };
            if constexpr (std::is_void_v<R>) {
                call();
                return {};
            } else {
                return Value(typename Passed<R>::type(call()));
            }
        };
        return method;
    }
};
