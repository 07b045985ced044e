/*
 * Keeps the pixels of pictures at each size at which they are shown, and has missing ones made by
 * workers. Find notes what is asked for and orders it through Ask; Make then reads it from the
 * disk cache or draws it, and leaves it in Finished. The next BeginFrame moves it into the
 * picture's Sizes, where Find sees it, and drops what was unused for long. Workers share only
 * Finished with the rest, under its mutex; Sizes and Shown have no lock and must stay on one
 * thread.
 */
#include "engine/draw/rasters.h"

#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <limits>
#include <mutex>
#include <vector>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/base/jobs.h"
#include "engine/core/frame.h"
#include "engine/core/scenes.h"
#include "engine/draw/fonts.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"

namespace {

// Beyond so much memory, what was shown least lately goes, unless that was in its last frames. Small pictures come and go
// all the time, and the screen stands still while one is read again; a background is as large as a hundred of them. What
// another scene has shown goes as soon as a background.
struct Share {
    std::size_t bytes;
    std::uint64_t keptFrames;
};
constexpr Share Small{24 << 20, 600}, Large{16 << 20, 30};
// At four bytes a pixel, 512 by 512 pixels reach this.
constexpr std::size_t LargeBytes = 1 << 20;

std::uint64_t frame = 0, sceneBegan = 0;
// The first is set for a whole frame, the second turns false as soon as Find lacks something in
// it.
bool mustBeComplete = false, complete = true;

// Where the pixels are kept on the disk.
std::string CacheFolder() {
    static const std::string folder = [] {
        const char* const cache = std::getenv("XDG_CACHE_HOME");
        const char* const home = std::getenv("HOME");
        // An empty variable counts as one that isn't set.
        const std::string base = cache && *cache ? cache : home && *home ? std::string(home) + "/.cache" : Application::PersistentDataPath();
        return base + "/quendale/pictures";
    }();
    return folder;
}

// Removes what was used least lately once there is too much.
void TrimCache() {
    constexpr std::uintmax_t Most = 64 << 20;
    std::vector<std::filesystem::directory_entry> files;
    std::uintmax_t total = 0;
    // Taken instead of exceptions: a folder that doesn't exist yet just gives no files, and one
    // that another process removes meanwhile does no harm.
    std::error_code error;
    for (const auto& file : std::filesystem::directory_iterator(CacheFolder(), error)) {
        files.push_back(file);
        total += file.file_size(error);
    }
    if (total < Most) return;
    // Goes by the time of writing, the oldest first.
    std::sort(files.begin(), files.end(), [&](const auto& a, const auto& b) { return a.last_write_time(error) < b.last_write_time(error); });
    for (const auto& file : files) {
        // Goes down to half, so that the next few pictures don't fill it up again at once.
        if (total < Most / 2) return;
        total -= file.file_size(error);
        std::filesystem::remove(file, error);
    }
}

// The name comes from the content and not from the path, so a changed or dyed picture gets a file
// of its own, and equal ones share one.
std::string CacheFile(const std::string& content, int width, int height) {
    constexpr const char* Version = "3";  // changes whenever the same file would give other pixels
    std::uint64_t hash = 14695981039346656037u;
    for (const std::string& text : {content, std::string(Version)})
        for (const char byte : text) hash = (hash ^ static_cast<unsigned char>(byte)) * 1099511628211u;
    char name[64];
    std::snprintf(name, sizeof name, "/%016llx-%dx%d", static_cast<unsigned long long>(hash), width, height);
    return CacheFolder() + name;
}

// Drawn pictures are mostly plain: packed, they need a tenth of the room.
bool ReadCached(const std::string& file, Pixels& pixels) {
    const std::optional<std::string> packed = Files::Read(file);
    // The caller gives `pixels` the size it expects. Only a file that unpacks to exactly so many
    // bytes counts; after a failure the pixels may be half overwritten and are of no use.
    const uLong whole = pixels.colors.size() * 4;
    uLongf size = whole;
    return packed &&
           uncompress(reinterpret_cast<Bytef*>(pixels.colors.data()), &size, reinterpret_cast<const Bytef*>(packed->data()), packed->size()) ==
               Z_OK &&
           size == whole;
}

void WriteCached(const std::string& file, const Pixels& pixels) {
    // Runs once, for the first picture that is written; other workers wait here until it is done.
    static const bool prepared = [] {
        TrimCache();
        return Files::CreateFolder(CacheFolder());
    }();
    if (!prepared) return;
    const uLong whole = pixels.colors.size() * 4;
    // Room for the worst case; compress2 then sets `size` to what it really took.
    uLongf size = compressBound(whole);
    std::vector<Bytef> packed(size);
    if (compress2(packed.data(), &size, reinterpret_cast<const Bytef*>(pixels.colors.data()), whole, Z_BEST_SPEED) != Z_OK) return;
    const std::string half = file + "." + std::to_string(::getpid());
    std::error_code error;
    // The stream is closed at the end of this statement, so the file is whole before it gets its
    // final name. Another process thus finds all of it or nothing.
    std::ofstream(half, std::ios::binary).write(reinterpret_cast<const char*>(packed.data()), static_cast<std::streamsize>(size));
    std::filesystem::rename(half, file, error);
}

std::string Dye(std::string svg, const Picture::Dyes& dyes) {
    if (dyes.empty()) return svg;
    constexpr std::size_t Length = 7;  // of "#8FD3F0"
    // The search goes on behind the "#" of the new colour, so that isn't dyed again, and two
    // colours can be swapped. Upper and lower case must match.
    for (std::size_t at = svg.find('#'); at != std::string::npos; at = svg.find('#', at + 1))
        if (const auto dye = dyes.find(std::string_view(svg).substr(at, Length)); dye != dyes.end()) svg.replace(at, Length, dye->second);
    return svg;
}

std::unique_ptr<Raster> Make(const std::string& file, const Picture::Dyes& dyes, int width, int height) {
    // Dyed before the name is made, so that each look is cached apart.
    const std::string content = Dye(Files::Read(file).value_or(""), dyes);
    const std::string cached = CacheFile(content, width, height);
    std::unique_ptr<Raster> raster;
    // The cache holds the pixels as the raster keeps them, two wider and two higher than the
    // picture: 64 by 32 is stored as 66 by 34.
    if (Pixels framed(width + 2, height + 2); ReadCached(cached, framed)) {
        raster = std::make_unique<Raster>(std::move(framed), Raster::Framed());
    } else {
        raster = std::make_unique<Raster>(Pixels::Draw(content, width, height));
        WriteCached(cached, raster->pixels);
    }
    raster->canBeMadeAgain = true;
    return raster;
}

}  // namespace

