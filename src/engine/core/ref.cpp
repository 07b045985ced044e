/*
 * Gives each Tracked object an entry in one shared table, so that an id can be checked without
 * touching the object. The constructor takes an entry and raises its generation; Retire empties
 * the entry and puts it on the free chain for a later object. An old id then finds null or another
 * generation.
 */
#include "engine/core/ref.h"

#include <boost/core/demangle.hpp>
#include <cstdlib>
#include <new>
#include <stdexcept>
#include <string>

// Serves as the table until the first Grow, so that looking up an id of none works before there is
// any object.
Tracked::Entry Tracked::nothing;
Tracked::Entry* Tracked::table = &nothing;

// The table grows and is never given back: static objects may be the last to leave it.
struct TrackedTable {
    std::uint32_t size = 1, capacity = 0;  // entry 0 stays empty: it is what "none" points to
    std::uint32_t firstFree = 0;           // the free entries form a chain

    static TrackedTable& Get() {
        static TrackedTable table;
        return table;
    }

    std::uint32_t Take() {
        if (firstFree) {
            const std::uint32_t index = firstFree;
            // The last link of the chain is 0, which can't be mistaken for an entry because entry
            // 0 is never handed out.
            firstFree = static_cast<std::uint32_t>(next[index]);
            return index;
        }
        if (size >= capacity) Grow();
        return size++;
    }

    void GiveBack(std::uint32_t index) {
        next[index] = firstFree;
        firstFree = index;
    }

private:
    std::uint32_t* next = nullptr;

    void Grow() {
        capacity = capacity ? capacity * 2 : 4096;
        void* old = Tracked::table == &Tracked::nothing ? nullptr : Tracked::table;
        auto* entries = static_cast<Tracked::Entry*>(std::realloc(old, capacity * sizeof(Tracked::Entry)));
        next = static_cast<std::uint32_t*>(std::realloc(next, capacity * sizeof(std::uint32_t)));
        if (!entries || !next) throw std::bad_alloc();
        if (!old) entries[0] = {};
        for (std::uint32_t i = size; i < capacity; i++) entries[i] = {};
        Tracked::table = entries;
    }
};

Tracked::Tracked() {
    const std::uint32_t index = TrackedTable::Get().Take();
    Entry& entry = table[index];
    entry.object = this;
    id = {index, ++entry.generation};
}

Tracked::~Tracked() {
    Retire();
}

void Tracked::Retire() {
    Entry& entry = table[id.index];
    // A repeated call, as from the destructor after an earlier Retire, must not put the entry on
    // the chain twice.
    if (entry.object != this || entry.generation != id.generation) return;
    entry.object = nullptr;
    TrackedTable::Get().GiveBack(id.index);
}

void ThrowNoObject(const std::type_info& type) {
    throw std::logic_error("used a reference to a " + boost::core::demangle(type.name()) + " that is gone or was never set");
}
