/*
 * Keeps a record and hands it on through the subclass's Set(), and finds an object's nearest
 * marker.
 */
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"

namespace game {

CLASS_TABLE(IgnoreGetComponentSetByComponentItemData)
CLASS_TABLE(SetToAllComponentItemDataComponents, METHOD(Refresh))

const engine::Component* IgnoreGetComponentSetByComponentItemData::Around(const engine::GameObject& object) {
    return object.FindComponentInParents(Class(), engine::Search::WithInactive);
}

void SetToAllComponentItemDataComponents::Set(const ComponentItemDataRef& data) {
    // Stored first, as the typed Set() reads it back through Data().
    m_data = data;
    Set();
}

} // namespace game
