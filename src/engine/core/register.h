#pragma once

// Builds the run-time table of a described class. Only the .cpp of that class includes this file.

#include <array>
#include <boost/describe/bases.hpp>
#include <boost/describe/members.hpp>
#include <cstring>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <unordered_map>

#include "engine/base/date_time.h"
#include "engine/core/asset.h"
#include "engine/core/callbacks.h"
#include "engine/core/component.h"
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
#define QUENDALE_REGISTER_2(CLASS, NUMBER)                                                                       \
    const Type& DescribedType(const CLASS*) {                                                                    \
        static const Type& type = ClassAccess::Describe<CLASS>(*new Type, #CLASS, QUENDALE_IN_ENGINE);           \
        return type;                                                                                             \
    }                                                                                                            \
    [[maybe_unused]] static const bool registered##NUMBER = Type::Register(#CLASS, &TypeOf<CLASS>)

template <class T>
concept Described = requires { DescribedType(static_cast<const T*>(nullptr)); };

namespace value_types {

// What a type brings that is held by value. Each line here is compiled once for each type in each file that uses it.
template <class T>
ValueType Basic(std::string_view name, ValueType::Kind kind) {
    ValueType type;
    type.name = name;
    type.kind = kind;
    type.size = sizeof(T);
    type.alignment = alignof(T);
    type.construct = [](void* at) { new (at) T(); };
    if constexpr (std::is_trivially_copyable_v<T>) type.isPlain = true;
    else type.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
    return type;
}

// What follows from no kind: how a record, a text and the like are copied and compared.
template <class T>
ValueType Whole(std::string_view name, ValueType::Kind kind) {
    ValueType type = Basic<T>(name, kind);
    if constexpr (!std::is_trivially_copyable_v<T>) {
        type.copy = [](void* at, const void* from) { new (at) T(*static_cast<const T*>(from)); };
        if constexpr (std::is_copy_assignable_v<T>) type.assign = [](void* value, const void* from) { *static_cast<T*>(value) = *static_cast<const T*>(from); };
    }
    if constexpr (requires(const T& value) { value == value; })
        type.equal = [](const void* a, const void* b) { return static_cast<bool>(*static_cast<const T*>(a) == *static_cast<const T*>(b)); };
    return type;
}

ValueType Number(ValueType::Kind kind, std::size_t size, bool isSigned);
ValueType Enumeration(std::size_t size, bool isSigned, std::span<const EnumEntry> (*names)());
ValueType Reference(const Type* record, bool (*fits)(Tracked* object));
// Adds what follows from the type of the entries.
ValueType ListOf(ValueType type, const ValueType& element);
ValueType MapOf(ValueType type, const ValueType& key, const ValueType& element);
ValueType PointerTo(ValueType type, const ValueType& element);

// How the ValueType of each type is made.
template <class T>
struct Make;

template <class T>
    requires std::is_arithmetic_v<T>
struct Make<T> {
    static ValueType Type() {
        return Number(std::is_same_v<T, bool> ? ValueType::Kind::Bool : std::is_integral_v<T> ? ValueType::Kind::Integer : ValueType::Kind::Real, sizeof(T), std::is_signed_v<T>);
    }
};

template <class T>
    requires std::is_enum_v<T>
struct Make<T> {
    static ValueType Type() { return Enumeration(sizeof(T), std::is_signed_v<std::underlying_type_t<T>>, EnumEntries<T>); }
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
template <>
struct Make<std::vector<bool>> {
    static ValueType Type();
};

// Records that several owners share, and those that may be absent.
template <class T>
struct Make<std::shared_ptr<T>> {
    static ValueType Type() {
        using Pointer = std::shared_ptr<T>;
        ValueType type = Basic<Pointer>("", ValueType::Kind::Pointer);
        type.copy = [](void* at, const void* from) { new (at) Pointer(*static_cast<const Pointer*>(from)); };
        type.target = [](void* value, bool make) -> void* {
            Pointer& pointer = *static_cast<Pointer*>(value);
            if (make && !pointer) pointer = std::make_shared<T>();
            return pointer.get();
        };
        return PointerTo(std::move(type), ValueTypeOf<T>());
    }
};
template <class T>
struct Make<std::optional<T>> {
    static ValueType Type() {
        ValueType type = Basic<std::optional<T>>("", ValueType::Kind::Pointer);
        type.target = [](void* value, bool make) -> void* {
            auto& optional = *static_cast<std::optional<T>*>(value);
            if (make && !optional) optional.emplace();
            return optional ? &*optional : nullptr;
        };
        return PointerTo(std::move(type), ValueTypeOf<T>());
    }
};

template <class T>
struct Make<std::vector<T>> {
    static ValueType Type() {
        using List = std::vector<T>;
        ValueType type = Basic<List>("", ValueType::Kind::List);
        type.entries = [](void* list, std::size_t& count) -> void* {
            count = static_cast<List*>(list)->size();
            return static_cast<List*>(list)->data();
        };
        type.resize = [](void* list, std::size_t count) { static_cast<List*>(list)->resize(count); };
        return ListOf(std::move(type), ValueTypeOf<T>());
    }
};
template <class T, std::size_t N>
struct Make<std::array<T, N>> {
    static ValueType Type() {
        ValueType type = Basic<std::array<T, N>>("", ValueType::Kind::List);
        type.entries = [](void* list, std::size_t& count) -> void* {
            count = N;
            return list;
        };
        return ListOf(std::move(type), ValueTypeOf<T>());
    }
};

template <class T>
struct Make<std::set<T>> {
    static ValueType Type() {
        using Set = std::set<T>;
        ValueType type = Basic<Set>("", ValueType::Kind::Set);
        type.insert = [](void* set, const void* entry) -> void* {
            static_cast<Set*>(set)->insert(*static_cast<const T*>(entry));
            return nullptr;
        };
        type.visit = [](void* set, const std::function<void(const void*, void*)>& visit) {
            for (const T& entry : *static_cast<Set*>(set)) visit(&entry, nullptr);
        };
        return ListOf(std::move(type), ValueTypeOf<T>());
    }
};

template <class Map>
ValueType MakeMap() {
    using Key = typename Map::key_type;
    ValueType type = Basic<Map>("", ValueType::Kind::Map);
    type.insert = [](void* map, const void* key) -> void* { return &(*static_cast<Map*>(map))[*static_cast<const Key*>(key)]; };
    type.erase = [](void* map, const void* key) { static_cast<Map*>(map)->erase(*static_cast<const Key*>(key)); };
    type.visit = [](void* map, const std::function<void(const void*, void*)>& visit) {
        for (auto& [key, value] : *static_cast<Map*>(map)) visit(&key, &value);
    };
    return MapOf(std::move(type), ValueTypeOf<Key>(), ValueTypeOf<typename Map::mapped_type>());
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
        const ::Type* record = nullptr;
        if constexpr (Described<T>) record = &TypeOf<T>();
        return Reference(record, [](Tracked* object) { return dynamic_cast<T*>(object) != nullptr; });
    }
};

// Types that another file has built already.
template <class T>
struct Known;

// A described class: its own .cpp knows how it is held by value, and what may refer to it.
template <class T>
    requires(Described<T> && !std::is_base_of_v<Tracked, T>)
struct Known<T> {
    static const ValueType& Type() { return *TypeOf<T>().value; }
};
template <class T>
    requires(Described<T> && std::is_base_of_v<Tracked, T>)
struct Known<Ref<T>> {
    static const ValueType& Type() { return *TypeOf<T>().reference; }
};
// Data binds the same to each list of callbacks, whatever code passes to them.
template <class... Args>
struct Known<Callbacks<Args...>> {
    static const ValueType& Type() { return ValueTypeOf<DataCalls>(); }
};

}  // namespace value_types

template <class T>
[[gnu::noinline]] const ValueType& ValueTypeOf() {
    if constexpr (requires { value_types::Known<T>::Type(); }) {
        return value_types::Known<T>::Type();
    } else {
        static const ValueType& type = *new ValueType(value_types::Make<T>::Type());
        return type;
    }
}

// The common ones are built in type.cpp.
extern template const ValueType& ValueTypeOf<bool>();
extern template const ValueType& ValueTypeOf<int>();
extern template const ValueType& ValueTypeOf<std::int64_t>();
extern template const ValueType& ValueTypeOf<float>();
extern template const ValueType& ValueTypeOf<double>();
extern template const ValueType& ValueTypeOf<std::string>();
extern template const ValueType& ValueTypeOf<Vec2>();
extern template const ValueType& ValueTypeOf<Color>();
extern template const ValueType& ValueTypeOf<Json>();
extern template const ValueType& ValueTypeOf<DateTime>();
extern template const ValueType& ValueTypeOf<TimeSpan>();
extern template const ValueType& ValueTypeOf<std::vector<int>>();
extern template const ValueType& ValueTypeOf<std::vector<float>>();
extern template const ValueType& ValueTypeOf<std::vector<bool>>();
extern template const ValueType& ValueTypeOf<std::vector<std::string>>();
extern template const ValueType& ValueTypeOf<std::vector<Ref<SceneObject>>>();
extern template const ValueType& ValueTypeOf<std::map<std::string, int>>();
extern template const ValueType& ValueTypeOf<std::map<std::string, std::string>>();

// Builds the tables; described classes let it see their private members.
struct ClassAccess {
    template <class T>
    static const Type& Describe(Type& type, const char* name, bool partOfEngine) {
        type.name = name;
        type.partOfEngine = partOfEngine;
        AddBases<T>(type, boost::describe::describe_bases<T, boost::describe::mod_any_access>());
        AddMembers<T>(type, boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_any_member>());
        if constexpr (std::is_base_of_v<Tracked, T>) {
            type.self = [](Tracked* object) -> void* { return static_cast<T*>(object); };
            if constexpr (!std::is_abstract_v<T> && requires { new T(); })
                type.create = []() -> std::unique_ptr<Tracked> { return std::unique_ptr<Tracked>(new T()); };
            type.reference = new ValueType(value_types::Reference(&type, [](Tracked* object) { return dynamic_cast<T*>(object) != nullptr; }));
            if constexpr (std::is_base_of_v<Asset, T> || std::is_same_v<SceneObject, T>) type.references = ValueTypeOf<std::vector<Ref<T>>>;
        } else if constexpr (std::is_copy_constructible_v<T> && std::is_default_constructible_v<T>) {
            ValueType& value = *new ValueType(value_types::Whole<T>(name, ValueType::Kind::Record));
            value.record = &type;
            type.value = &value;
        }
        if constexpr (std::is_base_of_v<Component, T>) {
            type.hooks = Hook<Type::HookUpdate>(&T::Update, &Component::Update) |
                          Hook<Type::HookLateUpdate>(&T::LateUpdate, &Component::LateUpdate) |
                          Hook<Type::HookStart>(&T::Start, &Component::Start) |
                          Hook<Type::HookClicked>(&T::Clicked, &Component::Clicked) |
                          Hook<Type::HookApplicationPaused>(&T::ApplicationPaused, &Component::ApplicationPaused) |
                          Hook<Type::HookApplicationQuit>(&T::ApplicationQuit, &Component::ApplicationQuit);
        }
        return type;
    }

private:
    // The hook, if the class has a method of its own for it.
    template <unsigned Which, class Own, class Inherited>
    static constexpr unsigned Hook(Own, Inherited) {
        return std::is_same_v<Own, Inherited> ? 0 : Which;
    }

    template <class T, template <class...> class List, class... Base>
    static void AddBases([[maybe_unused]] Type& type, List<Base...>) {
        (type.Inherit(TypeOf<typename Base::type>(), OffsetOfBase<T, typename Base::type>()), ...);
    }

    template <class T, template <class...> class List, class... Member>
    static void AddMembers([[maybe_unused]] Type& type, List<Member...>) {
        (AddMember<T, Member>(type, Member::pointer), ...);
    }

    // Where a base lies is the same in every object of the class, so a made-up address will do.
    template <class T, class Base>
    static std::ptrdiff_t OffsetOfBase() {
        T* const object = reinterpret_cast<T*>(std::uintptr_t{1} << 12);
        return reinterpret_cast<char*>(static_cast<Base*>(object)) - reinterpret_cast<char*>(object);
    }

    template <class T, class Member, class C, class V>
        requires(!std::is_function_v<V>)
    static void AddMember(Type& type, V C::*pointer) {
        // What a pointer to a field holds is the field's place in the object.
        V T::*own = pointer;
        std::ptrdiff_t offset;
        static_assert(sizeof own == sizeof offset);
        std::memcpy(&offset, &own, sizeof offset);
        type.AddField(Member::name, ValueTypeOf<V>, offset);
    }

    template <class T, class Member, class C, class R, class... A>
    static void AddMember(Type& type, R (C::*)(A...)) { AddMethod<T, Member, R, A...>(type, std::index_sequence_for<A...>()); }
    template <class T, class Member, class C, class R, class... A>
    static void AddMember(Type& type, R (C::*)(A...) const) { AddMethod<T, Member, R, A...>(type, std::index_sequence_for<A...>()); }
    template <class T, class Member, class R, class... A>
    static void AddMember(Type& type, R (*)(A...)) { AddMethod<T, Member, R, A...>(type, std::index_sequence_for<A...>()); }

    // Pointers to objects travel as references.
    template <class A>
    struct Passed {
        using type = std::remove_cvref_t<A>;
        static type& Give(Value& value) { return *static_cast<type*>(value.Data()); }
    };
    template <class A>
        requires std::is_pointer_v<std::remove_cvref_t<A>>
    struct Passed<A> {
        using type = Ref<std::remove_const_t<std::remove_pointer_t<std::remove_cvref_t<A>>>>;
        static auto Give(Value& value) { return static_cast<type*>(value.Data())->Get(); }
    };

    template <class T, class Member, class R, class... A, std::size_t... I>
    static void AddMethod(Type& type, std::index_sequence<I...>) {
        const auto call = [](void* object, [[maybe_unused]] Value* arguments, [[maybe_unused]] Value& result) {
            const auto invoke = [&]() -> R {
                if constexpr (std::is_member_function_pointer_v<std::remove_cv_t<decltype(Member::pointer)>>)
                    return (static_cast<T*>(object)->*Member::pointer)(Passed<A>::Give(arguments[I])...);
                else return Member::pointer(Passed<A>::Give(arguments[I])...);
            };
            if constexpr (std::is_void_v<R>) invoke();
            else result = Value(typename Passed<R>::type(invoke()));
        };
        type.AddMethod({Member::name, {ValueTypeOf<typename Passed<A>::type>...}, 0, call});
    }
};
