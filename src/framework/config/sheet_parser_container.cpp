/*
 * Refreshes a table from the web: StartDownloading fetches the sheet, OnDownloaded writes it to a
 * file, and Finish moves to the main thread, where the file is read back and handed to ParseSheet.
 * With local data or no internet it goes straight to Finish, so the callback is still called.
 * Downloaded carries the result between these steps.
 */
#include "framework/config/sheet_parser_container.h"

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/base/log.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "framework/config/sheet_parser.h"
#include "platform/http_client.h"
#include "profile/version_node.h"

REGISTER(DownloadableObject);
REGISTER(SheetParserContainer);

void DownloadableObject::Load(Action<> onLoad) {
    StartDownloading(Bind(this, [onLoad](bool) { onLoad(); }));
}

std::string SheetParserContainer::FilePath() const { return Application::PersistentDataPath() + "/" + Name() + Extension(); }

const std::vector<const CustomStringParser*>& SheetParserContainer::GetCustomParsers() const { return CustomParsers::Parsers(); }

void SheetParserContainer::StartDownloading(Action<bool> downloadCallback) {
    _downloadCallback = std::move(downloadCallback);
    if (UseLocalData) return Finish();
    if (!Application::HasInternet()) {
        LogError("No internet!");
        return Finish();
    }
    HttpClient::Get(VersionNode::Data().UseDevBalance ? _devUrl : _url, 30, Bind<&SheetParserContainer::OnDownloaded>(this));
}

void SheetParserContainer::OnDownloaded(const HttpResponse& response) {
    // The file is written only after a good response, so a failed one leaves an earlier file in
    // place.
    Downloaded = response.Succeeded() && Files::Write(FilePath(), response.body);
    if (!response.Succeeded()) LogError(response.error);
    Finish();
}

void SheetParserContainer::Finish() {
    LogInfo("downloaded config: " + Name());
    Jobs::OnMainThread([self = Ref(this)] {
        if (!self) return;
        // Parsing comes before the callback, which can then read the new values; the flag is
        // cleared last, because both steps need it.
        self->CheckDownload();
        self->_downloadCallback(self->Downloaded);
        self->Downloaded = false;
    });
}

void SheetParserContainer::CheckDownload() {
    if (Downloaded) ParseLocalFile();
}

void SheetParserContainer::ParseLocalFile() {
    LogInfo("Parsing " + Name() + " config");
    const std::optional<std::string> sheet = Files::Read(FilePath());
    if (!sheet) return LogInfo("FILE " + Name() + " AT FILEPATH DOESNT EXISTS");
    LogInfo(*sheet);
    std::vector<std::string> rows = Split(ReplaceAll(*sheet, "\r\n", "\n"), '\n');
    // A newline at the end leaves an empty last row: "a\r\nb\r\n" splits into "a", "b" and an
    // empty text.
    if (rows.back().empty()) rows.pop_back();
    ParseSheet(rows);
}
