/*
 * Builds a small binary glTF file in memory, stores it in a temporary folder with a prefab, a clip
 * and materials, and follows it through loading, copying, playing, skinning and drawing. Most
 * results are judged by the colours of single pixels. ArmJson states where each array lies in the
 * bytes that FileOf writes, so the two have to be changed together. The tests for damaged files
 * swap pieces of that JSON or single bytes and pass the result to Read, which goes to the loader
 * without Resources.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Random.h"
#include "engine/content/AssetLoaders.h"
#include "engine/content/Resources.h"
#include "engine/content/bundles/AssetBundle.h"
#include "engine/content/bundles/PackBundles.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/models/Model.h"
#include "engine/objects/Instantiate.h"
#include "tests/ExpectedErrors.h"
#include "tests/engine/draw/Stage.h"
#include "tests/engine/platform/TemporaryFolder.h"

namespace engine {
namespace {

/// An arm, 2 wide, from the shoulder at y = 0 over the elbow at y = 2 to y = 4; in glTF it stands at x = 2 and faces
/// -z. "Bend" turns the elbow by 90 degrees about z in a second, and moves a tail that is no part of the scene.
constexpr std::string_view ArmJson = R"({"asset":{"version":"2.0"},"scene":0,"scenes":[{"nodes":[0,2]}],
"nodes":[{"name":"Shoulder","translation":[2,0,0],"children":[1]},{"name":"Elbow","translation":[0,2,0]},
 {"name":"Skin","mesh":0,"skin":0},{"name":"Tail"}],
"skins":[{"joints":[0,1],"inverseBindMatrices":5}],
"meshes":[{"name":"Limb","primitives":[
 {"attributes":{"POSITION":0,"JOINTS_0":1,"WEIGHTS_0":2},"indices":3,"material":0},
 {"attributes":{"POSITION":0,"JOINTS_0":1,"WEIGHTS_0":2},"indices":4,"material":1}]}],
"materials":[{"name":"Red"},{"name":"Paints/Green"}],
"animations":[{"name":"Bend","samplers":[{"input":6,"output":7}],"channels":[
 {"sampler":0,"target":{"node":1,"path":"rotation"}},{"sampler":0,"target":{"node":3,"path":"rotation"}}]}],
"accessors":[{"bufferView":0,"componentType":5126,"count":8,"type":"VEC3"},
 {"bufferView":0,"byteOffset":96,"componentType":5121,"count":8,"type":"VEC4"},
 {"bufferView":0,"byteOffset":128,"componentType":5121,"normalized":true,"count":8,"type":"VEC4"},
 {"bufferView":0,"byteOffset":160,"componentType":5123,"count":6,"type":"SCALAR"},
 {"bufferView":0,"byteOffset":172,"componentType":5123,"count":6,"type":"SCALAR"},
 {"bufferView":0,"byteOffset":184,"componentType":5126,"count":2,"type":"MAT4"},
 {"bufferView":0,"byteOffset":312,"componentType":5126,"count":2,"type":"SCALAR"},
 {"bufferView":0,"byteOffset":320,"componentType":5126,"count":2,"type":"VEC4"}],
"bufferViews":[{"buffer":0,"byteLength":352}],"buffers":[{"byteLength":352}]})";

// Appends the numbers as they lie in memory, which matches glTF on little-endian machines. Callers
// name the type, because it decides how many bytes each number takes and so where the next array
// begins.
template <class Number>
void Put(std::string& bytes, std::initializer_list<Number> numbers) {
    bytes.append(reinterpret_cast<const char*>(numbers.begin()), numbers.size() * sizeof(Number));
}

// Changes only the first place found. The text has to occur, since otherwise std::string::replace
// throws. An empty text is found at the start, so replacing nothing by nothing leaves the JSON
// whole.
void Replace(std::string& json, std::string_view replaced, std::string_view by) {
    json.replace(json.find(replaced), replaced.size(), by);
}

/// `appended` follows the arm's own 352 bytes.
std::string FileOf(std::string json, const std::string& appended = "") {
    // The arrays follow each other as the accessors say: 96 bytes of positions, 32 of joints at
    // 96, 32 of weights at 128, twice 12 of indices at 160 and 172, 128 of matrices at 184, 8 of
    // times at 312 and 32 of rotations at 320, ending at 352.
    std::string data;
    // Each half has four corners of its own, even at y = 2 where they meet, so every vertex
    // belongs to one bone alone.
    for (const float y : {0.0f, 2.0f})
        Put<float>(data, {1, y, 0, 1, y + 2, 0, 3, y + 2, 0, 3, y, 0});
    // One number fills the four joint bytes of a vertex: 1 becomes 1, 0, 0, 0. In the same way 255
    // below gives the whole weight to the first of the four.
    for (const uint32_t bone : {0u, 1u})
        Put<uint32_t>(data, {bone, bone, bone, bone});
    Put<uint32_t>(data, {255, 255, 255, 255, 255, 255, 255, 255});
    // Two triangles for each half; the first six indices are painted with the first material, the
    // others with the second.
    Put<uint16_t>(data, {0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7});
    // Column by column, the inverse bind matrices move each joint from its place, (2, 0) or (2,
    // 2), to the origin.
    for (const float y : {0.0f, -2.0f})
        Put<float>(data, {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -2, y, 0, 1});
    // Negating all four parts of a quaternion leaves its rotation the same, so this is a quarter
    // turn about z. A blend that does not flip the sign first would go the long way round.
    Put<float>(data, {0, 1, 0, 0, 0, 1, 0, 0, -0.70710678f, -0.70710678f}); // the last key on the far side

    data += appended;
    // Chunks have to be a multiple of four bytes long. The binary one is filled with zeros, the
    // JSON with spaces so that it can still be parsed.
    data.resize((data.size() + 3) / 4 * 4);

    json.resize((json.size() + 3) / 4 * 4, ' ');
    const auto sizeOf = [](const std::string& text) { return static_cast<uint32_t>(text.size()); };
    std::string file = "glTF";
    // 28 is the file's header of 12 bytes and two chunk headers of 8. The sizes have to be taken
    // after the padding.
    Put<uint32_t>(file, {2, 28 + sizeOf(json) + sizeOf(data), sizeOf(json), 0x4E4F534A});
    file += json;
    Put<uint32_t>(file, {sizeOf(data), 0x004E4942});
    return file + data;
}

std::string ArmFile(std::string_view replaced = "", std::string_view by = "") {
    std::string json(ArmJson);
    Replace(json, replaced, by);
    return FileOf(std::move(json));
}

// Stage does the drawing; this fixture adds the arm as a game would have it, with a prefab that
// copies the model and gives it a player for its clip. The red material lies beside the model and
// the green one is named by a path from the root, so both ways of finding a material are used.
class ModelTest : public Stage {
protected:
    // Classes and loaders are registered before anything is loaded, and Resources gets the folder
    // once the files are in it. A test that writes more files afterwards sets the folder again.
    ModelTest() {
        Classes::RegisterListed();
        RegisterDrawAssets();
        RegisterAnimationAssets();
        RegisterModelAssets();
        ClipPlayer::Join(engine);
        Write("Arm/Arm.glb", ArmFile());
        Write("Arm/Arm.prefab", R"(copy "Arm/Arm.glb" { ClipPlayer { m_clips = ["Arm/Ani/Bend"] } })");
        Write("Arm/Ani/Bend.anim", R"(AnimationClip { m_bones = "Arm/Arm/Bend" m_wrap = ClampForever })");
        Write("Arm/Red.mat", "shader \"Unlit\"\n_Color 1 0 0 1");
        Write("Paints/Green.mat", "shader \"Unlit\"\n_Color 0 1 0 1");
        Resources::SetFolders({Content() + "/Resources"});
    }

    std::string Content() const { return m_folder.Path() + "/content"; }
    void Write(const std::string& path, const std::string& bytes) {
        m_folder.Write("content/Resources/" + path, bytes);
    }
    static Ref<GameObject> AddArm() { return Instantiate(Resources::Load<GameObject>("Arm/Arm")); }
    // Loads from memory under the name that errors are expected to mention. The result is null if
    // the bytes are refused.
    static Ref<Object> Read(const std::string& bytes) {
        return AssetLoaders::Load({.path = "Hurt.glb", .bytes = bytes, .find = {}, .prepared = {}},
                                  GameObject::Class());
    }
    // The picture shows -5 to 5 on both axes, so x = -2 is found at three tenths of its width.
    static Color32 At(const Picture& picture, float x, float y) {
        return picture.At(static_cast<int>((x + 5.0f) * Side / 10.0f), static_cast<int>((y + 5.0f) * Side / 10.0f));
    }

    TemporaryFolder m_folder;
};

TEST_F(ModelTest, IsMirroredPaintedAndBentByItsClip) {
    AddCamera();
    const Ref<GameObject> arm = AddArm();
    Picture picture = Draw();
    // The file has the arm at x = 2. Loading mirrors x, so it shows at -2 and nothing stands at 2.
    EXPECT_EQ(At(picture, -2, 1), Red);
    EXPECT_EQ(At(picture, -2, 3.5f), Green);
    EXPECT_EQ(At(picture, 2, 1), Black);

    const Ref<ClipPlayer> player = arm->GetComponent<ClipPlayer>();
    ASSERT_TRUE(player->Play("Bend"));
    // Half a second is half of the 90 degrees, and mirroring turns the sign, hence -45. Sample
    // sets the pose at once, without a frame.
    player->FindState("Bend")->SetTime(0.5f);
    player->Sample();
    EXPECT_NEAR(Angle(arm->FindByName("Elbow")->LocalRotation(), Quaternion::Euler(0, 0, -45)), 0.0f, 0.1f);

    // These frames carry the clip past its end, where ClampForever holds the last key. The upper
    // half now lies level from the elbow at (-2, 2) to x = 0, so its old place is empty.
    engine.RunFrames(40);
    picture = Draw();
    EXPECT_EQ(At(picture, -2, 0.5f), Red);
    EXPECT_EQ(At(picture, -2, 3.5f), Black);
    EXPECT_EQ(At(picture, -0.5f, 2), Green);
}

TEST_F(ModelTest, MayBringItsOwnPictures) {
    // The PNG is appended behind the arm's own bytes, so its buffer view begins at 352 and the
    // buffer's length has to cover both.
    const std::string picture = Picture(3, 2, Green).ToPng();
    const std::string size = std::to_string(picture.size());
    std::string json(ArmJson);
    Replace(json, R"({"name":"Red"})", R"({"name":"Skin","pbrMetallicRoughness":{"baseColorTexture":{"index":0}}})");
    Replace(json, R"("bufferViews":[)",
            R"("textures":[{"source":0}],"images":[{"bufferView":1,"mimeType":"image/png"}],"bufferViews":[)");
    Replace(json, R"("byteLength":352}],"buffers":[{"byteLength":352}])",
            R"("byteLength":352},{"buffer":0,"byteOffset":352,"byteLength":)" + size +
                R"(}],"buffers":[{"byteLength":)" + std::to_string(352 + picture.size()) + "}]");
    const Ref<Object> read = Read(FileOf(json, picture));
    ASSERT_TRUE(read);
    const Ref<GameObject> arm = Instantiate(Ref<GameObject>(read->As<GameObject>()));
    const auto skin = arm->GetComponentInChildren<SkinnedRenderer>();
    const Ref<Texture> texture = skin->SharedMaterials().front()->MainTexture();
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->Width(), 3);
    EXPECT_EQ(texture->ReadPixels().At(2, 1), Green);
}

TEST_F(ModelTest, OnlyWhatIsSeenAndHasMovedIsBentAndSentToTheDevice) {
    AddCamera();
    const Ref<GameObject> arm = AddArm();
    const Ref<Mesh> bent = arm->GetComponentInChildren<SkinnedRenderer>()->BentMesh();
    Draw();
    // The first drawing may send everything. The second follows without any movement and must send
    // nothing.
    Draw();
    EXPECT_EQ(LastDrawCounts().uploadedBytes, 0);
    arm->FindByName("Elbow")->SetLocalEulerAngles({0, 0, 20});
    Draw();
    // Only what bending changes is sent: two vectors for each of the eight vertices, not the whole
    // mesh.
    EXPECT_EQ(LastDrawCounts().uploadedBytes, 8 * 2 * static_cast<int>(sizeof(Vector3)));

    const uint32_t version = bent->Version();
    // At x = 40 the arm is out of the camera's sight. It has moved, but the version stays the same
    // because it is not bent until it is seen.
    arm->FindByName("Shoulder")->SetLocalPosition({40, 0, 0});
    Draw();
    EXPECT_EQ(bent->Version(), version);
}

TEST_F(ModelTest, AnAbsentBoneGoesWithTheOneBefore) {
    AddCamera();
    const Ref<GameObject> arm = AddArm();
    // The vertices of the lost elbow follow the shoulder instead. Moving that from -2 to 3 brings
    // the green half along, to x = 3 and y = 2 to 4.
    DestroyNow(arm->FindByName("Elbow"));
    arm->FindByName("Shoulder")->SetLocalPosition({3, 0, 0});
    EXPECT_EQ(At(Draw(), 3, 3), Green);
}

TEST_F(ModelTest, ClipsBlendTheShortWayAndKeepToTheirMixing) {
    const Ref<GameObject> arm = AddArm();
    const Ref<ClipPlayer> player = arm->GetComponent<ClipPlayer>();
    const auto play = [&](const std::string& name, float degrees, int layer) {
        // Tracks keep rotations as plain vectors of four, so the quaternion's bits are taken over
        // unchanged.
        const auto turn = std::bit_cast<Vector4>(Quaternion::Euler(0, 0, degrees));
        std::vector<BoneTrack> tracks{{.bone = "Shoulder", .values = {turn}}, {.bone = "Elbow", .values = {turn}}};
        // A single key at 0, held by ClampForever, makes a clip that is one fixed pose.
        player->AddClip(AnimationClip::Make(BoneTracks::Make(name, {{0.0f}}, tracks), WrapMode::ClampForever));
        player->FindState(name)->SetLayer(layer);
        player->FindState(name)->SetEnabled(true);
    };
    // 170 and -170 lie 20 degrees apart across 180. Averaging the plain angles would give 0 and
    // turn the arm the wrong way.
    play("Left", 170, 0);
    play("Right", -170, 0);
    play("Wave", 30, 1);
    // The wave's higher layer wins over the other two, but only on the elbow; the shoulder keeps
    // their blend of 180.
    player->FindState("Wave")->AddMixing(arm->FindByName("Elbow"));
    engine.RunFrame();
    EXPECT_NEAR(Angle(arm->FindByName("Shoulder")->LocalRotation(), Quaternion::Euler(0, 0, 180)), 0.0f, 0.1f);
    EXPECT_NEAR(Angle(arm->FindByName("Elbow")->LocalRotation(), Quaternion::Euler(0, 0, 30)), 0.0f, 0.1f);
}

TEST_F(ModelTest, ComesThroughBundlesWithWhatItNames) {
    const std::string list = m_folder.Path() + "/list", packed = m_folder.Path() + "/packed";
    ASSERT_TRUE(Files::Write(list, R"(clips ["**.anim"] arm ["Assets/Resources/Arm/*"] paints ["**.mat"])"));
    // With no folders set, whatever is drawn later has to come out of the bundles.
    Resources::SetFolders({});
    const auto bundles = PackBundles(list, Content(), packed);
    ASSERT_TRUE(bundles);
    // The clip names the model's animation and the prefab names the clip, so these two bundles
    // need each other and loading has to cope with the circle.
    EXPECT_EQ((*bundles)[0].dependencies, std::vector<std::string>{"arm"});
    EXPECT_EQ((*bundles)[1].dependencies, (std::vector<std::string>{"paints", "clips"}));

    AssetBundle::LoadFromFile(packed + "/clips");
    AssetBundle::LoadFromFile(packed + "/paints");
    const auto load = AssetBundle::LoadFromFile(packed + "/arm")->LoadOverFrames("Arm/Arm", GameObject::Class());
    // Loading goes on only while frames run, so waiting without them would not end.
    while (!load->IsDone())
        engine.RunFrame();
    AddCamera();
    Instantiate(load->Get<GameObject>())->GetComponent<ClipPlayer>()->Play("Bend");
    // The arm in the scene still uses its mesh, materials and clip, so cleaning up here must leave
    // them alone.
    Resources::UnloadUnused();
    engine.RunFrames(70);
    EXPECT_EQ(At(Draw(), -0.5f, 2), Green);
    // With true, the assets go even though the arm still uses them. Drawing has to bear that and
    // leave its place black.
    AssetBundle::UnloadAll(true);
    EXPECT_EQ(At(Draw(), -0.5f, 2), Black);
}

TEST_F(ModelTest, ADamagedFileNamesItselfAndLoadsNothing) {
    // Each pair is a piece of ArmJson and its damaged form. 80 positions need 960 bytes where 352
    // exist. 18446744073709551600 is 16 less than 2 to the 64th, so adding the 32 bytes of the
    // array wraps round to 16 and would pass a careless bounds check. Joint bytes and matrices
    // have to agree in number, the elbow must not have its own parent as a child, and 1e300 does
    // not fit a float. The last pair nests 100000 brackets, which would exhaust the stack of a
    // parser that recurses without limit.
    const std::pair<std::string, std::string> faults[] = {
        {R"("count":8,"type":"VEC3")", R"("count":80,"type":"VEC3")"},
        {R"("count":8,"type":"VEC3")", R"("count":7,"type":"VEC3")"},
        {R"("count":8,"type":"VEC3")", R"("count":8,"type":"VEC2")"},
        {R"("byteOffset":320)", R"("byteOffset":18446744073709551600)"},
        {R"("buffer":0,"byteLength":352)", R"("buffer":0,"byteOffset":4,"byteLength":352)"},
        {R"("buffers":[{)", R"("buffers":[{"uri":"/etc/hostname",)"},
        {R"("byteOffset":160)", R"("byteOffset":128)"}, // indices without vertices
        {R"("joints":[0,1])", R"("joints":[0])"},
        {R"("joints":[0,1])", R"("joints":[0,9])"},
        {R"("translation":[0,2,0])", R"("children":[0])"},
        {R"("translation":[0,2,0])", R"("translation":[0,1e300,0])"},
        {R"("material":1)", R"("material":2)"},
        {R"("input":6)", R"("input":3)"},
        {R"("output":7)", R"("output":1)"},
        {R"("scene":0)", R"("extras":)" + std::string(100000, '[') + std::string(100000, ']')},
    };
    // The whole arm has to load first; otherwise each fault below would seem to be found whatever
    // it was.
    ASSERT_TRUE(Read(ArmFile()));
    for (const auto& [whole, damaged] : faults) {
        // Made anew for each case, so that exactly one error is counted for each fault, neither
        // none nor a string of them.
        const ExpectedErrors errors("Hurt.glb");
        // Only the start of the replacement is printed, since the nested one is 200000 characters
        // long.
        EXPECT_FALSE(Read(ArmFile(whole, damaged))) << damaged.substr(0, 60);
        EXPECT_EQ(errors.Count(), 1u) << damaged.substr(0, 60);
    }
}

TEST_F(ModelTest, NoChangedByteBreaksLoadingOrDrawing) {
    const ExpectedErrors errors("Hurt.glb");
    AddCamera();
    // The fixed seed makes the same changes in each run, so a failure can be repeated.
    Random random(5);
    int loaded = 0;
    for (int round = 0; round < 600; ++round) {
        std::string bytes = ArmFile();
        char& byte = bytes[static_cast<size_t>(random.Range(0, static_cast<int>(bytes.size())))];
        // A digit is replaced by a digit, which mostly leaves the JSON readable and lets wrong
        // counts and offsets reach the deeper checks. The upper end of Range is not included,
        // hence '9' + 1.
        byte = static_cast<char>(std::isdigit(static_cast<uint8_t>(byte)) ? random.Range('0', '9' + 1)
                                                                          : random.Range(0, 256));
        // Every twentieth round also cuts the end off, from nothing in round 0 to 58 bytes in
        // round 580.
        if (round % 20 == 0) bytes.resize(bytes.size() - static_cast<size_t>(round / 10));
        const Ref<Object> read = Read(bytes);
        if (!read) continue;
        ++loaded;
        const Ref<GameObject> copy = Instantiate(Ref<GameObject>(read->As<GameObject>()));
        engine.RunFrame();
        // Each copy is removed at once, so that the scene holds only the current one.
        DestroyNow(copy);
    }
    // Both outcomes have to be common. If nearly all files were refused, or nearly all loaded, the
    // rounds would test only one side.
    EXPECT_GT(loaded, 50);
    EXPECT_LT(loaded, 550);
}

TEST_F(ModelTest, AClipWhoseModelIsDamagedPlaysWithoutBones) {
    // There is no accessor 70, so this model is refused as a whole, and the clip that names its
    // animation has no bones to take.
    Write("Arm/Hurt.glb", ArmFile(R"("output":7)", R"("output":70)"));
    Write("Arm/Ani/Hurt.anim", R"(AnimationClip { m_bones = "Arm/Hurt/Bend" })");
    Resources::SetFolders({Content() + "/Resources"});
    const ExpectedErrors errors("Hurt.glb");
    const Ref<ClipPlayer> player = AddArm()->GetComponent<ClipPlayer>();
    // The clip itself still loads and can be added and played. It moves nothing and is over within
    // two frames, rather than failing in the player.
    player->AddClip(Resources::Load<AnimationClip>("Arm/Ani/Hurt"));
    player->Play("Hurt");
    engine.RunFrames(2);
    EXPECT_FALSE(player->IsPlaying());
}

} // namespace
} // namespace engine
