#include "platform/http_client.h"

#include <curl/curl.h>

#include <atomic>

#include "engine/base/jobs.h"
#include "engine/core/frame.h"
#include "engine/core/text.h"
#include "platform/program_end.h"
#include "platform/stand_in.h"

using Result = HttpResponse::Result;

struct HttpCall::State {
    std::atomic<bool> cancelled = false;
    bool answered = false;
    HttpResponse response;
};

namespace {

constexpr double GraceAtTheEnd = 2;  // seconds for what is still being sent when the program ends

struct Exchange {
    const HttpRequest& request;
    const std::atomic<bool>& cancelled;
    HttpResponse& response;
    std::size_t sent = 0;
    bool tooLarge = false;
};

std::size_t Receive(char* data, std::size_t, std::size_t size, void* to) {
    Exchange& exchange = *static_cast<Exchange*>(to);
    std::string& body = exchange.response.body;
    exchange.tooLarge = body.size() + size > exchange.request.maxSize;
    if (exchange.tooLarge) return 0;
    body.append(data, size);
    return size;
}

std::size_t ReceiveHeader(char* data, std::size_t, std::size_t size, void* to) {
    const std::string_view line(data, size);
    HttpHeaders& headers = static_cast<Exchange*>(to)->response.headers;
    if (line.starts_with("HTTP/")) headers.clear();  // after a redirection only the last answer counts
    if (const std::size_t colon = line.find(':'); colon != std::string_view::npos)
        headers.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
    return size;
}

int Continue(void* from, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    const Exchange& exchange = *static_cast<const Exchange*>(from);
    return exchange.cancelled || ProgramEnd::HasPassed(exchange.request.body.empty() ? 0 : GraceAtTheEnd);
}

Result Judge(CURLcode code, int status, bool tooLarge) {
    if (tooLarge || code == CURLE_FILESIZE_EXCEEDED) return Result::TooLarge;
    if (code == CURLE_OPERATION_TIMEDOUT) return Result::TimedOut;
    if (code != CURLE_OK) return Result::Unreachable;
    if (status == 404 || status == 410) return Result::NotFound;
    return status >= 200 && status < 300 ? Result::Success : Result::Refused;
}

void Perform(const HttpRequest& request, const std::atomic<bool>& cancelled, HttpResponse& response) {
    static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(started == CURLE_OK ? curl_easy_init() : nullptr, curl_easy_cleanup);
    if (!curl) {
        response.error = "the network library doesn't start";
        return;
    }
    Exchange exchange{request, cancelled, response};
    curl_slist* lines = nullptr;
    for (const auto& [name, value] : request.headers) lines = curl_slist_append(lines, (name + ": " + value).c_str());
    const std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(lines, curl_slist_free_all);

    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
    set(CURLOPT_HTTPHEADER, headers.get());
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_WRITEFUNCTION, Receive);
    set(CURLOPT_WRITEDATA, &exchange);
    set(CURLOPT_HEADERFUNCTION, ReceiveHeader);
    set(CURLOPT_HEADERDATA, &exchange);
    set(CURLOPT_XFERINFOFUNCTION, Continue);
    set(CURLOPT_XFERINFODATA, &exchange);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(request.maxSize));
    if (request.method != "GET") {
        set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        set(CURLOPT_POSTFIELDS, request.body.data());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    }

    const CURLcode code = curl_easy_perform(curl.get());
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    response.status = static_cast<int>(status);
    response.result = Judge(code, response.status, exchange.tooLarge);
    if (response.result == Result::TooLarge) response.error = "the answer is longer than " + std::to_string(request.maxSize) + " bytes";
    else if (code != CURLE_OK) response.error = curl_easy_strerror(code);
    else if (!response.Succeeded()) response.error = "status " + std::to_string(status);
}

// Nothing may come between the question and the answer to it: a phone that is put aside has no further frame.
HttpResponse AskAndSend(const HttpRequest& request, const HttpClient::Answerer& answer) {
    if (!request.mayReplace) return answer(request);
    HttpRequest question = request;  // with its body: that gives both the same time when the program ends
    question.method = "GET";
    HttpResponse there = answer(question);
    if (there.result == Result::NotFound || (there.Succeeded() && request.mayReplace(there.body))) return answer(request);
    if (there.Succeeded()) there.result = Result::Changed;
    there.error = "what is there isn't known";
    return there;
}

const StandIn standIn("web");
HttpClient::Answerer answerer;
[[maybe_unused]] const bool resets = Frame::OnReset([] { answerer = nullptr; });

}  // namespace

std::string HttpResponse::Header(std::string_view name) const {
    for (const auto& [key, value] : headers)
        if (EqualsIgnoringCase(key, name)) return value;
    return {};
}

const HttpResponse* HttpCall::Response() const { return state && state->answered ? &state->response : nullptr; }
bool HttpCall::IsRunning() const { return state && !state->answered && !state->cancelled; }
void HttpCall::Cancel() {
    if (state) state->cancelled = true;
}

HttpCall HttpClient::Send(HttpRequest request, Action<const HttpResponse&> done) {
    HttpCall call;
    call.state = std::make_shared<HttpCall::State>();
    const auto arrive = [state = call.state, done = std::move(done)] {
        if (state->cancelled) return;
        state->answered = true;
        done(state->response);
    };
    if (answerer) {
        standIn.Answer(request.timeout, [state = call.state, request, arrive](StandIn::Outcome outcome) {
            if (outcome == StandIn::Outcome::Ok) state->response = AskAndSend(request, answerer);
            else state->response.result = outcome == StandIn::Outcome::TimedOut ? Result::TimedOut : Result::Unreachable;
            arrive();
        });
        return call;
    }
    Jobs::RunWaiting([state = call.state, request = std::move(request), arrive] {
        const auto perform = [&](const HttpRequest& part) {
            HttpResponse response;
            Perform(part, state->cancelled, response);
            return response;
        };
        if (!state->cancelled) state->response = AskAndSend(request, perform);
        Jobs::OnMainThread(arrive);
    });
    return call;
}

HttpCall HttpClient::Get(std::string address, double timeout, Action<const HttpResponse&> done) {
    HttpRequest request;
    request.address = std::move(address);
    request.timeout = timeout;
    return Send(std::move(request), std::move(done));
}

void HttpClient::SetStandIn(Answerer answer) { answerer = std::move(answer); }

std::string UrlEncode(std::string_view text, bool keepSlashes) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (const unsigned char c : text) {
        const bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_' || c == '.' || c == '~';
        if (plain || (keepSlashes && c == '/')) encoded += static_cast<char>(c);
        else (encoded += '%') += {digits[c >> 4], digits[c & 15]};
    }
    return encoded;
}
