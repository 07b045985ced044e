#pragma once

#include <string>

class Text;

// Shows the cloud's name for the player, who may need it when asking for help; hidden unless signed in.
void ShowCloudUser(Text& label, const std::string& before = {});
