#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/bind.h"

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

// Told what is there, on a worker: may it be replaced?
using MayReplace = std::function<bool(const std::string& there)>;

struct HttpRequest {
    std::string address;  // http or https
    std::string method = "GET";
    HttpHeaders headers;
    std::string body;
    double timeout = 10;            // seconds, for the whole exchange
    std::size_t maxSize = 1 << 20;  // bytes: the longest answer that is accepted, unpacked
    MayReplace mayReplace = {};     // asked before anything is sent; none: whatever is there
};

// What a server answered, or why there is no answer.
struct HttpResponse {
    enum class Result {
        Success,
        NotFound,     // the server is sure that there is no such thing
        Changed,      // there is something that may not be replaced
        Refused,      // any other status than success
        Unreachable,  // no connection, or one that broke
        TimedOut,
        TooLarge,
    };

    Result result = Result::Unreachable;
    int status = 0;  // as the server says it: 200, 404
    HttpHeaders headers;
    std::string body;
    std::string error;  // for the log; empty on success

    bool Succeeded() const { return result == Result::Success; }
    std::string Header(std::string_view name) const;  // without regard to case; empty if absent
};

// A request on its way. A copy is the same request.
class HttpCall {
public:
    HttpCall() = default;

    // The answer, once the main thread has it; a routine may wait for it.
    const HttpResponse* Response() const;
    bool IsRunning() const;
    // Ends it; its callback is never called.
    void Cancel();

private:
    friend class HttpClient;
    struct State;
    std::shared_ptr<State> state;
};

// Sends requests from threads of their own. The answer comes on the main thread, on a later frame.
class HttpClient {
public:
    static HttpCall Send(HttpRequest request, Action<const HttpResponse&> done = {});
    static HttpCall Get(std::string address, double timeout, Action<const HttpResponse&> done = {});

    // Takes the network's place in tests and scripted runs; "service web late 3" and the like say how fast it is.
    using Answerer = std::function<HttpResponse(const HttpRequest&)>;
    static void SetStandIn(Answerer answer);  // none: the network
};

// A text as part of an address: "a b" is "a%20b". With `keepSlashes` a path stays one.
std::string UrlEncode(std::string_view text, bool keepSlashes = false);
