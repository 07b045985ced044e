#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/core/bind.h"
#include "engine/core/data_call.h"

// Callbacks that run one after another: first those that the scene's data binds, then in the order in which they were added.
// One may stand in the list several times; removing takes one away. Those that run now are
// the ones that stood in the list when the call began.
template <class... Args>
class Callbacks : DataCalls {
public:
    void Add(Action<Args...> action) { Change().push_back(std::move(action)); }

    void Remove(const Action<Args...>& action) {
        if (!entries) return;
        const auto found = std::find(entries->begin(), entries->end(), action);
        if (found != entries->end()) {
            const auto place = found - entries->begin();
            Change().erase(entries->begin() + place);
        }
    }

    // All but those that the scene's data binds.
    void RemoveAll() { entries = nullptr; }

    bool Has(const Action<Args...>& action) const { return entries && std::find(entries->begin(), entries->end(), action) != entries->end(); }
    bool Empty() const { return lasting.empty() && (!entries || entries->empty()); }

    void operator()(Args... args) const {
        const std::shared_ptr<const std::vector<Action<Args...>>> now = entries;
        if (!lasting.empty()) {
            const std::vector<std::shared_ptr<DataCall>> bound = lasting;
            for (const auto& call : bound) (*call)();
        }
        if (!now) return;
        for (const Action<Args...>& action : *now) action(args...);
    }

private:
    // A list that is being called stays as it is; changes go to a copy.
    std::vector<Action<Args...>>& Change() {
        if (!entries) entries = std::make_shared<std::vector<Action<Args...>>>();
        else if (entries.use_count() > 1) entries = std::make_shared<std::vector<Action<Args...>>>(*entries);
        return *entries;
    }

    std::shared_ptr<std::vector<Action<Args...>>> entries;
};
