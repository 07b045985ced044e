#include "platform/cloud_storage.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/core/text.h"
#include "platform/stand_in.h"

using Result = HttpResponse::Result;

namespace {

const StandIn standIn("cloud");

// A user's id stands in the path, and comes from outside.
bool IsInside(const std::string& path) {
    const std::vector<std::string> parts = Split(path, '/');
    return std::find(parts.begin(), parts.end(), "..") == parts.end();
}

HttpResponse Refuse() {
    HttpResponse response;
    response.result = Result::Refused;
    response.error = "the path leads out of the cloud";
    return response;
}

HttpResponse ReadFile(const std::string& file, std::size_t maxSize) {
    HttpResponse response;
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(file, error);
    if (error) {
        response.result = Result::NotFound;
        response.error = "there is no such file";
    } else if (size > maxSize) {
        response.result = Result::TooLarge;
        response.error = std::to_string(size) + " bytes are too many";
    } else if (std::optional<std::string> text = Files::Read(file)) {
        response.result = Result::Success;
        response.body = *std::move(text);
    }
    return response;
}

HttpResponse WriteFile(const std::string& file, const std::string& bytes, const MayReplace& mayReplace) {
    HttpResponse response;
    const std::optional<std::string> there = mayReplace ? Files::Read(file) : std::nullopt;
    if (there && !mayReplace(*there)) {
        response.result = Result::Changed;
        response.error = "what is there isn't known";
        return response;
    }
    Files::CreateFolder(std::filesystem::path(file).parent_path());
    response.result = Files::Write(file, bytes) ? Result::Success : Result::Refused;
    return response;
}

void Begin(std::function<HttpResponse()> work, Action<const HttpResponse&> done) {
    Jobs::RunInOrder([work = std::move(work), done = std::move(done)] {  // the latest upload of a file is the one that stays
        Jobs::OnMainThread([response = work(), done] { done(response); });
    });
}

// The folder is as slow and as unreliable as a cloud, if that is asked for. Otherwise the work begins at once, as it would
// on the way to a server: there may be no other frame.
void AnswerFromFolder(double timeout, std::function<HttpResponse()> work, Action<const HttpResponse&> done) {
    if (standIn.IsPrompt()) return Begin(std::move(work), std::move(done));
    standIn.Answer(timeout, [work = std::move(work), done = std::move(done)](StandIn::Outcome outcome) {
        if (outcome == StandIn::Outcome::Ok) return Begin(work, done);
        HttpResponse response;
        response.result = outcome == StandIn::Outcome::TimedOut ? Result::TimedOut : Result::Unreachable;
        response.error = outcome == StandIn::Outcome::TimedOut ? "the time is over" : "the connection was lost";
        done(response);
    });
}

}  // namespace

HttpRequest CloudStorage::RequestFor(const std::string& path, double timeout) const {
    HttpRequest request;
    request.address = address + "/" + UrlEncode(path, true);
    if (!token.empty()) request.headers = {{"Authorization", "Bearer " + token}};
    request.timeout = timeout;
    return request;
}

void CloudStorage::Download(const std::string& path, std::size_t maxSize, double timeout, Action<const HttpResponse&> done) const {
    if (IsServer(address)) {
        HttpRequest request = RequestFor(path, timeout);
        request.maxSize = maxSize;
        HttpClient::Send(std::move(request), std::move(done));
        return;
    }
    AnswerFromFolder(timeout, [file = address + "/" + path, isInside = IsInside(path), maxSize] {
        return isInside ? ReadFile(file, maxSize) : Refuse();
    }, std::move(done));
}

void CloudStorage::Upload(const std::string& path, std::string bytes, const std::string& contentType, double timeout,
                          Action<const HttpResponse&> done, MayReplace mayReplace) const {
    if (IsServer(address)) {
        HttpRequest request = RequestFor(path, timeout);
        request.mayReplace = std::move(mayReplace);
        request.method = "PUT";
        request.headers.emplace_back("Content-Type", contentType);
        request.body = std::move(bytes);
        HttpClient::Send(std::move(request), std::move(done));
        return;
    }
    AnswerFromFolder(timeout, [file = address + "/" + path, isInside = IsInside(path), bytes = std::move(bytes), mayReplace = std::move(mayReplace)] {
        return isInside ? WriteFile(file, bytes, mayReplace) : Refuse();
    }, std::move(done));
}
