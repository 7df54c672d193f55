/// A place of the sample with a camera on it, and all that one movie or still has put there.
#pragma once

#include "client/Client.h"
#include "engine/content/Resources.h"
#include "engine/draw/scene/Camera.h"
#include "engine/sound/Mixer.h"

#include <map>

/// For a client without a window or a scene, which has all content at hand.
game::ClientOptions StudioOptions(const std::string& contentFolder, const std::string& setsFolder);

template <class T>
engine::Ref<T> Load(const std::string& path) {
    const engine::Ref<T> asset = engine::Resources::Load<T>(path);
    if (!asset) throw engine::Error("\"" + path + "\" doesn't load");
    return asset;
}

class Set {
public:
    using Object = engine::Ref<engine::GameObject>;
    struct Size {
        int width;
        int height;
    };

    Set(engine::Engine& engine, const std::string& place, const std::string& preset, Size size);
    ~Set();

    Object Put(const std::string& path, const engine::Vector3& place, float turn = 0);
    Object Cast(const std::string& name, const engine::Vector3& place, float turn);
    void Look(const engine::Vector3& from, const engine::Vector3& at, float fieldOfView = 52);

    // A movie's cues, in seconds from its beginning.

    void At(float time, std::function<void()> cue) { m_cues.emplace(time, std::move(cue)); }
    void Act(float time, const Object& figure, const std::string& action);
    void Hear(float time, const std::string& sound, float volume = 1, float pitch = 1);
    /// The picture of a movie that waits to be touched must not begin in the dark.
    enum class Opening { FadesIn, IsLit };
    /// `move` places things for each frame.
    void Film(const std::string& path, float seconds, const std::function<void(float time)>& move,
              Opening opening = Opening::FadesIn);

    /// Holds the figure at that share of an action.
    static void Pose(const Object& figure, const std::string& action, float share);
    /// What the camera sees after that time.
    engine::Picture Photograph(float seconds);

private:
    engine::Engine& m_engine;
    Size m_size;
    Object m_root = engine::GameObject::Make("Set");
    engine::Ref<engine::Camera> m_camera = engine::GameObject::Make("Camera", m_root)->AddComponent<engine::Camera>();
    engine::AssetRef<engine::RenderTexture> m_film;
    std::multimap<float, std::function<void()>> m_cues;
    engine::Mixer m_mixer;
};
