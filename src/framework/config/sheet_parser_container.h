#pragma once

#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/bind.h"

class CustomStringParser;
struct HttpResponse;

// A table that is built into the game and can be refreshed from a sheet on the web.
class DownloadableObject : public Asset {
public:
    bool UseLocalData = false;  // asks nobody: what the table has stays

    // Calls `onLoad` when the refresh has ended, well or badly.
    void Load(Action<> onLoad);
    virtual void StartDownloading(Action<bool> downloadCallback) = 0;

    DESCRIBE(DownloadableObject, (Asset), (UseLocalData))
};

class SheetParserContainer : public DownloadableObject {
public:
    enum class Type { TSV, CSV };

    // Downloads the sheet, puts its values into the table and says whether that worked.
    void StartDownloading(Action<bool> downloadCallback) override;
    void ParseLocalFile();
    void CheckDownload();

    char GetSeparator() const { return _type == Type::CSV ? ',' : '\t'; }
    std::string Extension() const { return _type == Type::CSV ? ".csv" : ".tsv"; }
    std::string FilePath() const;

    virtual const std::vector<const CustomStringParser*>& GetCustomParsers() const;
    virtual void ParseSheet(const std::vector<std::string>& rows) = 0;

    bool Downloaded = false;  // a sheet has arrived and waits to be read

protected:
    Type _type = Type::TSV;
    std::string _url, _devUrl;

private:
    void OnDownloaded(const HttpResponse& response);
    void Finish();

    Action<bool> _downloadCallback;

    DESCRIBE_NESTED_ENUM(Type, TSV, CSV)
    DESCRIBE(SheetParserContainer, (DownloadableObject), (_type, _url, _devUrl))
};
