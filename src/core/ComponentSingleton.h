/// Managers that are components: `class TimeManager : public ComponentEx, public ComponentSingleton<TimeManager>`.
#pragma once

#include "core/TypeName.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Scenes.h"

#include <vector>

namespace game {

/// The component singletons that were made by being asked for, in that order; adopted ones aren't among them.
class ComponentSingletonManager {
public:
    static std::vector<engine::Ref<engine::Component>> listCreatedSingleton();

private:
    template <class T>
    friend class ComponentSingleton;

    static void Add(const engine::Ref<engine::Component>& singleton);
};

/// A class with the mark SINGLETON_DESTROYABLE, or a base that has it, goes with its scene.
#define SINGLETON_DESTROYABLE MARK("SingletonDestroyable", nullptr, 0, 0)

template <class T>
class ComponentSingleton {
public:
    /// Finds an active one in the scenes or makes one. Absent only while no engine runs, as at its end.
    static engine::Ref<T> Instance() {
        if (!s_instance) [[unlikely]]
            FindOrMake();
        return s_instance;
    }
    static engine::Ref<T> GetInstance() { return Instance(); }
    static void CreateInstance() { Instance(); }
    static bool IsCreated() { return static_cast<bool>(s_instance); }

private:
    static void FindOrMake() {
        if (!engine::Engine::IsRunning()) return;
        const std::vector<engine::Ref<T>> living = engine::Scenes::Find<T>();
        if (!living.empty()) {
            s_instance = living.front();
        } else {
            std::string name = TypeName<T>();
            std::erase(name, '.');
            const engine::Ref<T> made = engine::GameObject::Make(std::move(name))->template AddComponent<T>();
            if (!made) return;
            s_instance = made;
            ComponentSingletonManager::Add(made);
        }
        if (!T::Class().HasMark("SingletonDestroyable")) s_instance->Owner().KeepAcrossScenes();
    }

    static inline engine::Ref<T> s_instance;
};

} // namespace game
