/*
 * Keeps the folders under src in layers: a file may include from its own row of the README table
 * or from rows above it. The table is read first into a number for each folder, then the quoted
 * includes of each source file are compared with it. Paths are relative, so the test must run from
 * the project's root.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

namespace {

// Without a slash the whole text is returned.
std::string RoomOf(const std::string& path) { return path.substr(0, path.find('/')); }

// By the table in README.md: the row of each room, from the top.
std::map<std::string, int> ReadRows() {
    std::map<std::string, int> rows;
    std::ifstream readme("README.md");
    int row = 0;
    for (std::string line; std::getline(readme, line);) {
        if (!line.starts_with("| `")) continue;
        // Just the first cell counts. Names in the same cell, as in "| `a`, `b` |", get the same
        // number and may use each other.
        const std::string names = line.substr(0, line.find('|', 1));
        for (std::size_t from = names.find('`'); from != std::string::npos; from = names.find('`', from + 1)) {
            const std::size_t to = names.find('`', from + 1);
            rows[names.substr(from + 1, to - from - 1)] = row;
            from = to;
        }
        row++;
    }
    return rows;
}

}  // namespace

TEST(RoomsTest, EachUsesOnlyThoseAboveItInTheReadme) {
    const std::map<std::string, int> rows = ReadRows();
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (!entry.is_regular_file()) continue;
        const std::string path = entry.path().string(), room = RoomOf(path.substr(std::string("src/").size()));
        // Also stops the test if the README can't be opened, as the table is then empty.
        ASSERT_TRUE(rows.contains(room)) << path << ": the table of rooms in README.md lacks " << room;
        std::ifstream file(path);
        int number = 1;
        for (std::string line; std::getline(file, line); number++) {
            constexpr std::string_view Include = "#include \"";
            if (!line.starts_with(Include)) continue;
            const std::string used = RoomOf(line.substr(Include.size()));
            // A larger number stands lower in the table. The failure is noted at the include
            // itself and the loop goes on, so one run shows them all. An included folder that the
            // table lacks makes at() throw.
            if (rows.at(used) > rows.at(room)) ADD_FAILURE_AT(path.c_str(), number) << room << " may not use " << used << ", which stands below it in README.md";
        }
    }
}
