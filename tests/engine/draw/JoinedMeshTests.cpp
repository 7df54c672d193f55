/*
 * Counts draw calls and reads pixels back to check that quads sharing a material are drawn in one
 * call once they have stood still for a frame, and that the picture doesn't lag behind a change.
 * AddRow fills m_quads; the tests then move, hide or recolour single quads and look at the very
 * next frame.
 */
#include "tests/engine/draw/Stage.h"

#include "engine/draw/assets/Mesh.h"

namespace engine {
namespace {

class JoinedMeshTest : public Stage {
protected:
    /// Three quads of one material, in the middle row at the pixels 12, 32 and 51.
    void AddRow(const Ref<Material>& material) {
        AddCamera()->SetClearColor(Color(Blue));
        for (const float x : {-3.0f, 0.0f, 3.0f})
            m_quads.emplace_back(AddQuad(Red, {x, 0.0f, 0.0f}))->SetSharedMaterial(material);
    }
    int CallsOfNextFrame() {
        // Each use moves the scene one frame on, so two calls in a row can give 3 and then 1.
        engine.RunFrame();
        return LastDrawCounts().drawCalls;
    }

    std::vector<Ref<MeshRenderer>> m_quads;
};

TEST_F(JoinedMeshTest, WhatStandsStillSharesACallAndEveryChangeShowsAtOnce) {
    AddRow(Plain(Red));
    EXPECT_EQ(CallsOfNextFrame(), 3);
    EXPECT_EQ(CallsOfNextFrame(), 1);
    Picture picture = Draw();
    for (const int x : {12, 32, 51})
        EXPECT_EQ(picture.At(x, 32), Red);
    EXPECT_EQ(picture.At(22, 32), Blue);

    // y = 3 lands at pixel (3 + 5) * 6.4 = 51, counted from the bottom.
    m_quads[0]->Owner().SetPosition({-3.0f, 3.0f, 0.0f});
    picture = Draw();
    EXPECT_EQ(picture.At(12, 32), Blue);
    EXPECT_EQ(picture.At(12, 51), Red);
    EXPECT_EQ(CallsOfNextFrame(), 1);

    m_quads[1]->Owner().SetActive(false);
    EXPECT_EQ(Draw().At(32, 32), Blue);
    m_quads[1]->Owner().SetActive(true);
    PropertyValues green;
    green.SetColor("_Color", Color(Green));
    m_quads[2]->SetProperties(green);
    picture = Draw();
    EXPECT_EQ(picture.At(32, 32), Red);
    EXPECT_EQ(picture.At(51, 32), Green);
}

TEST_F(JoinedMeshTest, AShaderThatReadsAnObjectsOwnCoordinatesKeepsThem) {
    const Ref<Shader> halves = Shader::FromText(R"(
shader "Halves"
vertex
    void main() { v_uv = a_position.xy; gl_Position = ToClip(a_position); }
fragment
    void main() { o_color = v_uv.x < 0.0 ? vec4(1.0, 0.0, 0.0, 1.0) : vec4(0.0, 1.0, 0.0, 1.0); }
)",
                                                "Halves");
    AddRow(Material::Make(halves->Name()));
    // Joining shows only from the second frame on, so the first picture is dropped. At pixel 16
    // the world's x is about -2.4 while the quad's own x is above 0, so Green needs the quad's own
    // coordinates.
    Draw();
    const Picture picture = Draw();
    EXPECT_EQ(picture.At(9, 32), Red);
    EXPECT_EQ(picture.At(16, 32), Green);
}

} // namespace
} // namespace engine
