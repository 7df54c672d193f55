/*
 * Poses the finished figures in a studio and writes portraits, icons and contact sheets of them.
 * It loads the prefabs and clips as the game's resources, so WriteCast must have written them
 * before. A Sitter puts one character on the stage and changes its pose, expression, parts or
 * shaders; the functions around it choose the framing and take the picture. They all share one
 * Studio, which each new Sitter clears, so only the latest Sitter may be used.
 */
#include "Cast.h"
#include "ModelWriter.h"
#include "Motions.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Error.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/Resources.h"
#include "engine/draw/scene/SkinnedRenderer.h"

using engine::GameObject;
using engine::Picture;
using engine::Ref;
using engine::SkinnedRenderer;

namespace {

/// The creatures that the client can show before anything is downloaded.
constexpr std::string_view InKit[] = {"Embercub", "Tideling", "Mosshorn", "Lumipip", "Capling", "Fernling"};

/// One character, alone in the studio.
class Sitter {
public:
    // The prefab is an outer object around a "Model" child, and it is this child that holds the
    // clip player, hence Child(0).
    Sitter(Studio& studio, const std::string& name) : m_studio(studio), m_folder("Actor/" + name + "/") {
        studio.Clear();
        m_model = studio.Show(m_folder + name + "_Figure")->Child(0);
    }

    void Hold(const std::string& clipName, int frame) {
        const auto clip = engine::Resources::Load<engine::AnimationClip>(m_folder + "Ani/" + clipName);
        // Stops the run, since going on would photograph the figure in a wrong pose.
        if (!clip) throw engine::Error(m_folder + " has no clip " + clipName);
        const auto player = m_model->GetComponent<engine::ClipPlayer>();
        player->AddClip(clip, "Held");
        player->Play("Held");
        // Clamping matters for looping clips: their last frame lies at the very end, where a loop
        // would start over. At 30 frames per second, frame 9 is set as 0.3 seconds.
        player->FindState("Held")->SetWrap(engine::WrapMode::ClampForever);
        player->FindState("Held")->SetTime(static_cast<float>(frame) / FramesPerSecond);
        // Applies the pose at once, as the picture is taken without waiting for an update.
        player->Sample();
    }

    // Cells count from the upper left, row by row, but texture offsets count from the bottom. On a
    // 3 by 3 sheet cell 5 is column 2 of row 1, so place is {2, 1} and the offset {0.667, 0.333}.
    // Cell 0 gives the offset that WriteFace puts in the material.
    void Express(Expression expression) {
        constexpr float Cell = 1.0f / SheetSide;
        const int cell = static_cast<int>(expression);
        const Vector2 place = {static_cast<float>(cell % SheetSide),
                               static_cast<float>(SheetSide - 1 - cell / SheetSide)};
        const auto face = m_model->FindByName("Face")->GetComponent<SkinnedRenderer>();
        face->OwnMaterial()->SetTiling("_MainTex", {{Cell, Cell}, place * Cell});
    }

    /// Binds a part to the body's bones by their names, in place of the one of its kind.
    void Wear(const std::string& part) {
        const Ref<GameObject> shown = m_studio.Show("Actor/Parts/" + part);
        const auto renderer = shown->GetComponentInChildren<SkinnedRenderer>();
        std::vector<Ref<GameObject>> bones;
        // The order of the part's bones has to be kept, because its vertices refer to bones by
        // their index in this list.
        for (const Ref<GameObject>& bone : renderer->Bones())
            bones.push_back(m_model->FindByName(bone->Name()));
        renderer->SetBones(bones);
        renderer->SetRootBone(m_model->FindByName(Bones[Root].name));
        // The old part must go before the new one is attached: both have the same name, so a later
        // search could find the new one. It is destroyed at once to keep it out of the next
        // picture. If nothing of the kind is worn, the part is simply added.
        if (const auto worn = m_model->FindByName(renderer->Owner().Name())) engine::DestroyNow(worn);
        renderer->Owner().SetParent(m_model);
    }

