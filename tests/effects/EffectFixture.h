/// A running engine with a game camera, a stage, and shaders by any name.
#pragma once

#include "battle/stage/QZStage.h"
#include "camera/rig/SimpleCameras.h"
#include "engine/content/Resources.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Layers.h"
#include "tests/core/ClientFixture.h"

class EffectFixture : public ClientFixture {
protected:
    // Numbers the layers from 1, so "Effect" is 1 and "DynamicProp" is 9, while layer 0 keeps the
    // name it has.
    EffectFixture() {
        int layer = 0;
        for (const char* name : {"Effect", "Effect_UI", "Pre_Effect_UI", "EffectLayer0", "EffectLayer1", "EffectLayer2",
                                 "EffectLayer3", "Terrain_Transparent", "DynamicProp"})
            engine::Layers::SetName(++layer, name);
        m_camera->SetRole(engine::CameraRole::Main);
        m_kind = m_eye->AddComponent<game::GCamera>()->SetActive<game::GStaticCamera>();
        // Takes over the camera's present field of view, so that the frame run next has no other
        // value to aim for.
        m_kind->targetFov = m_camera->FieldOfView();
        RunFrame();
    }

    // Both stages are empty. The shader serves for its name and its two properties, not for a
    // picture.
    static engine::Ref<engine::Shader> MakeShader(const std::string& name) {
        return engine::Shader::FromText(
            "shader \"" + name + "\"\nproperty _MainTex texture white\n" +
                "property _Fade float 1\nvertex\n void main() {}\nfragment\n void main() {}\n",
            name);
    }

    /// A template, from its text.
    engine::Ref<engine::GameObject> Template(const std::string& name, const std::string& body) {
        // The name is both the file's and the object's, and Load finds the template by it, so the
        // file must be written first.
        m_folder.Write("content/" + name + ".prefab", "object " + name + " { " + body + " }");
        engine::Resources::SetFolders({m_folder.Path() + "/content"});
        return engine::Resources::Load<engine::GameObject>(name);
    }
    // Returns a new instance, separate from the loaded template.
    engine::Ref<engine::GameObject> Make(const std::string& name, const std::string& body) {
        return engine::Instantiate(Template(name, body));
    }

    static int UsersOf(const char* layer) { return game::QZStage::GetUsingLayerObjectCount(layer); }

    engine::Ref<engine::GameObject> m_eye = engine::GameObject::Make("Camera");
    // Members are made in the order of their declaration and before the constructor's body, so
    // m_eye has to stay above this line.
    engine::Ref<engine::Camera> m_camera = m_eye->AddComponent<engine::Camera>();
    engine::Ref<game::GCameraBase> m_kind;
    engine::Ref<game::QZStage> m_stage = engine::GameObject::Make("Stage")->AddComponent<game::QZStage>();
};
