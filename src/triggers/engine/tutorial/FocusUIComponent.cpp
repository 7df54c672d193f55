#include "triggers/engine/tutorial/FocusUIComponent.h"

namespace game {

CLASS_TABLE(FocusUIComponent)

// TODO: make the view, lay its frame around the target and open it.
engine::Ref<FocusUIComponent> FocusUIComponent::Open(const engine::Ref<engine::Component>&, const Options&) {
    return nullptr;
}

} // namespace game
