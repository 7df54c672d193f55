/*
 * Times three parts of a frame with many actors: playing clips and bending skins, moving capsules
 * over ground, and running particles. Each part builds a scene under an Engine of its own, which
 * lives until the function returns, and hands bench::Figure a lambda that is called many times.
 * The scene isn't rebuilt between calls, so angles, bearings and particles carry on from where the
 * last call left them.
 */
#include "bench/Bench.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/content/text/TextForm.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/physics/CapsuleMover.h"

namespace {

using namespace engine;

constexpr int Actors = 20;
constexpr int Bones = 60;
constexpr int Vertices = 2600;

std::string BoneName(int bone) {
    return "Bone" + std::to_string(bone);
}

/// Six limbs of ten bones.
std::vector<Ref<GameObject>> MakeSkeleton(const Ref<GameObject>& actor) {
    std::vector<Ref<GameObject>> bones;
    for (int bone = 0; bone < Bones; ++bone) {
        // Bones 0, 10, 20, 30, 40 and 50 hang from the actor, the others from the bone before
        // them: bone 13 from bone 12. The argument is worked out before the push, so
        // `bones.back()` is still the previous bone. The names have to match those of the tracks
        // in MakeClip.
        bones.push_back(GameObject::Make(BoneName(bone), bone % 10 ? bones.back() : actor));
        bones.back()->SetLocalPosition({0.0f, 0.1f, 0.0f});
    }
    return bones;
}

/// A second in 31 keys, with a position and a rotation for every bone.
Ref<AnimationClip> MakeClip() {
    // A constant seed, so that the clip doesn't differ from one run of the program to the next.
    Random random(1);
    Timeline times;
    for (int key = 0; key <= 30; ++key)
        times.push_back(static_cast<float>(key) / 30.0f);
    std::vector<BoneTrack> tracks;
    for (int bone = 0; bone < Bones; ++bone) {
        BoneTrack turns{.bone = BoneName(bone), .values = {}};
        BoneTrack places{.bone = BoneName(bone), .channel = BoneChannel::Position, .values = {}};
        for (size_t key = 0; key < times.size(); ++key) {
            // Both kinds of track store Vector4 values. The cast copies the quaternion's four
            // floats bit by bit, which compiles only while the two types have the same size.
            turns.values.push_back(std::bit_cast<Vector4>(Quaternion::Euler(random.Range(-30.0f, 30.0f), 0.0f, 10.0f)));
            // The heights vary around 0.1, the offset that MakeSkeleton gives each bone, so the
            // skeleton keeps its shape.
            places.values.push_back({0.0f, random.Range(0.09f, 0.11f), 0.0f, 0.0f});
        }
        tracks.insert(tracks.end(), {turns, places});
    }
    return AnimationClip::Make(BoneTracks::Make("Dance", {times}, tracks), WrapMode::Loop);
}

// Made for skinning alone: all vertices lie at one point, and no triangles are set. The four
// weights of a vertex add up to 1.
Ref<Mesh> MakeSkin() {
    std::vector<BoneWeights> weights(Vertices);
    for (size_t vertex = 0; vertex < weights.size(); ++vertex) {
        weights[vertex].weights = {0.4f, 0.3f, 0.2f, 0.1f};
        // Runs of 40 vertices share their four bones: vertex 100 takes bones 2, 3, 4 and 5. The
        // remainder keeps the numbers below 60 towards the end, where vertex 2,320 takes 58, 59, 0
        // and 1.
        for (size_t slot = 0; slot < 4; ++slot)
            weights[vertex].bones[slot] = static_cast<uint16_t>((vertex / 40 + slot) % Bones);
    }
    const Ref<Mesh> mesh = Mesh::Make();
    mesh->SetVertices(std::vector(Vertices, Vector3::One()));
    mesh->SetNormals(std::vector(Vertices, Vector3::Up()));
    mesh->SetSkin(weights, std::vector<Matrix4>(Bones));
    return mesh;
}

void MeasurePosesAndSkins() {
    Engine frames;
    ClipPlayer::Join(frames);
    const Ref<AnimationClip> clip = MakeClip();
    const Ref<Mesh> mesh = MakeSkin();
    std::vector<Ref<SkinnedRenderer>> skins;
    for (int index = 0; index < Actors; ++index) {
        const Ref<GameObject> actor = GameObject::Make("Actor");
        skins.push_back(actor->AddComponent<SkinnedRenderer>());
        skins.back()->SetMesh(mesh);
        skins.back()->SetBones(MakeSkeleton(actor));
        const Ref<ClipPlayer> player = actor->AddComponent<ClipPlayer>();
        player->AddClip(clip);
        player->Play("Dance");
    }
    // All actors share one clip, but each has its own skeleton, so a frame poses 1,200 bones.
    bench::Figure("poses of 20 actors of 60 bones", "ms", [&] { frames.RunFrame(); }, {.atMost = 0.2});

    float angle = 0.0f;
    // Turns the first bone of each limb before asking for the mesh, so each call has a new pose to
    // bend the skin to. No frame runs in here, so the clip doesn't move the bones meanwhile.
    const auto bend = [&] {
        angle = Repeat(angle + 1.0f, 360.0f);
        for (const Ref<SkinnedRenderer>& skin : skins) {
            for (size_t limb = 0; limb < Bones; limb += 10)
                skin->Bones()[limb]->SetLocalEulerAngles({0.0f, 0.0f, angle});
            bench::Keep(skin->BentMesh());
        }
    };
    bench::Figure("skinning 20 actors of 2,600 vertices", "ms", bend, {.atMost = 0.8});
}

/// Rolling ground of 20,000 triangles, a hundred units wide.
Ref<Mesh> MakeGround() {
    const Ref<Mesh> mesh = Mesh::Make();
    const Mesh::Quads quads = mesh->EditQuads(100 * 100);
    for (size_t corner = 0; corner < quads.vertices.size(); ++corner) {
        // Each quad has four corners of its own; corners 2 and 3 lie one unit further along x,
        // corners 1 and 2 one further along z. Corner 822 is corner 2 of quad 205, in column 5 of
        // row 2, so it lies at x = 6, z = 3. The height depends on x and z alone, so neighbouring
        // quads meet without gaps.
        const auto x = static_cast<float>(corner / 4 % 100 + (corner % 4 >= 2));
        const auto z = static_cast<float>(corner / 400 + (corner % 4 == 1 || corner % 4 == 2));
        quads.vertices[corner] = {x, std::sin(x / 4.0f) * std::cos(z / 5.0f) * 0.5f, z};
    }
    return mesh;
}

void MeasureMoves() {
    const Engine frames;
    GameObject::Make("Ground")->AddComponent<MeshCollider>()->SetMesh(MakeGround());
    std::vector<Ref<CapsuleMover>> movers;
    for (int index = 0; index < Actors; ++index) {
        movers.push_back(GameObject::Make("Actor")->AddComponent<CapsuleMover>());
        // The actors stand in a row from x = 10 to 80.3, above ground that is nowhere higher than
        // 0.5.
        movers.back()->Owner().SetPosition({10.0f + 3.7f * static_cast<float>(index), 2.0f, 50.0f});
    }
    float bearing = 0.0f;
    // Steps of 0.08 that turn by 0.02 each make a circle with a radius of about 4 units, so the
    // movers stay on the ground however often this is called. The downward part presses them onto
    // the triangles in each move.
    const auto walk = [&] {
        bearing = Repeat(bearing + 0.02f, 2.0f * Pi);
        for (const Ref<CapsuleMover>& mover : movers)
            mover->Move({std::cos(bearing) * 0.08f, -0.3f, std::sin(bearing) * 0.08f});
    };
    bench::Figure("20 capsule moves on 20,000 triangles", "ms", walk, {.atMost = 0.6});
}

void MeasureParticles() {
    Engine frames;
    Classes::RegisterListed();
    constexpr std::string_view Fountain = R"(object Fountain { ParticleSystem {
        m_loop = true m_rate = 2100 m_maximum = 2000 m_shape = Cone m_startSpeed = (3, 5) m_gravity = 6 m_spin = (-90, 90)
        m_sizeCurve = [(0, 0), (0.2, 1), (1, 0)] m_colors = [{ color = #ffffff }, { time = 1 color = #ff800000 }] } })";
    const Ref<ParticleSystem> system =
        Instantiate(TextForm::ReadTemplate({.path = "Fountain.prefab", .bytes = Fountain, .find = {}, .prepared = {}}))
            ->GetComponent<ParticleSystem>();
    const Ref<Camera> camera = GameObject::Make("Camera")->AddComponent<Camera>();
    // Lets the fountain fill before the clock starts; otherwise the first calls would move fewer
    // particles than the figure's name says.
    frames.RunFrames(120);
    const auto show = [&] {
        frames.RunFrame();
        bench::Keep(system->MeshToDraw(*camera));
    };
    bench::Figure("2,000 particles, moved and made into a mesh", "ms", show, {.atMost = 0.2});
}

} // namespace

// Each function destroys its Engine on return, so no two of them exist at the same time.
void MeasureActors() {
    MeasurePosesAndSkins();
    MeasureMoves();
    MeasureParticles();
}
