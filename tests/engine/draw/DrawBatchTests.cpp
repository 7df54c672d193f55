/*
 * Draws batches of coloured, textured and text quads and compares pixels, draw calls and uploaded
 * bytes. Parts are added to a DrawBatch with a style and four corners, then the batch is shown on
 * the screen or in the world, and Stage's Draw makes the picture. Add gives back the number of a
 * part, with which Replace changes it later without building the batch again. On the screen one
 * unit is one pixel, counted from the lower left.
 */
#include "tests/engine/draw/Stage.h"

#include "engine/draw/device/DrawBatch.h"

namespace engine {
namespace {

using DrawBatchTest = Stage;

std::array<BatchVertex, 4> Corners(const Rect& place, Color32 color, const Rect& uv = {0.0f, 0.0f, 1.0f, 1.0f}) {
    const auto corner = [&](float x, float y) {
        return BatchVertex{.position = {place.x + place.width * x, place.y + place.height * y, 0.0f},
                           .color = color,
                           .uv = {uv.x + uv.width * x, uv.y + uv.height * y}};
    };
    // Lower left, upper left, upper right, lower right. Tests that give no indices rely on this
    // order to get a filled rectangle.
    return {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
}

/// A distance field whose left half is inside.
Ref<Texture> HalfGlyph() {
    const Ref<Texture> glyph = Texture::Make(24, 24, TextureFormat::Coverage);
    std::array<uint8_t, 24 * 24> texels;
    for (size_t index = 0; index < texels.size(); ++index) {
        // The distance in texels from the middle of a column to the edge at column 12, positive to
        // the left. Half of the range stands for the edge: column 11 gives 0.5 + 0.5 / 12, stored
        // as 138, and column 12 gives 116. More than 6 texels away the value stays at 255 or 0.
        const float inside = 12.0f - (static_cast<float>(index % 24) + 0.5f);
        texels[index] = static_cast<uint8_t>(Clamp01(0.5f + inside / 12.0f) * 255.0f);
    }
    glyph->SetPixels(0, 0, 24, 24, texels);
    return glyph;
}

TEST_F(DrawBatchTest, LiesOverTheCamerasInPixelsAndByOrder) {
    AddCamera()->SetClearColor(Color(Blue));
    DrawBatch upper;
    // Covers columns 10 to 13 and rows 20 to 27, so (14, 27) and (10, 28) below are the first
    // pixels outside.
    upper.Add({}, Corners({10.0f, 20.0f, 4.0f, 8.0f}, Red));
    upper.ShowOnScreen(2);
    DrawBatch lower;
    lower.Add({}, Corners({0.0f, 0.0f, 30.0f, 30.0f}, Green));
    lower.ShowOnScreen(1); // shown later, lies below

    const Picture picture = Draw();
    EXPECT_EQ(picture.At(10, 20), Red); // exact to the pixel
    EXPECT_EQ(picture.At(13, 27), Red);
    EXPECT_EQ(picture.At(14, 27), Green);
    EXPECT_EQ(picture.At(10, 28), Green);
    EXPECT_EQ(picture.At(30, 30), Blue);
    // A batch that is already shown takes a new order without being hidden first.
    lower.ShowOnScreen(3);
    EXPECT_EQ(Draw().At(10, 20), Green);
    lower.Hide();
    EXPECT_EQ(Draw().At(9, 9), Blue);
}

TEST_F(DrawBatchTest, ClipsToARectangleWhateverTheMaterial) {
    DrawBatch batch;
    // Columns and rows 10 to 29 stay visible. Both quads reach beyond that, so each pixel lost at
    // 9 or 30 is lost to the clip alone.
    const Rect clip{10.0f, 10.0f, 20.0f, 20.0f};
    const Ref<Material> material = Material::Make("Fill");
    material->SetMainColor(Color(Green));
    batch.Add({.clip = clip}, Corners({0.0f, 0.0f, 20.0f, 64.0f}, Red));
    // This part brings its own material, whose green is drawn in place of the red in the vertices.
    batch.Add({.material = material, .clip = clip}, Corners({20.0f, 0.0f, 64.0f, 64.0f}, Red));
    batch.ShowOnScreen(0);
    const Picture picture = Draw();
    EXPECT_EQ(picture.At(9, 15), Black);
    EXPECT_EQ(picture.At(10, 10), Red);
    EXPECT_EQ(picture.At(15, 30), Black);
    EXPECT_EQ(picture.At(29, 29), Green);
    EXPECT_EQ(picture.At(30, 15), Black);
}

TEST_F(DrawBatchTest, GlyphsAreSharpAtEverySizeAndHaveOutlines) {
    const Ref<Texture> glyph = HalfGlyph();
    DrawBatch batch;
    const BatchStyle text{.look = BatchLook::Text, .texture = glyph};
    // Text takes its uv in texels, not in fractions. 24 texels are spread over 48 pixels, so the
    // edge at texel 12 lands at pixel 24.
    batch.Add(text, Corners({0.0f, 0.0f, 48.0f, 20.0f}, White, {0.0f, 0.0f, 24.0f, 24.0f}));
    std::array<BatchVertex, 4> outlined = Corners({0.0f, 30.0f, 48.0f, 20.0f}, White, {0.0f, 0.0f, 24.0f, 24.0f});
    for (BatchVertex& vertex : outlined) {
        vertex.effectColor = Red;
        // The width counts in texels too: 3 of them are 6 pixels at this size, which takes the
        // outline from 24 to 30.
        vertex.effect = {3.0f, 0.0f};
    }
    batch.Add(text, outlined);
    batch.ShowOnScreen(0);
    const Picture picture = Draw();
    EXPECT_EQ(picture.At(22, 10), White); // the edge lies at 24
    EXPECT_EQ(picture.At(26, 10), Black);
    EXPECT_EQ(picture.At(21, 40), White);
    EXPECT_EQ(picture.At(27, 40), Red); // the outline ends at 30
    EXPECT_EQ(picture.At(32, 40), Black);

    // The atlas grows under the texts that use it.
    const Picture before = glyph->ReadPixels();
    // Twice the height would halve every uv given as a fraction. Counted in texels they still fit,
    // so the batch needs no change once the glyph is back in its old place.
    glyph->Resize(24, 48);
    std::vector<uint8_t> texels;
    for (const Color32& pixel : before.Pixels())
        texels.push_back(pixel.a);
    // The glyph is filled in again from the copy taken before the resize, whose alpha holds the
    // coverage.
    glyph->SetPixels(0, 0, 24, 24, texels);
    EXPECT_EQ(Draw().Pixels(), picture.Pixels());
}

TEST_F(DrawBatchTest, StandsInTheWorldForItsCamera) {
    const Ref<Camera> camera = AddCamera();
    AddQuad(Blue, {0.0f, 0.0f, -1.0f}, 2.0f); // in front
    DrawBatch batch;
    batch.Add({}, Corners({-300.0f, -300.0f, 600.0f, 600.0f}, Green));
    // 600 units shrink to 6, from -3 to 3, which covers about columns 13 to 51. Column 16 is
    // inside, column 5 is not.
    const Matrix4 hundredth = Matrix4::Transform({}, {}, {0.01f, 0.01f, 0.01f});
    batch.ShowInWorld(0, hundredth, 5);
    Picture picture = Draw();
    EXPECT_EQ(picture.At(32, 32), Blue);
    EXPECT_EQ(picture.At(16, 32), Green);
    EXPECT_EQ(picture.At(5, 32), Black);
    // The 5 given to ShowInWorld is a layer, so a camera that leaves it out no longer draws the
    // batch.
    camera->SetLayerMask(~(1u << 5));
    EXPECT_EQ(Draw().At(16, 32), Black);
}

TEST_F(DrawBatchTest, ACrowdedCanvasNeedsFewCallsAndNothingNewWhenItStays) {
    std::vector<Ref<Texture>> pictures;
    for (int index = 0; index < 6; ++index)
        pictures.push_back(Texture::Make(Picture(4, 4, White)));
    const Ref<Texture> glyph = HalfGlyph();
    DrawBatch batch;
    for (int index = 0; index < 1000; ++index) {
        const Rect place{static_cast<float>(index % 60), static_cast<float>(index % 50), 4.0f, 4.0f};
        // The clip is as large as the picture and cuts nothing away. Every second part has it all
        // the same, so parts with and without a clip alternate.
        const std::optional<Rect> clip = index % 2 ? std::optional(Rect{0.0f, 0.0f, 64.0f, 64.0f}) : std::nullopt;
        batch.Add({.texture = pictures[static_cast<size_t>(index) % 6], .clip = clip}, Corners(place, White));
        if (index % 5 == 0)
            batch.Add({.look = BatchLook::Text, .texture = glyph}, Corners(place, Black, {0.0f, 0.0f, 24.0f, 24.0f}));
    }
    const size_t last = batch.Add({.texture = pictures[0]}, Corners({60.0f, 60.0f, 4.0f, 4.0f}, Red));
    batch.ShowOnScreen(0);
    EXPECT_EQ(Draw().At(62, 62), Red);
    EXPECT_LE(LastDrawCounts().drawCalls, 20);
    // 1000 pictures, 200 glyphs and the red corner make 1201 quads, or 2402 triangles, so none may
    // be dropped to save calls.
    EXPECT_GE(LastDrawCounts().triangles, 2400);

    Draw();
    EXPECT_EQ(LastDrawCounts().uploadedBytes, 0);
    batch.Replace(last, Corners({60.0f, 60.0f, 4.0f, 4.0f}, Green));
    EXPECT_EQ(Draw().At(62, 62), Green);
    // The batch holds 4804 vertices; replacing four of them must not send the rest again.
    EXPECT_LT(LastDrawCounts().uploadedBytes, 1000);
}

// Sorting by texture must never change what covers what.
TEST_F(DrawBatchTest, LaterPartsCoverEarlierOnesHoweverTheyAreSorted) {
    const std::array<Color32, 9> colors{Red,        Green,      Blue,       White,  {9, 9, 9},
                                        {90, 0, 0}, {0, 90, 0}, {0, 0, 90}, Magenta};
    std::vector<Ref<Texture>> textures;
    for (const Color32 color : colors)
        textures.push_back(Texture::Make(Picture(2, 2, color)));
    // Painted pixel by pixel in the order of adding, as the truth that the sorted batch is held
    // against.
    Picture expected(Side, Side, Black);
    DrawBatch batch;
    // A fixed start gives the same rectangles on every run, so a failure can be repeated.
    uint32_t random = 1;
    const auto next = [&](uint32_t end) {
        // Only the upper 16 bits are used, since the low bits of such a generator repeat after a
        // few steps.
        return static_cast<int>((random = random * 1664525u + 1013904223u) >> 16) % static_cast<int>(end);
    };
    for (int index = 0; index < 300; ++index) {
        const int x = next(Side), y = next(Side), width = 1 + next(12), height = 1 + next(12);
        const auto color = static_cast<size_t>(next(colors.size()));
        batch.Add({.texture = textures[color]}, Corners({float(x), float(y), float(width), float(height)}, White));
        // Rectangles may reach over the upper and right border, where the batch is cut off by the
        // picture and this loop by Side.
        for (int row = y; row < std::min(y + height, Side); ++row)
            for (int column = x; column < std::min(x + width, Side); ++column)
                expected.Set(column, row, colors[color]);
    }
    batch.ShowOnScreen(0);
    EXPECT_EQ(Draw().Pixels(), expected.Pixels());
    EXPECT_LE(LastDrawCounts().drawCalls, 20);

    // A part that moves over others covers them too, if it came later.
    const size_t moving = batch.Add({.texture = textures[0]}, Corners({0.0f, 0.0f, 2.0f, 2.0f}, White));
    batch.Add({.texture = textures[1]}, Corners({40.0f, 40.0f, 8.0f, 8.0f}, White));
    Draw();
    // In its old corner the part touched nothing, so any order would do. Now it shares columns and
    // rows 40 to 43 with the green one, which was added later and must stay on top at (42, 42).
    batch.Replace(moving, Corners({36.0f, 36.0f, 8.0f, 8.0f}, White));
    const Picture picture = Draw();
    EXPECT_EQ(picture.At(37, 37), Red);
    EXPECT_EQ(picture.At(42, 42), Green);
}

TEST_F(DrawBatchTest, RefusesVerticesThatArentThere) {
    DrawBatch batch;
    const std::array<BatchVertex, 4> corners = Corners({0.0f, 0.0f, 1.0f, 1.0f}, Red);
    EXPECT_THROW(batch.Add({}, std::span(corners).first(3)), Error);
    // Four vertices have the indices 0 to 3, so 4 is the first that is refused.
    EXPECT_THROW(batch.Add({}, corners, std::array{0u, 1u, 4u}), Error);
    batch.Add({}, corners);
    // A replacement must have as many vertices as the part had when it was added.
    EXPECT_THROW(batch.Replace(0, std::span(corners).first(3)), Error);
    // The batch has one part, number 0.
    EXPECT_THROW(batch.Replace(1, corners), Error);
}

} // namespace
} // namespace engine
