#pragma once

#include <string>

#include "engine/core/callbacks.h"

// The help desk. It isn't connected yet: there are no messages, and nothing opens or is sent.
class HelpshiftController {
public:
    static int GetUnreadMessagesCount() { return 0; }
    static Callbacks<>& OnMessageCountChanged();

    // The conversation while there are unread messages, otherwise the questions and answers.
    static void CallHelpshift() {}
    static void ShowFAQ() {}

    // Mails the save to the support. The profile itself isn't asked while it is being loaded.
    static void SendSave(bool /*canUseProfile*/, const std::string& /*titleSuffix*/) {}
};
