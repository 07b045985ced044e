#include "platform/mail_sender.h"

#include <curl/curl.h>
#include <openssl/evp.h>

#include <algorithm>
#include <memory>

#include "engine/base/jobs.h"
#include "platform/program_end.h"

namespace {

constexpr long TimeLimit = 60'000;   // milliseconds, for the whole message
constexpr double GraceAtTheEnd = 2;  // seconds for what is still being sent when the program ends

using Account = ServiceSettings::MailSettings;

std::string Base64(std::string_view text) {
    std::string encoded((text.size() + 2) / 3 * 4 + 1, '\0');
    const int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(encoded.data()), reinterpret_cast<const unsigned char*>(text.data()),
                                     static_cast<int>(text.size()));
    encoded.resize(static_cast<std::size_t>(size));
    return encoded;
}

// What a player typed can't begin a header of its own. Words of any language go as base64, which mail programs decode.
std::string EncodeHeader(std::string text) {
    std::erase_if(text, [](unsigned char c) { return c < ' ' || c == 127; });
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == ' ' || c == '.' || c == '-'; };
    if (std::ranges::all_of(text, isPlain)) return text;
    constexpr std::size_t MostBytes = 45;  // of each encoded word
    std::string encoded;
    for (std::size_t from = 0; from < text.size();) {
        std::size_t to = std::min(from + MostBytes, text.size());
        while (to < text.size() && (text[to] & 0xC0) == 0x80) to--;  // no letter is cut
        encoded += (from ? " " : "") + ("=?UTF-8?B?" + Base64(std::string_view(text).substr(from, to - from)) + "?=");
        from = to;
    }
    return encoded;
}

int Continue(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return ProgramEnd::HasPassed(GraceAtTheEnd); }

std::string Perform(const Account& account, const Mail& mail) {
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    if (!curl) return "the network library doesn't start";
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    const auto list = [](std::initializer_list<std::string> lines) {
        curl_slist* all = nullptr;
        for (const std::string& line : lines) all = curl_slist_append(all, line.c_str());
        return std::unique_ptr<curl_slist, void (*)(curl_slist*)>(all, curl_slist_free_all);
    };
    const auto headers = list({"From: " + EncodeHeader(mail.fromName) + " <" + account.from + ">", "To: <" + account.mailto + ">",
                               "Subject: " + EncodeHeader(mail.subject)});
    const auto recipients = list({account.mailto});

    const std::unique_ptr<curl_mime, void (*)(curl_mime*)> message(curl_mime_init(curl.get()), curl_mime_free);
    curl_mimepart* text = curl_mime_addpart(message.get());
    curl_mime_data(text, mail.text.c_str(), mail.text.size());
    curl_mime_type(text, "text/plain; charset=utf-8");
    curl_mime_encoder(text, "base64");
    curl_mimepart* file = curl_mime_addpart(message.get());
    if (curl_mime_filedata(file, mail.file.c_str()) != CURLE_OK) return "there is no " + mail.file;
    curl_mime_encoder(file, "base64");

    const std::string server = "smtp://" + account.smtpServer + ":" + std::to_string(account.port);
    set(CURLOPT_URL, server.c_str());
    set(CURLOPT_PROTOCOLS_STR, "smtp");
    set(CURLOPT_USE_SSL, static_cast<long>(CURLUSESSL_ALL));
    if (!account.certificates.empty()) set(CURLOPT_CAINFO, account.certificates.c_str());
    if (!account.username.empty()) {
        set(CURLOPT_USERNAME, account.username.c_str());
        set(CURLOPT_PASSWORD, account.password.c_str());
        set(CURLOPT_SASL_IR, 1L);
    }
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TIMEOUT_MS, TimeLimit);
    set(CURLOPT_XFERINFOFUNCTION, Continue);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_MAIL_FROM, account.from.c_str());
    set(CURLOPT_MAIL_RCPT, recipients.get());
    set(CURLOPT_HTTPHEADER, headers.get());
    set(CURLOPT_MIMEPOST, message.get());
    const CURLcode code = curl_easy_perform(curl.get());
    return code == CURLE_OK ? "" : curl_easy_strerror(code);
}

}  // namespace

void MailSender::Send(const Account& account, Mail mail, Action<const std::string&> done) {
    Jobs::RunWaiting(
        [account, mail = std::move(mail), done = std::move(done)] { Jobs::OnMainThread([done, error = Perform(account, mail)] { done(error); }); });
}
