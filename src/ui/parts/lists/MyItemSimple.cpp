#include "ui/parts/lists/MyItemSimple.h"

#include "core/scene/SceneObjects.h"
#include "records/medals/MedalData.h"
#include "triggers/engine/TriggerAccess.h"

namespace game {

CLASS_TABLE(MyItemSimple, FIELD(root), FIELD(hideObjectsWhenViewWillAppear), READ_ONLY_PROPERTY(charTableID),
            TRIGGER_ACCESS, READ_ONLY_PROPERTY(ownerUsn), TRIGGER_ACCESS, READ_ONLY_PROPERTY(itemTableID),
            TRIGGER_ACCESS, READ_ONLY_PROPERTY(slotIndex), TRIGGER_ACCESS)
CLASS_TABLE(MyItemSimplePrefabParts, FIELD(m_SetOnce), FIELD(onClick), FIELD(onPress))

std::int32_t MyItemSimple::charTableID() const {
    const auto medal = std::dynamic_pointer_cast<MedalData>(Data());
    return medal ? medal->CharacterID() : 0;
}

std::int32_t MyItemSimple::ownerUsn() const {
    const auto item = std::dynamic_pointer_cast<BaseItemData>(Data());
    return item ? static_cast<std::int32_t>(item->UniqueID().usn) : 0;
}

std::int32_t MyItemSimple::itemTableID() const {
    const auto item = std::dynamic_pointer_cast<ItemData>(Data());
    return item ? item->ItemID() : 0;
}

void MyItemSimple::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) return;
    for (const auto& object : hideObjectsWhenViewWillAppear)
        SundriesFunc::SetActive(object, false);
}

bool MyItemSimplePrefabParts::OnCreateParts() {
    PartsComponent()->SetOnClick(ListItemView::Event::Listener::To<&MyItemSimplePrefabParts::OnSelect>(this));
    PartsComponent()->SetOnPress(ListItemView::Event::Listener::To<&MyItemSimplePrefabParts::OnPress>(this));
    return true;
}

bool MyItemSimplePrefabParts::OnDestroyParts() {
    PartsComponent()->ResetAll();
    return true;
}

} // namespace game
