/// The scenes: which objects are loaded together and go together.
#pragma once

#include "engine/objects/GameObject.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Scene {
public:
    const std::string& Name() const { return m_name; }
    /// Its objects without a parent, in order.
    std::vector<Ref<GameObject>> Roots() const;

private:
    friend class GameObject;
    friend class ObjectStore;

    std::string m_name;
    std::vector<GameObject*> m_roots;
    bool m_closing = false; // its objects are being destroyed
};

/// A scene being loaded. Done once the scene has taken the place of the one before.
class SceneLoad : public AsyncOperation {
public:
    bool keepWaiting() override { return !m_done; }
    /// 0 to 1.
    float Progress() const { return m_progress; }
    /// False when there is no scene of that name, or it is damaged: the scene before then stays.
    bool Succeeded() const { return m_succeeded; }

private:
    friend class ObjectStore;

    std::string m_name;
    float m_progress = 0.0f;
    bool m_done = false;
    bool m_succeeded = false;
};

namespace Scenes {

Scene& Active();

/// Replaces the scene at this frame's end; several asked for in one frame follow each other in order, and what a new
/// scene's first steps ask for comes a frame later. All destruction steps of the old one run before any creation step
/// of the new one. What is kept across scenes stays.
std::shared_ptr<SceneLoad> Load(std::string name);

/// Like `Load`, with the scene's content read over frames first.
std::shared_ptr<SceneLoad> LoadOverFrames(std::string name);

/// Drops the loads that still wait, for who goes somewhere else. They end without success.
void DropLoads();

/// Gives the templates of a scene's root objects, or none where it can't be found. While `over frames` loads, it is
/// asked once a frame until it has an answer.
struct SceneContent {
    bool ready = true;
    bool found = false;
    float progress = 1.0f;
    std::vector<Ref<GameObject>> roots;
};
using Source = std::function<SceneContent(const std::string& name, bool overFrames)>;
void SetSource(Source source);

/// Root objects that stay across scene changes.
Scene& Kept();

/// Every component of the class on active objects of the loaded scenes, kept ones included; the oldest object first.
std::vector<Ref<Component>> Find(const ClassTable& componentClass);
template <class T>
std::vector<Ref<T>> Find() {
    std::vector<Ref<T>> found;
    for (const Ref<Component>& component : Find(T::Class()))
        found.push_back(static_cast<T*>(component.Get()));
    return found;
}

/// The oldest living object of that name in the loaded scenes, inactive ones included.
Ref<GameObject> FindObject(std::string_view name);

} // namespace Scenes

} // namespace engine