    /// Exchanges the body's shaders, as the game's effects do, and shows them half faded.
    void Shade(const std::vector<std::string>& shaders) {
        // One material for each shader, in the order of the look. SetMaterials replaces the body's
        // whole list, so a look leaves nothing of the one before; other renderers, such as the
        // face, are not touched.
        std::vector<Ref<engine::Material>> materials;
        for (const std::string& shader : shaders) {
            materials.push_back(engine::Material::Make("Extern/Toon/Toony-" + shader));
            materials.back()->SetFloat("_Fade", 0.5f);
            if (shader == "BodyOnly") materials.back()->SetColor("_MainColor", Paint(0x9040FF));
        }
        m_model->FindByName("Body")->GetComponent<SkinnedRenderer>()->SetMaterials(materials);
    }

    /// How far the pose has taken it from the ground.
    Vector3 Rise() const { return m_model->FindByName("Drag_Dummy")->Position(); }

private:
    Studio& m_studio;
    std::string m_folder;
    Ref<GameObject> m_model;
};

// The centre lies a little lower than the radius, which leaves a margin under the feet. For radius
// 1.2 and size 2 the centre is at 2.064 and the radius 2.4, so the view reaches 0.336 below the
// ground.
Knot WholeFigure(const Character& character, float radius) {
    return {Vector3{0, radius * 0.86f, 0} * character.size, radius * character.size};
}

// In unscaled units, for the dressed avatars: it spans heights from 0.6 to 1.88.
constexpr Knot AvatarsHead = {{0, 1.24f, 0}, 0.64f};

Picture Portrait(Studio& studio, const Character& character, int side) {
    // The Sitter itself ends with this statement, but it has no destructor that clears the studio,
    // so the posed figure stays for the shot.
    Sitter(studio, character.name).Hold("Stand", 0);
    // A creature that falls on its side is taken to be long, and is turned further to show its
    // length.
    const bool isLong = character.manner.fall == Fall::OnSide;
    const Studio::Shot shot = {WholeFigure(character, 1.2f), isLong ? 32.0f : 14.0f, 8, side, side};
    return character.outfit.empty() ? studio.TakeClose(shot) : studio.Take({AvatarsHead, 14, 8, side, side});
}

// The material names the picture by its asset path, without the folder that Downloaded adds for
// writing.
void TakeBigPortrait(const Order& order, Studio& studio, const Character& character) {
    const std::string path = "UI/BigPortrait/" + character.name;
    WriteFile(order.Downloaded(path + ".png"), Portrait(studio, character, 512).ToPng());
    WriteFile(order.Downloaded(path + ".mat"), "shader \"Canvas/Image\"\n_MainTex \"" + path + ".png\" mipmaps\n");
}

Picture Icon(Studio& studio, const AvatarPart& part) {
    constexpr int Side = 128;
    // Shown on a traveller in the rest pose, as no clip is held. A face is framed closer than
    // hair, with a radius of 0.36 instead of 0.64.
    if (part.face || part.Kind() == "Hair") { // these say little without a head
        Sitter(studio, "TravellerBoy").Wear(part.name);
        return studio.Take({part.face ? Knot{{0, 1.22f, 0}, 0.36f} : AvatarsHead, 14, 8, Side, Side});
    }
    studio.Clear();
    studio.Show("Actor/Parts/" + part.name);
    return studio.TakeClose({{{0, 0.95f, 0}, 1.1f}, -24, 20, Side, Side});
}

/// The pictures that the stand-in CDN has of dressed avatars. Their names are the parts' ids in PartsTable.csv without
/// the last digit, which is the body: HAIR_FACE_TOP.png.
void TakeAvatars(const Order& order, Studio& studio) {
    // The order of the three lists is part of the file names: Spiky, Bright and Raincoat make
    // 7104_7201_7303.png. Reordering one would put pictures under the wrong ids. All combinations
    // make 4 * 3 * 3 = 36 pictures.
    constexpr std::string_view Hair[] = {"Tousled", "Pigtails", "Bob", "Spiky"};
    constexpr std::string_view Faces[] = {"Bright", "Gentle", "Freckled"};
    constexpr std::string_view Tops[] = {"Hoodie", "Blouse", "Raincoat"};
    for (size_t hair = 0; hair < std::size(Hair); ++hair)
        for (size_t face = 0; face < std::size(Faces); ++face)
            for (size_t top = 0; top < std::size(Tops); ++top) {
                // A new Sitter for each picture starts again from the boy's own outfit.
                Sitter sitter(studio, "TravellerBoy");
                sitter.Wear("Hair_" + std::string(Hair[hair]));
                sitter.Wear("Face_" + std::string(Faces[face]));
                sitter.Wear("Top_" + std::string(Tops[top]));
                sitter.Hold("Stand", 0);
                const std::string name = engine::Format("{0}_{1}_{2}.png", 7101 + hair, 7201 + face, 7301 + top);
                WriteFile(order.content + "/../cdn/avatars/" + name,
                          studio.Take({AvatarsHead, 14, 8, 128, 128}).ToPng());
            }
}

/// Rows of frames, one for each clip.
void TakeStrips(const Order& order, Studio& studio, const Character& character) {
    constexpr int Columns = 10;
    Sitter sitter(studio, character.name);
    std::vector<Picture> frames;
    int sheet = 0;
    const auto motions = character.outfit.empty() ? CreatureMotions(character.manner) : AvatarMotions(character.manner);
    for (const Motion& motion : motions) {
        for (int column = 0; column < Columns; ++column) {
            // Spreads ten columns over the clip so that the first and last frames are both shown.
            // Multiplying before the whole-number division matters: 16 frames give 0, 1, 3, 5, 6,
            // 8, 10, 11, 13 and 15.
            sitter.Hold(motion.names.front(), column * static_cast<int>(motion.frames.size() - 1) / (Columns - 1));
            frames.push_back(
                studio.Take({.subject = WholeFigure(character, 1.1f), .turn = 35, .width = 150, .height = 130}));
        }
        // A sheet is written when it has ten clips, or at the last motion with what is left: 23
        // motions make sheets of 10, 10 and 3. Comparing addresses works because the loop refers
        // to the elements themselves.
        if (frames.size() < Columns * 10 && &motion != &motions.back()) continue;
        // std::exchange hands over the pictures and leaves the list empty for the next sheet.
        WriteFile(order.sheets + "/" + character.name + std::to_string(++sheet) + ".png",
                  ContactSheet(std::exchange(frames, {}), Columns).ToPng());
    }
}

/// Outfits that together have every part.
std::vector<Picture> Wardrobe(Studio& studio) {
    // Each list changes only the kinds that it names, and the boy keeps the rest of his outfit.
    // Caps are paired with the "_Capped" form of a hair.
    const std::vector<std::vector<std::string>> outfits = {
        {"Watch_Lumenbell"},
        {"Hair_Pigtails", "Face_Gentle", "Top_Blouse", "Bottom_Skirt", "Shoes_Boots"},
        {"Hair_Spiky", "Face_Freckled", "Bottom_Trousers", "Glasses_Star"},
        {"Hair_Bob", "Face_Gentle", "Top_Raincoat", "Bottom_Skirt", "Shoes_Boots", "Glasses_Round"},
        {"Hair_Tousled_Capped", "Cap_Straw", "Top_Blouse", "Bottom_Trousers", "Shoes_Boots"},
        {"Hair_Pigtails_Capped", "Cap_Sprout", "Face_Freckled", "Bottom_Skirt"},
        {"Hair_Spiky_Capped", "Cap_Sprout", "Top_Raincoat"},
        {"Hair_Bob_Capped", "Cap_Straw", "Face_Gentle"}};
    std::vector<Picture> pictures;
    // Three poses of eight outfits, with the pose in the outer loop. TakeCastSheets lays these out
    // in 8 columns, so each row is one pose; another outfit would need another column there.
    for (const auto& [clip, frame, turn] : {std::tuple{"Stand", 0, 15.0f}, {"Run", 4, 65.0f}, {"Greet", 9, 200.0f}})
        for (const auto& outfit : outfits) {
            Sitter sitter(studio, "TravellerBoy");
            for (const std::string& part : outfit)
                sitter.Wear(part);
            sitter.Hold(clip, frame);
            pictures.push_back(studio.Take({.subject = {{0, 0.93f, 0}, 1}, .turn = turn, .width = 240, .height = 380}));
        }
    return pictures;
}

std::vector<Picture> Effects(Studio& studio, const Character& character) {
    const std::vector<std::vector<std::string>> looks = {{"BodyOnly", "Outline"},
                                                         {"BodyAlphaOnly", "OutlineAlphaOnly"},
                                                         {"Body", "Outline", "Outline_EffectOnly"},
                                                         {"Body", "Outline", "EntryEffectOnly"}};
    // One Sitter serves all the looks, since each Shade replaces the last.
    Sitter sitter(studio, character.name);
    std::vector<Picture> pictures;
    for (const auto& look : looks) {
        sitter.Shade(look);
        pictures.push_back(studio.Take({.subject = WholeFigure(character, 1), .turn = 20}));
    }
    return pictures;
}

} // namespace

