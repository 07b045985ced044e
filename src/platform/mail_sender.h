#pragma once

#include <string>

#include "engine/core/bind.h"
#include "platform/service_settings.h"

// One message with a file.
struct Mail {
    std::string fromName;  // shown instead of the address
    std::string subject, text;
    std::string file;  // its path; as it is when the mail is sent
};

// Sends mail from the game's account, over a connection that nobody can read. It takes its time on a thread of its own.
class MailSender {
public:
    // The reason, if it can't be sent; otherwise empty.
    static void Send(const ServiceSettings::MailSettings& account, Mail mail, Action<const std::string&> done = {});
};
