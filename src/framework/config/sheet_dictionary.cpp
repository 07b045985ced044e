/*
 * Writes the error messages of the dictionary tables, so that the template in the header needs no
 * log.h.
 */
#include "framework/config/sheet_dictionary.h"

#include "engine/base/log.h"

void LogDoubleRow(const std::string& id) { LogError("Cannot add item to the dictionary: <color='white'>" + id + "</color>. Such Id already added!"); }
void LogNoRow(const std::string& id, const std::string& table) { LogError("Item with Id: " + id + " not found in the config " + table); }
