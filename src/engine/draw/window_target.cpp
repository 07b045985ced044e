/*
 * Shows drawings in a window, either through SDL's renderer or by copying a raster from memory to
 * the window's surface. MakeWindowTarget tries the renderer first and falls back to the surface.
 * In ChipTarget, Draw looks up a raster's place in a sheet, uploading it at first use, and adds
 * its triangles to a batch. That batch has to be flushed before the texture, the mode or the
 * render target changes, and before clearing, reading or presenting. Layers are textures that are
 * drawn into and then drawn as one piece onto what lies beneath. Present also drops the sheets
 * unused for longest when they take too much memory.
 */
#include "engine/draw/window_target.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/draw/memory_target.h"
#include "engine/draw/sparing_target.h"

namespace {

class SurfaceTarget : public MemoryTarget {
public:
    // The hint has to be set before Present first asks for the window's surface, as SDL reads it
    // when it makes one.
    SurfaceTarget(SDL_Window* window, int width, int height) : MemoryTarget(width, height), window(window) {
        // Straight to the display, without a chip that isn't there. Wayland has only the way by one, real or not.
        if (std::string_view(SDL_GetCurrentVideoDriver()) != "wayland") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    }

    void Present() override {
        // Asked for anew each time, because SDL replaces the surface when the window changes its
        // size.
        SDL_Surface* const surface = SDL_GetWindowSurface(window);
        if (!surface) return;
        const Raster& drawn = Current();
        // Window and raster may differ in size, so only the part that both have is copied.
        const int width = std::min(drawn.Width(), surface->w), height = std::min(drawn.Height(), surface->h);
        std::vector<SDL_Rect> changed;
        for (int y = 0; y < height; y += Squares::Size)
            limit.ForEachRun(y, [&](int left, int right) {
                // The last row of squares and the last run are cut at the edge. A run that begins
                // beyond the width gets a width of 0 or less and is left out.
                const SDL_Rect part{left, y, std::min(right, width) - left, std::min(Squares::Size, height - y)};
                if (part.w <= 0) return;
                // The raster has a frame of one pixel that the surface lacks, hence the 1 added to
                // its row and column below but not here.
                void* const to = static_cast<char*>(surface->pixels) + y * surface->pitch + left * surface->format->BytesPerPixel;
                // Nothing shines through the screen: without opacity it has what most displays want, and is only copied.
                SDL_ConvertPixels(part.w, part.h, SDL_PIXELFORMAT_RGB888, drawn.pixels.Row(y + 1) + 1 + left, drawn.pixels.width * 4,
                                  surface->format->format, to, surface->pitch);
                changed.push_back(part);
            });
        SDL_UpdateWindowSurfaceRects(window, changed.data(), static_cast<int>(changed.size()));
    }

private:
    // Borrowed: this class doesn't destroy it.
    SDL_Window* window;
};

// Keeps rasters in a few large textures, so that most of a picture goes to the chip in one piece.
class ChipTarget : public DrawTarget {
public:
    // None if the chip can't do what we need.
    static std::unique_ptr<ChipTarget> Make(SDL_Window* window) {
        SDL_Renderer* const renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE);
        if (!renderer) return nullptr;
        // The target owns the renderer from here on, so the returns with nullptr below destroy it
        // too.
        std::unique_ptr<ChipTarget> target(new ChipTarget(renderer));
        // Layers need textures that can be drawn into, and the modes need custom blending, which
        // not every renderer offers. A tiny texture shows whether both work.
        SDL_Texture* const trial = target->NewTexture(4, 4, SDL_TEXTUREACCESS_TARGET);
        const bool works = trial && SDL_SetTextureBlendMode(trial, BlendOf(Piece::Mode::Keep)) == 0;
        if (trial) SDL_DestroyTexture(trial);
        return works && !IsPretended() ? std::move(target) : nullptr;
    }
    ~ChipTarget() override {
        // Has to come first: textures belong to the renderer, and the sheets as members would
        // otherwise outlive it and destroy their textures too late.
        ForgetAll();
        SDL_DestroyRenderer(renderer);
    }

    void Clear(Color color) override {
        Flush();
        // The colour is multiplied by its opacity, as the blend modes expect: red 1 at opacity 0.5
        // is written as 0.5.
        SDL_SetRenderDrawColor(renderer, ToByte(color.r * color.a), ToByte(color.g * color.a), ToByte(color.b * color.a), ToByte(color.a));
        SDL_RenderClear(renderer);
    }

