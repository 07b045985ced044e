/*
 * Turns words into placed letters, and letters into rasters. Shape splits a word into stretches of
 * one font and lets HarfBuzz place their letters, measured in ems; Find takes the font and index
 * from there, with a size in pixels, and has FreeType draw what isn't kept yet. Both use the fonts
 * that Get opens. Fonts, sizes and letters are shared without a lock, so calls mustn't overlap.
 * Rasters belong to the store here, and Forget may drop them all.
 */
#include "engine/draw/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <unordered_map>

#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/json.h"
#include "engine/draw/draw_target.h"
#include "engine/draw/rasters.h"

namespace {

struct Font {
    FT_Face face;
    hb_font_t* shaper;
    float unitsPerEm;
    float lift;  // brings its letters to the middle of the others' line
};

FT_Library Library() {
    // If this throws, the static stays unset and the next call tries again.
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw std::runtime_error("the font reader can't start");
        return made;
    }();
    return library;
}

Font Open(const std::string& name, const char* systemFolder) {
    // A font among the resources goes before the system's. The folder must end with a slash, as
    // the name is simply appended.
    const std::string file = Resources::Find("fonts/" + name).value_or(systemFolder + name);
    Font font{};
    if (FT_New_Face(Library(), file.c_str(), 0, &font.face) != 0) throw DataError(file + ": this font is missing");
    font.unitsPerEm = font.face->units_per_EM;
    hb_blob_t* const blob = hb_blob_create_from_file(file.c_str());
    hb_face_t* const face = hb_face_create(blob, 0);
    font.shaper = hb_font_create(face);
    // With this scale HarfBuzz answers in the font's own units, and Shape gets ems by dividing by
    // unitsPerEm.
    hb_font_set_scale(font.shaper, font.face->units_per_EM, font.face->units_per_EM);
    // The font holds a reference to the face, and the face to the blob, so these two can be let go
    // here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return font;
}

// The first that has a letter writes it. Those behind the first are opened when they are needed.
constexpr std::size_t FontCount = 3;
// An empty face marks a font that isn't open yet. When Open throws, the slot stays empty and a
// later call tries again.
const Font& Get(std::size_t number) {
    static std::array<Font, FontCount> fonts;
    if (!fonts[number].face) {
        struct {
            const char *name, *systemFolder;
            float lift;
        } constexpr Files[FontCount] = {
            {"Comfortaa-Bold.ttf", "/usr/share/fonts/truetype/comfortaa/", 0},
            {"NotoSans-Bold.ttf", "/usr/share/fonts/truetype/noto/", 0},
            {"NotoSansCJK-Bold.ttc", "/usr/share/fonts/opentype/noto/", -0.05f},
        };
        fonts[number] = Open(Files[number].name, Files[number].systemFolder);
        fonts[number].lift = Files[number].lift;
    }
    return fonts[number];
}

// Index 0 means that a font lacks the letter. One that no font has opens all three and falls back
// to the first, which draws its sign for a missing letter.
int FontOf(char32_t letter) {
    for (std::size_t i = 0; i < FontCount; i++)
        if (FT_Get_Char_Index(Get(i).face, letter) != 0) return static_cast<int>(i);
    return 0;
}

struct Kept {
    // Empty for a letter without pixels, such as a space, or one that FreeType couldn't load. That
    // is kept too, so it isn't tried again each time.
    std::unique_ptr<Raster> raster;
    Vec2 offset;
};
std::unordered_map<std::uint64_t, Kept>& Letters() {
    static std::unordered_map<std::uint64_t, Kept> letters;
    return letters;
}

// Text that grows or shrinks isn't made anew for each size that it passes: a size counts once it has stayed for a
// moment. Sizes go in quarters of a pixel.
class LetterSizes {
public:
    static int Choose(int wanted) {
        Size& size = Of(wanted);
        // Several calls in one frame count once, and a frame without a call starts the count again
        // at 1.
        if (size.frame != Rasters::Frame()) size.framesInARow = size.frame + 1 == Rasters::Frame() ? size.framesInARow + 1 : 1;
        size.frame = Rasters::Frame();
        if (size.isReady || Rasters::MustBeComplete() || size.framesInARow > Rasters::FramesUntilSteady) {
            size.isReady = true;
            return wanted;
        }
        // Until then the nearest ready size stands in, from half to three times the wanted one:
        // for 100 quarters, anything from 50 to 300. If there is none, the wanted size is made at
        // once.
        int nearest = 0;
        for (const Size& other : sizes)
            if (other.isReady && other.quarters * 2 >= wanted && other.quarters <= wanted * 3 && (!nearest || std::abs(other.quarters - wanted) < std::abs(nearest - wanted)))
                nearest = other.quarters;
        if (nearest) return nearest;
        size.isReady = true;
        return wanted;
    }

private:
    struct Size {
        int quarters = 0;
        bool isReady = false;
        int framesInARow = 0;
        std::uint64_t frame = 0;
    };

    static Size& Of(int wanted) {
        for (Size& size : sizes)
            if (size.quarters == wanted) return size;
        // Takes over the place of a size that never became ready and wasn't asked for in this
        // frame or the last, so a growing text doesn't lengthen the list with each size it passes.
        // Ready sizes keep their place.
        for (Size& size : sizes)
            if (!size.isReady && size.frame + 1 < Rasters::Frame()) return size = {wanted};
        return sizes.emplace_back(Size{wanted});
    }

    static inline std::vector<Size> sizes;
};

