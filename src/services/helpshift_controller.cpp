/*
 * Connects the game with the help desk and mails the support a copy of the save. Wake installs the
 * help desk and subscribes to push messages; Start names this object as the receiver and logs in
 * players who have a support name, while others are logged in when they first open a help screen.
 * From the first login on, a routine keeps asking for the number of unread messages, and the reply
 * comes back through didReceiveUnreadMessagesCount, which updates the counter and tells the
 * listeners. A new conversation also sends the save.
 */
#include "services/helpshift_controller.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/date_time.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/enums.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "engine/ui/localization.h"
#include "framework/util/helper.h"
#include "platform/help_desk.h"
#include "platform/mail_sender.h"
#include "platform/service_settings.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/cloud_save_controller.h"
#include "profile/crypto_util.h"
#include "profile/firebase_storage_manager.h"
#include "profile/profile_manager.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"

REGISTER(HelpshiftController);

namespace {

constexpr double SecondsBetweenChecks = 60;
constexpr const char* PushOrigin = "helpshift";  // marks push messages that are the help desk's

void LogEvent(const std::string& event, const std::string& text) { LogInfo("[HelpDesk] " + event + (text.empty() ? "" : ": " + text)); }

const SettingsDataContainer& User() { return SettingsNode::Data(); }

// "12.34" dollars.
std::string PurchasesSum() { return NumberText(std::nearbyint(double{AnalyticsNode::Data().AllPurchasesValue} * 100) / 100); }

// The key of the sum is a parameter because the two uses differ: ScreenOptions sends it as
// "userPurchasesSumm", updateMetaData as "PurchasesSum".
Json MetaData(const char* purchasesKey) {
    return {{"Level", ProgressNode::TotalLevelsPassed()},         {"UserName", User().UserSupportName}, {"Gold", BalanceNode::Data().Coins},
            {"UserFirebaseID", CloudSaveController::GetUserId()}, {"Gems", BalanceNode::Data().Gems},   {purchasesKey, PurchasesSum()}};
}

// What a letter says of its writer. Fields are drop-downs (dd), lines (sl) and numbers (n).
Json ScreenOptions() {
    // Makes a pair of type and value: with 42 levels passed, "level" becomes ["sl", "42"]. Numbers
    // are passed as text too.
    const auto field = [](const char* type, const std::string& value) { return Json::array({type, value}); };
    return {{"customMetadata", MetaData("userPurchasesSumm")},
            {"customIssueFields",
             {{"application", field("dd", "Quendale")},
              {"level", field("sl", std::to_string(ProgressNode::TotalLevelsPassed()))},
              {"support_id", field("sl", User().UserSupportID)},
              {"language", field("sl", Localization::Current().englishName)},
              {"appversion", field("sl", Application::Version())},
              {"platform", field("sl", EnumName(Application::GetPlatform()))},
              {"purchasessum", field("n", PurchasesSum())}}},
            {"hideNameAndEmail", "no"},
            {"enableFullPrivacy", "no"},
            {"showConversationInfoScreen", "yes"},
            {"showConversationResolutionQuestion", "yes"}};
}

std::string MailText(const std::string& name, const std::string& supportId, const std::string& cloudId) {
    // The pieces start with a line break and are joined by commas, so each comma lands at the end
    // of the line before.
    return Join({"\n________", "\nUserName: " + name, "\nModel: " + Application::DeviceModel(), "\nOS: " + Application::OperatingSystem(),
                 "\nVersion: " + Application::Version(), "\nDevice uniq ID: " + Application::DeviceId(), "\nUserFirebaseID: " + cloudId,
                 "\nUserSupportID: " + supportId, "\n________\n"},
                ",");
}

void OnMessageReceived(const std::map<std::string, std::string>& message) {
    const auto origin = message.find("origin");
    // Push messages of other origins, or with none, arrive here as well and are left to others.
    if (origin != message.end() && origin->second == PushOrigin) HelpDesk::HandlePushNotification(message);
}

// An empty error means success. SendSave also calls this directly when it fails before there is a
// mail to send.
void OnMailSent(const std::string& error) {
    if (error.empty())
        LogInfo("Success");
    else
        LogInfo("Failure: " + error + "\nReport not sending.");
}

}  // namespace

