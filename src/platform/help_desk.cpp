#include "platform/help_desk.h"

#include <nlohmann/json.hpp>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/data_call.h"
#include "engine/core/frame.h"
#include "engine/core/scene_object.h"
#include "platform/help_desk_sheet.h"
#include "platform/stand_in.h"

namespace {

constexpr double Patience = 10;      // seconds
constexpr double TimeToAnswer = 60;  // seconds that people take for a letter

const StandIn standIn("help desk");

struct State {
    Ref<SceneObject> receiver;
    std::string user;       // none: nobody is logged in
    double answeredAt = 0;  // real time; 0: there is no letter to answer
} state;

Callbacks<const std::string&> tokenReceived;
Callbacks<const std::map<std::string, std::string>&> messageReceived;

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    state = {};
    tokenReceived.RemoveAll();
    messageReceived.RemoveAll();
});

void Tell(const std::string& event, const std::string& text = {}) {
    if (state.receiver) CallByName(*state.receiver, event, std::vector<Value>{Value(text)});
}

bool HasAnswer() { return state.answeredAt > 0 && Clock::Real() >= state.answeredAt; }

void Open(HelpDeskSheet::Page page, const Json& options) {
    LogInfo("[HelpDesk] opened for " + state.user + ": " + options.dump());
    HelpDeskSheet::Show(page);
    Tell("helpshiftSessionBegan");
}

}  // namespace

void HelpDesk::Install(const std::string&, const std::string& domain, const std::string& appId, const Json& options) {
    LogInfo("[HelpDesk] " + appId + " at " + domain + ": " + options.dump());
}
void HelpDesk::SetReceiver(SceneObject& receiver) { state.receiver = &receiver; }

void HelpDesk::Login(const HelpDeskUser& user) { state.user = user.identifier; }
void HelpDesk::Logout() { state.user.clear(); }

void HelpDesk::ShowFAQs(const Json& options) { Open(HelpDeskSheet::Page::Questions, options); }
void HelpDesk::ShowConversation(const Json& options) {
    Open(HasAnswer() ? HelpDeskSheet::Page::Answer : HelpDeskSheet::Page::Conversation, options);
    if (HasAnswer()) state.answeredAt = 0;
}
void HelpDesk::UpdateMetaData(const Json& data) { LogInfo("[HelpDesk] " + data.dump()); }

void HelpDesk::RequestUnreadMessagesCount() {
    standIn.Answer(Patience, [](StandIn::Outcome outcome) {
        if (outcome == StandIn::Outcome::Ok) Tell("didReceiveUnreadMessagesCount", HasAnswer() ? "1" : "0");
    });
}

void HelpDesk::RegisterPushToken(const std::string&) {}
void HelpDesk::HandlePushNotification(const std::map<std::string, std::string>&) { RequestUnreadMessagesCount(); }

void HelpDesk::BeginConversation() {
    state.answeredAt = Clock::Real() + TimeToAnswer;
    Tell("newConversationStarted");
}
void HelpDesk::EndSession() { Tell("helpshiftSessionEnded"); }

Callbacks<const std::string&>& PushMessages::TokenReceived() { return tokenReceived; }
Callbacks<const std::map<std::string, std::string>&>& PushMessages::MessageReceived() { return messageReceived; }
