/// An engine with a small screen that is really drawn, and the few things that most drawing tests put on it.
#pragma once

#include "engine/base/Files.h"
#include "engine/draw/device/Display.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ostream>

namespace engine {

inline void PrintTo(const Color32& color, std::ostream* stream) {
    *stream << int{color.r} << "," << int{color.g} << "," << int{color.b} << "," << int{color.a};
}

constexpr Color32 Red{255, 0, 0};
constexpr Color32 Green{0, 255, 0};
constexpr Color32 Blue{0, 0, 255};
constexpr Color32 White{255, 255, 255};
constexpr Color32 Black{0, 0, 0};
constexpr Color32 Magenta{255, 0, 255};

/// Fails with the driver's words where nothing can be drawn: a test that skips would hide that.
class Stage : public testing::Test {
protected:
    static constexpr int Side = 64;

    Stage() : display(engine, {.title = "Test", .width = Side, .height = Side}) {}

    /// Sees 10 by 10 units around the origin, from z = -10 on.
    static Ref<Camera> AddCamera(float depth = 0.0f) {
        const Ref<Camera> camera = GameObject::Make("Camera")->AddComponent<Camera>();
        camera->Owner().SetPosition({0.0f, 0.0f, -10.0f});
        camera->SetProjection(Projection::Orthographic);
        camera->SetOrthographicSize(5.0f);
        camera->SetDepth(depth);
        return camera;
    }

    static Ref<Material> Plain(Color32 color) {
        const Ref<Material> material = Material::Make("Unlit");
        material->SetMainColor(Color(color));
        return material;
    }

    static Ref<MeshRenderer> AddQuad(Color32 color, const Vector3& position, float size = 2.0f) {
        const Ref<MeshRenderer> quad = GameObject::Make("Quad")->AddComponent<MeshRenderer>();
        quad->SetMesh(Mesh::Quad());
        quad->SetSharedMaterials({Plain(color)});
        quad->Owner().SetPosition(position);
        quad->Owner().SetLocalScale({size, size, 1.0f});
        return quad;
    }

    /// The screen after one more frame. Kept as a file for whoever sets KEEP_PICTURES to a folder.
    Picture Draw() {
        engine.RunFrame();
        const Picture picture = Screen::TakePicture();
        if (const char* folder = std::getenv("KEEP_PICTURES")) {
            const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
            (void)Files::Write(std::string(folder) + "/" + name + std::to_string(++m_pictures) + ".png",
                               picture.ToPng());
        }
        return picture;
    }

    Engine engine;
    Display display;

private:
    int m_pictures = 0;
};

} // namespace engine
