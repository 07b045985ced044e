#pragma once

#include <string>
#include <string_view>

#include "platform/http_client.h"

// Files in the cloud, by their paths in it. An http address names a server that answers GET and PUT; any other one is a
// folder that stands in for it.
class CloudStorage {
public:
    explicit CloudStorage(std::string address = {}) : address(std::move(address)) {}

    static bool IsServer(std::string_view address) { return address.starts_with("http://") || address.starts_with("https://"); }

    // Shows a server who asks.
    void SetToken(std::string newToken) { token = std::move(newToken); }

    // Answers once, on a later frame. Longer files than maxSize are not taken.
    void Download(const std::string& path, std::size_t maxSize, double timeout, Action<const HttpResponse&> done) const;
    void Upload(const std::string& path, std::string bytes, const std::string& contentType, double timeout, Action<const HttpResponse&> done,
                MayReplace mayReplace = {}) const;

private:
    HttpRequest RequestFor(const std::string& path, double timeout) const;

    std::string address, token;
};
