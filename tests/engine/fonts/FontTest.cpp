/*
 * Checks fonts from their bytes to the glyph atlas. FontFace must refuse broken input with one log
 * line, Font picks for each character the first face that has it, and GlyphAtlas stores glyph
 * pictures as distances to the outline. The atlas tests follow a glyph from shaping to its
 * rectangle of texels, through growth of the atlas, and up to the point where it is full and must
 * be emptied.
 */
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tests/ExpectedErrors.h"
#include "tests/engine/fonts/TestFonts.h"

namespace engine {

namespace {

class LogCounter {
public:
    LogCounter() : m_token(Log::AddListener(Log::Delivery::AnyThread, [this](const LogLine&) { ++m_count; })) {}
    ~LogCounter() { Log::RemoveListener(m_token); }
    // Reading also resets the count, so each check sees only the lines since the one before.
    int Take() { return std::exchange(m_count, 0); }

private:
    // Must stay above m_token: members are set up in this order, and the listener may count as
    // soon as it is added.
    int m_count = 0;
    Log::ListenerToken m_token;
};

TEST_F(FontTest, WhatIsNoFontGivesNothingAndOneLogLine) {
    const ExpectedErrors expected("Font ");
    const FileResult<std::string> file = Files::Read(NanumPath);
    ASSERT_TRUE(file);
    EXPECT_NE(FontFace::FromBytes(*file, "whole"), nullptr);

    LogCounter log;
    // The last one starts like a real font but ends before most of its data, so a look at the
    // first bytes isn't enough to refuse it.
    const std::vector<std::string> broken = {"", "no font at all", file->substr(0, 300)};
    for (const std::string& bytes : broken) {
        EXPECT_EQ(FontFace::FromBytes(bytes, "broken"), nullptr);
        EXPECT_EQ(log.Take(), 1) << bytes.size();
    }
    EXPECT_EQ(FontFace::FromFile("/nowhere/a.ttf"), nullptr);
    EXPECT_EQ(log.Take(), 1);
    // The file is good, but it has no face with the index 99.
    EXPECT_EQ(FontFace::FromFile(NotoPath, 99), nullptr);
    EXPECT_EQ(log.Take(), 1);
}

TEST_F(FontTest, LaterFacesStandInForMissingGlyphs) {
    // The null face is dropped and doesn't count: Nanum becomes face 0, gives the metrics, and
    // Noto becomes face 1.
    Font font({nullptr, s_nanum, s_noto});
    EXPECT_EQ(font.Metrics().ascent, s_nanum->Metrics().ascent);

    // Nanum writes Korean, Noto the ideograph, and nobody has the unassigned one, which shows as one box.
    const std::span<const ShapedGlyph> glyphs = font.Shape(u"가勳\U000FFFF0");
    // The text has four UTF-16 units, because the last character takes two. They must still give
    // one box and not two.
    ASSERT_EQ(glyphs.size(), 3u);
    EXPECT_EQ(glyphs[0].face, 0);
    EXPECT_EQ(glyphs[1].face, 1);
    EXPECT_EQ(glyphs[2].unit, 2u);
    EXPECT_GT(glyphs[2].advance, 0.0f);
    EXPECT_GT(font.Glyph(glyphs[2], FontWeight::Normal).texels.width, 0.0f);
    EXPECT_FALSE(font.HasGlyph(0xFFFF0));
}

TEST_F(FontTest, AtlasKeepsThousandsOfGlyphsApart) {
    Font font({s_noto});
    font.Glyph(font.Shape(u"A").front(), FontWeight::Normal);
    const int firstHeight = font.Atlas().Height();
    // Takes the region changed by "A", so that the first ideograph below reports its own rectangle
    // and nothing more.
    EXPECT_TRUE(font.Atlas().TakeChangedRegion());

    std::vector<AtlasGlyph> known;
    std::vector<std::uint8_t> firstPicture;
    const auto picture = [&](const Rect& texels) {
        std::vector<std::uint8_t> copy;
        for (int y = 0; y < static_cast<int>(texels.height); ++y) {
            const auto row = font.Atlas().Pixels().subspan(
                static_cast<std::size_t>((static_cast<int>(texels.y) + y) * GlyphAtlas::Width) +
                    static_cast<std::size_t>(texels.x),
                static_cast<std::size_t>(texels.width));
            copy.insert(copy.end(), row.begin(), row.end());
        }
        return copy;
    };
    for (char16_t character = 0x4E00; character < 0x4E00 + 2000; ++character) {
        known.push_back(font.Glyph(font.Shape({&character, 1}).front(), FontWeight::Normal));
        // Only the first glyph is examined here. The others just fill the atlas until it has to
        // grow.
        if (known.size() > 1) continue;
        firstPicture = picture(known[0].texels);
        const Rect& texels = known[0].texels;
        const AtlasRegion drawn{static_cast<int>(texels.x), static_cast<int>(texels.y), static_cast<int>(texels.width),
                                static_cast<int>(texels.height)};
        // Taking the region also clears it, so a second call has nothing to give.
        EXPECT_EQ(font.Atlas().TakeChangedRegion(), drawn);
        EXPECT_FALSE(font.Atlas().TakeChangedRegion());
    }
    EXPECT_FALSE(font.Atlas().IsFull());
    EXPECT_GT(font.Atlas().Height(), firstHeight);
    // Read at the old place: growing must neither move nor change glyphs whose texels have already
    // been handed out.
    EXPECT_EQ(picture(known[0].texels), firstPicture);

    std::vector<bool> used(font.Atlas().Pixels().size());
    for (const AtlasGlyph& glyph : known) {
        for (float y = glyph.texels.Bottom(); y < glyph.texels.Top(); ++y) {
            for (float x = glyph.texels.Left(); x < glyph.texels.Right(); ++x) {
                // For a vector of bool this is a proxy and not a copy, so setting it to true below
                // marks the texel in the vector.
                auto place = used[static_cast<std::size_t>(y) * GlyphAtlas::Width + static_cast<std::size_t>(x)];
                ASSERT_FALSE(place);
                place = true;
            }
        }
    }
}

TEST(GlyphAtlas, TexelsTellTheDistanceToTheEdge) {
    GlyphAtlas atlas;
    constexpr int Side = 20 * GlyphAtlas::Oversampling;
    const CoverageImage square{0, 0, Side, Side, std::vector<std::uint8_t>(Side * Side, 255)};
    const AtlasGlyph& glyph = atlas.Add(1, square);
    // The shape is 20 texels wide and has a margin of 6 on each side: 20 + 2 * 6 = 32.
    EXPECT_EQ(glyph.texels.Size(), (Vector2{32.0f, 32.0f}));
    EXPECT_FLOAT_EQ(glyph.shape.x, -6.0f / 48.0f);

    for (int x = 0; x < 16; ++x) {
        // The bytes 0 to 255 stand for distances from -6 to 6 texels. The centre of texel 0 is 5.5
        // outside the edge, texel 6 is 0.5 inside, and from texel 12 on the value stays at 6. One
        // step of a byte is 12 / 255 = 0.047.
        const float distance = (static_cast<float>(atlas.Pixels()[16 * GlyphAtlas::Width + x]) / 255.0f - 0.5f) * 12.0f;
        EXPECT_NEAR(distance, std::min(static_cast<float>(x) - 5.5f, 6.0f), 0.05f) << x;
    }
}

TEST(GlyphAtlas, WhatFindsNoRoomStaysInvisibleUntilTheAtlasIsEmptied) {
    GlyphAtlas atlas(64);
    constexpr int Side = 40 * GlyphAtlas::Oversampling;
    const CoverageImage square{0, 0, Side, Side, std::vector<std::uint8_t>(Side * Side, 255)};
    std::uint64_t key = 0;
    while (!atlas.IsFull())
        atlas.Add(++key, square);
    // A glyph takes 40 + 12 = 52 texels, so a height of 64 holds one row. The extra one is the
    // glyph that found no room; it is still remembered, with an empty rectangle.
    EXPECT_EQ(key, GlyphAtlas::Width / 52 + 1);
    EXPECT_EQ(atlas.Find(key)->texels, Rect{});

    const std::uint32_t generation = atlas.Generation();
    atlas.Clear();
    // The generation tells holders of old texels that these no longer count.
    EXPECT_NE(atlas.Generation(), generation);
    EXPECT_EQ(atlas.Find(key), nullptr);
    EXPECT_GT(atlas.Add(key, square).texels.width, 0.0f);
}

} // namespace

} // namespace engine
