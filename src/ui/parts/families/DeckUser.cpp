/*
 * Shows another player's deck by turning server records into live objects and those into cells.
 * DeckUser::SetDeck makes the equipment first, then the medals, and passes the medals to
 * DeckUserMedalItems, which wraps each in a record and gives it a place. The ids of what was made
 * on the way are kept in two lists. Clear, which also runs when the view is destroyed, removes
 * just those and leaves alone what was found already live.
 */
#include "ui/parts/families/DeckUser.h"

#include "records/server/PvpRecords.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game::Parts::Medals {

CLASS_TABLE(DeckUserMedal, FIELD(item))
CLASS_TABLE(DeckUserMedalItems, FIELD(positions))
CLASS_TABLE(DeckUser, NEEDED_FIELD(items), FIELD(virtualUniqueID))
CLASS_TABLE(DeckUserPrefabParts)

namespace {

/// The live medal or item of that id. A new one stands below `owner` and is noted in `made`; one that was there before
/// stays its maker's.
template <class Live, class Info>
Ref<Live> FindOrMake(const unique::id& id, const Info& info, engine::GameObject& owner, std::vector<unique::id>& made) {
    if (const Ref<Live> found = Live::Search(id)) return found;
    const Ref<Live> live = Live::Create(id.usn, info, false);
    // A failed Create isn't noted, so Clear never asks for its removal. For a medal, the null goes
    // on to SetMedals as an empty slot.
    if (!live) return nullptr;
    live->Owner().SetParent(&owner);
    made.push_back(id);
    return live;
}

} // namespace

void DeckUserMedal::SetData(const ComponentItemDataRef& data) {
    Base::SetData(data);
    Parts::Show(item, BaseItemData::Has(std::dynamic_pointer_cast<MedalData>(data)));
}

void DeckUserMedal::OnLongPress() {
    const auto medal = std::dynamic_pointer_cast<UserMedalData>(Data());
    if (!BaseItemData::Has(medal)) return;
    // The id is compared with one built from its osn alone; if they are equal, the medal is shown
    // as the player's own.
    const bool isMine = medal->UniqueID() == unique::id::Create(medal->UniqueID().osn);
    const auto viewType = isMine ? MedalDetailViewType::Mine : MedalDetailViewType::Other;
    StartRoutine(MedalDetailPopup::Open(&Owner(), medal, viewType));
}

void DeckUserMedalItems::SetMedals(const std::vector<Ref<QZMedal>>& medals) {
    std::vector<std::shared_ptr<UserMedalData>> records;
    for (const Ref<QZMedal>& medal : medals) {
        const auto record = std::make_shared<UserMedalData>();
        record->Set(medal);
        // Absent medals are pushed too, so the count stays in step with the slots: the third medal
        // takes child 2 even if the second is absent. Medals beyond the last child keep the
        // record's default place.
        if (positions && records.size() < positions->ChildCount()) {
            const ObjectRef place = positions->Child(records.size());
            record->localPosition = {place->LocalPosition().x, place->LocalPosition().y};
            record->localScale = place->LocalScale();
        }
        records.push_back(record);
    }
    SetItems(std::move(records), ShowItems::Now, Tween::Yes);
}

void DeckUser::SetDeck(std::int64_t userNo, const RecordList<game::MedalInfo>& medalInfos,
                       const RecordList<ItemInfo>& itemInfos) {
    if (!medalInfos.IsPresent()) return;
    // With virtualUniqueID, medal 7 of player 42 is sought and made as {-42, 7}, so a live {42, 7}
    // is neither reused nor touched.
    const std::int64_t owner = virtualUniqueID ? -userNo : userNo;
    // Cells look for their medal's equipment as soon as they are shown.
    for (const auto& info : itemInfos)
        FindOrMake<QZItem>({owner, info->isn}, *info, Owner(), m_listItem);
    std::vector<Ref<QZMedal>> medals;
    for (const auto& info : medalInfos)
        medals.push_back(FindOrMake<QZMedal>({owner, info->medalNo}, *info, Owner(), m_listMedal));
    items->SetMedals(medals);
}

void DeckUser::Clear(bool clearList) {
    if (clearList) items->SetMedals({});
    // The list is emptied before the removals, so a second Clear finds nothing left to remove.
    for (const unique::id& id : std::exchange(m_listMedal, {}))
        QZMedal::Remove(id);
    for (const unique::id& id : std::exchange(m_listItem, {}))
        QZItem::Remove(id);
}

void DeckUser::OnViewDestroy() {
    Clear(false);
    Base::OnViewDestroy();
}

void DeckUserPrefabParts::SetDeck(const PVPTargetUserDetail& deck) {
    if (!deck.medals.IsPresent()) return;
    SetDeck(deck.userNo, std::vector<std::shared_ptr<game::MedalInfo>>(deck.medals.begin(), deck.medals.end()),
            deck.items);
}

} // namespace game::Parts::Medals
