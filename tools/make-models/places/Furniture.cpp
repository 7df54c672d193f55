/*
 * Writes the garden's furniture as models and prefabs, and takes the icons by which the player
 * chooses it. WriteFurniture gathers a set's meshes into one model and writes a prefab for each
 * piece, which finds its mesh by set and piece name. TakeFurnitureIcons later shows those same
 * meshes in the studio. Both do nothing unless the order wants "Furniture".
 */
#include "Furniture.h"

#include "ModelWriter.h"

#include <fmt/format.h>

namespace {

std::string TemplateText(const FurnitureSet& set, const Prop& piece) {
    // The rug is 0.03 high and so goes without the outline material.
    const bool isFlat = piece.Height() < 0.2f;
    // The "@" lets the body fade out when it hides a close-up.
    std::string text =
        fmt::format("// Made by tools/make-models.\nobject {0}{1} {{\n    object \"Body@\" {{\n        layer Terrain\n"
                    "        MeshRenderer {{\n            m_mesh = \"Stage/Furniture/{0}_Model/{1}\"\n"
                    "            m_materials = [\"Stage/Furniture/Painted\"{2}]\n        }}\n    }}\n",
                    set.name, piece.name, isFlat ? "" : ", \"Stage/Common/Outline\"");
    // The shadow's depth stops at 0.9: the bed's radius of 1.5 gives a scale of 1.5 by 0.9.
    if (piece.radius > 0)
        text += fmt::format("    copy \"Stage/Furniture/GroundShadow\" {{ scale ({0:.2f}, 1, {1:.2f}) }}\n",
                            piece.radius, std::min(piece.radius, 0.9f));
    if (piece.lampColor.a > 0)
        text += fmt::format(
            "    object Light {{\n        LobbyDecoDayNightConfig {{ day = false }}\n"
            "        copy \"Stage/Common/Glow\" {{ position ({}, {}, {}), LobbyDecoFadeConfig {{}} }}\n    }}\n",
            piece.lamp.x, piece.lamp.y, piece.lamp.z);
    return text + "}\n";
}

} // namespace

void WriteFurniture(const Order& order) {
    if (!order.Wants("Furniture")) return;
    for (const FurnitureSet& set : {Fixtures(), CottageSet(), StarlightSet(), Trophies()}) {
        // A prefix, not a folder: "Bed" of the set "Cottage" ends up in CottageBed.prefab.
        const std::string path = order.Downloaded("Stage/Furniture/" + set.name);
        ModelWriter model;
        for (const Prop& piece : set.pieces) {
            // This name must be the one that TemplateText puts into m_mesh.
            model.AddMesh(piece.name, piece.surface, "Stage/Furniture/Painted");
            WriteFile(path + piece.name + ".prefab", TemplateText(set, piece));
        }
        WriteFile(path + "_Model.glb", model.ToBytes());
    }
    WriteLobbyIcons(order);
}

void TakeFurnitureIcons(const Order& order, Studio& studio) {
    constexpr int Side = 160;
    if (!order.Wants("Furniture")) return;
    for (const FurnitureSet& set : {CottageSet(), StarlightSet(), Trophies()})
        for (const Prop& piece : set.pieces) {
            // Otherwise the piece before would still stand in the picture.
            studio.Clear();
            studio.Show("Stage/Furniture/" + set.name + "_Model/" + piece.name,
                        {"Stage/Furniture/Painted", "Stage/Common/Outline"});
            // A wall goes all around the garden: one stretch of it stands for the whole.
            const engine::Picture icon =
                piece.name == "Wall"
                    ? studio.Take({{{3, 0.65f, 11.75f}, 1.2f}, 186, 10, Side, Side})
                    : studio.TakeClose({{{0, piece.Height() / 2, 0}, set.name == "Trophy" ? 0.6f : 2.8f},
                                        195,
                                        piece.name == "Floor" ? 55.0f : 14.0f,
                                        Side,
                                        Side});
            WriteFile(order.Downloaded("UI/Furniture/" + set.name + piece.name + ".png"), icon.ToPng());
        }
}
