/*
 * Serves the one-record tables: the path is built from the class name, and a failed load is logged
 * and returned as null, which Main turns into an exception.
 */
#include "framework/config/sheet_singleton.h"

#include "engine/base/log.h"
#include "engine/core/type.h"

Asset* LoadTable(const std::string& path, const Type& table, const Type& record) {
    Asset* asset = Assets::Load(path, table);
    if (!asset) LogError("Cannot find instance of " + record.name + " under path: " + path);
    return asset;
}

std::string TablePath(const Type& table) { return "Configs/" + table.name; }
void ThrowNoTable(const Type& table) { throw DataError("the table " + table.name + " is missing"); }
