#pragma once

#include <map>
#include <string>

#include "engine/core/callbacks.h"
#include "engine/core/json.h"

class SceneObject;

// Whom a message comes from. The token proves it.
struct HelpDeskUser {
    std::string identifier, email, name, token;
};

// The help desk: questions with their answers, and conversations with people who help. It says what happens by calling
// methods of its receiver by their names, each with a text, such as "newConversationStarted". This one stands in for it: it
// has one page, and answers a conversation after a minute.
class HelpDesk {
public:
    static void Install(const std::string& apiKey, const std::string& domain, const std::string& appId, const Json& options);
    static void SetReceiver(SceneObject& receiver);

    static void Login(const HelpDeskUser& user);
    static void Logout();

    static void ShowFAQs(const Json& options);
    static void ShowConversation(const Json& options);
    static void UpdateMetaData(const Json& data);
    static void RequestUnreadMessagesCount();  // answers with didReceiveUnreadMessagesCount

    static void RegisterPushToken(const std::string& token);
    static void HandlePushNotification(const std::map<std::string, std::string>& data);

    // What the player does on its page.
    static void BeginConversation();
    static void EndSession();
};

// Messages that a server sends to the phone. On this machine none ever comes, unless a test calls these.
class PushMessages {
public:
    static Callbacks<const std::string&>& TokenReceived();
    static Callbacks<const std::map<std::string, std::string>&>& MessageReceived();
};
