/*
 * Reads and sets the `blockInvoke` switch of the OnUpdateItems found through a list; a null list
 * reads as false and ignores the setting.
 */
#include "ui/parts/lists/OwnedList.h"

#include "ui/parts/lists/OnUpdateItems.h"

namespace game {

bool IsUpdateBlocked(const engine::Ref<FreeList>& list) {
    const engine::Ref<OnUpdateItems> listener = list ? list->GetComponent<OnUpdateItems>() : nullptr;
    return listener && listener->blockInvoke;
}

void BlockUpdate(const engine::Ref<FreeList>& list, bool blocks) {
    if (const auto listener = list ? list->GetComponent<OnUpdateItems>() : nullptr) listener->blockInvoke = blocks;
}

} // namespace game
