#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>

// An entry in the table of living objects, and how many objects have had it.
struct ObjectId {
    std::uint32_t index = 0;  // 0 means none
    std::uint32_t generation = 0;

    explicit operator bool() const { return index != 0; }
    bool operator==(const ObjectId&) const = default;
};

// Whatever others refer to beyond a call: scene objects, components, assets, tree tasks, goals.
// Lives on the main thread. A copy is an object of its own.
class Tracked {
public:
    Tracked();
    Tracked(const Tracked&) : Tracked() {}
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked();

    ObjectId Id() const { return id; }

    // The object with this id, or none once it is gone.
    static Tracked* Find(ObjectId id) {
        const Entry& entry = table[id.index];
        return entry.generation == id.generation ? entry.object : nullptr;
    }

protected:
    // From now on, every reference to this object reads as none.
    void Retire();

private:
    struct Entry {
        Tracked* object = nullptr;
        std::uint32_t generation = 0;
    };
    static Entry nothing;
    static Entry* table;

    friend struct TrackedTable;

    ObjectId id;
};

// Refers to an object without keeping it: reads as none once the object is gone.
// T may be an interface that isn't Tracked itself, as long as the object is.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (!object) return;
        if constexpr (std::is_base_of_v<Tracked, T>) id = object->Id();
        else id = dynamic_cast<const Tracked&>(*object).Id();
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : id(other.Id()) {}

    static Ref FromId(ObjectId id) {
        Ref ref;
        ref.id = id;
        return ref;
    }

    T* Get() const {
        Tracked* object = Tracked::Find(id);
        if constexpr (std::is_base_of_v<Tracked, T>) return static_cast<T*>(object);
        else return dynamic_cast<T*>(object);
    }
    operator T*() const { return Get(); }
    T* operator->() const {
        if (T* object = Get()) return object;
        ThrowNone();
    }
    T& operator*() const { return *operator->(); }

    // Stays what it was when the object is gone.
    ObjectId Id() const { return id; }

private:
    [[noreturn]] static void ThrowNone();

    ObjectId id;
};

// A reference was used although it reads as none: a mistake in our own code.
[[noreturn]] void ThrowNoObject(const std::type_info& type);

template <class T>
void Ref<T>::ThrowNone() {
    ThrowNoObject(typeid(T));
}

template <>
struct std::hash<ObjectId> {
    std::size_t operator()(ObjectId id) const noexcept { return (std::size_t{id.generation} << 32) ^ id.index; }
};
