/// The components that a trigger file may name. The families add theirs in the order of triggers/TriggerFamilies.cpp.
#pragma once

#include "triggers/engine/core/TriggerComponent.h"

#include <array>
#include <initializer_list>
#include <unordered_map>

namespace game {

struct TriggerComponentClass {
    TriggerComponent::ComponentType componentType;
    TriggerComponent* (*make)();
    /// None for a name that no file can load.
    const TriggerRecordClass& (*record)();
};

class TriggerRegistry {
public:
    /// Names are literals, so they outlive the registry.
    using Classes = std::unordered_map<std::string_view, const TriggerComponentClass*>;

    /// Each under what follows the first "_" of its class's name: TriggerAction_Delay is "Delay".
    template <class... Components>
    void Add() {
        (Add(NameIn(SignatureWith<Components>()), s_class<Components>), ...);
    }
    /// One class under other names, or under many.
    template <class Component>
    void AddAs(std::initializer_list<std::string_view> names) {
        for (const std::string_view name : names)
            Add(name, s_class<Component>);
    }
    /// Names that are taken but have no parameter record: a file that uses one loads without that component.
    template <class Component>
    void AddWithoutRecord(std::initializer_list<std::string_view> names) {
        for (const std::string_view name : names)
            Add(name, s_classWithoutRecord<Component>);
    }

    const Classes& Of(TriggerComponent::ComponentType type) const {
        return dicCachingComponent.at(static_cast<std::size_t>(type));
    }

private:
    template <class Component>
    static TriggerComponent* Make() {
        return new Component;
    }
    template <class Component>
    static constexpr TriggerComponentClass s_class{Component::Kind, &Make<Component>, &Component::RecordClass};
    template <class Component>
    static constexpr TriggerComponentClass s_classWithoutRecord{Component::Kind, &Make<Component>, nullptr};

    template <class Component>
    static const char* SignatureWith() {
        return __PRETTY_FUNCTION__;
    }
    static std::string_view NameIn(std::string_view signature);

    /// The first class of a name keeps it.
    void Add(std::string_view name, const TriggerComponentClass& componentClass);

    std::array<Classes, 3> dicCachingComponent;
};

} // namespace game
