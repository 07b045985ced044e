#pragma once

#include <map>
#include <string>

#include "engine/core/callbacks.h"
#include "framework/core/dont_destroy_singleton.h"

struct HelpDeskUser;

// The help desk for players who need one, and mail to the support with a copy of their save.
class HelpshiftController : public DontDestroySingleton<HelpshiftController> {
public:
    static int GetUnreadMessagesCount() { return Instance() ? Instance()->_unreadMessagesCounter : 0; }
    static Callbacks<>& OnMessageCountChanged();

    // The conversation while there are unread messages, otherwise the questions and answers.
    static void CallHelpshift();
    static void ShowFAQ();
    static void OnShowConversationClick();

    // The profile itself isn't asked while it is being loaded.
    static void SendSave(bool canUseProfile, const std::string& titleSuffix);

    // The help desk calls these by their names.
    void helpshiftSessionBegan(const std::string& text);
    void helpshiftSessionEnded(const std::string& text);
    void alertToRateAppAction(const std::string& text);
    void didReceiveNotificationCount(const std::string& text);
    void didReceiveInAppNotificationCount(const std::string& text);
    void conversationEnded(const std::string& text);
    void didReceiveUnreadMessagesCount(const std::string& count);
    void didCheckIfConversationActive(const std::string& text);
    void displayAttachmentFile(const std::string& path);
    void newConversationStarted(const std::string& text);
    void userRepliedToConversation(const std::string& text);
    void userCompletedCustomerSatisfactionSurvey(const std::string& json);
    void authenticationFailed(const std::string& json);
    void userClickOnAction(const std::string& json);
    void updateMetaData(const std::string& text);

protected:
    void Wake() override;
    void Start() override;
    void Destroyed() override;

private:
    void LoginUser();
    void MakeSureOfUser();
    Routine CheckUnreadMessages();
    static Routine MailSaveSoon();

    bool _isLoggedIn = false;
    int _unreadMessagesCounter = 0;

    DESCRIBE(HelpshiftController, (Component),
             (helpshiftSessionBegan, helpshiftSessionEnded, alertToRateAppAction, didReceiveNotificationCount, didReceiveInAppNotificationCount,
              conversationEnded, didReceiveUnreadMessagesCount, didCheckIfConversationActive, displayAttachmentFile, newConversationStarted,
              userRepliedToConversation, userCompletedCustomerSatisfactionSurvey, authenticationFailed, userClickOnAction, updateMetaData))
};
