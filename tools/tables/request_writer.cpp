#include "engine/core/text.h"
#include "tables/writers.h"

// A row is a kind of wish; what the last columns name is how patient guests are: "18;28;42" seconds.
void WriteRequests(WrittenFiles& files) {
    for (TableRow& row : ReadTable("levels/requests.csv")) {
        const std::string name = row.Take("name");
        Json request = Json::object();
        for (const std::string column : {"class", "employee", "requestIcon", "coupleMoveInIcon", "behaviorAsset"})
            if (const std::string cell = row.Take(column); !cell.empty()) request[column] = cell;
        if (const std::string item = row.Take("item"); !item.empty()) request["itemSpecifier"] = {{"Name", item}};
        for (const auto& [patience, cell] : row.cells) {
            const std::vector<std::string> seconds = Split(cell, ';');
            if (seconds.size() != 3) throw DataError(row.place + ": " + patience + " needs three times, as in \"18;28;42\"");
            Json& setup = request["requestSetup"] = {{"perfectTime", ReadCell(seconds[0])}, {"normalTime", ReadCell(seconds[1])}, {"badTime", ReadCell(seconds[2])}};
            if (patience == "Unlimited") setup["unlimited"] = true;
            files["requests/" + name + "_" + patience + ".json"] = Pretty(request);
        }
    }
}
