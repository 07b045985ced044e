/*
 * Serves HTTP on the loopback address from a thread of its own, one connection at a time. The
 * constructor opens the socket and starts Serve, which reads a request, asks answer for the reply
 * and sends it. The destructor ends that loop and waits for the thread.
 */
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <string>
#include <thread>

// A server on this machine for tests. `answer` gets each whole request as text and says what to send back;
// an empty answer keeps the client waiting.
class HttpServer {
public:
    // The port is left at zero, so the system picks a free one and getsockname tells which. The
    // socket listens before the thread starts, so clients can connect as soon as the constructor
    // is done. answer runs on the server's thread.
    explicit HttpServer(std::function<std::string(const std::string& request)> answer) : answer(std::move(answer)) {
        listener = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        ::bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(listener, 16);
        ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        thread = std::thread([this] { Serve(); });
    }
    // The shutdown wakes the blocked accept with an error, which ends Serve. The socket is closed
    // after the join, when the thread no longer uses it.
    ~HttpServer() {
        ::shutdown(listener, SHUT_RDWR);
        thread.join();
        ::close(listener);
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port); }

    static std::string Reply(const std::string& status, const std::string& body) {
        return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\nX-Test: yes\r\n\r\n" + body;
    }

private:
    void Serve() {
        // Clients without a reply are kept open until the server ends, because closing them would
        // look like an answer.
        std::vector<int> waiting;
        for (int client; (client = ::accept(listener, nullptr, nullptr)) >= 0;) {
            const std::string request = Receive(client);
            const std::string reply = request.empty() ? "" : answer(request);  // it may hang up without a word
            if (reply.empty()) {
                waiting.push_back(client);
                continue;
            }
            // Without MSG_NOSIGNAL a client that has already hung up would end the whole process
            // with SIGPIPE.
            [[maybe_unused]] const ssize_t sent = ::send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
            ::close(client);
        }
        for (const int client : waiting) ::close(client);
    }

    static std::string Receive(int client) {
        std::string request;
        char buffer[4096];
        // A request may come in pieces, so it is read until the headers and the announced body are
        // there. With the blank line at 60 and a length of 3, that is 60 + 4 + 3 = 67 bytes.
        // Without a Content-Length the body counts as empty.
        for (;;) {
            const std::size_t end = request.find("\r\n\r\n");
            if (end != std::string::npos) {
                const std::size_t at = request.find("Content-Length: ");
                const std::size_t length = at < end ? std::stoul(request.substr(at + 16)) : 0;
                if (request.size() >= end + 4 + length) return request;
            }
            const ssize_t size = ::recv(client, buffer, sizeof buffer, 0);
            // The client has hung up or failed; what came so far is returned, perhaps nothing.
            if (size <= 0) return request;
            request.append(buffer, static_cast<std::size_t>(size));
        }
    }

    std::function<std::string(const std::string&)> answer;
    int listener = -1, port = 0;
    std::thread thread;
};