struct Picture::Sizes {
    struct Size {
        int width, height;
        int framesInARow = 0;
        // Also renewed when this size stands in for another, which keeps it from being forgotten.
        std::uint64_t lastAsked = 0;
        bool asked = false;              // of a worker
        std::unique_ptr<Raster> raster;  // once it is ready

        std::size_t Bytes() const { return raster ? raster->pixels.colors.size() * 4 : 0; }
        // What a chip keeps can be shown by it, but not be drawn into memory.
        bool IsReady() const { return raster && (mustBeComplete ? raster->HasColors() : !raster->IsLost()); }
        // Clearing `asked` as well lets the size be ordered again.
        void Drop() {
            raster.reset();
            asked = false;
        }
    };
    // Adding one may move the others, so a reference from Of holds only until the next Of for the
    // same picture.
    std::vector<Size> all;
};

// Defined here and not in the header, because deleting Sizes needs its full type.
Picture::Picture() = default;
Picture::~Picture() = default;

namespace {
// What workers have made and nobody has fetched yet.
struct FinishedRasters {
    struct One {
        ObjectId picture;
        std::unique_ptr<Raster> raster;
    };
    std::mutex mutex;
    std::vector<One> rasters;
};
FinishedRasters& Finished() {
    static auto* finished = new FinishedRasters;  // outlives the workers
    return *finished;
}

// The pictures that have got Sizes. Forget finds pixels through this list alone.
std::vector<Ref<Picture>>& Shown() {
    static std::vector<Ref<Picture>> pictures;
    return pictures;
}
}  // namespace

