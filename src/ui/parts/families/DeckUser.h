/// The deck of another player, from a server's records.
#pragma once

#include "records/server/InventoryRecords.h"
#include "ui/components/lists/FreeList.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {
struct PVPTargetUserDetail;
}

namespace game::Parts::Medals {

/// The cell of one medal.
class DeckUserMedal : public ListItemView {
    ENGINE_CLASS(DeckUserMedal, ListItemView)

public:
    void SetData(const ComponentItemDataRef& data) override;
    void OnLongPress() override;

private:
    ObjectRef item; // hidden in an empty slot
};

class DeckUserMedalItems : public FreeListWithType<UserMedalData> {
    ENGINE_CLASS(DeckUserMedalItems, FreeListWithType<UserMedalData>)

public:
    /// An absent medal is an empty slot.
    void SetMedals(const std::vector<Ref<QZMedal>>& medals);

private:
    ObjectRef positions; // its children stand where the cells are to
};

/// Makes live medals and items of the records, so that the parts of the cells find them; they go with it.
class DeckUser : public View {
    ENGINE_CLASS(DeckUser, View)

public:
    /// Nothing happens without a list of medals.
    void SetDeck(std::int64_t userNo, const RecordList<game::MedalInfo>& medals, const RecordList<ItemInfo>& items);
    void Clear(bool clearList);

protected:
    void OnViewDestroy() override;

private:
    Ref<DeckUserMedalItems> items;
    bool virtualUniqueID = false; // keeps them apart from the live ones of the same player

    std::vector<unique::id> m_listItem; // those that it has made
    std::vector<unique::id> m_listMedal;
};

class DeckUserPrefabParts : public PrefabPartsWithType<DeckUser> {
    ENGINE_CLASS(DeckUserPrefabParts, PrefabPartsWithType<DeckUser>)

public:
    void SetDeck(std::int64_t userNo, const RecordList<game::MedalInfo>& medals, const RecordList<ItemInfo>& items) {
        if (const Ref<DeckUser> deck = PartsComponent()) deck->SetDeck(userNo, medals, items);
    }
    void SetDeck(const PVPTargetUserDetail& deck);
    void Clear(bool clearList) {
        if (const Ref<DeckUser> deck = PartsComponent()) deck->Clear(clearList);
    }
};

} // namespace game::Parts::Medals
