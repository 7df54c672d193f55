/*
 * Fills map records from table rows: the id setters look the row up and pass it to Set, which
 * copies out the id and, for chapters and areas, the pin. A missing row leaves a world unchanged,
 * but makes a chapter or an area give up its id and row.
 */
#include "records/stages/MapData.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "tables/GTableMng.h"
#include "tables/rows/RuleGetters.h"

namespace game {

namespace {

void PinOnMap(ComponentItemData& data, std::int32_t x, std::int32_t y) {
    data.rect.x = data.localPosition.x = static_cast<float>(x);
    data.rect.y = data.localPosition.y = static_cast<float>(y);
}

} // namespace

bool WorldData::SetWorldID(std::int32_t id) {
    return Set(GTableMng::Instance().Key2Item<THWorldTable>(id));
}

bool WorldData::Set(const THWorldTable* row) {
    // Refresh on a world without a row ends here and changes nothing.
    if (!row) return false;
    worldTableItem = row;
    key = worldID = row->key;
    return true;
}

void WorldData::Clear() {
    key = worldID = NO_ID;
    worldTableItem = nullptr;
}

NewState ChapterData::newState() const {
    return UserPlayerPrefs::GetEnum(keyOfNewState, NewState::New);
}

void ChapterData::SetNewState(NewState state) {
    UserPlayerPrefs::SetEnum(keyOfNewState, state);
}

bool ChapterData::SetChapterID(std::int32_t id) {
    return Set(GTableMng::Instance().Key2Item<THChapterTable>(id));
}

bool ChapterData::Set(const THChapterTable* row) {
    if (!row) {
        Clear();
        return false;
    }
    chapterTableItem = row;
    key = chapterID = row->key;
    // Chapter 12 keeps its mark under CHAPTER_NEW_STATE_12. Both mark methods use this string, so
    // they need a successful Set first.
    keyOfNewState = "CHAPTER_NEW_STATE_" + std::to_string(chapterID);
    PinOnMap(*this, row->pinX, row->pinY);
    viewType = THChapterTypeRuleTestGetter::GetViewType(row->chapterType);
    worldType = THChapterTypeRuleTestGetter::GetWorldMode(row->chapterType);
    return true;
}

void ChapterData::Clear() {
    chapterID = NO_ID;
    chapterTableItem = nullptr;
}

bool AreaData::SetAreaID(std::int32_t id) {
    return Set(GTableMng::Instance().Key2Item<THAreaTable>(id));
}

bool AreaData::Set(const THAreaTable* row) {
    if (!row) {
        Clear();
        // Clear resets only the ids. If the row stayed, hasItem would still be true and Refresh
        // would bring the old area back.
        areaTableItem = nullptr;
        return false;
    }
    areaTableItem = row;
    key = areaID = row->key;
    PinOnMap(*this, row->pinX, row->pinY);
    return true;
}

} // namespace game
