/*
 * Falls back from the component to the class of the view to the object's own name, and writes a
 * component only where that search gives a different name.
 */
#include "ui/components/pool/ViewPoolName.h"

#include "ui/framework/views/View.h"

namespace game {

using engine::Ref;

CLASS_TABLE(ViewPoolName, FIELD(poolName))

std::string ViewPoolName::GetViewPoolName(const engine::GameObject& object) {
    // The component wins by being there, even with an empty poolName.
    if (const Ref<ViewPoolName> named = object.GetComponent<ViewPoolName>()) return named->poolName;
    if (const Ref<View> view = object.GetComponent<View>()) return view->GetClass().name;
    return object.Name();
}

void ViewPoolName::SetViewPoolName(engine::GameObject& object, const std::string& name) {
    if (GetViewPoolName(object) == name) return;
    Ref<ViewPoolName> named = object.GetComponent<ViewPoolName>();
    if (!named) named = object.AddComponent<ViewPoolName>();
    named->poolName = name;
}

} // namespace game
