/// The sources of the owned lists: each turns an inventory into records. A thing keeps its record for as long as it is
/// listed; after that the record is cleared, so whoever still holds it sees an empty one.
#pragma once

#include "records/medals/MedalData.h"
#include "ui/parts/lists/OwnedList.h"

#include <unordered_map>
#include <unordered_set>

namespace engine {
class Button;
} // namespace engine

namespace game {

class MedalInven;

/// The records of a source from one build to the next.
template <class T>
class KeptRecords {
public:
    const std::shared_ptr<T>& Of(const unique::id& uniqueID) {
        std::shared_ptr<T>& record = m_records[uniqueID];
        if (!record) record = std::make_shared<T>();
        return record;
    }
    void ClearAllBut(const auto& listed) {
        std::unordered_set<const BaseItemData*> staying(listed.size());
        for (const auto& record : listed)
            staying.insert(record.get());
        std::erase_if(m_records, [&](const auto& entry) {
            if (staying.contains(entry.second.get())) return false;
            entry.second->Clear();
            return true;
        });
    }

private:
    std::unordered_map<unique::id, std::shared_ptr<T>> m_records;
};

/// A screen's rule for what its list shows.
class MyItemsFromFilter : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(MyItemsFromFilter, BindFiendsByViewTableEditor)

public:
    virtual bool CheckItemIsValid(const BaseItemData& item) = 0;
    /// Whether the rule has changed since the last build.
    virtual bool IsModified() = 0;
};

/// A source that builds only when its holder has changed.
template <class T>
class RefreshedSource : public BindFiendsByViewTableEditor {
public:
    /// True when `items` is new and must be shown.
    virtual bool RefreshItems() = 0;
    /// -1 for none.
    virtual int FindIndex(const unique::id& uniqueID) const { return FindIndexByUniqueID(items, uniqueID); }

    ItemListOf<T> items;
    /// Switch it off where one list serves several tabs.
    bool checkLastUpdatedTime = true;

protected:
    /// Empties `items`, unless nothing has changed since the last build.
    bool BeginBuild(std::uint32_t changeCount, const engine::Ref<MyItemsFromFilter>& filter = nullptr) {
        if (checkLastUpdatedTime && m_builtAt == changeCount && !(filter && filter->IsModified())) return false;
        m_builtAt = changeCount;
        items.clear();
        return true;
    }
    /// The next build counts, though the holder may be as it was.
    void BuildAgain() { m_builtAt.reset(); }

private:
    std::optional<std::uint32_t> m_builtAt;
};

/// Which of the player's medals a source lists.
struct MedalChoice {
    bool Lists(const QZMedal& medal) const;

    std::int32_t showSameCharlistTableIDOnly = 0; ///< 0 for all characters.
    std::vector<unique::id> listIgnoreMedalUnique;
};

// Medals

class MyMedalItemsFrom : public RefreshedSource<MyMedalData> {
    ENGINE_CLASS(MyMedalItemsFrom, RefreshedSource<MyMedalData>)
};

class MyItemsFromMedal : public MyMedalItemsFrom, public MedalChoice {
    ENGINE_CLASS(MyItemsFromMedal, MyMedalItemsFrom)

public:
    bool RefreshItems() override;
    /// Whether it is in the deck of the editor around the source.
    bool IsUsed(const engine::Ref<QZMedal>& medal) const;

    bool showAllSlot = false; ///< Empty records fill the list up to the inventory's size.
    engine::Ref<MyItemsFromFilter> itemFilter;

private:
    KeptRecords<MyMedalData> m_itemDictionary;
};

/// Tells every record which type of stage is chosen.
class MyItemsFromMedalForStage : public MyItemsFromMedal {
    ENGINE_CLASS(MyItemsFromMedalForStage, MyItemsFromMedal)

public:
    bool RefreshItems() override;
};

// Items

/// `MyQZItems::From`
class MyQZItemsFrom : public RefreshedSource<MyItemData> {
    ENGINE_CLASS(MyQZItemsFrom, RefreshedSource<MyItemData>)
};

