/// Pushes one record to all parts of a cell that can show it. Each family of parts has its own:
///
///     class SetToAllToastComponents : public SetToAllComponentItemDataComponentsWithType<ToastData> { ...
#pragma once

#include "core/ComponentEx.h"
#include "records/ComponentItemData.h"
#include "ui/framework/views/ViewParameters.h"

namespace game {

/// What lies below the marked object belongs to broadcasters in there; those outside reach the object itself at most.
class IgnoreGetComponentSetByComponentItemData : public engine::Component {
    ENGINE_CLASS(IgnoreGetComponentSetByComponentItemData, engine::Component)

public:
    /// The nearest mark, the object's own included; null for none.
    static const engine::Component* Around(const engine::GameObject& object);
};

namespace SundriesFunc {

/// The components that a broadcaster on the object serves, inactive ones included.
template <class T>
std::vector<engine::Ref<T>> GetComponentsIgnoreSetByItemData(const engine::GameObject& object) {
    using Marker = IgnoreGetComponentSetByComponentItemData;
    std::vector<engine::Ref<T>> found = object.GetComponentsInChildren<T>(engine::Search::WithInactive);
    std::erase_if(found, [own = Marker::Around(object)](const engine::Ref<T>& component) {
        const engine::Component* marker = Marker::Around(component->Owner());
        return marker && marker != own && &marker->Owner() != &component->Owner();
    });
    return found;
}

} // namespace SundriesFunc

class SetToAllComponentItemDataComponents : public ComponentEx {
    ENGINE_CLASS(SetToAllComponentItemDataComponents, ComponentEx)

public:
    const ComponentItemDataRef& Data() const { return m_data; }
    /// Keeps the record and pushes it. Families collect their parts at the first call, then call the base's.
    virtual void Set(const ComponentItemDataRef& data);
    /// What the cell was told in its parameter text.
    virtual void SetParameters(const ViewParameters& parameters) {}
    /// Shows the record as if it were new.
    void Refresh() { Set(ComponentItemDataRef(m_data)); }

protected:
    /// False when there is nothing to push.
    virtual bool Set() = 0;

private:
    ComponentItemDataRef m_data;
};

/// `T` is the record that it takes; others leave its parts as they are.
template <class T>
class SetToAllComponentItemDataComponentsWithType : public SetToAllComponentItemDataComponents {
public:
    std::shared_ptr<T> Data() const {
        return std::dynamic_pointer_cast<T>(SetToAllComponentItemDataComponents::Data());
    }

protected:
    bool Set() override { return Data() != nullptr; }
};

} // namespace game
