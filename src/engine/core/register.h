/*
 * Turns what Boost.Describe knows of a class into a run-time Type with its bases, fields, methods
 * and hooks. REGISTER defines the function that has ClassAccess::Describe fill that Type on the
 * first call. Fields and arguments are given their types through ValueTypeOf, which takes a ready
 * ValueType from Known or else builds one with the matching Make. What Make fills in are small
 * functions on untyped pointers, so that code that doesn't know the C++ type can still construct,
 * walk and change a value.
 */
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

// REGISTER(Class), outside any function of the class's .cpp.
#define REGISTER(CLASS) QUENDALE_REGISTER(CLASS, __COUNTER__)
// This extra step lets __COUNTER__ become a number before ## joins it to the name. Without it,
// every variable would be called registered__COUNTER__.
#define QUENDALE_REGISTER(CLASS, NUMBER) QUENDALE_REGISTER_2(CLASS, NUMBER)
// The Type is created once and never deleted, so references to it stay good until the program
// ends. The variable after it exists only to call Type::Register while static objects are set up.
#define QUENDALE_REGISTER_2(CLASS, NUMBER)                                                                       \
    const Type& DescribedType(const CLASS*) {                                                                    \
        static const Type& type = ClassAccess::Describe<CLASS>(*new Type(#CLASS, __FILE__));                     \
        return type;                                                                                             \
    }                                                                                                            \
    [[maybe_unused]] static const bool registered##NUMBER = Type::Register(#CLASS, &TypeOf<CLASS>)

// Asks only whether the call would compile and never makes it, so a declaration of DescribedType
// is enough.
template <class T>
concept Described = requires { DescribedType(static_cast<const T*>(nullptr)); };

namespace value_types {

// What a type brings that is held by value. Each line here is compiled once for each type in each file that uses it.
template <class T>
void MakeBasic(ValueType& type) {
    type.size = sizeof(T);
    type.alignment = alignof(T);
    // Builds the value in memory that the caller provides, which must have the size and alignment
    // given above. The parentheses matter: T() sets an int to 0, where a plain T would leave it
    // unset.
    type.construct = [](void* at) { new (at) T(); };
    if constexpr (std::is_trivially_copyable_v<T>) type.isPlain = true;
    else type.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
}

// What follows from no kind: how a record, a text and the like are copied and compared.
template <class T>
void MakeWhole(ValueType& type) {
    MakeBasic<T>(type);
    // `copy` builds a new value in raw memory, while `assign` overwrites one that already lives
    // there. A trivially copyable type needs neither, since copying its bytes does the same, and
    // isPlain says so.
    if constexpr (!std::is_trivially_copyable_v<T>) {
        type.copy = [](void* at, const void* from) { new (at) T(*static_cast<const T*>(from)); };
        if constexpr (std::is_copy_assignable_v<T>) type.assign = [](void* value, const void* from) { *static_cast<T*>(value) = *static_cast<const T*>(from); };
    }
    // A type without == simply gets no `equal` here.
    if constexpr (requires(const T& value) { value == value; })
        type.equal = [](const void* a, const void* b) { return static_cast<bool>(*static_cast<const T*>(a) == *static_cast<const T*>(b)); };
}

// These aren't templates: what differs between types comes in as arguments, so their code is
// compiled only once.
void MakeNumber(ValueType& type, ValueType::Kind kind, std::size_t size, bool isSigned);
void MakeEnumeration(ValueType& type, std::size_t size, bool isSigned, std::span<const EnumEntry> (*names)());
// `record` may be null, for a class that isn't described. `fits` then still tells whether an
// object can be referred to.
void MakeReference(ValueType& type, const Type* record, bool (*fits)(Tracked* object));
// What follows from the type of the entries, or of what a pointer leads to.
void MakeOf(ValueType& type, ValueType::Kind kind, const ValueType& element, const ValueType* key = nullptr);

// How the ValueType of each type is made.
template <class T>
struct Make;

template <class T>
    requires std::is_arithmetic_v<T>
struct Make<T> {
    static void Type(ValueType& type) {
        // bool counts as integral too, so it has to be asked for first. std::int64_t gives Integer
        // with size 8 and a sign, float gives Real.
        constexpr auto kind = std::is_same_v<T, bool> ? ValueType::Kind::Bool : std::is_integral_v<T> ? ValueType::Kind::Integer : ValueType::Kind::Real;
        MakeNumber(type, kind, sizeof(T), std::is_signed_v<T>);
    }
};

template <class T>
    requires std::is_enum_v<T>
struct Make<T> {
    // Size and sign are those of the underlying type: an enum based on std::uint8_t gives 1 and
    // false.
    static void Type(ValueType& type) { MakeEnumeration(type, sizeof(T), std::is_signed_v<std::underlying_type_t<T>>, EnumEntries<T>); }
};

// Only declares Type, so that its definition is compiled once in a .cpp and not in every file that
// uses the type.
#define QUENDALE_MADE_ELSEWHERE(TYPE)      \
    template <>                            \
    struct Make<TYPE> {                    \
        static void Type(ValueType& type); \
    }
QUENDALE_MADE_ELSEWHERE(std::string);
// Packs its entries into bits and has no data() to hand out, so the general code for vectors below
// can't serve it.
QUENDALE_MADE_ELSEWHERE(std::vector<bool>);
QUENDALE_MADE_ELSEWHERE(Json);
QUENDALE_MADE_ELSEWHERE(DateTime);
QUENDALE_MADE_ELSEWHERE(TimeSpan);
QUENDALE_MADE_ELSEWHERE(Vec2);
QUENDALE_MADE_ELSEWHERE(Color);
#undef QUENDALE_MADE_ELSEWHERE

// Records that several owners share, and those that may be absent.
template <class T>
struct Make<std::shared_ptr<T>> {
    using Pointer = std::shared_ptr<T>;
    static void Type(ValueType& type) {
        MakeBasic<Pointer>(type);
        // The copy shares its record with the original, so a change made through one shows through
        // the other.
        type.copy = [](void* at, const void* from) { new (at) Pointer(*static_cast<const Pointer*>(from)); };
        // Leads to the record. An empty pointer gives null, unless `make` is set: then it first
        // gets a default-constructed T.
        type.target = [](void* value, bool make) -> void* {
            Pointer& pointer = *static_cast<Pointer*>(value);
            if (make && !pointer) pointer = std::make_shared<T>();
            return pointer.get();
        };
        MakeOf(type, ValueType::Kind::Pointer, ValueTypeOf<T>());
    }
};
template <class T>
struct Make<std::optional<T>> {
    static void Type(ValueType& type) {
        MakeBasic<std::optional<T>>(type);
        // Works as for shared_ptr, but the T lies inside the optional itself, so the address is
        // good only while the optional stays where it is and keeps its value.
        type.target = [](void* value, bool make) -> void* {
            auto& optional = *static_cast<std::optional<T>*>(value);
            if (make && !optional) optional.emplace();
            return optional ? &*optional : nullptr;
        };
        MakeOf(type, ValueType::Kind::Pointer, ValueTypeOf<T>());
    }
};

template <class T>
struct Make<std::vector<T>> {
    using List = std::vector<T>;
    static void Type(ValueType& type) {
        MakeBasic<List>(type);
        // The entries lie side by side, so entry i is found i times the element's size after the
        // first. A later resize may move them, and the address must then be asked for again.
        type.entries = [](void* list, std::size_t& count) -> void* {
            count = static_cast<List*>(list)->size();
            return static_cast<List*>(list)->data();
        };
        // Growing adds default-constructed entries at the end, shrinking destroys the last ones.
        type.resize = [](void* list, std::size_t count) { static_cast<List*>(list)->resize(count); };
        MakeOf(type, ValueType::Kind::List, ValueTypeOf<T>());
    }
};
template <class T, std::size_t N>
struct Make<std::array<T, N>> {
    static void Type(ValueType& type) {
        MakeBasic<std::array<T, N>>(type);
        // The entries begin where the array itself does. There is no `resize`, because N is part
        // of the type.
        type.entries = [](void* list, std::size_t& count) -> void* {
            count = N;
            return list;
        };
        MakeOf(type, ValueType::Kind::List, ValueTypeOf<T>());
    }
};

template <class T>
struct Make<std::set<T>> {
    using Set = std::set<T>;
    static void Type(ValueType& type) {
        MakeBasic<Set>(type);
        // Gives null where a map gives the place of a value: the entries of a set are const, and
        // there is nothing to fill in afterwards. Inserting an entry that is already there changes
        // nothing.
        type.insert = [](void* set, const void* entry) -> void* {
            static_cast<Set*>(set)->insert(*static_cast<const T*>(entry));
            return nullptr;
        };
        type.visit = [](void* set, const std::function<void(const void*, void*)>& visit) {
            for (const T& entry : *static_cast<Set*>(set)) visit(&entry, nullptr);
        };
        // The entry is its own key, so the same type is passed for both.
        MakeOf(type, ValueType::Kind::Set, ValueTypeOf<T>(), &ValueTypeOf<T>());
    }
};

template <class Map>
struct MakeMap {
    using Key = typename Map::key_type;
    static void Type(ValueType& type) {
        MakeBasic<Map>(type);
        // Operator [] adds a default value for a new key and leaves the value of a known one
        // alone. Either way the caller gets the place of the value, to read into or change.
        type.insert = [](void* map, const void* key) -> void* { return &(*static_cast<Map*>(map))[*static_cast<const Key*>(key)]; };
        type.erase = [](void* map, const void* key) { static_cast<Map*>(map)->erase(*static_cast<const Key*>(key)); };
        // The key is passed as const and the value may be changed. The visitor must not add or
        // erase entries, since the loop is still walking the map.
        type.visit = [](void* map, const std::function<void(const void*, void*)>& visit) {
            for (auto& [key, value] : *static_cast<Map*>(map)) visit(&key, &value);
        };
        MakeOf(type, ValueType::Kind::Map, ValueTypeOf<typename Map::mapped_type>(), &ValueTypeOf<Key>());
    }
};
template <class Key, class T>
struct Make<std::map<Key, T>> : MakeMap<std::map<Key, T>> {};
template <class Key, class T>
struct Make<std::unordered_map<Key, T>> : MakeMap<std::unordered_map<Key, T>> {};

template <class T>
struct Make<Ref<T>> {
    static void Type(ValueType& type) {
        // Known already takes each T that is both described and Tracked, so this is reached for
        // the others, such as interfaces. `::Type` is the class; plain Type would name this
        // function.
        const ::Type* record = nullptr;
        if constexpr (Described<T>) record = &TypeOf<T>();
        MakeReference(type, record, [](Tracked* object) { return dynamic_cast<T*>(object) != nullptr; });
    }
};

const ValueType& Build(void (*make)(ValueType& type));

// Types that another file has built already.
template <class T>
struct Known;

// A described class: its own .cpp knows how it is held by value, and what may refer to it.
template <class T>
    requires(Described<T> && !std::is_base_of_v<Tracked, T>)
struct Known<T> {
    // Filled by Describe through MakeWhole, provided that the class can be copied and
    // default-constructed.
    static const ValueType& Type() { return TypeOf<T>().value; }
};
template <class T>
    requires(Described<T> && std::is_base_of_v<Tracked, T>)
struct Known<Ref<T>> {
    // Describe fills `reference` for every described class that is Tracked, so nothing has to be
    // built again here.
    static const ValueType& Type() { return TypeOf<T>().reference; }
};
// Data binds the same to each list of callbacks, whatever code passes to them.
template <class... Args>
struct Known<Callbacks<Args...>> {
    // Callbacks<> and Callbacks<int> therefore share one ValueType, that of DataCalls.
    static const ValueType& Type() { return ValueTypeOf<DataCalls>(); }
};

}  // namespace value_types

template <class T>
[[gnu::noinline]] const ValueType& ValueTypeOf() {
    // Known is declared but not defined for types without a match, so the test fails for them and
    // Make is used.
    if constexpr (requires { value_types::Known<T>::Type(); }) {
        return value_types::Known<T>::Type();
    } else {
        // Built on the first call; later calls give the same object.
        static const ValueType& type = value_types::Build(value_types::Make<T>::Type);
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
    static const Type& Describe(Type& type) {
        // Bases need a step of their own: without mod_inherited, describe_members lists only the
        // members that the class itself declares.
        AddBases<T>(type, boost::describe::describe_bases<T, boost::describe::mod_any_access>());
        AddMembers<T>(type, boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_any_member>());
        if constexpr (std::is_base_of_v<Tracked, T>) {
            // Moves from the Tracked part to the start of the T, from which the offsets of its
            // fields are counted. The object must really be a T, as static_cast doesn't check.
            type.self = [](Tracked* object) -> void* { return static_cast<T*>(object); };
            // Abstract classes and those without a usable default constructor get no `create`.
            if constexpr (!std::is_abstract_v<T> && requires { new T(); })
                type.create = []() -> std::unique_ptr<Tracked> { return std::unique_ptr<Tracked>(new T()); };
            value_types::MakeReference(type.reference, &type, [](Tracked* object) { return dynamic_cast<T*>(object) != nullptr; });
            // Holds the function and not its result, so the type of the list isn't built here. A
            // class derived from SceneObject gets none, since is_same asks for SceneObject itself.
            if constexpr (std::is_base_of_v<Asset, T> || std::is_same_v<SceneObject, T>) type.references = ValueTypeOf<std::vector<Ref<T>>>;
        } else if constexpr (std::is_copy_constructible_v<T> && std::is_default_constructible_v<T>) {
            // Classes that are Tracked never come here, as they are referred to and not held by
            // value.
            value_types::MakeWhole<T>(type.value);
        }
        if constexpr (std::is_base_of_v<Component, T>) {
            // Gathers the hooks that the class overrides: one with its own Update and Start gives
            // HookUpdate | HookStart. T must not overload these names, or taking their address
            // becomes ambiguous and doesn't compile.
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
        // The type of &T::Update names the class that declares the method. If T merely inherits it
        // from Component, both types are the same and the result is 0. An override in a class
        // between the two counts as well.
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
        // Must not be null, because static_cast keeps null as null and every offset would come out
        // as 0. From 4096, a base that lies 16 bytes in gives 4112, and so 16. This can't work for
        // a virtual base, which is found by reading the object.
        T* const object = reinterpret_cast<T*>(std::uintptr_t{1} << 12);
        return reinterpret_cast<char*>(static_cast<Base*>(object)) - reinterpret_cast<char*>(object);
    }

    // A pointer to a method also matches V C::*, with a function type as V. The condition leaves
    // those to the overloads below.
    template <class T, class Member, class C, class V>
        requires(!std::is_function_v<V>)
    static void AddMember(Type& type, V C::*pointer) {
        // What a pointer to a field holds is the field's place in the object.
        V T::*own = pointer;
        std::ptrdiff_t offset;
        // Holds where a pointer to a field is stored as a ptrdiff_t, as in the Itanium C++ ABI.
        // Elsewhere the build stops here.
        static_assert(sizeof own == sizeof offset);
        std::memcpy(&offset, &own, sizeof offset);
        // ValueTypeOf is passed as a function and not called here. A class with a Ref to itself
        // would otherwise ask for its own Type while DescribedType is still making it.
        type.AddField(Member::name, ValueTypeOf<V>, offset);
    }

    // One overload each for methods, const methods and static functions, which are plain function
    // pointers. The sequence numbers the arguments: two of them give 0 and 1, which pick
    // arguments[0] and arguments[1].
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
        // Gives the value inside the Value, not a copy, so a method that takes a T& changes what
        // the caller passed. A const std::string& is held as a std::string. Nothing here checks
        // that the Value holds this type.
        static type& Give(Value& value) { return *static_cast<type*>(value.Data()); }
    };
    template <class A>
        requires std::is_pointer_v<std::remove_cvref_t<A>>
    struct Passed<A> {
        using type = Ref<std::remove_const_t<std::remove_pointer_t<std::remove_cvref_t<A>>>>;
        // A const T* travels as Ref<T>. If the object is gone by the time of the call, the method
        // receives null.
        static auto Give(Value& value) { return static_cast<type*>(value.Data())->Get(); }
    };

    template <class T, class Member, class R, class... A, std::size_t... I>
    static void AddMethod(Type& type, std::index_sequence<I...>) {
        // `object` must point to a T, and `arguments` to as many values as the method takes. The
        // lambda captures nothing: which method to call is part of its type.
        const auto call = [](void* object, [[maybe_unused]] Value* arguments, [[maybe_unused]] Value& result) {
            const auto invoke = [&]() -> R {
                // A static function is called without `object`.
                if constexpr (std::is_member_function_pointer_v<std::remove_cv_t<decltype(Member::pointer)>>)
                    return (static_cast<T*>(object)->*Member::pointer)(Passed<A>::Give(arguments[I])...);
                else return Member::pointer(Passed<A>::Give(arguments[I])...);
            };
            // A void method leaves `result` untouched. Otherwise the result is stored by value: a
            // returned reference is copied, and a returned pointer becomes a Ref.
            if constexpr (std::is_void_v<R>) invoke();
            else result = Value(typename Passed<R>::type(invoke()));
        };
        type.AddMethod(Member::name, {ValueTypeOf<typename Passed<A>::type>...}, call);
    }
};
