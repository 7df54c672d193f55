/*
 * Opens one face of a font with two libraries over the same bytes: HarfBuzz chooses and places the
 * glyphs, FreeType gives the metrics and draws the pictures. Both ways in wrap their bytes in a
 * blob and end in Open, which hands out a face only when both libraries are set up. Lengths in
 * metrics and shaped glyphs leave here in font sizes, after a multiplication by PerUnit. Shape
 * fills the face's one buffer and Draw its one glyph slot, though both are const, so two threads
 * must not use one face at the same time.
 */
#include "engine/fonts/FontFace.h"

#include "engine/base/Log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ot.h>
#include <hb.h>

#include <array>

namespace engine {

namespace {

// Opened on first use, shared by all faces and kept until the program ends.
FT_Library FreeType() {
    static FT_Library library = [] {
        FT_Library opened = nullptr;
        FT_Init_FreeType(&opened);
        return opened;
    }();
    return library;
}

/// Joined letters would fall apart when a text is coloured or revealed letter by letter, so each stays its own glyph.
constexpr std::array<hb_feature_t, 2> Features = {{
    {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
    {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
}};

} // namespace

// Open fills this step by step, so the destructor must cope with a half-filled one; HarfBuzz's
// destroy functions accept null.
struct FontFace::Handles {
    hb_blob_t* bytes = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = nullptr;
    FT_Face outlines = nullptr;

    explicit Handles(hb_blob_t* source) : bytes(source) {}
    Handles(const Handles&) = delete;
    Handles& operator=(const Handles&) = delete;
    // FreeType reads straight from the blob's memory, so its face closes before the blob goes.
    ~Handles() {
        if (outlines) FT_Done_Face(outlines);
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        hb_blob_destroy(bytes);
    }

    // With 1000 units to the em, an ascender of 800 becomes 0.8. Open has made sure by then that
    // the divisor is not 0.
    float PerUnit() const { return 1.0f / static_cast<float>(outlines->units_per_EM); }
};

std::shared_ptr<FontFace> FontFace::FromFile(const std::string& path, int faceIndex) {
    // Mapped, not read: a font for Chinese, Japanese and Korean has 20 MB, of which a session touches little.
    hb_blob_t* bytes = hb_blob_create_from_file_or_fail(path.c_str());
    if (!bytes) {
        Log::Error("Font " + path + " can't be read");
        return nullptr;
    }
    return Open(std::make_unique<Handles>(bytes), path, faceIndex);
}

std::shared_ptr<FontFace> FontFace::FromBytes(std::string bytes, std::string_view name, int faceIndex) {
    // The blob keeps only a pointer, so the string moves to the heap, where its address holds
    // until the callback deletes it.
    auto* kept = new std::string(std::move(bytes));
    hb_blob_t* blob = hb_blob_create(kept->data(), static_cast<unsigned>(kept->size()), HB_MEMORY_MODE_READONLY, kept,
                                     [](void* owned) { delete static_cast<std::string*>(owned); });
    return Open(std::make_unique<Handles>(blob), name, faceIndex);
}

// Takes the handles over: an early return releases whatever was opened so far.
std::shared_ptr<FontFace> FontFace::Open(std::unique_ptr<Handles> handles, std::string_view name, int faceIndex) {
    unsigned length = 0;
    const char* data = hb_blob_get_data(handles->bytes, &length);
    // FreeType takes a negative index as a question about the file, not as a face, so it is
    // refused here.
    const bool isOpen = data && faceIndex >= 0 &&
                        FT_New_Memory_Face(FreeType(), reinterpret_cast<const FT_Byte*>(data),
                                           static_cast<FT_Long>(length), faceIndex, &handles->outlines) == 0;
    // A font of bitmaps alone has no outlines to scale, and 0 units would make PerUnit divide by
    // zero.
    if (!isOpen || !FT_IS_SCALABLE(handles->outlines) || handles->outlines->units_per_EM == 0) {
        Log::Error("Font " + std::string(name) + " has no usable face " + std::to_string(faceIndex));
        return nullptr;
    }

    hb_face_t* face = hb_face_create(handles->bytes, static_cast<unsigned>(faceIndex));
    handles->shaper = hb_font_create(face);
    // The shaper holds its own reference to the face.
    hb_face_destroy(face);
    // Makes positions come back in font units, which Shape multiplies by PerUnit.
    hb_font_set_scale(handles->shaper, handles->outlines->units_per_EM, handles->outlines->units_per_EM);
    handles->buffer = hb_buffer_create();
    return std::shared_ptr<FontFace>(new FontFace(std::move(handles)));
}

FontFace::FontFace(std::unique_ptr<Handles> handles) : m_handles(std::move(handles)) {
    const FT_Face face = m_handles->outlines;
    const float perUnit = m_handles->PerUnit();
    m_metrics.ascent = static_cast<float>(face->ascender) * perUnit;
    // FreeType counts the descender negative below the baseline; here it turns positive.
    m_metrics.descent = static_cast<float>(-face->descender) * perUnit;
    m_metrics.lineGap =
        std::max(0.0f, static_cast<float>(face->height) * perUnit - m_metrics.ascent - m_metrics.descent);
    m_metrics.underline = static_cast<float>(face->underline_position) * perUnit;
    // A line on or above the baseline would run through the letters, so such a value gives way to
    // a usual one.
    if (m_metrics.underline >= 0.0f) m_metrics.underline = -0.1f;

    const auto* sizes = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
    const bool hasStrikethrough = sizes && sizes->yStrikeoutPosition > 0;
    m_metrics.strikethrough = hasStrikethrough ? static_cast<float>(sizes->yStrikeoutPosition) * perUnit : 0.3f;

    // Fonts put their letters higher or lower in the line. With the capitals in its middle, a label that is centred in
    // a button looks centred, whatever the language.
    const bool hasCapitals = sizes && sizes->version >= 2 && sizes->sCapHeight > 0;
    if (!hasCapitals) return;
    // Only the split between ascent and descent moves, not their sum. Ascent 0.9, descent 0.3 and
    // capitals of 0.7 give half 0.6 and middle 0.35, so 0.95 and 0.25: the line's middle is now
    // 0.35 above the baseline, as is the capitals'.
    const float middle = static_cast<float>(sizes->sCapHeight) * perUnit / 2.0f;
    const float half = (m_metrics.ascent + m_metrics.descent) / 2.0f;
    m_metrics.ascent = half + middle;
    m_metrics.descent = half - middle;
}

FontFace::~FontFace() = default;

bool FontFace::HasGlyph(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(m_handles->shaper, character, &glyph);
}

void FontFace::Shape(std::u16string_view text, std::size_t start, std::size_t length,
                     std::vector<ShapedGlyph>& glyphs) const {
    hb_buffer_t* buffer = m_handles->buffer;
    hb_buffer_clear_contents(buffer);
    // HarfBuzz gets the whole text and the piece's place in it, so it sees the neighbours.
    // Clusters therefore count from the start of `text`, not from `start`.
    hb_buffer_add_utf16(buffer, reinterpret_cast<const std::uint16_t*>(text.data()), static_cast<int>(text.size()),
                        static_cast<unsigned>(start), static_cast<int>(length));
    // The face is made for its language; the device's own must not change how a text looks.
    hb_buffer_set_language(buffer, hb_language_from_string("und", -1));
    hb_buffer_guess_segment_properties(buffer);
    // Replaces the direction guessed from the script: the layout runs from left to right and needs
    // units that rise from glyph to glyph.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(m_handles->shaper, buffer, Features.data(), static_cast<unsigned>(Features.size()));

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    const float perUnit = m_handles->PerUnit();
    for (unsigned index = 0; index < count; ++index) {
        const hb_glyph_position_t& position = positions[index];
        glyphs.push_back(
            {.glyph = infos[index].codepoint,
             .unit = infos[index].cluster,
             .advance = static_cast<float>(position.x_advance) * perUnit,
             .offset =
                 Vector2{static_cast<float>(position.x_offset), static_cast<float>(position.y_offset)} * perUnit});
    }
}

CoverageImage FontFace::Draw(std::uint32_t glyph, int pixelsPerSize, FontWeight weight) const {
    CoverageImage image;
    const FT_Face face = m_handles->outlines;
    // A width of 0 means the same as the height.
    if (FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixelsPerSize)) != 0) return image;
    // Hinting would bend the outline to this one pixel size, and an embedded bitmap would come
    // without an outline.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return image;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return image;

    if (weight == FontWeight::Bold) {
        // In FreeType's 64ths of a pixel: 96 pixels give 219, about 3.4 pixels. Advances come from
        // Shape and don't grow with it.
        const FT_Pos strength = pixelsPerSize * 64 / 28;
        FT_Outline_Embolden(&face->glyph->outline, strength);
        // Emboldening grows the outline up and to the right; half the strength back centres it on
        // its old place.
        FT_Outline_Translate(&face->glyph->outline, -strength / 2, -strength / 2);
    }
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return image;

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    image.left = face->glyph->bitmap_left;
    image.width = static_cast<int>(bitmap.width);
    image.height = static_cast<int>(bitmap.rows);
    // The top is measured up from the baseline: a top of 30 with 36 rows puts the bottom at -6.
    image.bottom = face->glyph->bitmap_top - image.height;
    image.pixels.reserve(static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height));
    // FreeType's first row is the highest, ours the lowest. Rows lie `pitch` bytes apart, which
    // may be more than the width.
    for (int row = image.height - 1; row >= 0; --row) {
        const std::uint8_t* first = bitmap.buffer + row * bitmap.pitch;
        image.pixels.insert(image.pixels.end(), first, first + image.width);
    }
    return image;
}

} // namespace engine
