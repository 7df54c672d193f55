#include "battle/pvp/OneTimeObjects.h"

#include "core/scene/SceneObjects.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"

namespace game {

namespace {

void FillSavedDeck(DeckHelper& helper, std::span<const unique::id> medals) {
    for (int index = 0; const unique::id& medal : medals)
        helper.SetSavedSlot(index++, medal);
}

} // namespace

void OneTimeObjects::Add(engine::GameObject& object, engine::GameObject& keeper) {
    listOneTimeObject.push_back(&object);
    object.SetParent(&keeper);
}

void OneTimeObjects::BorrowDeck(const std::shared_ptr<DeckHelper>& helper, std::span<const unique::id> medals) {
    m_ownDecks.try_emplace(helper, helper->deck());
    FillSavedDeck(*helper, medals);
}

void OneTimeObjects::Clear() {
    for (const engine::Ref<engine::GameObject>& object : std::exchange(listOneTimeObject, {})) {
        if (!object) continue;
        // Removing frees the id at once, for the one that stood aside.
        if (const auto medal = object->GetComponent<QZMedal>())
            QZMedal::Remove(medal);
        else if (const auto item = object->GetComponent<QZItem>())
            QZItem::Remove(item);
        else
            SundriesFunc::DestroyImmediate(object);
    }
    Association<QZMedal>::RestoreAllReserve();
    Association<QZItem>::RestoreAllReserve();
    for (const auto& [helper, medals] : std::exchange(m_ownDecks, {}))
        FillSavedDeck(*helper, medals);
}

} // namespace game
