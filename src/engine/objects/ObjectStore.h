/// The engine's own book-keeping of objects, scenes and steps. Nothing outside this folder includes it.
#pragma once

#include "engine/objects/GameObject.h"
#include "engine/objects/Scenes.h"

#include <map>

namespace engine {

/// Components that have one frame step, called in the order in which they joined.
class StepList {
public:
    using Place = uint32_t Component::*;

    StepList(Place place) : m_place(place) {}

    void Add(Component& component);
    void Remove(Component& component);
    /// Calls that step of each component. Those that join meanwhile wait for the next time.
    template <void (Component::*Step)()>
    void Run(const char* name);

private:
    void CloseGaps();

    Place m_place;
    std::vector<Component*> m_components{nullptr}; // place 0 means none
    size_t m_gaps = 0;
};

/// All step lists of the running engine.
class StepLists {
public:
    static StepLists& Get();

    void Join(Component& component);
    void Leave(Component& component);
    void RepeatFirstFrame(Component& component);

    /// First-frame steps that were asked for again are due from here on.
    void BeginFrame();
    void RunFirstFrames();
    void RunFixed();
    void RunFrame();
    void RunLateFrame();

private:
    void JoinFrames(Component& component);
    StepList& LateFrameOf(const Component& component);

    std::vector<Ref<Component>> m_firstFrames;
    std::vector<Ref<Component>> m_repeatedFirstFrames;
    StepList m_fixed{&Component::m_fixedPlace};
    StepList m_frame{&Component::m_framePlace};
    std::map<int, StepList> m_lateFrame; // by order
};

class ObjectStore {
public:
    static void Register(Object& object);
    /// For an object that goes without having been destroyed: its constructor raised an error, or it lay on the stack.
    static void Forget(Object& object);

    static void DestroyNow(Object& object);
    static void PutOffDestruction(const AnyRef& object, double due);
    /// Destroys what is due at this frame's end.
    static void RunPutOffDestruction();
    /// Frees what was destroyed, but for objects whose routines go on; only when no call of one can be on the stack.
    static void FreeDestroyed();
    static void DestroyAll();

    static Scene& ActiveScene();
    static Scene& KeptScene();
    static std::shared_ptr<SceneLoad> QueueSceneLoad(std::string name, bool overFrames);
    static void DropSceneLoads();
    static void SetSceneSource(Scenes::Source source);
    static void RunSceneLoads();

    /// Calls every live, active component, the oldest first.
    static void TellAll(const std::function<void(Component&)>& call, const char* step);
    /// All components on active objects of the scenes, the oldest first.
    static std::vector<Ref<Component>> LiveComponents(const ClassTable& componentClass);

private:
    static void Release(Object& object);
    static void DestroyComponent(Component& component);
    static void DestroyTree(GameObject& root);
    static void RunDestroyStep(Component& component);
    static void RunDestroySteps(GameObject& object);
    static void ReleaseTree(GameObject& object);
    static void Close(Scene& scene);
    static void ReplaceScene(const std::string& name, const Scenes::SceneContent& content);
};

/// Copies scene roots as one, so that what they refer to in each other is copied too.
void InstantiateTogether(std::span<const Ref<GameObject>> sources);

/// Visits each item of a list that the visits themselves may change. An item met twice must bear it.
template <class T, class Visitor>
void Walk(const std::vector<T*>& list, Visitor&& visit) {
    for (size_t index = 0; index < list.size();) {
        T* item = list[index];
        if (!visit(*item)) return;
        if (index < list.size() && list[index] == item) ++index;
    }
}

/// For a catch block: what a step let out, with class and step.
void LogStepError(const Object& object, const char* step);

/// Calls a step and keeps what it lets out to itself.
template <class Call>
void Guarded(const Object& object, const char* step, Call&& call) {
    try {
        call();
    } catch (...) {
        LogStepError(object, step);
    }
}

} // namespace engine
