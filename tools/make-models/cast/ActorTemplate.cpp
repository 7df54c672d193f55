#include "ActorTemplate.h"

#include <fmt/format.h>

namespace {

// The actor comes first: it listens to the others from their creation to their end. Its use switches mover and
// movement on, and its row gives them their size.
constexpr std::string_view Fighter = R"(    QZActor {}
    MAAbilityState {}
    MAState {}
    MBActionBase {}
    MBAniBase {}
    RootMotionBase {}
    MAAIController {}
    MAConditionSkillBase {}
    MASkillBase {}
    MAWalkMovement { m_enabled = false }
    CapsuleMover { m_enabled = false }
    CapsuleCollider { m_solid = false }
    TouchReceiver { listCollider = [@/:CapsuleCollider], autoDetectCollider = false }
    QuadtreeObject {}
    MBHitableObject {}
    MABattleLog {}
    MaterialChanger {}
    MAHitMaterial {
        rendererBase = @Model/Body
        hitPram = [
            { allianceColor = #ff7a66, enenyColor = #fff4e0, power = 2.2, duration = 0.2 }
            { allianceColor = #ff5040, enenyColor = #ffd060, power = 3, duration = 0.35 }
        ]
    }
)";

/// In the order of the cells of a face's sheet, from 1.
constexpr std::string_view Expressions[] = {"Idle",  "Blink",     "Happy", "Angry", "Hurt",
                                            "Dizzy", "Surprised", "Sad",   "Talk"};

/// Each holds its cell; all loop, so that a face comes back after an effect has exchanged its material.
std::string FaceSequences(const Character& character) {
    const auto sequence = [](std::string_view name, const std::string& keys) {
        return fmt::format("            {{ sequenceName = \"{}\", loop = true, sequenceList = [{}] }}\n", name, keys);
    };
    const auto key = [](float time, size_t cell) {
        return fmt::format("{{ time = {:.2f}, position = {} }}", time, cell);
    };
    const auto alternating = [&](size_t cell, size_t other, float shown, float between) {
        return key(0, cell) + ", " + key(shown, other) + ", " + key(shown + between, cell);
    };

    // No two characters of a party blink in step.
    const float blinkAfter = 2.2f + 0.17f * static_cast<float>((character.name.front() + character.name.size()) % 9);
    std::string lines;
    for (size_t cell = 1; const std::string_view name : Expressions) {
        lines += sequence(name, name == "Idle"   ? alternating(cell, 2, blinkAfter, 0.12f)
                                : name == "Talk" ? alternating(cell, 1, 0.16f, 0.12f)
                                                 : key(0, cell));
        ++cell;
    }
    return lines;
}

std::string Body(const Character& character) {
    const auto part = [](std::string_view kind) {
        return fmt::format("            {{ partsType = {0}, smr = @Model/{0} }}\n", kind);
    };
    std::string parts = part("Face");
    if (!character.outfit.empty()) parts += part("Hair") + part("Top") + part("Bottom") + part("Shoes");
    return "    MAPartsBody {\n        modelRoot = @Model\n        listPreDefineParts = [\n" + parts +
           "        ]\n    }\n";
}

/// The ball around it, with a little room to move.
std::string Framing(const Surface& whole) {
    float top = 0;
    for (const Vertex& vertex : whole.vertices)
        top = std::max(top, vertex.position.y);
    const Vector3 centre = {0, top / 2, 0};
    float radius = 0;
    for (const Vertex& vertex : whole.vertices)
        radius = std::max(radius, Distance(vertex.position, centre));
    return fmt::format("    MARenderTextureOffset {{ listInfo = [{{ offset = (0, {:.2f}, 0), radius = {:.2f} }}] }}\n",
                       centre.y, radius * 1.1f);
}

} // namespace

std::string ActorTemplate(const Character& character, const std::string& figure, const std::string& faceTextures,
                          const Surface& whole) {
    std::string text = fmt::format("copy \"{}\" {} {{\n{}", figure, character.name, Fighter);
    text += fmt::format("    MAFaceControl {{\n        preDefineTextureInfo = \"{}\"\n        faceSequenceList = [\n{}"
                        "        ]\n    }}\n",
                        faceTextures, FaceSequences(character));
    text += Body(character) + Framing(whole);
    // A creature's face is a patch without an outline, which effects leave as it is.
    if (character.outfit.empty()) text += "    change \"Model/Face\" { UnaffectedMaterialChangeRenderer {} }\n";
    return text + "}\n";
}
