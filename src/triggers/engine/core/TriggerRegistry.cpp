/*
 * Keeps one registry for the whole program, filled at the first lookup, and finds component
 * classes in it by type and name.
 */
#include "triggers/engine/core/TriggerRegistry.h"

#include "triggers/TriggerFamilies.h"
#include "triggers/engine/core/TriggerSystem.h"

namespace game {

namespace {

std::optional<TriggerRegistry>& CachedRegistry() {
    static std::optional<TriggerRegistry> registry;
    return registry;
}

} // namespace

// The signature ends in "[Component = game::TriggerAction_Delay]".
std::string_view TriggerRegistry::NameIn(std::string_view signature) {
    signature.remove_suffix(1);
    const std::string_view className = signature.substr(signature.find_last_of(": ") + 1);
    // Cuts after the first underscore only: "TriggerAction_Delay" gives "Delay", and later
    // underscores stay.
    return className.substr(className.find('_') + 1);
}

void TriggerRegistry::Add(std::string_view name, const TriggerComponentClass& componentClass) {
    // A name already present for that component type keeps its first class. Only the pointer is
    // stored, so the class must outlive the registry.
    dicCachingComponent.at(static_cast<std::size_t>(componentClass.componentType)).emplace(name, &componentClass);
}

TriggerRegistry& TriggerSystem::GenerateClassCaching() {
    std::optional<TriggerRegistry>& registry = CachedRegistry();
    if (!registry) RegisterTriggerFamilies(registry.emplace());
    return *registry;
}

void TriggerSystem::ClearGeneratedClassCaching() {
    // References from GenerateClassCaching end here; the next lookup registers the families anew.
    CachedRegistry().reset();
}

const TriggerComponentClass* TriggerSystem::GetComponentClass(TriggerComponent::ComponentType componentType,
                                                              std::string_view componentName) {
    const TriggerRegistry::Classes& classes = GenerateClassCaching().Of(componentType);
    const auto found = classes.find(componentName);
    return found == classes.end() ? nullptr : found->second;
}

} // namespace game
