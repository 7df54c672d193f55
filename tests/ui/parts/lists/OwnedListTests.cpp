#include "core/prefs/UserPlayerPrefs.h"
#include "engine/objects/Instantiate.h"
#include "screens/medal/SellMyBaseItems.h"
#include "tests/state/InventoryFixture.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"
#include "ui/parts/lists/MyItems.h"
#include "ui/parts/lists/MyMedalItems.h"
#include "ui/parts/lists/MyQZItems.h"
#include "ui/parts/lists/OwnedSelections.h"

using engine::GameObject;
using engine::Ref;

namespace game {
namespace {

class OwnedListTest : public InventoryFixture {
protected:
    OwnedListTest() {
        UserPlayerPrefs::Load("tag");
        MessageAlarmUI::enableMessageAlarm = false;
    }

    /// Of an object with these components. Its lists have no cells.
    template <class T>
    Ref<T> Make(const std::string& components) {
        m_folder.Write("tables/Screen.prefab", "object Screen { " + components + " }");
        engine::Resources::SetFolders({m_folder.Path() + "/tables"});
        return engine::Instantiate(engine::Resources::Load<GameObject>("Screen"))->GetComponent<T>();
    }
    /// 0 for an empty slot.
    static Serials Listed(const auto& records) {
        Serials serials;
        for (const auto& record : records)
            serials.push_back(record->UniqueID().osn);
        return serials;
    }
    std::shared_ptr<MyItemData> RecordOfItem(std::int64_t serial) const {
        const auto record = std::make_shared<MyItemData>();
        record->Set(Item(serial));
        return record;
    }
};

TEST_F(OwnedListTest, AMedalKeepsItsRecordUntilItLeaves) {
    const auto source = Make<MyItemsFromMedal>("MyItemsFromMedal { showAllSlot = true }");
    EXPECT_TRUE(source->RefreshItems());
    EXPECT_FALSE(source->RefreshItems());
    const auto before = source->items;
    EXPECT_EQ(Listed(before), (Serials{1, 2, 3, 0}));

    m_medals->Remove(Own(2)); // in the same frame
    source->listIgnoreMedalUnique = {Own(1)};
    EXPECT_TRUE(source->RefreshItems());
    EXPECT_EQ(Listed(source->items), (Serials{3, 0, 0}));
    EXPECT_EQ(source->items[0], before[2]);
    EXPECT_FALSE(before[0]->HasItem() || before[1]->HasItem());
}

TEST_F(OwnedListTest, MedalsGoByTheChosenOrderThenByTheOthers) {
    const auto list = Make<MyMedalItems>(R"(
        MyItemsFromMedal { showAllSlot = true }
        MyMedalItems { onAskSortList = [@/:SortMedals.Sort] }
        SortMedals {
            sortSubButtons = @Options, sortType = "medal", sortOptions = [Level, Rank, Deck]
            onSelected = [@/:MyMedalItems.Sort]
        }
        object Options { object Level {} object Rank {} object Deck {} object Line {} })");
    const Ref<SortMedals> group = list->GetComponent<SortMedals>();
    int defaultIndex = -1;
    list->onSetDefaultIndex.Add({list, [&](int index) { defaultIndex = index; }});
    list->selectedUniqueID = Own(2);
    list->SortAndSet();
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 1, 2, 0}));
    EXPECT_EQ(defaultIndex, 2);
    EXPECT_FALSE(UserPlayerPrefs::HasKey("LAST_SORT_TYPE_MEDAL"));

    group->SelectSortSubButton(Sort::SortOption::Deck);
    group->OnClickSortSubBotton(list->Owner().FindByName("Line"));
    EXPECT_EQ(Listed(list->Items()), (Serials{1, 3, 2, 0}));
    EXPECT_EQ(UserPlayerPrefs::GetInt("LAST_SORT_TYPE_MEDAL"), 5);

    // Not even the screen's own order brings an empty slot forward.
    group->SetCustomSort([](const MedalData& first, const MedalData& second) {
        return static_cast<int>(first.UniqueID().osn - second.UniqueID().osn);
    });
    list->Sort();
    EXPECT_EQ(Listed(list->Items()), (Serials{1, 2, 3, 0}));
}

TEST_F(OwnedListTest, ItemsAreListedByCategory) {
    using enum TableEnum::Inven;
    using Type = TableEnum::ItemType;
    const auto list = Make<MyQZItems>("MyItemsFromQZItem { checkLastUpdatedTime = false } MyQZItems {}");
    const std::tuple<TableEnum::Inven, Type, Serials> cases[] = {
        {None, Type::None, {11, 12, 13, 14}}, {Equip, Type::None, {11, 13}}, {Etc, Type::Char_Exp, {14}},
        {Etc, Type::Char_Rankup, {}},         {None, Type::Char_Exp, {}},
    };
    for (const auto& [kind, type, serials] : cases) {
        list->SetItemCategory(kind, type);
        list->SortAndSet();
        EXPECT_EQ(Listed(list->Items()), serials);
    }
    Item(14)->SetNew(true);
    list->SetItemCategory(Equip, Type::None);
    list->SortAndSetClearNew();
    EXPECT_EQ(Item(14)->newState(), NewState::Old);
}

