#include "core/ComponentSingleton.h"
#include "core/Singleton.h"
#include "core/text/StringExtension.h"

namespace game {

namespace {

/// Marks the host object of a plain singleton.
class SingletonComponent : public engine::Component {
    ENGINE_CLASS(SingletonComponent, engine::Component)
};

CLASS_TABLE(SingletonComponent)

std::vector<AbstractSingleton*> g_singletons;
std::vector<engine::Ref<engine::Component>> g_componentSingletons;

} // namespace

std::string PlainTypeName(std::string_view cppName) {
    constexpr std::string_view gameNamespace = "game::";
    if (cppName.starts_with(gameNamespace)) cppName.remove_prefix(gameNamespace.size());
    std::string name(cppName);
    StringExtension::ReplaceAll(name, "::", ".");
    return name;
}

const std::vector<AbstractSingleton*>& SingletonManager::listCreatedSingleton() {
    return g_singletons;
}

void SingletonManager::Add(AbstractSingleton& singleton) {
    g_singletons.push_back(&singleton);
}

engine::Ref<engine::GameObject> SingletonManager::MakeHost(const std::string& typeName) {
    if (!engine::Engine::IsRunning()) return nullptr;
    const engine::Ref<engine::GameObject> host = engine::GameObject::Make("Singleton - " + typeName);
    host->KeepAcrossScenes();
    host->AddComponent<SingletonComponent>();
    return host;
}

void SingletonManager::RaiseRecursion(const std::string& typeName) {
    throw engine::Error("the constructor of " + typeName + " asks for " + typeName + " itself");
}

std::vector<engine::Ref<engine::Component>> ComponentSingletonManager::listCreatedSingleton() {
    std::erase_if(g_componentSingletons, [](const auto& singleton) { return !singleton; });
    return g_componentSingletons;
}

void ComponentSingletonManager::Add(const engine::Ref<engine::Component>& singleton) {
    g_componentSingletons.push_back(singleton);
}

} // namespace game
