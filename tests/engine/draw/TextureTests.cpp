/*
 * Checks the way of picture data from encoded bytes to pixels on the screen. Picture is tested
 * alone against damaged and oversized input, Texture with and without a device, and the asset
 * loaders through a small set of files in memory. There, Load looks a file up and hands it to
 * AssetLoaders, which can ask for further files through a callback, as an atlas does for its
 * texture. The last test covers size and orientation of the screen.
 */
#include "tests/engine/draw/Stage.h"

#include "engine/content/AssetLoaders.h"
#include "engine/draw/assets/SpriteAtlas.h"
#include "tests/ExpectedErrors.h"

namespace engine {
namespace {

/// Red at the lower left, green at the upper right.
Picture TwoCorners(int width, int height) {
    Picture picture(width, height, Blue);
    picture.Set(0, 0, Red);
    picture.Set(width - 1, height - 1, Green);
    return picture;
}

TEST(PictureTest, PngKeepsEveryPixelAndJpegTheirPlaces) {
    Picture picture = TwoCorners(5, 3);
    // A pixel that is partly transparent shows that PNG keeps the alpha value and the colour under
    // it.
    picture.Set(2, 1, {10, 20, 30, 40});
    const std::optional<Picture> same = Picture::FromBytes(picture.ToPng());
    ASSERT_TRUE(same);
    EXPECT_EQ(same->Width(), 5);
    EXPECT_EQ(same->Pixels(), picture.Pixels());

    Picture halves(32, 32, White);
    // JPEG loses detail, so the test uses two flat halves and reads far from their edge at y = 16.
    // Black below and white above would also show a picture that came back upside down.
    for (int x = 0; x < 32; ++x)
        for (int y = 0; y < 16; ++y)
            halves.Set(x, y, Black);
    const std::optional<Picture> close = Picture::FromBytes(halves.ToJpeg(100));
    ASSERT_TRUE(close);
    EXPECT_LT(close->At(5, 3).r, 10);
    EXPECT_GT(close->At(5, 28).r, 245);
}

TEST(PictureTest, RefusesDamagedAndTooLargePictures) {
    const Picture picture = TwoCorners(64, 64);
    for (const std::string& bytes : {picture.ToPng(), picture.ToJpeg()}) {
        std::string reason;
        // The size limit of 64 fits the picture, so only the missing half can be the reason to
        // refuse it. Below, the bytes are whole and the limit is one too small.
        EXPECT_FALSE(Picture::FromBytes(std::string_view(bytes).substr(0, bytes.size() / 2), 64, &reason));
        EXPECT_NE(reason, "");
        reason.clear();
        EXPECT_FALSE(Picture::FromBytes(bytes, 63, &reason));
        EXPECT_NE(reason.find("64 by 64"), std::string::npos) << reason;
    }
    EXPECT_FALSE(Picture::FromBytes("GIF89a"));
    EXPECT_FALSE(Picture::FromBytes(""));

    // A header that promises 4 thousand million pixels takes no memory for them.
    std::string huge = picture.ToPng();
    // A PNG has its width at byte 16 and its height at byte 20, four bytes each with the highest
    // first. Both become 65535. The length 8 is needed because the text starts with a zero byte,
    // where a plain C string would end.
    huge.replace(16, 8, std::string("\0\0\xFF\xFF\0\0\xFF\xFF", 8));
    EXPECT_FALSE(Picture::FromBytes(huge));
}

using TextureTest = Stage;

TEST_F(TextureTest, HoldsTheSamePixelsWithAndWithoutADevice) {
    const Picture picture = TwoCorners(3, 5);
    const Ref<Texture> texture = Texture::Make(picture);
    EXPECT_EQ(texture->ReadPixels().Pixels(), picture.Pixels());

    const std::array<uint8_t, 12> two{255, 255, 255, 255, 0, 0, 0, 255, 9, 9, 9, 9}; // one column of a wider picture
    // The last argument is the step from row to row in bytes. Row 1 is read at byte 0 and row 2 at
    // byte 8, so the black pixel between them, a neighbour in the wider picture, is skipped.
    texture->SetPixels(1, 1, 1, 2, two, 8);
    EXPECT_EQ(texture->ReadPixels().At(1, 1), White);
    EXPECT_EQ(texture->ReadPixels().At(1, 2), Color32(9, 9, 9, 9));
    EXPECT_EQ(texture->ReadPixels().At(0, 0), Red);
    // Columns 1 to 3 would leave a texture 3 wide. The next call stays inside, but 2 by 2 pixels
    // need 16 bytes and there are 12.
    EXPECT_THROW(texture->SetPixels(1, 1, 3, 1, two), Error);
    EXPECT_THROW(texture->SetPixels(0, 0, 2, 2, two), Error);
    EXPECT_THROW(Texture::Make(Texture::SizeLimit() + 1, 1), Error);
}

TEST(TextureWithoutDeviceTest, HoldsItsPixelsInMemory) {
    Engine engine;
    const Picture picture = TwoCorners(3, 5);
    const Ref<Texture> texture = Texture::Make(picture);
    EXPECT_EQ(texture->ReadPixels().Pixels(), picture.Pixels());
    const std::array<uint8_t, 4> one{255, 255, 255, 255};
    // Changed before there is a display, so the check at the end shows that the device receives
    // the current pixels and not those the texture was made from.
    texture->SetPixels(1, 1, 1, 1, one);
    EXPECT_EQ(texture->ReadPixels().At(1, 1), White);

    const Display display(engine, {.title = "Test", .width = 8, .height = 8}); // takes it over
    EXPECT_NE(texture->OnDevice(), 0u);
    EXPECT_EQ(texture->ReadPixels().At(0, 0), Red);
    EXPECT_EQ(texture->ReadPixels().At(1, 1), White);
}

/// A few files in memory, read as the content room does it.
class AssetTest : public Stage {
protected:
    // gtest builds a new fixture for each test, so this runs repeatedly in one process.
    AssetTest() { RegisterDrawAssets(); }

