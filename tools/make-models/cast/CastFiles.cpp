/*
 * Turns characters and avatar parts into the models, clips, materials and templates that the game
 * loads. WriteCast runs one job for each wanted character and writes the wanted parts on its own
 * thread meanwhile. In a job, WriteActor has WriteFigure build skins, bones, dummies and
 * animations into one model, then uses the merged surface and root motion that come back for the
 * actor's remaining files. The files refer to each other by path, and Home joins these paths, so
 * an ending changed in one place must be changed wherever it is quoted.
 */
#include "ActorTemplate.h"
#include "Cast.h"
#include "Performer.h"
#include "engine/base/ByteWriter.h"

#include <future>

namespace {

constexpr const char* BodyMaterial = "Materials/CharacterBody";
constexpr const char* OutlineMaterial = "Materials/CharacterOutline";
// Heads the prefabs; the .mat, .asset and .anim texts go without it.
constexpr const char* Made = "// Made by tools/make-models.\n";

/// A mesh of a model, with the materials that its template gives it.
struct Skin {
    // Serves as the mesh's name in the model and as the key of the template's "change" line, so
    // both must come from here. AddDummies also looks for "Face" by this name.
    std::string name;
    Surface surface;
    // Must not be empty: the model takes the first one, while the template lists them all.
    std::vector<std::string> materials;
};

/// Where the files of one model go.
struct Home {
    std::string root;   ///< The folder that asset paths start from.
    std::string folder; ///< Below it.
    std::string name;