/// Equipment, souls, and the stacks that aren't used up; no parts of the avatar and no decorations.
class MyItemsFromQZItem : public MyQZItemsFrom {
    ENGINE_CLASS(MyItemsFromQZItem, MyQZItemsFrom)

public:
    bool RefreshItems() override;
    /// The medal that the items are listed for, from the next build on: what it wears is marked as its own.
    void SetUniqueCharacterID(const unique::id& uniqueID) {
        if (std::exchange(m_uniqueCharacterID, uniqueID) != uniqueID) BuildAgain();
    }
    template <std::derived_from<MedalData> Medal>
    void SetUniqueCharacterID(std::shared_ptr<Medal> medal) {
        SetUniqueCharacterID(medal->UniqueID());
    }

    bool showAllSlot = false;
    engine::Ref<MyItemsFromFilter> itemFilter;
    // For the screens.
    engine::Ref<engine::Button> setEquipButton;
    engine::Ref<engine::Button> unSetEquipButton;

private:
    KeptRecords<MyItemData> m_itemDictionary;
    unique::id m_uniqueCharacterID;
};

// Medals and items in one list

/// A source of rewards.
class MyItemsFrom : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(MyItemsFrom, BindFiendsByViewTableEditor)

public:
    virtual const ItemListOf<BaseItemData>& GetItems() = 0;
    virtual int FindIndex(const unique::id& uniqueID) const { return FindIndexByUniqueID(items, uniqueID); }

    ItemListOf<BaseItemData> items;
};

/// `MyItems::From`
class MyMixedItemsFrom : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(MyMixedItemsFrom, BindFiendsByViewTableEditor)

public:
    virtual const ItemListOf<BaseItemData>& GetItems() = 0;
};

/// All medals, then all items, built anew at every call.
class MyItemsFromMedalAndItem : public MyMixedItemsFrom, public MedalChoice {
    ENGINE_CLASS(MyItemsFromMedalAndItem, MyMixedItemsFrom)

public:
    static constexpr std::int32_t MedalViewType = 0;
    static constexpr std::int32_t ItemViewType = 1;

    const ItemListOf<BaseItemData>& GetItems() override;
    /// The source only keeps the types. The list filters by them.
    void SetItemTypes(std::vector<TableEnum::ItemType> types) { itemTypes = std::move(types); }

    bool showAllSlot = false;
    std::vector<TableEnum::ItemType> itemTypes;

private:
    void AddMedals(const MedalInven& inventory);
    void AddItems();

    ItemListOf<BaseItemData> m_items;
    KeptRecords<MyMedalData> m_medalItemDictionary;
    KeptRecords<MyItemData> m_qzItemDictionary;
};

// Friends' medals

class FriendMedalsFrom : public RefreshedSource<FriendMedalData> {
    ENGINE_CLASS(FriendMedalsFrom, RefreshedSource<FriendMedalData>)
};

/// What friends lend for a stage, then what the system's friends do.
class MyItemsFromFriendMedal : public FriendMedalsFrom {
    ENGINE_CLASS(MyItemsFromFriendMedal, FriendMedalsFrom)

public:
    bool RefreshItems() override;
    int FindIndex(const unique::id& uniqueID) const override;
    std::shared_ptr<FriendMedalData> CreateFriendMedalData(const QZMedal& medal, std::shared_ptr<FriendInfo> info,
                                                           bool isSystem);
    /// Whether it is in the deck of the editor around the source.
    bool IsUsed(const engine::Ref<QZMedal>& medal) const;

private:
    KeptRecords<FriendMedalData> m_itemDictionary;
};

class FriendMedalItemsFrom : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(FriendMedalItemsFrom, BindFiendsByViewTableEditor)

public:
    virtual const ItemListOf<FriendInvenMedalData>& GetItems() = 0;
    virtual int FindIndex(const unique::id& uniqueID) const { return FindIndexByUniqueID(items, uniqueID); }

    ItemListOf<FriendInvenMedalData> items;
};

/// The medals of the friend whose lobby is visited, in new records at every call.
class FriendInvenItemsFromMedal : public FriendMedalItemsFrom {
    ENGINE_CLASS(FriendInvenItemsFromMedal, FriendMedalItemsFrom)

public:
    const ItemListOf<FriendInvenMedalData>& GetItems() override;
};

} // namespace game