    template <class T>
    Ref<T> Load(const std::string& path) {
        // The class asked for goes along with the path, since one file can serve several:
        // Icons.png loads as a Texture or as a Sprite.
        const Ref<Object> asset = LoadAny(path, T::Class());
        return asset ? asset->As<T>() : nullptr;
    }

    // The transparent comparison lets LoadAny search by string_view without making a string.
    std::map<std::string, std::string, std::less<>> files;

private:
    Ref<Object> LoadAny(std::string_view path, const ClassTable& assetClass) {
        const auto file = files.find(path);
        if (file == files.end()) return nullptr;
        AssetSource source;
        source.path = path;
        source.bytes = file->second;
        // Files named inside a file come back through LoadAny, so they are found in the same map,
        // and a missing one gives null here too.
        source.find = [this](std::string_view other, const ClassTable& otherClass) {
            return LoadAny(other, otherClass);
        };
        return AssetLoaders::Load(source, assetClass);
    }
};

TEST_F(AssetTest, AtlasesMaterialsAndPictures) {
    files["Icons.png"] = TwoCorners(8, 4).ToPng();
    files["Icons.atlas"] = "texture \"Icons.png\"\n"
                           "sprite Coin 0 0 4 4 // lower left\n"
                           "sprite \"Gold Frame\" 4 0 4 4 border 1 2 1 1 pivot 0.5 0\n";
    files["Wall.mat"] = "shader \"Unlit\"\nqueue 2100\n_Color 1 1 1 1\n_MainTex \"Icons.png\" tiling 0.125 0.25\n";

    const Ref<SpriteAtlas> atlas = Load<SpriteAtlas>("Icons.atlas");
    ASSERT_TRUE(atlas);
    ASSERT_EQ(atlas->Sprites().size(), 2u);
    const Ref<Sprite> frame = atlas->GetSprite("Gold Frame");
    ASSERT_TRUE(frame);
    // The sprite starts at pixel 4 of 8 and is 4 of 8 wide and 4 of 4 high, which gives 0.5, 0,
    // 0.5 and 1.
    EXPECT_EQ(frame->Uv(), (Rect{0.5f, 0.0f, 0.5f, 1.0f}));
    EXPECT_EQ(frame->Border(), (Vector4{1.0f, 2.0f, 1.0f, 1.0f}));
    EXPECT_EQ(frame->GetTexture(), atlas->GetSprite("Coin")->GetTexture());
    EXPECT_FALSE(atlas->GetSprite("coin"));
    // A picture loaded as a Sprite covers its whole area.
    const Ref<Sprite> whole = Load<Sprite>("Icons.png");
    ASSERT_TRUE(whole);
    EXPECT_EQ(whole->Width(), 8.0f);

    const Ref<Material> wall = Load<Material>("Wall.mat");
    ASSERT_TRUE(wall);
    EXPECT_EQ(wall->Queue(), 2100);
    AddCamera();
    AddQuad(White, {}, 8.0f)->SetSharedMaterials({wall});
    // The tiling 0.125 by 0.25 is one pixel of the 8 by 4 picture, and the lower left one is red.
    EXPECT_EQ(Draw().At(20, 20), Red) << "only the first pixel is spread over the wall";
}

TEST_F(AssetTest, FaultyFilesGiveNothingAndSayWhere) {
    const ExpectedErrors expected("can't be"), alsoExpected("Nowhere.png");
    files["Icons.png"] = TwoCorners(8, 4).ToPng();
    // The signature and header of a PNG take 33 bytes, so the size can still be read and the cut
    // falls into what follows.
    files["Cut.png"] = files["Icons.png"].substr(0, 60);
    // The sprite would reach from 6 to 10 in a picture 8 wide.
    files["Outside.atlas"] = "texture \"Icons.png\"\nsprite Coin 6 0 4 4\n";
    files["Alone.atlas"] = "texture \"Nowhere.png\"\n";
    // The shader's property is spelled _Color, and an unknown name fails the whole material.
    files["Typo.mat"] = "shader Unlit\n_Colour 1 1 1 1\n";
    EXPECT_FALSE(Load<Texture>("Cut.png"));
    EXPECT_FALSE(Load<SpriteAtlas>("Outside.atlas"));
    EXPECT_FALSE(Load<SpriteAtlas>("Alone.atlas"));
    EXPECT_FALSE(Load<Material>("Typo.mat"));
}

// A missing texture fails an atlas, but a material that names one is drawn in Magenta.
TEST_F(AssetTest, AMissingTextureIsMagenta) {
    const ExpectedErrors expected("Nowhere.png");
    files["Wall.mat"] = "shader Unlit\n_MainTex \"Nowhere.png\"\n";
    AddCamera();
    AddQuad(White, {})->SetSharedMaterials({Load<Material>("Wall.mat")});
    EXPECT_EQ(Draw().At(32, 32), Magenta);
}

using ScreenTest = Stage;

TEST_F(ScreenTest, ANewSizeHoldsAtOnce) {
    Screen::SetSize(40, 20);
    // Read before a frame has run: the size must not wait for the next one.
    EXPECT_EQ(Screen::Width(), 40);
    EXPECT_EQ(Screen::SafeArea(), (Rect{0.0f, 0.0f, 40.0f, 20.0f}));
    EXPECT_EQ(Draw().Width(), 40);
    EXPECT_EQ(Screen::Density(), 96.0f);
    // Turning swaps the sides, 40 by 20 to 20 by 40.
    Screen::SetOrientation(ScreenOrientation::Portrait);
    EXPECT_EQ(Screen::Width(), 20);
    EXPECT_EQ(Screen::Height(), 40);
}

} // namespace
} // namespace engine
