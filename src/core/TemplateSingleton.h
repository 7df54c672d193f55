/// Component managers that are made from a built-in object template, as the UI manager is.
#pragma once

#include "core/TypeName.h"
#include "engine/content/Resources.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"

namespace game {

class TemplateSingletonSetting {
public:
    virtual ~TemplateSingletonSetting() = default;
    virtual std::string ResourcePath() const = 0;
    virtual bool DontDestroyOnLoad() const = 0;
};

template <class T, class Setting>
class TemplateSingleton {
public:
    /// Raises an Error when the template is missing; the next call tries again.
    static engine::Ref<T> Instance() {
        if (!s_instance) [[unlikely]]
            Make();
        return s_instance;
    }
    static engine::Ref<T> GetInstance() { return Instance(); }
    static bool hasInstance() { return static_cast<bool>(s_instance); }

private:
    static void Make() {
        // The copy's own creation steps may ask for it.
        if (s_making) {
            const std::vector<engine::Ref<T>> living = engine::Scenes::Find<T>();
            if (!living.empty()) s_instance = living.front();
            return;
        }
        const Setting setting;
        const engine::Ref<engine::GameObject> source =
            engine::Resources::Load<engine::GameObject>(setting.ResourcePath());
        if (!source || !source->template GetComponent<T>())
            throw engine::Error("there is no built-in template \"" + setting.ResourcePath() + "\" with a " +
                                TypeName<T>());
        s_making = true;
        const engine::Ref<engine::GameObject> copy = engine::Instantiate(source);
        s_making = false;
        if (!copy) return;
        std::string name = TypeName<T>();
        std::erase(name, '.');
        copy->SetName("TemplateSingleton - " + name);
        if (setting.DontDestroyOnLoad()) copy->KeepAcrossScenes();
        s_instance = copy->template GetComponent<T>();
    }

    static inline engine::Ref<T> s_instance;
    static inline bool s_making = false;
};

} // namespace game
