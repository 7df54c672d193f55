/*
 * Builds the chapter list of the world map and handles its clicks and its marks. The items are
 * gathered from the current group to its worlds and from each world to its chapters, where the
 * filters apply. Scrolling comes after the items are set, because it looks for the selected
 * chapter among them.
 */
#include "screens/stage/map/ChapterItemsInWorldMap.h"

#include "screens/stage/map/WorldMapLimitScroll.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "tables/rows/RuleGetters.h"
#include "triggers/engine/TriggerAccess.h"

namespace game {

CLASS_TABLE(ChapterItemsInWorldMap, LIST_EVENTS, FIELD(m_InvisibleChapterTypes), FIELD(m_WorldMapLimitScroll),
            OVERLOAD(SetItems, void), OVERLOAD(SetItems, void, bool), OVERLOAD(SetItems, void, TableEnum::WorldMode),
            METHOD(OnClick), METHOD(SetSelectedChapterID), PROPERTY(selectedChapterID, SetSelectedChapterID))
CLASS_TABLE(ChapterItemInWorldMap, READ_ONLY_PROPERTY(chapterID), TRIGGER_ACCESS, READ_ONLY_PROPERTY(HasMainQuest),
            TRIGGER_ACCESS)
CLASS_TABLE(ChapterItemInWorldMapSelect)
CLASS_TABLE(ChapterItemsInWorldMapSelect, SUB_ITEMS_SELECT_MEMBERS, FIELD(listAlwaysSelectedChapterID))

void ChapterItemsInWorldMap::SetItems(bool scrollToSelectedChapter) {
    // Comes first, so that GetItems reads the stage state as it is after an expired wanted stage
    // has been dealt with.
    Holder<WantedDungeonTF>().RefreshStageIfWantedExpired();
    SetItems(GetItems());
    if (scrollToSelectedChapter) ScrollToSelectedChapter();
}

ChapterItemsInWorldMap::ItemList ChapterItemsInWorldMap::GetItems() const {
    // The group is captured by value, so the holder is asked once and not again for each row.
    const auto isOfGroup = [group = Holder<StageTF>().worldGroup()](const THWorldTable& row) {
        return row.group == group;
    };
    ItemList items;
    for (const THWorldTable* world : GTableMng::Instance().FindItems<THWorldTable>(isOfGroup))
        AddItems(world->key, items);
    return items;
}

void ChapterItemsInWorldMap::AddItems(std::int32_t worldID, ItemList& items) const {
    const auto isOfWorld = [=](const THChapterTable& row) { return row.worldTable == worldID; };
    for (const THChapterTable* row : GTableMng::Instance().FindItems<THChapterTable>(isOfWorld))
        AddItem(*row, items);
}

void ChapterItemsInWorldMap::AddItem(const THChapterTable& row, ItemList& items) const {
    namespace Rule = THChapterTypeRuleTestGetter;
    // A chapter has to pass three tests: the world mode of its type is present, it is unlocked or
    // its type shows when locked, and this map doesn't list the type as invisible. The last one
    // overrules the others, so an unlocked chapter of an invisible type is still left out.
    if (!StageTF::HasWorldType(Rule::GetWorldMode(row.chapterType))) return;
    if (!Holder<StageTF>().IsChapterUnlocked(row.key) && !Rule::GetShowWhenLocked(row.chapterType)) return;
    if (Parts::Contains(m_InvisibleChapterTypes, row.chapterType)) return;
    if (const auto data = std::make_shared<ChapterData>(); data->Set(&row)) items.push_back(data);
}

void ChapterItemsInWorldMap::ScrollToSelectedChapter() const {
    // The search runs over what the filters have let through. If the selected chapter was filtered
    // out, or none was selected, the map stays where it is.
    const auto selected = std::ranges::find(Items(), m_selectedChapterID, &ChapterData::chapterID);
    if (m_WorldMapLimitScroll && selected != Items().end())
        m_WorldMapLimitScroll->ScrollByItemPosition((*selected)->localPosition);
}

// Chapter 12 asks the guard with -12. A null item and a click that the guard turns down both do
// nothing.
void ChapterItemsInWorldMap::MoveToChapter(const Item& data) {
    // The key is below 0, since the guard's other keys are the numbers of objects.
    if (data && PreventDoubleClickManager::MayClick(-data->chapterID))
        Holder<StageTF>().ToggleAndMoveToChapterMap(data->chapterID, false);
}

bool ChapterItemInWorldMap::HasMainQuest() const {
    return Data() &&
           Parts::Contains(Holder<QuestTF>().GetQuestsTypesByChapterID(chapterID()), TableEnum::QuestType::Main_Quest);
}

bool ChapterItemsInWorldMapSelect::IsSelected(const Item& data) {
    // Listed chapters count as selected besides the one the base has chosen, so several can be
    // marked at once.
    return Base::IsSelected(data) || (data && Parts::Contains(listAlwaysSelectedChapterID, data->chapterID));
}

void ChapterItemsInWorldMapSelect::OnCreate() {
    Base::OnCreate();
    // The event is static and outlives this object, so OnDestroy has to remove the same handler,
    // or a later change would call into a destroyed list.
    StageTF::onChangeDayAndNight.Add<&Self::OnChangeDay>(this);
}

void ChapterItemsInWorldMapSelect::OnDestroy() {
    StageTF::onChangeDayAndNight.Remove<&Self::OnChangeDay>(this);
    Base::OnDestroy();
}

} // namespace game
