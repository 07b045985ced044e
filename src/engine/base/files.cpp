/*
 * Reads and replaces whole files through POSIX calls, and finds the game's data files by a
 * lower-case index. Failures come back as an empty optional or false rather than as exceptions
 * from the calls that take an error code. The index is built when first needed and shared by all
 * lookups in Resources; a new root only marks it as out of date, and the next access scans the
 * folder again.
 */
#include "engine/base/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <unordered_map>
#include <utility>

#include "engine/base/log.h"
#include "engine/core/text.h"

namespace fs = std::filesystem;

namespace {

// Closed when it goes out of scope.
class Descriptor {
public:
    Descriptor(const std::string& path, int flags) : number(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() { Close(); }

    // Without this, a test would go through operator int, where a failed open, -1, counts as true.
    explicit operator bool() const { return number >= 0; }
    operator int() const { return number; }
    // The number is given up before closing, so the destructor can't close it a second time, when
    // it might already belong to another file. With nothing open it reports success.
    bool Close() { return number < 0 || ::close(std::exchange(number, -1)) == 0; }

private:
    int number;
};

// Only then does a new name in it outlive a power cut. Some file systems don't know how, and needn't.
bool FlushFolder(const std::string& path) {
    const Descriptor folder(path, O_RDONLY | O_DIRECTORY);
    // A folder that can't be opened counts as flushed, like one that answers EINVAL; other errors
    // make Write fail.
    return !folder || ::fsync(folder) == 0 || errno == EINVAL;
}

}  // namespace

std::optional<std::string> Files::Read(const std::string& path) {
    const Descriptor file(path, O_RDONLY);
    if (!file) return std::nullopt;
    std::string text;
    for (char part[65536];;) {
        const ssize_t n = ::read(file, part, sizeof part);
        // Zero bytes is the end of the file, so an empty file gives an empty text, not none. An
        // interrupted read is tried again.
        if (n == 0) return text;
        if (n > 0) text.append(part, static_cast<std::size_t>(n));
        else if (errno != EINTR) return std::nullopt;
    }
}

bool Files::Write(const std::string& path, std::string_view text) {
    // Lies in the same folder, because rename can only replace a file within one file system. A
    // path must have one writer at a time, as they would share this name.
    const std::string temporary = path + ".new";
    const auto fail = [&](const char* step) {
        LogError("can't write " + path + ": " + step + ": " + std::strerror(errno));
        ::unlink(temporary.c_str());
        return false;
    };
    Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
    if (!file) return fail("open");
    // write may take only part of the text, so each round goes on from what has been written.
    for (std::size_t written = 0; written < text.size();) {
        const ssize_t n = ::write(file, text.data() + written, text.size() - written);
        if (n < 0 && errno == EINTR) continue;
        if (n <= 0) return fail("write");
        written += static_cast<std::size_t>(n);
    }
    // Flushed before the rename, or a power cut could leave the new name on incomplete contents.
    // The result is kept so that the file is closed even if flushing failed.
    const bool flushed = ::fsync(file) == 0;
    if (!file.Close() || !flushed) return fail("flush");
    if (::rename(temporary.c_str(), path.c_str()) != 0) return fail("rename");
    // Made absolute because a bare file name has an empty parent path.
    return FlushFolder(fs::absolute(path).parent_path()) || fail("flush its folder");
}

bool Files::Exists(const std::string& path) {
    std::error_code error;
    // Only a definite "not found" counts as absent; other errors give another type.
    return fs::status(path, error).type() != fs::file_type::not_found;
}

bool Files::Rename(const std::string& from, const std::string& to) { return ::rename(from.c_str(), to.c_str()) == 0; }

bool Files::CreateFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    // Judged by the outcome: a folder that was already there is a success, a file of that name is
    // not.
    return fs::is_directory(path, error);
}

bool Files::Remove(const std::string& path) {
    std::error_code error;
    // Also false if there was nothing to remove.
    return fs::remove(path, error);
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(folder, error))
        if (entry.is_regular_file()) names.push_back(entry.path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
}

namespace {
// The data folder's files by their lower-case path, with and without extension. Read once.
struct Index {
    std::string root = std::getenv("QUENDALE_DATA") ? std::getenv("QUENDALE_DATA") : "data";
    std::unordered_map<std::string, std::string> files;
    std::vector<std::string> all;
    bool read = false;

    void Read() {
        read = true;
        files.clear();
        all.clear();
        std::error_code error;
        for (const auto& entry : fs::recursive_directory_iterator(root, fs::directory_options::follow_directory_symlink, error))
            if (entry.is_regular_file()) all.push_back(entry.path().lexically_relative(root).generic_string());
        // Folders are listed in no fixed order; sorting makes the choice between equal keys below
        // the same on each device.
        std::sort(all.begin(), all.end());
        for (const std::string& path : all) {
            const std::string key = ToLower(path);
            files.emplace(key, root + "/" + path);
            const std::size_t dot = key.rfind('.');
            // emplace keeps the first entry: with "a.json" and "a.txt", the key "a" leads to
            // "a.json".
            if (dot != std::string::npos) files.emplace(key.substr(0, dot), root + "/" + path);
        }
    }
};
Index& GetIndex() {
    static Index index;
    if (!index.read) index.Read();
    return index;
}
}  // namespace

std::optional<std::string> Resources::Find(std::string_view path, std::string_view extension) {
    const auto& files = GetIndex().files;
    // With an extension the full name is looked up; without one, the path may be a full name or
    // one stripped of its extension.
    const auto found = files.find(ToLower(path) + ToLower(extension));
    return found == files.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::string> Resources::ReadText(std::string_view path, std::string_view extension) {
    const std::optional<std::string> file = Find(path, extension);
    return file ? Files::Read(*file) : std::nullopt;
}

std::vector<std::string> Resources::List(std::string_view folder, std::string_view extension) {
    std::vector<std::string> found;
    // The slash keeps "configs" from matching "configs_old/x.json". An empty folder stands for the
    // whole root.
    const std::string prefix = folder.empty() ? "" : ToLower(folder) + "/";
    for (const std::string& path : GetIndex().all)
        if (ToLower(path).starts_with(prefix) && path.ends_with(extension)) found.push_back(path);
    return found;
}

void Resources::SetRoot(const std::string& folder) {
    // The root has to be set before the flag is cleared: the other way round, the second GetIndex
    // would scan the old folder and keep its files.
    GetIndex().root = folder;
    GetIndex().read = false;
}

const std::string& Resources::Root() { return GetIndex().root; }
