#pragma once

#include <sstream>

#include "app/script_player.h"
#include "engine/base/date_time.h"
#include "engine/core/scenes.h"
#include "framework/time/network_time.h"
#include "platform/http_client.h"
#include "world.h"

// The game as players start it, on a Tuesday and without a server, played by script.
class WholeGameTest : public WorldTest {
protected:
    WholeGameTest() {
        DeviceTime::Set({2026, 12, 22, 12, 0, 0}, 1000, {});
        NetworkTime::TrustDevice();
        HttpClient::SetStandIn([](const HttpRequest&) { return HttpResponse{}; });
    }

    void Boot() {
        Scenes::Load("GameStart");
        player.RunFrame();
    }
    void Do(std::initializer_list<const char*> commands) {
        for (const char* command : commands) player.Run(command);
    }

    std::ostringstream output;
    ScriptPlayer player{output};
};