void TakePortraits(const Order& order, Studio& studio) {
    for (const Character& character : CastOf(order)) {
        WriteFile(order.Downloaded("UI/Portrait/" + character.name + ".png"), Portrait(studio, character, 192).ToPng());
        // Taken again at 128 instead of shrinking the picture of 192.
        if (std::ranges::count(InKit, character.name))
            WriteFile(order.BuiltIn("UI/Kit/" + character.name + ".png"), Portrait(studio, character, 128).ToPng());
        if (character.outfit.empty()) TakeBigPortrait(order, studio, character);
    }
    // Hair for wearing under a cap gets no icon.
    for (const AvatarPart& part : AvatarParts())
        if (order.Wants(part.name) && !part.name.ends_with("_Capped"))
            WriteFile(order.Downloaded("UI/PartIcon/" + part.name + ".png"), Icon(studio, part).ToPng());
    if (order.Wants("Avatars")) TakeAvatars(order, studio);
}

void TakeCastSheets(const Order& order, Studio& studio) {
    const std::vector<Character> cast = CastOf(order);
    // Also protects cast.front() below, and ends the function before the wardrobe.
    if (cast.empty()) return;
    std::map<std::string, std::vector<Picture>> sheets;
    for (const Character& character : cast) {
        Sitter sitter(studio, character.name);
        sitter.Hold("Stand", 0);
        for (const auto& [name, turn] : {std::pair{"Front", 22.0f}, {"Back", 125.0f}})
            sheets[name].push_back(
                studio.Take({.subject = WholeFigure(character, 1.05f), .turn = turn, .width = 330, .height = 380}));
        // The face's height is in sculpting units, so it is scaled, and then Rise adds what the
        // held pose lifts. For the whale that is 0.56 * 2 = 1.12 plus the rise, with a radius of
        // 1.
        const Vector3 face = {0, character.face.center.y, 0};
        const Knot head =
            character.outfit.empty() ? Knot{face * character.size + sitter.Rise(), 0.5f * character.size} : AvatarsHead;
        // Goes through every cell of the sheet by number. With 3 by 3 cells a character fills 9 of
        // the 18 columns, so two share a row.
        for (int cell = 0; cell < SheetSide * SheetSide; ++cell) {
            sitter.Express(static_cast<Expression>(cell));
            sheets["Faces"].push_back(studio.Take({.subject = head, .width = 110, .height = 130}));
        }
    }
    // Comes after the loop, because Effects puts its own Sitter in the studio. It shows the first
    // of the cast only.
    sheets["Effects"] = Effects(studio, cast.front());
    if (order.Wants("Traveller")) sheets["Wardrobe"] = Wardrobe(studio);
    for (const auto& [name, pictures] : sheets)
        WriteFile(order.sheets + "/" + name + ".png", ContactSheet(pictures, name == "Faces"      ? 18
                                                                             : name == "Wardrobe" ? 8
                                                                                                  : 6)
                                                          .ToPng());
    // All the strips of all the cast would take minutes.
    if (!order.names.empty())
        for (const Character& character : cast)
            TakeStrips(order, studio, character);
}
