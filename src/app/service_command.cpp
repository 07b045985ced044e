#include <map>

#include "app/script_player.h"
#include "engine/base/application.h"
#include "platform/stand_in.h"

namespace {

// service NAME ok or late S or fail or silent: how a platform stand-in answers from now on. "internet" is the connection
// itself: it is there or not.
void Service(ScriptPlayer&, const Arguments& arguments) {
    static const std::map<std::string, StandIn::Mood> moods{
        {"ok", StandIn::Mood::Ok}, {"late", StandIn::Mood::Ok}, {"fail", StandIn::Mood::Fail}, {"silent", StandIn::Mood::Silent}};
    const auto mood = arguments.size() > 1 ? moods.find(arguments[1]) : moods.end();
    const bool isLate = mood != moods.end() && mood->first == "late";
    if (mood == moods.end() || arguments.size() != (isLate ? 3u : 2u)) throw ScriptError("service NAME ok, late SECONDS, fail or silent");
    if (arguments[0] == "internet") return Application::SetInternet(mood->second == StandIn::Mood::Ok);
    if (!StandIn::Set(arguments[0], mood->second, isLate ? ScriptPlayer::Number(arguments[2]) : 0)) throw ScriptError("there is no service " + arguments[0]);
}
[[maybe_unused]] const bool added = ScriptPlayer::AddCommand("service", Service);

}  // namespace