    void Draw(const Piece& piece) override {
        const Place& place = Find(*piece.raster);
        // Marks the sheet as in use, so that ForgetOld keeps it for this picture.
        place.sheet->lastShown = picture;
        Add(piece, place.sheet->texture, {place.x, place.y}, {static_cast<float>(place.sheet->width), static_cast<float>(place.sheet->height)});
    }

    void BeginLayer(const Box& area, float resolution, Color color) override {
        Flush();
        // Layers nest: `depth` counts the open ones, and entries behind it are used again with
        // their textures.
        if (depth == layers.size()) layers.emplace_back();
        Layer& layer = layers[depth++];
        layer.area = area;
        layer.resolution = resolution;
        // Two pixels more leave a frame of one on each side. An area 100.5 wide at resolution 2
        // needs 201 + 2 = 203.
        const int width = static_cast<int>(std::ceil(area.width * resolution)) + 2, height = static_cast<int>(std::ceil(area.height * resolution)) + 2;
        if (!layer.texture || width > layer.width || height > layer.height) {
            if (layer.texture) SDL_DestroyTexture(layer.texture);
            // Neither side ever shrinks, so layers of changing size soon stop making new textures:
            // 300 by 100 followed by 200 by 150 gives 300 by 150.
            layer.width = std::max(width, layer.width);
            layer.height = std::max(height, layer.height);
            layer.texture = NewTexture(layer.width, layer.height, SDL_TEXTUREACCESS_TARGET);
        }
        SDL_SetRenderTarget(renderer, layer.texture);
        // The texture may still hold an earlier layer, so all of it is emptied, not only the area.
        Clear({0, 0, 0, 0});
        if (color.a > 0) Clear(color);
    }

    void EndLayer(Color tint, Piece::Mode mode) override {
        Flush();
        const Layer& layer = layers[--depth];
        // The target goes back to the layer outside, or to the window. As `depth` is already
        // lower, Add measures the corners in that outer space.
        SDL_SetRenderTarget(renderer, depth ? layers[depth - 1].texture : nullptr);
        const float resolution = layer.resolution;
        // Maps the area to the layer's pixels; Add puts the frame's 1 on top. With area.x 10 and
        // resolution 2, a corner at 15 comes from 30 - 20 + 1 = 11. Add doesn't read the raster,
        // so it may be null.
        const Piece piece{nullptr, {resolution, 0, 0, resolution, -layer.area.x * resolution, -layer.area.y * resolution}, Shape::Of(layer.area), tint, mode};
        Add(piece, layer.texture, {1, 1}, {static_cast<float>(layer.width), static_cast<float>(layer.height)});
        Flush();
    }

    Pixels Read() override {
        Flush();
        Pixels pixels;
        SDL_GetRendererOutputSize(renderer, &pixels.width, &pixels.height);
        pixels.colors.resize(static_cast<std::size_t>(pixels.width) * pixels.height);
        SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.colors.data(), pixels.width * 4);
        return pixels;
    }

    void Present() override {
        Flush();
        SDL_RenderPresent(renderer);
        // Before the count goes up, so that sheets of the picture just shown still count as in
        // use.
        ForgetOld();
        picture++;
    }

    void ForgetAll() override {
        // Waiting triangles are dropped undrawn, since the textures they refer to go away here.
        vertices.clear();
        indices.clear();
        places.clear();
        sheets.clear();
        for (Layer& layer : layers) {
            if (layer.texture) SDL_DestroyTexture(layer.texture);
            // Without this, BeginLayer would take the destroyed texture for one it can use again.
            layer = {};
        }
    }

