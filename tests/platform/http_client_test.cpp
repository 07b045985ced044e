/*
 * Sends real requests to a local HttpServer and checks how the client sorts the results, what it
 * puts on the wire and when it answers. The fixture's server chooses its reply by path. Requests
 * run as jobs, and their responses are handed over in a frame, so a test waits for the jobs and
 * then runs one.
 */
#include "platform/http_client.h"

#include "engine/base/jobs.h"
#include "platform/http_server.h"
#include "world.h"

using Result = HttpResponse::Result;

class HttpClientTest : public WorldTest {
protected:
    HttpServer server{[](const std::string& request) -> std::string {
        // Cuts the path out of the first line: in "GET /hello HTTP/1.1" the slash is at 4 and "
        // HTTP" at 10, which gives the six characters "/hello".
        const std::string path = request.substr(request.find('/'), request.find(" HTTP") - request.find('/'));
        if (path == "/missing") return HttpServer::Reply("404 Not Found", "no");
        if (path == "/refused") return HttpServer::Reply("403 Forbidden", "no");
        if (path == "/silent") return "";
        if (path == "/endless") return HttpServer::Reply("200 OK", std::string(2'000'000, 'x'));
        return HttpServer::Reply("200 OK", path == "/echo" ? request : "hello");
    }};

    // Not to be called while an earlier response is still being read, since call is replaced and
    // the returned reference belongs to it.
    const HttpResponse& Send(HttpRequest request) {
        call = HttpClient::Send(std::move(request));
        EXPECT_EQ(call.Response(), nullptr);
        Jobs::WaitForAll();
        RunFrame();
        return *call.Response();
    }
    HttpRequest To(const std::string& path) const {
        HttpRequest request;
        request.address = path.starts_with('/') ? server.Address() + path : path;
        // Short, so that the silent path is soon given up.
        request.timeout = 0.2;
        return request;
    }

    HttpCall call;
};

TEST_F(HttpClientTest, EachKindOfResultIsKeptApart) {
    const HttpResponse& hello = Send(To("/hello"));
    EXPECT_EQ(hello.result, Result::Success);
    EXPECT_EQ(hello.body, "hello");
    EXPECT_EQ(hello.Header("x-test"), "yes");
    EXPECT_EQ(Send(To("/missing")).result, Result::NotFound);
    EXPECT_EQ(Send(To("/refused")).result, Result::Refused);
    EXPECT_EQ(Send(To("/silent")).result, Result::TimedOut);
    EXPECT_EQ(Send(To("http://127.0.0.1:1/")).result, Result::Unreachable);
    EXPECT_EQ(Send(To("file:///etc/hostname")).result, Result::Unreachable);
    HttpRequest endless = To("/endless");
    // Enough time for the long body, so that its size and not the clock ends the request.
    endless.timeout = 10;
    EXPECT_EQ(Send(endless).result, Result::TooLarge);
    HttpRequest small = To("/hello");
    // "hello" has 5 bytes: a limit of 4 is too small, while a limit of 5 still lets it through.
    small.maxSize = 4;
    EXPECT_EQ(Send(small).result, Result::TooLarge);
    small.maxSize = 5;
    EXPECT_EQ(Send(small).result, Result::Success);
}

TEST_F(HttpClientTest, SendsMethodHeadersAndBody) {
    HttpRequest request = To("/echo");
    request.method = "PUT";
    request.headers = {{"Authorization", "Bearer key"}};
    // The length is given because the text holds a zero byte, at which a plain literal would end.
    request.body = std::string("a\0b", 3);
    const std::string& received = Send(request).body;
    EXPECT_TRUE(received.starts_with("PUT /echo HTTP"));
    EXPECT_NE(received.find("Authorization: Bearer key\r\n"), std::string::npos);
    EXPECT_TRUE(received.ends_with(std::string("\r\n\r\na\0b", 7)));
}

TEST_F(HttpClientTest, ACancelledRequestIsNeverAnswered) {
    int answers = 0;
    const Tracked owner;
    HttpRequest slow = To("/silent");
    // Long enough that the request can't time out before it is cancelled.
    slow.timeout = 10;
    HttpCall cancelled = HttpClient::Send(slow, Bind(&owner, [&] { answers++; }));
    // The returned call is dropped at once, and the answer must come all the same.
    HttpClient::Send(To("/hello"), Bind(&owner, [&] { answers++; }));
    EXPECT_TRUE(cancelled.IsRunning());
    cancelled.Cancel();
    Jobs::WaitForAll();
    // The jobs are done, but callbacks wait for the next frame.
    EXPECT_EQ(answers, 0);
    RunFrame();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(cancelled.Response(), nullptr);
}

TEST(UrlEncodeTest, KeepsOnlyWhatAnAddressCanHold) {
    // The letter ü is two bytes in UTF-8, C3 and BC, and each is encoded by itself.
    EXPECT_EQ(UrlEncode("a b/ü&"), "a%20b%2F%C3%BC%26");
    // With the flag set the slash stays, so a whole path can be encoded at once.
    EXPECT_EQ(UrlEncode("users/a b", true), "users/a%20b");
}
