/*
 * Keeps each switch as a number under its own key, on only when it is exactly 1, which is how true
 * is stored.
 */
#include "framework/services/game_prefs.h"

#include "engine/base/application.h"

bool GamePrefs::Offline() { return StoredSettings::GetInt("offline") == 1; }
void GamePrefs::SetOffline(bool on) { StoredSettings::SetInt("offline", on); }
bool GamePrefs::UseDevConfigTests() { return StoredSettings::GetInt("UseDevConfigTests") == 1; }
void GamePrefs::SetUseDevConfigTests(bool on) { StoredSettings::SetInt("UseDevConfigTests", on); }
