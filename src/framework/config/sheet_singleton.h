#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/config/sheet_parser.h"
#include "framework/config/sheet_parser_container.h"

// Reads a table of data/ on its first use. A missing one is named in the log.
Asset* LoadTable(const std::string& path, const Type& table, const Type& record);
std::string TablePath(const Type& table);  // "Configs/" and the name of the class
[[noreturn]] void ThrowNoTable(const Type& table);

// A table of one record: GlobalConfigManager::Main().MaxLives. It is kept once read; a change to it is seen by all.
template <class T, class Manager>
class SheetSingleton : public SheetParserContainer {
public:
    static Manager* Instance() {
        if (Manager* live = instance) return live;
        RecreateInstanceFromPath(Manager::ResourcesFolder());
        return instance;
    }
    static T& Main() {
        if (Manager* table = Instance()) return *table->_localInstance;
        ThrowNoTable(TypeOf<Manager>());
    }
    static std::string ResourcesFolder() { return TablePath(TypeOf<Manager>()); }
    static void RecreateInstanceFromPath(const std::string& path) {
        instance = static_cast<Manager*>(LoadTable(path, TypeOf<Manager>(), TypeOf<T>()));
    }

    void ParseSheet(const std::vector<std::string>& rows) override {
        SheetParser(GetSeparator(), GetCustomParsers()).ParseToObject(TypeOf<T>(), _localInstance.get(), rows);
    }

protected:
    std::shared_ptr<T> _localInstance = std::make_shared<T>();

private:
    inline static Ref<Manager> instance;
};