TEST_F(OwnedListTest, AMixedListSortsWhatItShows) {
    const auto list = Make<MyItems>(R"(
        MyItemsFromMedalAndItem {}
        MyItems { onAskSortList = [@/:SortBaseItems.Sort], onClickView = [@/:MyItemsSelect.OnClickView] }
        SortBaseItems { sortOptions = [Level] }
        MyItemsSelect { unselectableWithLockedMedal = true })");
    list->SortAndSet();
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 1, 2, 11, 13, 12, 14, 15}));
    list->GetComponent<SortBaseItems>()->SetLastSortOption(Sort::SortOption::GetTime);
    list->Sort();
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 2, 1, 13, 11, 12, 14, 15}));

    list->SetItemTypes({TableEnum::ItemType::Soul, TableEnum::ItemType::Char});
    list->SetFilteredData();
    EXPECT_EQ(Listed(list->Items()), (Serials{3, 2, 1, 12}));
    list->Select(Own(3));
    list->Select(Own(1)); // it is locked
    EXPECT_EQ(list->GetComponent<MyItemsSelect>()->lastSelectedData()->UniqueID(), Own(3));
}

TEST_F(OwnedListTest, ASaleCountsUnitsAndLeavesNoCountBehind) {
    const auto selection = Make<MyQZItemsSelect_Sell>(R"(
        SellMyItems_Consumable { maxCountKey = "ITEM_SELL_MAX_COUNT" }
        MyQZItemsSelect_Sell {
            sellMyItems = @/:SellMyItems_Consumable, onSelectedMultiData = [@/:SellMyItems_Consumable.OnSelectedMultiData]
        })");
    selection->SetToggleMode(true);
    selection->SelectView(0, RecordOfItem(13));
    EXPECT_EQ(Item(13)->data()->selectCount, 1);
    EXPECT_TRUE(selection->IsPossibleToSelectMulti(RecordOfItem(11)));
    EXPECT_FALSE(selection->IsPossibleToSelectMulti(RecordOfItem(15))); // it has no price

    Item(13)->data()->selectCount = selection->GetComponent<SellMyItems>()->maxCount();
    EXPECT_FALSE(selection->IsPossibleToSelectMulti(RecordOfItem(11)));
    engine::DestroyNow(&selection->Owner());
    EXPECT_EQ(Item(13)->data()->selectCount, 0);
}

TEST_F(OwnedListTest, TheTrainTakesNoMedalWithoutHp) {
    const auto selection = Make<MedalListSelect_UsingStage>("MedalListSelect_UsingStage {}");
    const auto medal = std::make_shared<MyMedalData>();
    medal->Set(Medal(3));
    medal->UsingStageType = TableEnum::StageType::Train;
    selection->OnClickView(0, medal);
    EXPECT_FALSE(selection->lastSelectedData());
    medal->remainHpRatio = 1;
    selection->OnClickView(0, medal);
    EXPECT_EQ(selection->lastSelectedData(), medal);
}

TEST_F(OwnedListTest, AConsumableAsksForOneUseUnlessItIsAnotherCharacters) {
    const auto popup = Make<InventoryDetailConsumable>(R"(
        SetToAllMyItemComponents {} SetToAllMyMedalComponents {}
        InventoryDetailConsumable {
            setToAllMyItem = @/:SetToAllMyItemComponents, setToAllMyMedal = @/:SetToAllMyMedalComponents, item = @Item
        }
        object Item { MyItemSimplePrefabParts {} })");
    Serials asked;
    popup->onAskAddExpEvent.Add({popup, [&](auto medal, auto item, int count) {
                                     asked = {medal->UniqueID().osn, item->UniqueID().osn, count};
                                 }});
    const auto medal = std::make_shared<MyMedalData>();
    medal->Set(Medal(2));
    popup->Set(medal, RecordOfItem(14));
    popup->SetSellOrUseCount(50);
    EXPECT_EQ(popup->sellOrUseCount(), 6);

    Item(14)->itemBase()->privateCharID = 1001;
    popup->OnClickDoButtonWithData();
    EXPECT_EQ(asked, Serials());
    Item(14)->itemBase()->privateCharID = 1003;
    popup->OnClickDoButtonWithData();
    EXPECT_EQ(asked, (Serials{2, 14, 1}));
}

} // namespace
} // namespace game
