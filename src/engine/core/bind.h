#pragma once

#include <array>
#include <cstring>
#include <memory>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/core/ref.h"

// Says whether two callbacks call the same thing.
struct CallId {
    std::array<std::uintptr_t, 2> value{};
    bool operator==(const CallId&) const = default;
};

// A callback that may be kept: it names its owner and does nothing once the owner is gone.
// Made by Bind; equal to another one when owner and method are.
template <class... Args>
class Action {
public:
    using Invoke = void (*)(const Action&, Args...);

    Action() = default;
    Action(std::nullptr_t) {}
    Action(ObjectId owner, CallId call, Invoke invoke, std::shared_ptr<const void> state = nullptr)
        : owner(owner), call(call), invoke(invoke), state(std::move(state)) {}

    void operator()(Args... args) const {
        if (invoke && OwnerLives()) invoke(*this, std::forward<Args>(args)...);
    }

    explicit operator bool() const { return invoke != nullptr; }
    bool operator==(const Action& other) const { return owner == other.owner && call == other.call; }

    bool OwnerLives() const { return !owner || Tracked::Find(owner); }
    ObjectId Owner() const { return owner; }
    const void* State() const { return state.get(); }

private:
    ObjectId owner;  // none for a static function
    CallId call;
    Invoke invoke = nullptr;
    std::shared_ptr<const void> state;
};

namespace binding {

template <class T>
struct MethodTraits;
#define QUENDALE_METHOD_TRAITS(QUALIFIERS)                        \
    template <class C, class R, class... A>                       \
    struct MethodTraits<R (C::*)(A...) QUALIFIERS> {              \
        using Class = C;                                          \
        using OfTracked = R (Tracked::*)(A...) QUALIFIERS;        \
    }
QUENDALE_METHOD_TRAITS();
QUENDALE_METHOD_TRAITS(const);
QUENDALE_METHOD_TRAITS(noexcept);
QUENDALE_METHOD_TRAITS(const noexcept);
#undef QUENDALE_METHOD_TRAITS

template <class Pointer>
CallId IdOfPointer(Pointer pointer) {
    static_assert(sizeof pointer <= sizeof(CallId));
    CallId id;
    std::memcpy(id.value.data(), &pointer, sizeof pointer);
    return id;
}

// Seen as a method of Tracked, an inherited or overridden method is the same one for every class that has it.
template <auto Method>
CallId IdOfMethod() {
    if constexpr (std::is_member_function_pointer_v<decltype(Method)>) {
        using Traits = MethodTraits<decltype(Method)>;
        if constexpr (std::is_base_of_v<Tracked, typename Traits::Class>) return IdOfPointer(static_cast<typename Traits::OfTracked>(Method));
        else return IdOfPointer(Method);
    } else {
        return IdOfPointer(Method);
    }
}

// Calls f with as many of the leading arguments as it takes, so that a button may call a method without any.
template <class F, class Tuple, std::size_t... I>
constexpr bool Takes(std::index_sequence<I...>) {
    return std::is_invocable_v<F, std::tuple_element_t<I, Tuple>...>;
}

template <class F, class Tuple, std::size_t Count>
constexpr std::size_t Taken() {
    if constexpr (Takes<F, Tuple>(std::make_index_sequence<Count>())) {
        return Count;
    } else {
        static_assert(Count > 0, "the callback doesn't take these arguments");
        return Taken<F, Tuple, Count - 1>();
    }
}

template <class F, class... Args>
void CallWithTaken(F&& f, Args&&... args) {
    using Tuple = std::tuple<Args&&...>;
    Tuple all(std::forward<Args>(args)...);
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        f(std::get<I>(std::move(all))...);
    }(std::make_index_sequence<Taken<F, Tuple, sizeof...(Args)>()>());
}

template <auto Method, class Owner, class... Bound>
struct MethodBinding {
    Owner* owner;
    std::tuple<Bound...> bound;

    template <class... Args>
    operator Action<Args...>() const {
        if constexpr (sizeof...(Bound) == 0) {
            return {owner->Id(), IdOfMethod<Method>(), [](const Action<Args...>& self, Args... args) {
                Owner* target = static_cast<Owner*>(Tracked::Find(self.Owner()));
                CallWithTaken([target](auto&&... a) -> decltype((target->*Method)(std::forward<decltype(a)>(a)...)) {
                    return (target->*Method)(std::forward<decltype(a)>(a)...);
                }, std::forward<Args>(args)...);
            }};
        } else {
            return {owner->Id(), IdOfMethod<Method>(), [](const Action<Args...>& self, Args... args) {
                Owner* target = static_cast<Owner*>(Tracked::Find(self.Owner()));
                // A copy: the callback may end its own binding.
                std::apply([&](const Bound&... first) {
                    CallWithTaken([&](auto&&... a) -> decltype((target->*Method)(first..., std::forward<decltype(a)>(a)...)) {
                        return (target->*Method)(first..., std::forward<decltype(a)>(a)...);
                    }, std::forward<Args>(args)...);
                }, std::tuple<Bound...>(*static_cast<const std::tuple<Bound...>*>(self.State())));
            }, std::make_shared<const std::tuple<Bound...>>(bound)};
        }
    }
};

template <auto Function, class... Bound>
struct FunctionBinding {
    std::tuple<Bound...> bound;

    template <class... Args>
    operator Action<Args...>() const {
        return {ObjectId{}, IdOfMethod<Function>(), [](const Action<Args...>& self, Args... args) {
            std::apply([&](const Bound&... first) {
                CallWithTaken([&](auto&&... a) -> decltype(Function(first..., std::forward<decltype(a)>(a)...)) {
                    return Function(first..., std::forward<decltype(a)>(a)...);
                }, std::forward<Args>(args)...);
            }, std::tuple<Bound...>(*static_cast<const std::tuple<Bound...>*>(self.State())));
        }, std::make_shared<const std::tuple<Bound...>>(bound)};
    }
};

template <class Closure>
struct ClosureBinding {
    ObjectId owner;
    std::shared_ptr<const Closure> closure;  // its address is the binding's identity

    template <class... Args>
    operator Action<Args...>() const {
        return {owner, CallId{{reinterpret_cast<std::uintptr_t>(closure.get()), 0}}, [](const Action<Args...>& self, Args... args) {
            const Action<Args...> alive = self;  // the callback may end its own binding
            CallWithTaken(*static_cast<const Closure*>(alive.State()), std::forward<Args>(args)...);
        }, closure};
    }
};

}  // namespace binding

// Bind<&Shop::OnBought>(this), or with first arguments of its own: Bind<&ReceptionPart::PickRoom>(this, room).
template <auto Method, class Owner, class... Bound>
    requires std::is_member_function_pointer_v<decltype(Method)>
auto Bind(Owner* owner, Bound... bound) {
    return binding::MethodBinding<Method, Owner, Bound...>{owner, {std::move(bound)...}};
}

// Bind<&UpgradesNode::OnDeliveryEnded>(hotel, type): a static function needs no owner.
template <auto Function, class... Bound>
    requires(!std::is_member_function_pointer_v<decltype(Function)>)
auto Bind(Bound... bound) {
    return binding::FunctionBinding<Function, Bound...>{{std::move(bound)...}};
}

// Bind(this, [=] { badge->Fly(); }): equal only to copies of itself.
template <class Closure>
auto Bind(const Tracked* owner, Closure closure) {
    return binding::ClosureBinding<Closure>{owner ? owner->Id() : ObjectId{}, std::make_shared<const Closure>(std::move(closure))};
}
