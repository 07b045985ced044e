/*
 * Generates the tables and saves them below the resource root, then checks the hotels, with exit
 * code 1 for a reported fault or a caught exception.
 */
#include <iostream>

#include "engine/base/files.h"
#include "tables/hotel_check.h"
#include "tables/writers.h"

namespace {

void Save(const WrittenFiles& files) {
    for (const auto& [path, text] : files) {
        const std::string file = Resources::Root() + "/" + path;
        // A file whose text is unchanged isn't rewritten or listed, so the output names only what
        // this run changed.
        if (Files::Read(file) == text) continue;
        Files::CreateFolder(file.substr(0, file.rfind('/')));
        if (!Files::Write(file, text)) throw std::runtime_error("can't write " + file);
        std::cout << file << "\n";
    }
}

}  // namespace

int main() {
    try {
        Save(WriteTables());
        Resources::SetRoot(Resources::Root());  // or new files wouldn't be found
        const std::vector<std::string> faults = CheckHotels();
        for (const std::string& fault : faults) std::cerr << fault << "\n";
        return faults.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