private:
    static constexpr int SheetSize = 2048;
    // Room for four full sheets: 2048 * 2048 * 4 bytes are 16 MiB each. Layers aren't counted.
    static constexpr std::size_t MostBytes = 64 << 20;

    // A texture that is filled row by row, or by one large raster.
    struct Sheet {
        SDL_Texture* texture;
        int width, height;
        // The next free spot in the row being filled, and the height of the tallest raster in that
        // row.
        int x = 0, y = 0, rowHeight = 0;
        std::uint64_t lastShown = 0;  // in which picture of the screen
        std::shared_ptr<const void> mark = std::make_shared<char>();  // what lies here needs no other memory as long as this lives

        Sheet(SDL_Texture* texture, int width, int height) : texture(texture), width(width), height(height) {}
        ~Sheet() {
            if (texture) SDL_DestroyTexture(texture);
        }
        // A copy would destroy the same texture twice.
        Sheet(const Sheet&) = delete;
        Sheet& operator=(const Sheet&) = delete;

        std::size_t Bytes() const { return static_cast<std::size_t>(width) * height * 4; }
    };
    struct Place {
        // Points to a sheet that `sheets` holds by unique_ptr, so it stays valid while that vector
        // grows, until the sheet is erased.
        Sheet* sheet = nullptr;
        float x = 0, y = 0;  // of the raster's upper left corner, within its frame
    };
    struct Layer {
        SDL_Texture* texture = nullptr;
        int width = 0, height = 0;
        Box area;
        float resolution = 1;
    };

    explicit ChipTarget(SDL_Renderer* renderer) : renderer(renderer) {}

    // Some drivers only play the part of a chip; we are faster than they are. SDL_RENDER_DRIVER=opengl takes them all the same.
    static bool IsPretended() {
        constexpr unsigned RendererName = 0x1F01;
        // Needs the context that the renderer has made, so it is asked only after that. Without an
        // OpenGL context the renderer counts as real.
        if (SDL_GetHint(SDL_HINT_RENDER_DRIVER) || !SDL_GL_GetCurrentContext()) return false;
        const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
        const char* const name = getString ? getString(RendererName) : nullptr;
        return name && (std::strstr(name, "llvmpipe") || std::strstr(name, "softpipe") || std::strstr(name, "SwiftShader"));
    }

    SDL_Texture* NewTexture(int width, int height, int access) {
        SDL_Texture* const texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, access, width, height);
        if (texture) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        return texture;
    }

    // The same factors serve colour and opacity, and colours are taken as already multiplied by
    // their opacity. By default, 0.3 at opacity 0.5 over 0.8 gives 0.3 + 0.8 * 0.5 = 0.7. Keep
    // multiplies what lies below by the piece's opacity, Erase by one minus it. Multiply leaves
    // the opacity below as it is: a * b + b * (1 - a) = b.
    static SDL_BlendMode BlendOf(Piece::Mode mode) {
        const auto mix = [](SDL_BlendFactor above, SDL_BlendFactor below) {
            return SDL_ComposeCustomBlendMode(above, below, SDL_BLENDOPERATION_ADD, above, below, SDL_BLENDOPERATION_ADD);
        };
        switch (mode) {
            case Piece::Mode::Multiply: return mix(SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
            case Piece::Mode::Keep: return mix(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA);
            case Piece::Mode::Erase: return mix(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
            default: return mix(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
        }
    }

    const Place& Find(const Raster& raster) {
        const auto [found, isNew] = places.try_emplace(raster.number);
        Place& place = found->second;
        if (!isNew) return place;
        const Pixels& pixels = raster.pixels;
        // Sizes include the frame: 1024 still goes into a shared sheet, 1025 gets a texture of
        // just its size.
        const bool isLarge = pixels.width > SheetSize / 2 || pixels.height > SheetSize / 2;
        place = isLarge ? Place{&NewSheet(pixels.width, pixels.height), 1, 1} : FindRoom(pixels.width, pixels.height);
        // Place points behind the frame, so the upload starts one pixel before it. The frame keeps
        // linear scaling at a raster's edge from mixing in its neighbour.
        const SDL_Rect area{static_cast<int>(place.x) - 1, static_cast<int>(place.y) - 1, pixels.width, pixels.height};
        // The raster may give up its colours only once the upload has succeeded.
        if (place.sheet->texture && raster.HasColors() && SDL_UpdateTexture(place.sheet->texture, &area, pixels.colors.data(), pixels.width * 4) == 0)
            raster.LeaveTo(place.sheet->mark);
        return place;
    }

    Sheet& NewSheet(int width, int height) {
        SDL_Texture* const texture = NewTexture(width, height, SDL_TEXTUREACCESS_STATIC);
        return *sheets.emplace_back(std::make_unique<Sheet>(texture, width, height));
    }

    Place FindRoom(int width, int height) {
        for (const auto& sheet : sheets) {
            if (sheet->width != SheetSize || sheet->height != SheetSize) continue;
            // A full row is closed and the next begins below its tallest raster. At x 1900 with a
            // row 120 high, a width of 200 would reach 2100, so y grows by 120 and x returns to 0.
            if (sheet->x + width > SheetSize) sheet->y += sheet->rowHeight, sheet->x = 0, sheet->rowHeight = 0;
            if (sheet->y + height > SheetSize) continue;
            const Place place{sheet.get(), static_cast<float>(sheet->x + 1), static_cast<float>(sheet->y + 1)};
            sheet->x += width;
            sheet->rowHeight = std::max(sheet->rowHeight, height);
            return place;
        }
        NewSheet(SheetSize, SheetSize);
        // Ends after one more call, since what comes here is at most half a sheet wide and high
        // and fits into an empty one.
        return FindRoom(width, height);
    }

    // The chip's memory holds much that is no longer shown. What is wanted again comes back from the disk.
    void ForgetOld() {
        std::size_t bytes = 0;
        for (const auto& sheet : sheets) bytes += sheet->Bytes();
        while (bytes > MostBytes) {
            const auto oldest = std::ranges::min_element(sheets, {}, [](const auto& sheet) { return sheet->lastShown; });
            // If even the oldest was shown in this picture, all were, so the limit is exceeded
            // rather than sheets uploaded again for each picture.
            if ((*oldest)->lastShown == picture) return;
            bytes -= (*oldest)->Bytes();
            // Places go before their sheet, or Find would return one that points to nothing.
            std::erase_if(places, [&](const auto& place) { return place.second.sheet == oldest->get(); });
            sheets.erase(oldest);
        }
    }

    // Collects triangles as long as they share texture and mode.
    void Add(const Piece& piece, SDL_Texture* texture, Vec2 origin, Vec2 size) {
        // Only neighbours in the order of drawing are joined, so pieces still cover each other as
        // they were drawn.
        if (texture != collectedTexture || piece.mode != collectedMode) Flush();
        collectedTexture = texture;
        collectedMode = piece.mode;
        const SDL_Color tint{ToByte(piece.tint.r), ToByte(piece.tint.g), ToByte(piece.tint.b), ToByte(piece.tint.a)};
        const Layer* const layer = depth ? &layers[depth - 1] : nullptr;
        const auto first = static_cast<int>(vertices.size());
        for (int i = 0; i < piece.shape.count; i++) {
            // `from` is in pixels of the texture and is divided by its size below: 111 of 2048
            // becomes about 0.054.
            const Vec2 corner = piece.shape.corners[i], from = piece.toRaster.Apply(corner) + origin;
            const Vec2 at = layer ? (corner - Vec2{layer->area.x, layer->area.y}) * layer->resolution + Vec2{1, 1} : corner;
            vertices.push_back({{at.x, at.y}, tint, {from.x / size.x, from.y / size.y}});
        }
        // A fan around the first corner: four corners give 0 1 2 and 0 2 3.
        for (int i = 2; i < piece.shape.count; i++) indices.insert(indices.end(), {first, first + i - 1, first + i});
    }

    void Flush() {
        if (indices.empty()) return;
        // SDL keeps the mode with the texture, not with the call, so it is set before each batch.
        SDL_SetTextureBlendMode(collectedTexture, BlendOf(collectedMode));
        SDL_RenderGeometry(renderer, collectedTexture, vertices.data(), static_cast<int>(vertices.size()), indices.data(), static_cast<int>(indices.size()));
        vertices.clear();
        indices.clear();
    }

    SDL_Renderer* renderer;
    std::unordered_map<std::uint32_t, Place> places;  // by the raster's number
    std::vector<std::unique_ptr<Sheet>> sheets;
    // Starts at 1, so that a sheet never shown, at 0, is older than any picture.
    std::uint64_t picture = 1;  // of the screen, that is being drawn
    std::vector<Layer> layers;  // those behind `depth` are kept for the next frame
    std::size_t depth = 0;

    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    SDL_Texture* collectedTexture = nullptr;
    Piece::Mode collectedMode = Piece::Mode::Over;
};

// Asking a driver that pretends costs 70 MB for as long as the game runs, so we look for a device first.
bool MayHaveChip() {
#ifdef __linux__
    if (SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return true;
    const auto devices = {"/dev/dri", "/dev/nvidiactl", "/dev/dxg", "/dev/mali0", "/dev/kgsl-3d0"};
    // Takes the error in place of an exception; a path that can't be looked up counts as absent.
    std::error_code hidden;
    return std::any_of(devices.begin(), devices.end(), [&](const char* device) { return std::filesystem::exists(device, hidden); });
#else
    return true;
#endif
}

}  // namespace

std::unique_ptr<DrawTarget> MakeWindowTarget(SDL_Window* window) {
    if (MayHaveChip()) {
        // If Make fails, it has already destroyed its renderer, which matters because SDL doesn't
        // allow a renderer and a surface on the same window.
        if (auto chip = ChipTarget::Make(window)) return MakeSparing(std::move(chip));
    }
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    return MakeSparing(std::make_unique<SurfaceTarget>(window, width, height));
}
