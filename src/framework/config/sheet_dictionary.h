/*
 * Keeps a table as a list in sheet order, with a map from Id to place for the look-ups. ParseSheet
 * fills the list, lets the subclass adjust it and then rebuilds the map; a table that was loaded
 * without parsing gets its map at the first GetById. The singleton loads its table on first use
 * and keeps it until ChooseAnew.
 */
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/value.h"
#include "framework/config/sheet_singleton.h"

void LogDoubleRow(const std::string& id);
void LogNoRow(const std::string& id, const std::string& table);

// A table of rows that are found by their Id.
template <class T>
class SheetDictionary : public SheetParserContainer {
public:
    std::vector<T>& Items() { return _items; }  // in table order

    T* GetById(const std::string& id) {
        if (_dict.empty()) BuildLookUp();
        const auto found = _dict.find(id);
        if (found != _dict.end()) return &_items[found->second];
        LogNoRow(id, Name());
        return nullptr;
    }

    void ParseSheet(const std::vector<std::string>& rows) override {
        SheetParser(GetSeparator(), GetCustomParsers()).ParseToList(ValueTypeOf<std::vector<T>>(), &_items, rows);
        // The hook runs before the look-up is built, so rows that it adds, drops or renames are
        // still found.
        OnItemsDownloaded(_items);
        BuildLookUp();
    }

protected:
    virtual void OnItemsDownloaded(std::vector<T>&) {}

    std::vector<T> _items;

private:
    // Of two rows with the same Id the first one counts.
    void BuildLookUp() {
        _dict.clear();
        for (std::size_t i = 0; i < _items.size(); i++)
            if (!_dict.emplace(_items[i].Id, i).second) LogDoubleRow(_items[i].Id);
    }

    // Holds places rather than pointers, which would dangle when _items grows.
    std::unordered_map<std::string, std::size_t> _dict;
};

template <class T, class Manager>
class SheetDictionarySingleton : public SheetDictionary<T> {
public:
    static Manager* Instance() {
        if (Manager* live = instance) return live;
        // A load that gives null is not remembered: the next call tries again.
        instance = static_cast<Manager*>(LoadTable(Manager::ResourcesFolder(), TypeOf<Manager>(), TypeOf<T>()));
        return instance;
    }
    static std::string ResourcesFolder() { return TablePath(TypeOf<Manager>()); }
    // Whoever asks next gets the table that stands there then.
    static void ChooseAnew() { instance = nullptr; }

private:
    inline static Ref<Manager> instance;
};