Callbacks<>& HelpshiftController::OnMessageCountChanged() {
    static Callbacks<> callbacks;
    // Being static, this registers the reset once, at the first call, and not again each time
    // somebody asks for the list.
    [[maybe_unused]] static const bool resets = Frame::OnReset([] { callbacks.RemoveAll(); });
    return callbacks;
}

void HelpshiftController::Wake() {
    DontDestroySingleton::Wake();
    const ServiceSettings::HelpDeskSettings& settings = ServiceSettings::Main().HelpDesk;
    const bool isIos = Application::GetPlatform() == Platform::Ios;
    // Platforms other than iOS get the Android key and id. callbackObject passes the name of this
    // object, on which the help desk calls the methods listed in DESCRIBE, so renaming one of them
    // there cuts it off without a compile error.
    HelpDesk::Install(isIos ? settings.IOSApiKey : settings.AndroidApiKey, settings.DomainName, isIos ? settings.IOSAppId : settings.AndroidAppId,
                      {{"enableInAppNotification", "yes"},
                       {"enableDefaultFallbackLanguage", "yes"},
                       {"callbackObject", Object().Name()},
                       {"enableLogging", "yes"},
                       {"disableErrorReporting", "no"}});
    PushMessages::TokenReceived().Add(Bind<&HelpDesk::RegisterPushToken>());
    PushMessages::MessageReceived().Add(Bind<&OnMessageReceived>());
}

void HelpshiftController::Start() {
    HelpDesk::SetReceiver(Object());
    // Has to come before the login, which uses the id as the user's identity and signs it.
    if (User().UserSupportID.empty()) SettingsNode::GenerateSupportId();
    // A player without a support name isn't logged in yet, so no unread messages are asked for
    // until MakeSureOfUser runs.
    if (!User().UserSupportName.empty()) LoginUser();
}

void HelpshiftController::Destroyed() { HelpDesk::Logout(); }

void HelpshiftController::LoginUser() {
    LogEvent("login", User().UserSupportID);
    const std::string& key = ServiceSettings::Main().HelpDesk.SigningKey;
    // The signature is an HMAC of the same support id that goes in as the first value; the two
    // have to match. Without a signing key it is left empty.
    HelpDesk::Login({User().UserSupportID, "", User().UserSupportName, key.empty() ? "" : CryptoUtil::ComputeHmacSha256(key, User().UserSupportID)});
    // exchange returns the old value, so only the first login starts the routine. A later
    // LoginUser logs in again without adding a second loop.
    if (!std::exchange(_isLoggedIn, true)) StartRoutine(CheckUnreadMessages());
}

void HelpshiftController::MakeSureOfUser() {
    if (!_isLoggedIn) LoginUser();
}

Routine HelpshiftController::CheckUnreadMessages() {
    for (;;) {
        // Asks before it waits, so the first count is requested right at login and not a minute
        // later.
        HelpDesk::RequestUnreadMessagesCount();
        co_await RealSeconds(SecondsBetweenChecks);
    }
}

void HelpshiftController::CallHelpshift() {
    // Before the first count has arrived the counter is 0, and so is the result without an
    // instance; both lead to ShowFAQ.
    if (GetUnreadMessagesCount() != 0)
        OnShowConversationClick();
    else
        ShowFAQ();
}

void HelpshiftController::ShowFAQ() {
    if (!Instance()) return;
    // Catches up on the login that Start skipped for players without a support name, before the
    // screen opens.
    Instance()->MakeSureOfUser();
    HelpDesk::ShowFAQs(ScreenOptions());
}

void HelpshiftController::OnShowConversationClick() {
    if (!Instance()) return;
    Instance()->MakeSureOfUser();
    HelpDesk::ShowConversation(ScreenOptions());
}

// ---- what the help desk says

void HelpshiftController::didReceiveUnreadMessagesCount(const std::string& count) {
    LogEvent("unread messages", count);
    // from_chars leaves its target alone if it can't read a number, so without this an empty or
    // unreadable count would keep the old value. "3" gives 3, "" gives 0.
    _unreadMessagesCounter = 0;
    std::from_chars(count.data(), count.data() + count.size(), _unreadMessagesCounter);
    // The first brackets fetch the list, the second call everyone on it, even if the count hasn't
    // changed.
    OnMessageCountChanged()();
}