struct RasterSizes {
    using Size = Picture::Sizes::Size;

    static Size& Of(const Picture& picture, int width, int height) {
        if (!picture.sizes) {
            picture.sizes = std::make_unique<Picture::Sizes>();
            Shown().push_back(Ref<Picture>::FromId(picture.Id()));
        }
        std::vector<Size>& all = picture.sizes->all;
        auto found = std::find_if(all.begin(), all.end(), [&](const Size& size) { return size.width == width && size.height == height; });
        if (found == all.end()) {
            // One that was passed through while the picture grew makes room.
            found = std::find_if(all.begin(), all.end(), [](const Size& size) { return !size.asked && size.lastAsked + 1 < frame; });
            // Only a size that has neither pixels nor a worker is taken over, so nothing finished
            // is lost and no result comes back to a size that is gone.
            if (found == all.end()) found = all.emplace(all.end());
            found->width = width, found->height = height, found->framesInARow = 0, found->lastAsked = 0;
        }
        // Asked in frames 7, 8 and 9 it counts 1, 2, 3; after a pause in 10 it starts again with
        // 1. Being asked twice in a frame counts once.
        if (found->lastAsked != frame) found->framesInARow = found->lastAsked + 1 == frame ? found->framesInARow + 1 : 1;
        found->lastAsked = frame;
        return *found;
    }

    static void Ask(const Picture& picture, Size& size) {
        // Stays on once the pixels are there, so a size has one job until it is dropped.
        if (size.asked) return;
        size.asked = true;
        // Takes copies and the id instead of the picture, which may be gone before the worker is
        // done.
        Jobs::Run([id = picture.Id(), file = picture.file, dyes = picture.dyes, width = size.width, height = size.height] {
            // Made before the lock is taken, so that slow drawing doesn't hold up TakeFinished.
            std::unique_ptr<Raster> raster = Make(file, dyes, width, height);
            const std::lock_guard lock(Finished().mutex);
            Finished().rasters.push_back({id, std::move(raster)});
        });
    }

    static void Keep(ObjectId id, std::unique_ptr<Raster> raster) {
        auto* const picture = static_cast<Picture*>(Tracked::Find(id));
        // If the picture went in the meantime, the raster is simply thrown away.
        if (!picture || !picture->sizes) return;
        for (Size& size : picture->sizes->all) {
            if (size.width != raster->Width() || size.height != raster->Height()) continue;
            size.raster = std::move(raster);
            return;
        }
    }

    // The one that looks best at this width: rather a larger one than a smaller one.
    static Size* Nearest(const Picture& picture, int width) {
        Size* best = nullptr;
        const auto distance = [&](const Size& size) {
            const float ratio = static_cast<float>(size.width) / static_cast<float>(width);
            // For a width of 100, one of 140 counts 1.4 and one of 80 counts 1.875, so the larger
            // wins. But 90, at about 1.67, beats 200, at 2.
            return ratio >= 1 ? ratio : 1.5f / ratio;
        };
        for (Size& size : picture.sizes->all)
            if (size.IsReady() && (!best || distance(size) < distance(*best))) best = &size;
        if (best) best->lastAsked = frame;
        return best;
    }

