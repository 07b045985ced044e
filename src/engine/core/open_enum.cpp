#include "engine/core/open_enum.h"

#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/new_names.h"
#include "engine/core/reading.h"

namespace {

std::vector<OpenEnum*>& All() {
    static std::vector<OpenEnum*> all;
    return all;
}

std::string readFrom;  // the data folder whose kinds are known
[[maybe_unused]] const bool resets = Frame::OnReset([] { readFrom.clear(); });

// Whoever has an entry may keep it.
const char* Keep(const std::string& name) {
    static std::set<std::string> names;
    return names.insert(name).first->c_str();
}

}  // namespace

OpenEnum::OpenEnum(std::string name, std::span<const EnumEntry> named) : name(std::move(name)), named(named) { All().push_back(this); }

// Read on the first use, and again when the data lies elsewhere.
std::span<const EnumEntry> OpenEnum::Entries() const {
    if (readFrom != Resources::Root()) {
        readFrom.clear();  // in case that fails
        ReadKinds();
        readFrom = Resources::Root();
    }
    return entries;
}

std::string WhereNewNamesGo(std::span<const EnumEntry> entries) {
    const bool isOpen = std::ranges::any_of(All(), [&](const OpenEnum* one) { return one->Entries().data() == entries.data(); });
    return isOpen ? "; a new one gets its name in data/kinds.json" : "";
}

void OpenEnum::ReadKinds() {
    std::vector<std::string> names;
    for (OpenEnum* each : All()) {
        each->entries.assign(each->named.begin(), each->named.end());
        names.push_back(each->name);
    }
    const std::optional<std::string> text = Resources::ReadText("kinds", ".json");
    if (!text) return;
    Reading reading(Resources::Root() + "/kinds.json");
    const Json kinds = ParseJson(*text, reading.source);
    for (const auto& [name, added] : value_types::RequireObject(kinds, reading).items()) {
        const auto found = std::ranges::find(All(), name, &OpenEnum::name);
        if (found == All().end()) value_types::FailEnumeration(name, names, reading);
        const Reading::Step step(reading, name);
        std::vector<EnumEntry>& entries = (*found)->entries;
        for (const Json& kind : value_types::RequireList(added, reading)) {
            std::string text;
            value_types::ReadText(text, kind, reading);
            long long number = 0;
            if (text.empty() || enums::Parse(entries, text, true, number)) reading.Fail("there is a \"" + text + "\" already");
            entries.push_back({Keep(text), FirstAdded + static_cast<long long>(entries.size() - (*found)->named.size())});
        }
    }
}
