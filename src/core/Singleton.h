/// Plain managers, one of each for the whole process: `class Config : public Singleton<Config>`, with a private
/// constructor that only sets fields, and `friend Singleton`.
#pragma once

#include "core/TypeName.h"
#include "engine/objects/GameObject.h"

#include <vector>

namespace game {

class AbstractSingleton {
public:
    virtual ~AbstractSingleton() = default;
    virtual void Initialization() = 0;
    virtual void Finalization() = 0;
};

/// Every plain singleton made so far, in that order; for those who visit all managers.
class SingletonManager {
public:
    static const std::vector<AbstractSingleton*>& listCreatedSingleton();

private:
    template <class T>
    friend class Singleton;

    static void Add(AbstractSingleton& singleton);
    static engine::Ref<engine::GameObject> MakeHost(const std::string& typeName);
    [[noreturn]] static void RaiseRecursion(const std::string& typeName);
};

template <class T>
class Singleton : public AbstractSingleton {
public:
    static T& Instance() {
        if (!s_instance) [[unlikely]]
            Create();
        return *s_instance;
    }

    /// The scene object that the manager's own objects stand below. Made again when somebody destroyed it.
    static engine::Ref<engine::GameObject> rootHierarchy() {
        Instance();
        if (!s_rootHierarchy) s_rootHierarchy = SingletonManager::MakeHost(TypeName<T>());
        return s_rootHierarchy;
    }

    static bool isInitialized() {
        Instance();
        return s_isInitialized;
    }

    void Initialization() override { s_isInitialized = true; }
    void Finalization() override { s_isInitialized = false; }

protected:
    Singleton() = default;

private:
    struct Creating {
        Creating() { s_creating = true; }
        ~Creating() { s_creating = false; }
    };

    static void Create() {
        static_assert(!std::is_default_constructible_v<T>, "This Class Include the Public Constructor");
        if (s_creating) SingletonManager::RaiseRecursion(TypeName<T>());
        const Creating creating;
        s_instance = new T; // for the process: statics may ask for it until the very end
        SingletonManager::Add(*s_instance);
        s_rootHierarchy = SingletonManager::MakeHost(TypeName<T>());
    }

    static inline T* s_instance = nullptr;
    static inline engine::Ref<engine::GameObject> s_rootHierarchy;
    static inline bool s_isInitialized = false;
    static inline bool s_creating = false;
};

} // namespace game