    static void Forget() {
        constexpr std::uint64_t FramesBetween = 10;
        if (frame % FramesBetween != 0) return;
        static std::string scene;
        if (scene != Scenes::ActiveName()) scene = Scenes::ActiveName(), sceneBegan = frame;
        // Must come first, as the walks below follow each reference without a check.
        std::erase_if(Shown(), [](const Ref<Picture>& picture) { return !picture; });
        // Starting at 1 leaves out sizes without pixels. The two ranges meet without overlapping,
        // so each raster counts towards one share.
        Forget(Small, 1, LargeBytes);
        Forget(Large, LargeBytes, std::numeric_limits<std::size_t>::max());
    }

    // Of the pictures that take from `least` bytes to less than `most`.
    static void Forget(const Share& share, std::size_t least, std::size_t most) {
        std::size_t bytes = 0;
        std::vector<Size*> old;
        for (const Ref<Picture>& picture : Shown()) {
            for (Size& size : picture->sizes->all) {
                if (size.Bytes() < least || size.Bytes() >= most) continue;
                bytes += size.Bytes();
                // A small one last asked for in frame 1000 may go from frame 1601 on, but from
                // 1031 if the scene began after it was asked for.
                if (size.lastAsked + (size.lastAsked < sceneBegan ? Large : share).keptFrames < frame) old.push_back(&size);
            }
        }
        std::ranges::sort(old, {}, &Size::lastAsked);
        for (Size* size : old) {
            // Counts recent ones too, though these aren't in the list. If all are recent, the
            // share is exceeded and nothing goes.
            if (bytes <= share.bytes) return;
            bytes -= size->Bytes();
            size->Drop();
        }
    }
};

const Raster* Rasters::Find(const Picture& picture, int width, int height) {
    auto& size = RasterSizes::Of(picture, width, height);
    if (size.IsReady()) return size.raster.get();
    // There are pixels, but not where they are needed now. Without this, `asked` would keep Ask
    // from ordering them again.
    if (size.raster) size.Drop();
    if (mustBeComplete) {
        RasterSizes::Ask(picture, size);
        complete = false;
        return nullptr;
    }
    if (const auto* nearest = RasterSizes::Nearest(picture, width)) {
        // While a picture grows from 50 to 200 pixels it is shown from what there is, and the
        // widths in between aren't all made.
        if (size.framesInARow >= FramesUntilSteady) RasterSizes::Ask(picture, size);
        return nearest->raster.get();
    }

    complete = false;
    // Something that pops up from nothing soon has its usual size.
    const float usual = picture.size.x * Screen::Size().x / Screen::CanvasSize().x;
    const bool isTiny = static_cast<float>(width) < usual / 4;
    const auto half = [&](float length) { return std::max(static_cast<int>(length * usual / picture.size.x / 2), 1); };
    // A picture 200 units wide on a screen of two pixels per unit usually has 400. Asked for at
    // 60, which is below 100, it is made at 200, which then stands in while it grows.
    RasterSizes::Ask(picture, isTiny ? RasterSizes::Of(picture, half(picture.size.x), half(picture.size.y)) : size);
    return nullptr;
}

// The only way for a worker's result to get into a picture, on the thread that begins the frame.
void Rasters::TakeFinished() {
    const std::lock_guard lock(Finished().mutex);
    for (FinishedRasters::One& one : Finished().rasters) RasterSizes::Keep(one.picture, std::move(one.raster));
    Finished().rasters.clear();
}

void Rasters::BeginFrame(bool must) {
    // Goes first, so that what is ready can be shown in this frame already and counts when memory
    // is tidied.
    TakeFinished();
    // The first frame is number 1, which leaves 0 for sizes that were not asked for yet.
    frame++;
    mustBeComplete = must;
    complete = true;
    RasterSizes::Forget();
    Fonts::Forget();
}

bool Rasters::MustBeComplete() { return mustBeComplete; }
std::uint64_t Rasters::Frame() { return frame; }
// Has its final answer only when the frame is drawn, since each Find may still turn it to false.
bool Rasters::IsComplete() { return complete; }

namespace {
[[maybe_unused]] const bool resets = Frame::OnReset([] { Shown().clear(); });
}  // namespace