void HelpshiftController::helpshiftSessionEnded(const std::string& text) {
    LogEvent("session ended", text);
    // The player may have read messages during the session, so the count is fetched at once and
    // not at the next round of CheckUnreadMessages.
    HelpDesk::RequestUnreadMessagesCount();
}

void HelpshiftController::newConversationStarted(const std::string& text) {
    LogEvent("conversation started", text);
    StartRoutine(MailSaveSoon());
}

// Static, so that after the wait it uses no member of a controller that may be gone by then.
Routine HelpshiftController::MailSaveSoon() {
    co_await RealSeconds(1);
    SendSave(true, {});
}

void HelpshiftController::authenticationFailed(const std::string& json) { LogEvent("it doesn't know " + User().UserSupportID, json); }
void HelpshiftController::updateMetaData(const std::string&) { HelpDesk::UpdateMetaData(MetaData("PurchasesSum")); }
void HelpshiftController::displayAttachmentFile(const std::string& path) {
    LogEvent(ToLower(path).starts_with("content://") ? "attachment, Uri" : "attachment, file path", path);
}
void HelpshiftController::helpshiftSessionBegan(const std::string& text) { LogEvent("session began", text); }
void HelpshiftController::alertToRateAppAction(const std::string& text) { LogEvent("rating", text); }
void HelpshiftController::didReceiveNotificationCount(const std::string& text) { LogEvent("notifications", text); }
void HelpshiftController::didReceiveInAppNotificationCount(const std::string& text) { LogEvent("notifications in the game", text); }
void HelpshiftController::conversationEnded(const std::string& text) { LogEvent("conversation ended", text); }
void HelpshiftController::didCheckIfConversationActive(const std::string& text) { LogEvent("conversation active", text); }
void HelpshiftController::userRepliedToConversation(const std::string& text) { LogEvent("the player replied", text); }
void HelpshiftController::userCompletedCustomerSatisfactionSurvey(const std::string& json) { LogEvent("survey", json); }
void HelpshiftController::userClickOnAction(const std::string& json) { LogEvent("action", json); }

// ---- mail

void HelpshiftController::SendSave(bool canUseProfile, const std::string& titleSuffix) {
    const ServiceSettings::MailSettings& account = ServiceSettings::Main().Mail;
    // Without a mail server the save isn't even read. That case and an unreadable save both end
    // silently at the next line, without OnMailSent.
    const std::optional<std::string> save = account.smtpServer.empty() ? std::nullopt : Files::Read(ProfileManager::GetSavePath());
    if (!save) return;
    LogInfo("Sending mail...");
    // The mail gets a copy, so the game can go on writing its own save without changing the
    // attachment. The name is fixed, so the next report overwrites it.
    const std::string copy = Application::PersistentDataPath() + "/saves/saveForReport.json";
    if (!Files::CreateFolder(Application::PersistentDataPath() + "/saves") || !Files::Write(copy, *save))
        return OnMailSent("the save can't be copied");

    const std::string title = "Quendale" + (titleSuffix.empty() ? "" : " [" + titleSuffix + "]");
    const std::string subject = title + " - " + Helper::GetPlatformVersion() + " - " + DeviceTime::UtcNow().Format("MM/dd/yyyy HH:mm:ss");
    // These stay for a profile that can't be used. "Unknown" in a mail thus means that the profile
    // wasn't asked, "Anonymous" that it was and holds no name.
    std::string name = "Unknown", supportId = "Unknown", cloudId;
    if (canUseProfile) {
        name = User().UserSupportName.empty() ? "Anonymous" : User().UserSupportName;
        supportId = User().UserSupportID;
        cloudId = CloudSaveController::GetUserId();
    } else {
        // While the profile is out of bounds, the user id comes from the storage manager, so the
        // support can still match the mail to a player.
        cloudId = FirebaseStorageManager::Instance().CurrentUserId();
    }
    MailSender::Send(account, {name, subject, MailText(name, supportId, cloudId), copy}, Bind<&OnMailSent>());
}