Kept Make(const Font& font, std::uint32_t index, float size, float widening, int quarter) {
    // FreeType counts in 64ths of a point, and at 72 dots per inch a point is a pixel.
    FT_Set_Char_Size(font.face, 0, static_cast<FT_F26Dot6>(std::lround(size * 64)), 72, 72);
    if (FT_Load_Glyph(font.face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(font.face->glyph, &glyph) != 0) return {};
    if (widening > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(Library(), &stroker);
        FT_Stroker_Set(stroker, std::lround(widening * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Keeps the outer border, so the letter comes out filled and wider by `widening` on each
        // side. The last argument frees the old glyph and puts the new one in its place.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    // A quarter of a pixel is 16 of 64 parts, so quarter 3 moves the letter right by 48 / 64.
    FT_Vector shift{quarter * 16, 0};
    Kept kept;
    // On success the bitmap replaces the outline, which is freed; on failure the outline stays.
    // Either way one FT_Done_Glyph at the end is right, and the pixels must be copied before it.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true) == 0) {
        const auto* const drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        if (bitmap.width > 0 && bitmap.rows > 0) {
            Pixels pixels(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows));
            // The coverage goes into all four bytes: 0x80 becomes 0x80808080, white with its
            // opacity multiplied in. Rows are stepped by pitch, which can differ from the width.
            for (int y = 0; y < pixels.height; y++)
                for (int x = 0; x < pixels.width; x++) pixels.Row(y)[x] = bitmap.buffer[y * bitmap.pitch + x] * 0x01010101u;
            kept.raster = std::make_unique<Raster>(pixels);
            // FreeType measures `top` upwards from the baseline, while rows count downwards.
            kept.offset = {static_cast<float>(drawn->left), static_cast<float>(-drawn->top)};
        }
    }
    FT_Done_Glyph(glyph);
    return kept;
}

}  // namespace

float Fonts::Ascent() { return static_cast<float>(Get(0).face->ascender) / Get(0).unitsPerEm; }
// FreeType gives the depth below the baseline as a negative number; here it becomes positive.
float Fonts::Descent() { return static_cast<float>(-Get(0).face->descender) / Get(0).unitsPerEm; }

void Fonts::Shape(std::u32string_view word, std::vector<Placed>& placed) {
    static hb_buffer_t* const buffer = hb_buffer_create();
    for (std::size_t start = 0; start < word.size();) {
        const int number = FontOf(word[start]);
        std::size_t end = start + 1;
        while (end < word.size() && FontOf(word[end]) == number) end++;

        const Font& font = Get(static_cast<std::size_t>(number));
        hb_buffer_clear_contents(buffer);
        // The whole word is passed with the stretch marked in it, so that HarfBuzz sees the
        // neighbouring letters and its clusters count from the start of the word, not of the
        // stretch.
        hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(word.data()), static_cast<int>(word.size()), static_cast<unsigned>(start),
                            static_cast<int>(end - start));
        hb_buffer_guess_segment_properties(buffer);
        // The font moves a point so close to its neighbours that a price loses it.
        constexpr hb_feature_t WithoutKerning{HB_TAG('k', 'e', 'r', 'n'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
        hb_shape(font.shaper, buffer, &WithoutKerning, 1);
        unsigned count = 0;
        const hb_glyph_info_t* const forms = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(buffer, &count);
        for (unsigned i = 0; i < count; i++) {
            const auto ems = [&](hb_position_t units) { return static_cast<float>(units) / font.unitsPerEm; };
            placed.push_back({static_cast<int>(forms[i].cluster), number, forms[i].codepoint, {ems(positions[i].x_offset), ems(positions[i].y_offset) + font.lift},
                              ems(positions[i].x_advance)});
        }
        start = end;
    }
}

Fonts::Letter Fonts::Find(int font, std::uint32_t index, float size, float widening, int quarter) {
    constexpr int MostQuarters = 1200;  // larger letters are drawn from smaller ones
    const int wanted = std::max(static_cast<int>(std::lround(size * 4)), 4);
    const int quarters = LetterSizes::Choose(std::min(wanted, MostQuarters));
    // Size 12.3 is rounded to 49 quarters and drawn unscaled. Size 400 would be 1600 quarters, is
    // made with at most 1200, thus 300 pixels high, and is then enlarged by 4 / 3.
    const float made = static_cast<float>(quarters) / 4, scale = quarters == wanted ? 1 : size / made;
    // The widening is scaled along with the letter, so it is divided first: 4 pixels at a scale of
    // 4 / 3 are made as 3, or 24 eighths.
    const auto eighths = static_cast<std::uint64_t>(std::lround(widening / scale * 8));
    // From the lowest bit: 2 bits for the quarter, which must be 0 to 3, 14 for the eighths, 12
    // for the size, 32 for the index, then the font. A higher MostQuarters must stay below 4096,
    // or it runs into the index.
    const std::uint64_t key = static_cast<std::uint64_t>(font) << 60 | std::uint64_t{index} << 28 | static_cast<std::uint64_t>(quarters) << 16 |
                              std::min(eighths, std::uint64_t{16383}) << 2 | static_cast<std::uint64_t>(quarter);
    const auto [found, isNew] = Letters().try_emplace(key);
    if (isNew) found->second = Make(Get(static_cast<std::size_t>(font)), index, made, static_cast<float>(eighths) / 8, quarter);
    // The raster is null where there is nothing to draw. The pointer stays good while other
    // letters are added, until Forget clears the store.
    return {found->second.raster.get(), found->second.offset, scale};
}

void Fonts::Forget() {
    constexpr std::size_t MostLetters = 20000;
    // Drops all letters at once, so no pointer from Find may still be in use when this is called.
    if (Letters().size() > MostLetters) Letters().clear();
}
