#include "ui/parts/lists/FriendInvenMedals.h"

#include "core/scene/SceneObjects.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(FriendInvenMedals, OWNED_LIST_MEMBERS, FIELD(emptyMessageText), METHOD(Sort), METHOD(SetEmptyMessage))
CLASS_TABLE(FriendInvenMedalsPrefabParts, OWNED_LIST_PARTS_MEMBERS, METHOD(SetEmptyMessage))
CLASS_TABLE(FriendInvenItemSimple)
CLASS_TABLE(FriendInvenItemSimplePrefabParts, FIELD(m_SetOnce), FIELD(onClick))

void FriendInvenMedals::SortAndSet() {
    const auto source = SundriesFunc::FindInParents<FriendMedalItemsFrom>(&Owner());
    if (!source) return;
    // The source finds a record's index in its own list, which therefore takes the order that is shown.
    source->GetItems();
    onAskSortList.Call(source->items);
    Show(source->items);
}

bool FriendInvenMedals::SetEmptyMessage(const std::string& messageKey) {
    return Parts::SetTextKey(emptyMessageText, messageKey);
}

void FriendInvenMedalsPrefabParts::SetEmptyMessage(const std::string& messageKey) {
    if (const engine::Ref<FriendInvenMedals> list = PartsComponent()) list->SetEmptyMessage(messageKey);
}

bool FriendInvenItemSimplePrefabParts::OnCreateParts() {
    PartsComponent()->SetOnClick(ListItemView::Event::Listener::To<&FriendInvenItemSimplePrefabParts::OnSelect>(this));
    return true;
}

bool FriendInvenItemSimplePrefabParts::OnDestroyParts() {
    PartsComponent()->ResetAll();
    return true;
}

} // namespace game
