/*
 * Answers questions about a member of an enumeration from its row in a rule table. A getter asks
 * the shared table manager for the row whose named column holds the member, then reads one field
 * of it. Most value getters go through OrEmpty, which puts a blank row in place of null; the
 * GetItem functions pass the null on, so their callers must check.
 */
#include "tables/rows/RuleGetters.h"
#include "tables/GTableMng.h"

namespace game {

namespace {

// Row and Value are deduced from the lookup function, so handing over a namespace's own GetItem
// also picks the row type.
template <class Row, class Value>
const Row& OrEmpty(const Row* (*getItem)(Value), Value value) {
    // Static because a reference to it leaves the function; constexpr, so a row type must stay
    // constructible as a constant.
    static constexpr Row Empty{};
    const Row* row = getItem(value);
    return row ? *row : Empty;
}

const THStageDeckSave* GetDeckSave(TableEnum::StageType stageType) {
    // The column is named by text, so the compiler won't notice if the member is renamed.
    return GTableMng::Instance().Value2Item<THStageDeckSave>("stageType", stageType);
}

} // namespace

namespace THChapterTypeRuleTestGetter {

const THChapterTypeRule* GetItem(TableEnum::ChapterType chapterType) {
    return GTableMng::Instance().Value2Item<THChapterTypeRule>("chapterType", chapterType);
}

TableEnum::WorldMode GetWorldMode(TableEnum::ChapterType chapterType) {
    const THChapterTypeRule* rule = GetItem(chapterType);
    // Names Day outright, so the answer doesn't hang on the default of worldMode.
    return rule ? rule->worldMode : TableEnum::WorldMode::Day;
}

int32_t GetViewType(TableEnum::ChapterType chapterType) {
    return OrEmpty(GetItem, chapterType).viewType;
}

bool GetShowWhenLocked(TableEnum::ChapterType chapterType) {
    return OrEmpty(GetItem, chapterType).showWhenLocked != 0;
}

} // namespace THChapterTypeRuleTestGetter

namespace THStageDeckSaveGetter {

TableEnum::StageDeck GetDeckType(TableEnum::StageType stageType) {
    return OrEmpty(GetDeckSave, stageType).deckType;
}

TableEnum::StageVersus GetVersusType(TableEnum::StageType stageType) {
    return OrEmpty(GetDeckSave, stageType).versusType;
}

} // namespace THStageDeckSaveGetter

namespace THLockStateRuleTestGetter {

const THLockStateRuleTest* GetItem(TableEnum::LockState_Test lockState) {
    return GTableMng::Instance().Value2Item<THLockStateRuleTest>("lockState", lockState);
}

TableEnum::LockState_Test GetLockState(TableEnum::LockState_Test lockState) {
    return OrEmpty(GetItem, lockState).lockState;
}

std::string_view GetTitle(TableEnum::LockState_Test lockState) {
    return OrEmpty(GetItem, lockState).title;
}

std::string_view GetBulletSpriteAtlasName(TableEnum::LockState_Test lockState) {
    return OrEmpty(GetItem, lockState).bulletSpriteAtlasName;
}

std::string_view GetBulletSpriteName(TableEnum::LockState_Test lockState) {
    return OrEmpty(GetItem, lockState).bulletSpriteName;
}

} // namespace THLockStateRuleTestGetter

namespace THObtainTypeRuleTestGetter {

const THObtainTypeRuleTest* GetItem(TableEnum::ObtainType obtainType) {
    return GTableMng::Instance().Value2Item<THObtainTypeRuleTest>("obtainType", obtainType);
}

// Without a row this gives the enumeration's zero value from the blank row, not the argument.
TableEnum::ObtainType GetObtainType(TableEnum::ObtainType obtainType) {
    return OrEmpty(GetItem, obtainType).obtainType;
}

// A number other than 0 means yes: 1 and 2 give true, the blank row's 0 gives false.
bool GetShowGoButton(TableEnum::ObtainType obtainType) {
    return OrEmpty(GetItem, obtainType).showGoButton != 0;
}

std::string_view GetBackgroundSpriteAtlasName(TableEnum::ObtainType obtainType) {
    return OrEmpty(GetItem, obtainType).backgroundSpriteAtlasName;
}

std::string_view GetBackgroundSpriteName(TableEnum::ObtainType obtainType) {
    return OrEmpty(GetItem, obtainType).backgroundSpriteName;
}

std::string_view GetScene(TableEnum::ObtainType obtainType) {
    return OrEmpty(GetItem, obtainType).scene;
}

std::string_view GetUI(TableEnum::ObtainType obtainType) {
    return OrEmpty(GetItem, obtainType).ui;
}

// The placeholders in the text are still unfilled here.
std::string_view GetDeepLink(TableEnum::ObtainType obtainType) {
    return OrEmpty(GetItem, obtainType).deepLink;
}

} // namespace THObtainTypeRuleTestGetter

} // namespace game
