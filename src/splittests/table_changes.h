#pragma once

#include <functional>
#include <utility>
#include <vector>

// What a test changes in tables. Taken back, everything is again as it was read: whoever isn't in the test plays by the
// numbers that stand in data/. The tables themselves must stay.
class TableChanges {
public:
    template <class T>
    void Set(T& place, std::type_identity_t<T> value) {
        undo.push_back([&place, before = std::exchange(place, std::move(value))] { place = before; });
    }
    void TakeBack() {
        while (!undo.empty()) {
            undo.back()();
            undo.pop_back();
        }
    }

private:
    std::vector<std::function<void()>> undo;
};