    // For the folder "Actor/Fernling" and the name "Fernling" this gives
    // "Actor/Fernling/Fernling", without root or extension, as assets name each other.
    std::string Asset() const { return folder + "/" + name; }
    /// Named apart from the template, since paths without an extension would stand for both.
    std::string Model() const { return Asset() + "_Model"; }
    // Nothing is put between root and the asset path, so root has to end with its own separator.
    void Write(const std::string& ending, const std::string& bytes) const { WriteFile(root + Asset() + ending, bytes); }
};

// Escapes nothing, so the text must not contain a quotation mark.
std::string Quoted(const std::string& text) {
    return '"' + text + '"';
}

// The tiling shows one cell of a 3 by 3 sheet, the upper left one, since the offset counts from
// the bottom. The numbers are written out and do not follow SheetSide.
void WriteFace(const Home& home, const Face& face) {
    home.Write(".png", ExpressionSheet(face).ToPng());
    home.Write(".mat", "shader \"Extern/Toon/Toony-Face\"\n_MainTex " + Quoted(home.Asset() + ".png") +
                           " tiling 0.333333 0.333333 offset 0 0.666667 mipmaps\n");
}

void WriteFaceTextures(const Home& home) {
    const std::string side = std::to_string(SheetSide);
    home.Write("_Textures.asset", "TexturesInfo { column = " + side + ", row = " + side + ", textures = [" +
                                      Quoted(home.Asset()) + "] }\n");
}

/// The game pairs its nth outline material with its nth renderer, so a face between other parts needs one too.
Skin SkinOfPart(const AvatarPart& part, const Character& wearer) {
    // A part with a face has no surface of its own to convert: its patch is shaped on the wearer's
    // first piece. Its material is the one that WritePart writes under the part's name.
    if (!part.face) return {part.Kind(), part.sculpture.ToSurface(0.003f), {BodyMaterial, OutlineMaterial}};
    return {
        part.Kind(), FacePatch(*part.face, wearer.body.FirstPiece()), {"Actor/Parts/" + part.name, OutlineMaterial}};
}

// The body comes first, then either the creature's own face or the outfit's parts. Parts follow
// the order of AvatarParts(), not that of the outfit, and an outfit name that matches no part adds
// nothing.
std::vector<Skin> SkinsOf(const Character& character, const Home& home) {
    // The mascot is seen larger than the others.
    std::vector<Skin> skins = {{"Body",
                                character.body.ToSurface(character.name == Mascot ? 0.002f : 0.004f),
                                {BodyMaterial, OutlineMaterial}}};
    if (character.outfit.empty())
        skins.push_back({"Face", FacePatch(character.face, character.body.FirstPiece()), {home.Asset() + "_Face"}});
    for (const AvatarPart& part : AvatarParts())
        if (std::ranges::count(character.outfit, part.name)) skins.push_back(SkinOfPart(part, character));
    // Scaled last, after every surface is made in sculpting units. WriteFigure scales the skeleton
    // by the same size; if one changed without the other, the skin would leave its bones.
    for (Skin& skin : skins)
        for (Vertex& vertex : skin.surface.vertices)
            vertex.position *= character.size;
    return skins;
}

void AddSkeleton(ModelWriter& model, const Skeleton& skeleton) {
    for (const auto& [bone, rest] : skeleton.Joints())
        model.AddBone(bone, skeleton.ParentOf(bone), rest);
}

/// Places for effects, gauges and the shadow to hold on to.
void AddDummies(ModelWriter& model, const Skeleton& skeleton, const std::vector<Skin>& skins) {
    // The mouth is taken as the foremost vertex of the skin named "Face", with x set to 0 to keep
    // it central. Without such a skin it keeps its initial value.
    float top = 0;
    Vector3 mouth;
    for (const Skin& skin : skins)
        for (const Vertex& vertex : skin.surface.vertices) {
            top = std::max(top, vertex.position.y);
            if (skin.name == "Face" && vertex.position.z > mouth.z) mouth = {0, vertex.position.y, vertex.position.z};
        }
    // Places are given in the model's space but stored relative to the bone. With a top of 3.4 and
    // the oak's Spine at 0.42 * 2 = 0.84, Hit_Dummy belongs at 1.36 and is stored 0.52 above its
    // bone. Nearest comes first, since at() throws for a joint that the skeleton lacks.
    const auto add = [&](const char* name, Bone bone, const Vector3& place) {
        bone = skeleton.Nearest(bone);
        model.AddNode(name, model.NodeOf(bone), {place - skeleton.Joints().at(bone)});
    };
    add("Drag_Dummy", Root, {});
    add("Top_Dummy", Root, {0, top, 0});
    add("Hit_Dummy", Spine, {0, top * 0.4f, 0});
    add("Fire_Dummy", Head, mouth);
}

/// Adds the animations to the model, writes their clips, and gives the root-motion file.
std::string AddMotions(ModelWriter& model, const Home& home, const Skeleton& skeleton, const Performer& performer,
                       const std::vector<Motion>& motions) {
    // Collected apart from the file, because the count of tracks stands before them and is known
    // only after the loop.
    engine::ByteWriter tracks;
    int32_t trackCount = 0;
    for (const Motion& motion : motions) {
        const std::vector<Performer::Stance> stances = performer.Perform(motion);
        // A motion with several names is stored once, under the first; each name still gets its
        // own clip file that points to it, and its own track if it travels.
        model.BeginAnimation(motion.names.front());
        for (const auto& [bone, rest] : skeleton.Joints()) {
            std::vector<Placement> frames;
            for (const Performer::Stance& stance : stances)
                frames.push_back(stance[bone]);
            // Bones other than Root only turn, so their distances from each other stay as the
            // skeleton has them. Root carries the movement and the scale of the whole figure.
            model.AddTrack(model.NodeOf(bone), bone == Root ? Moves::Position : Moves::Rotation, frames,
                           FramesPerSecond);
            if (bone == Root) model.AddTrack(model.NodeOf(bone), Moves::Scale, frames, FramesPerSecond);
        }

        const bool travels = std::ranges::any_of(motion.frames, [](const Pose& pose) { return pose[Ahead] != 0; });
        for (const std::string& name : motion.names) {
            WriteFile(home.root + home.folder + "/Ani/" + name + ".anim",
                      "AnimationClip { m_bones = " + Quoted(home.Model() + "/" + motion.names.front()) +
                          ", m_frameRate = 30, m_wrap = " + (motion.playing == Playing::Loop ? "Loop" : "Once") +
                          " }\n");
            if (!travels) continue;
            ++trackCount;
            tracks.WriteText(name);
            // Frame 0 is the origin and is left out: 16 stances give a count of 15, followed by 15
            // times three floats. Each is the way from the start, not from the frame before.
            tracks.WriteInt32(static_cast<int32_t>(stances.size() - 1));
            for (size_t frame = 1; frame < stances.size(); ++frame) {
                const Vector3 way = stances[frame][Root].position - stances[0][Root].position;
                for (const float part : {way.x, way.y, way.z})
                    tracks.WriteFloat(part);
            }
        }
    }
    engine::ByteWriter file;
    file.WriteInt32(FramesPerSecond);
    file.WriteInt32(trackCount);
    file.WriteBytes(tracks.bytes());
    // Binary data in a string: it may hold zero bytes, so it must be handled by its length.
    return {file.bytes().begin(), file.bytes().end()};
}

std::string MaterialLines(const std::vector<Skin>& skins, const std::string& indent, const std::string& before = "") {
    std::string lines;
    for (const Skin& skin : skins) {
        std::string list;
        for (const std::string& material : skin.materials)
            list += (list.empty() ? "" : ", ") + Quoted(material);
        lines += indent + "change " + Quoted(skin.name) + " { " + before + "SkinnedRenderer { m_materials = [" + list +
                 "] } }\n";
    }
    return lines;
}

/// What a character's other files are made from.
struct Figure {
    Surface whole;
    std::string rootMotion;
};

/// The clip player has no clips: an actor loads those that its actions need.
Figure WriteFigure(const Character& character, const Home& home, const std::vector<Motion>& motions) {
    // A copy, as the character is const and keeps its sculpting units.
    Skeleton skeleton = character.skeleton;
    skeleton.Scale(character.size);
    const std::vector<Skin> skins = SkinsOf(character, home);

    ModelWriter model;
    AddSkeleton(model, skeleton);
    // Needs the bones already in the model, because it looks up their nodes; so does AddMotions.
    AddDummies(model, skeleton, skins);
    Surface whole;
    for (const Skin& skin : skins) {
        model.AddMesh(skin.name, skin.surface, skin.materials.front());
        whole.Append(skin.surface);
    }
    const Performer performer(character.manner, skeleton, whole, character.size);
    std::string rootMotion = AddMotions(model, home, skeleton, performer, motions);

    // Written after AddMotions, so that the bytes include the animations.
    home.Write("_Model.glb", model.ToBytes());
    home.Write("_Figure.prefab", Made + ("object " + home.name + " {\n    copy " + Quoted(home.Model()) +
                                         " Model {\n        ClipPlayer {}\n" +
                                         MaterialLines(skins, "        ", "layer Actor, ") + "    }\n}\n"));
    // Creatures only. A dressed avatar's face belongs to a part, and WritePart writes that.
    if (character.outfit.empty()) WriteFace({home.root, home.folder, home.name + "_Face"}, character.face);
    return {std::move(whole), std::move(rootMotion)};
}

// Must give the paths that WriteFaceTextures writes: the part's for an outfit with a face,
// otherwise the character's own.
std::string FaceTexturesOf(const Character& character, const Home& home) {
    for (const AvatarPart& part : AvatarParts())
        if (part.face && std::ranges::count(character.outfit, part.name))
            return "Actor/Parts/" + part.name + "_Textures";
    return home.Asset() + "_Face_Textures";
}

void WriteActor(const Order& order, const Character& character) {
    const Home home = {order.Downloaded(""), "Actor/" + character.name, character.name};
    const bool isCreature = character.outfit.empty();
    const std::vector<Motion> motions =
        isCreature ? CreatureMotions(character.manner) : AvatarMotions(character.manner);
    const Figure figure = WriteFigure(character, home, motions);
    home.Write("_RootMotion.bytes", figure.rootMotion);
    home.Write(".prefab", Made + ActorTemplate(character, home.Asset() + "_Figure", FaceTexturesOf(character, home),
                                               figure.whole));
    if (isCreature) WriteFaceTextures({home.root, home.folder, home.name + "_Face"});
}

// Neither skin nor skeleton is scaled here, unlike in WriteFigure, so a part keeps its sculpting
// units. The wearer's whole skeleton goes in, whichever bones the part uses.
void WritePart(const Order& order, const AvatarPart& part, const Character& wearer) {
    const Home home = {order.Downloaded(""), "Actor/Parts", part.name};
    const Skin skin = SkinOfPart(part, wearer);
    ModelWriter model;
    AddSkeleton(model, wearer.skeleton);
    model.AddMesh(skin.name, skin.surface, skin.materials.front());
    home.Write("_Model.glb", model.ToBytes());
    home.Write(".prefab", Made + ("copy " + Quoted(home.Model()) + " " + part.name + " {\n" +
                                  MaterialLines({skin}, "    ") + "}\n"));
    if (!part.face) return;
    WriteFace(home, *part.face);
    WriteFaceTextures(home);
}

} // namespace

std::vector<Character> CastOf(const Order& order) {
    std::vector<Character> cast;
    for (const auto& group : {Creatures(), Bosses(), Travellers()})
        std::ranges::copy_if(group, std::back_inserter(cast), [&](const auto& one) { return order.Wants(one.name); });
    return cast;
}

void WriteCast(const Order& order) {
    const std::vector<Character> cast = CastOf(order);
    // Declared after the cast, which the jobs refer to. Should WritePart throw, the futures are
    // destroyed first, and those of std::async wait for their jobs, so no job outlives its
    // character.
    std::vector<std::future<void>> jobs;
    for (const Character& character : cast)
        jobs.push_back(std::async(std::launch::async, [&] { WriteActor(order, character); }));
    // Every part is fitted to the first traveller, whoever wears it later.
    const Character wearer = Travellers().front();
    for (const AvatarPart& part : AvatarParts())
        if (order.Wants(part.name)) WritePart(order, part, wearer);
    // Waits for each job, and get() throws again here what a job threw.
    for (std::future<void>& job : jobs)
        job.get();
}
