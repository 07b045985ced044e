#include <iostream>

#include "engine/base/files.h"
#include "tables/writers.h"

int main() {
    try {
        for (const auto& [path, text] : WriteTables()) {
            const std::string file = Resources::Root() + "/" + path;
            if (Files::Read(file) == text) continue;
            Files::CreateFolder(file.substr(0, file.rfind('/')));
            if (!Files::Write(file, text)) throw std::runtime_error("can't write " + file);
            std::cout << file << "\n";
        }
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
