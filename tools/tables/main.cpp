#include <iostream>

#include "engine/base/files.h"
#include "tables/writers.h"

namespace {

void Save(const WrittenFiles& files) {
    for (const auto& [path, text] : files) {
        const std::string file = Resources::Root() + "/" + path;
        if (Files::Read(file) == text) continue;
        Files::CreateFolder(file.substr(0, file.rfind('/')));
        if (!Files::Write(file, text)) throw std::runtime_error("can't write " + file);
        std::cout << file << "\n";
    }
}

}  // namespace

int main() {
    try {
        // Levels are made of requests, so new ones have to be there first.
        WrittenFiles requests;
        WriteRequests(requests);
        Save(requests);
        Resources::SetRoot(Resources::Root());
        Save(WriteTables());
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
