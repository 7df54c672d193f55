/*
 * Holds which worlds, chapters, areas and stages are open to the player and which of them is
 * chosen. A login plants a new tree of open nodes, and later replies add to it; lookups read the
 * tree through GetRefreshed after RefreshCleared has marked it dirty. A choice runs upward through
 * the tables, from stage to area, chapter and world group, and the group's world then depends on
 * day or night. The mode, the marks of new stages and the weekly difficulties are kept in the
 * device's preferences. Before a login there is no tree, and everything counts as closed.
 */
#include "state/stages/StageTF.h"

#include "core/prefs/UserPlayerPrefs.h"
#include "core/util/GameConfig.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZMedal.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/RuleGetters.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

// clang-format off
CLASS_TABLE(StageTF,
            METHOD(OnRevsLogin), PROTOCOL_METHOD("Login", First),
            METHOD(OnRecvUnlockStage), PROTOCOL_METHOD("GetQuestReward", First), PROTOCOL_METHOD("CompleteQuest", First),
            METHOD(OnRecvPossibleStage), PROTOCOL_METHOD("PossibleStage", First),
            METHOD(OnRecvStartStage), PROTOCOL_METHOD("StartStage", First), PROTOCOL_METHOD("StartStageForNewMedal", First),
            METHOD(OnRecvMurrowTrainStart), PROTOCOL_METHOD("MurrowTrainStart", Last),
            METHOD(OnRecvFinishStage), PROTOCOL_METHOD("FinishStage", First))
// clang-format on

namespace {

// These keys name values already stored on devices; under a changed key the stored mode and the
// first-login mark would no longer be found.
constexpr const char* WorldModeKey = "DAY_NIGHT";
constexpr const char* StagesMarkedOldKey = "SET_STAGES_OLD_INITIAL";

std::string WeeklyDifficultyKey(std::int32_t chapterID) {
    return "WeeklyDungeonDifficulty" + std::to_string(chapterID);
}

// A missing row gives 0, which lets lookups be chained without checks: an unknown stage has area
// 0, and that is simply looked up in turn.
template <class Row>
std::int32_t ColumnOf(std::int32_t key, std::int32_t Row::* column) {
    const Row* row = GTableMng::Instance().Key2Item<Row>(key);
    return row ? row->*column : 0;
}

template <class Row>
std::vector<const Row*> RowsWith(std::int32_t Row::* column, std::int32_t value) {
    return GTableMng::Instance().FindItems<Row>([=](const Row& row) { return row.*column == value; });
}

// Null means that there were no rows to start from. Rows without stages below them give an empty
// list instead, so the two cases can be told apart.
template <class Row, class StagesOf>
engine::NullableList<const THStageList*> StagesBelow(const std::vector<const Row*>& rows, StagesOf stagesOf) {
    if (rows.empty()) return {};
    StageTF::StageRows stages;
    for (const Row* row : rows)
        std::ranges::copy(stagesOf(row->key), std::back_inserter(stages));
    return stages;
}

template <class Node>
Node* FindReachable(const Unlocked::Reachable<Node>& nodes, std::int32_t id) {
    // The lookup uses find, so asking for an id that isn't open adds no entry to the map.
    const auto found = nodes.find(id);
    return found == nodes.end() ? nullptr : found->second;
}

/// The chosen stage, if it lends a medal.
const THStageList* CurrentStageWithKeyUnit() {
    // Both columns must be positive. The slot counts from 1, so 0 can stand for none.
    const THStageList* stage = StageTF::CurrentStage();
    return stage && stage->keyUnit > 0 && stage->keySlot > 0 ? stage : nullptr;
}

} // namespace

// The tables.

std::int32_t StageTF::GetAreaID(std::int32_t stageID) {
    return ColumnOf(stageID, &THStageList::area);
}

std::int32_t StageTF::GetChapterID(std::int32_t areaID) {
    return ColumnOf(areaID, &THAreaTable::chapterTable);
}

std::int32_t StageTF::GetWorldID(std::int32_t chapterID) {
    return ColumnOf(chapterID, &THChapterTable::worldTable);
}

std::int32_t StageTF::GetWorldGroup(std::int32_t worldID) {
    return ColumnOf(worldID, &THWorldTable::group);
}

// Turns an empty result into null, so callers see null for an area without stages.
engine::NullableList<const THStageList*> StageTF::GetStageListItemsByAreaID(std::int32_t areaID) {
    StageRows stages = GTableMng::Instance().Value2Items<THStageList>("area", areaID);
    if (stages.empty()) return {};
    return stages;
}

engine::NullableList<const THStageList*> StageTF::GetStageListItemsByChapterID(std::int32_t chapterID) {
    return StagesBelow(GTableMng::Instance().Value2Items<THAreaTable>("chapterTable", chapterID),
                       GetStageListItemsByAreaID);
}

// Each level passes the getter of the level below to StagesBelow, so a group is resolved through
// its worlds, their chapters and their areas down to the stages.
engine::NullableList<const THStageList*> StageTF::GetStageListItemsByWorldID(std::int32_t worldID) {
    return StagesBelow(RowsWith(&THChapterTable::worldTable, worldID), GetStageListItemsByChapterID);
}

engine::NullableList<const THStageList*> StageTF::GetStageListItemsByWorldGroup(std::int32_t worldGroup) {
    return StagesBelow(RowsWith(&THWorldTable::group, worldGroup), GetStageListItemsByWorldID);
}

// What is open.

bool StageTF::IsWorldUnlocked(std::int32_t worldID) const {
    return m_unlocked && m_unlocked->GetRefreshed().unlockedWorlds().contains(worldID);
}

bool StageTF::IsAreaUnlocked(std::int32_t areaID) const {
    return m_unlocked && m_unlocked->GetRefreshed().unlockedAreas().contains(areaID);
}

// Null while the chapter is closed or nobody has logged in. The pointer shouldn't be kept past a
// login, because PlantTree replaces the whole tree.
UnlockedChapter* StageTF::GetUnlockedChapter(std::int32_t chapterID) const {
    return m_unlocked ? FindReachable(m_unlocked->GetRefreshed().unlockedChapters(), chapterID) : nullptr;
}

UnlockedStage* StageTF::GetUnlockedStage(std::int32_t stageID) const {
    return m_unlocked ? FindReachable(m_unlocked->GetRefreshed().unlockedStages(), stageID) : nullptr;
}

// Only marks the tree; nothing is worked out here. Without a tree it does nothing.
void StageTF::RefreshCleared() {
    if (m_unlocked) m_unlocked->SetDirty();
}

// True says that the list had entries, not that each of them opened something. The tree is marked
// only for entries that did.
bool StageTF::UnlockStages(const RecordList<OpenStage>& openStages) {
    for (const auto& opened : openStages)
        if (UnlockStage(opened->openType, opened->openVal)) RefreshCleared();
    return !openStages.empty();
}

// Types other than area and chapter open nothing and give false.
bool StageTF::UnlockStage(std::int32_t openType, std::int32_t id) {
    if (openType == OPEN_TYPE_AREA) return UnlockArea(id);
    return openType == OPEN_TYPE_CHAPTER && UnlockChapter(id);
}

// False without a tree or without rows. The tree isn't marked dirty here.
bool StageTF::AddStages(const StageRows& rows) {
    if (!m_unlocked) return false;
    for (const THStageList* row : rows)
        m_unlocked->AddStage(row->key);
    return !rows.empty();
}

// Builds the nodes for worlds, chapters and areas only, and returns the areas that were really
// added; OnRevsLogin then unlocks each of them. A chapter with the areas 31, 32 and 31 contributes
// 31 and 32.
std::vector<std::int32_t> StageTF::PlantTree(const RecordList<OpenedWorld>& openedWorlds) {
    m_unlocked = std::make_unique<Unlocked>();
    std::vector<std::int32_t> areaIDs;
    // Of two entries with one id under one parent, the first counts.
    for (const auto& openedWorld : openedWorlds) {
        const THWorldTable* row = GTableMng::Instance().Key2Item<THWorldTable>(openedWorld->worldID);
        // The group comes from the table, not from the reply, so a world without a row can't be
        // placed and is dropped together with its chapters.
        UnlockedWorld* world = row ? m_unlocked->AddOrGetWorldGroup(row->group)->CreateAndAddSub(row->key) : nullptr;
        if (!world) continue;
        for (const auto& openedChapter : openedWorld->chapters) {
            UnlockedChapter* chapter = world->CreateAndAddSub(openedChapter->chapterID);
            if (!chapter) continue;
            for (const auto& openedArea : openedChapter->areas)
                if (chapter->CreateAndAddSub(openedArea->areaID)) areaIDs.push_back(openedArea->areaID);
        }
    }
    return areaIDs;
}

// A failed login leaves the old tree and the choices alone. Otherwise the tree must be planted
// before areas are unlocked, and it is marked dirty once at the end, when all areas are in.
void StageTF::OnRevsLogin(const LoginResponse& response) {
    if (!response.IsSuccess()) return;
    // The player starts in group 1 after each login, and OnChangedWorld isn't raised for it.
    SetWorldGroupQuietly(1);
    if (response.accountInfo) m_lastClearStageID = response.accountInfo->lastStageID;

    // What is open at a user's first login on this device was opened elsewhere, and isn't new.
    const bool isFirstLogin = UserPlayerPrefs::GetLong(StagesMarkedOldKey) == 0;
    for (const std::int32_t areaID : PlantTree(response.openedWorlds)) {
        UnlockArea(areaID);
        if (!isFirstLogin) continue;
        // Without a stored state GetNewStateOfStage answers New, so these stages would all be
        // shown as new.
        for (const THStageList* stage : GetStageListItemsByAreaID(areaID))
            SetNewStateOfStage(stage->key, NewState::Old);
    }
    // Written at each successful login, but only tested against 0. It has to follow the loop's use
    // of isFirstLogin in meaning: from now on, stages keep their own marks.
    UserPlayerPrefs::SetLong(StagesMarkedOldKey, ServerNow());
    RefreshCleared();
}

void StageTF::OnRecvUnlockStage(const OpenStagesResponse& response) {
    if (response.IsSuccess()) UnlockStages(response.openStages);
}

// What the player has chosen.

const THWorldTable* StageTF::CurrentWorld() const {
    return GTableMng::Instance().Key2Item<THWorldTable>(m_worldID);
}

const THChapterTable* StageTF::CurrentChapter() const {
    return GTableMng::Instance().Key2Item<THChapterTable>(m_chapterID);
}

// Null when the holder doesn't exist or the chosen id has no row, so callers have to check.
const THStageList* StageTF::CurrentStage() {
    const engine::Ref<StageTF> holder = FindHolder<StageTF>();
    return holder ? GTableMng::Instance().Key2Item<THStageList>(holder->m_stageID) : nullptr;
}

StageTF::StageType StageTF::CurrentStageType() {
    const THStageList* stage = CurrentStage();
    return stage ? stage->stageType : StageType::None;
}

// Use this where listeners of OnChangedWorld must follow. The moves to the maps use the quiet
// form.
void StageTF::SetWorldGroup(std::int32_t worldGroup) {
    SetWorldGroupQuietly(worldGroup);
    OnChangedWorld.Call();
}

void StageTF::SetWorldGroupQuietly(std::int32_t worldGroup) {
    m_worldGroup = worldGroup;
    // The world is worked out once, for the mode of this moment. A later change of mode doesn't
    // touch it until a group is set again.
    m_worldID = CalculateWorldID(worldGroup);
}

// Of a group with a day and a night world, the one for the current mode is taken. If none matches,
// the first world serves, so a group with a day world alone stays usable at night.
std::int32_t StageTF::CalculateWorldID(std::int32_t worldGroup) {
    const std::vector<const THWorldTable*> worlds = RowsWith(&THWorldTable::group, worldGroup);
    if (worlds.empty()) return INVALID_WORLD_ID;
    const auto found = std::ranges::find(worlds, static_cast<std::int32_t>(GetWorldType()), &THWorldTable::toggle);
    return (found == worlds.end() ? worlds.front() : *found)->key;
}

// A chapter whose group can't be found is still chosen, but the world and its group stay as they
// were.
void StageTF::ChooseChapter(std::int32_t chapterID) {
    m_chapterID = chapterID;
    if (const std::int32_t group = GetWorldGroup(GetWorldID(chapterID)); group != INVALID_WORLD_GROUP)
        SetWorldGroupQuietly(group);
}

// The chapter is found through the stage's area. For a stage without one the chapter stays, yet
// the stage and its owner are set all the same.
void StageTF::ChooseStage(std::int32_t stageID, std::int64_t ownerUserNo) {
    if (const std::int32_t chapterID = GetChapterID(GetAreaID(stageID)); chapterID != INVALID_CHAPTER_ID)
        ChooseChapter(chapterID);
    SetStageIDWithOwnerUserNo(stageID, ownerUserNo);
}

// Stage and owner are set together, so the owner of an earlier wanted stage can't remain attached
// to a new one.
void StageTF::SetStageIDWithOwnerUserNo(std::int32_t stageID, std::int64_t ownerUserNo) {
    m_stageID = stageID;
    m_ownerUserNo = ownerUserNo;
}

// Ids of 0 or below are ignored and keep the last known stage.
void StageTF::SetLastClearStageID(std::int32_t stageID) {
    if (stageID > 0) m_lastClearStageID = stageID;
}

void StageTF::SetFriendInfo(std::int64_t friendUsn, std::int32_t friendDeckIndex) {
    m_friendUsn = friendUsn;
    m_friendDeckIndex = friendDeckIndex;
}

// Day and night.

bool StageTF::EnableWorldNight() {
    // The night opens with the reward of one configured quest. Without the quest holder it counts
    // as closed.
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    return quests && quests->IsRewarded(SundriesFunc::GetGameConfigInt("NIGHT_OPEN_QUEST_ID"), false);
}

// The stored mode counts only while the night is open to this player; otherwise it is day,
// whatever the device has kept. A stored value above Night is read as Night.
StageTF::WorldMode StageTF::GetWorldType() {
    if (!EnableWorldNight()) return WorldMode::Day;
    const std::int32_t stored = UserPlayerPrefs::GetInt(WorldModeKey, static_cast<std::int32_t>(WorldMode::Day));
    return std::min(static_cast<WorldMode>(stored), WorldMode::Night);
}

// The mode is stored before listeners are called, so GetWorldType already gives them the new one.
// They are called even if the mode was the same, and the current world isn't worked out again
// here.
bool StageTF::SetWorldType(WorldMode worldType) {
    if (worldType == WorldMode::Night && !EnableWorldNight()) return false;
    UserPlayerPrefs::SetInt(WorldModeKey, static_cast<std::int32_t>(worldType));
    onChangeDayAndNight.Call(worldType);
    return true;
}

bool StageTF::HasWorldType(WorldMode worldMode) {
    const auto current = static_cast<std::int32_t>(GetWorldType());
    // The argument may combine modes as bits. With a current mode of 2, an argument of 3 contains
    // it, since 3 & 2 is 2, while an argument of 1 gives 0 and doesn't.
    return (static_cast<std::int32_t>(worldMode) & current) == current;
}

// If the current mode already fits, nothing is stored and no listener is called. Only a switch to
// a closed night can fail, which is why the message speaks of the night.
bool StageTF::ToggleWorldMode(WorldMode worldType) {
    if (HasWorldType(worldType) || SetWorldType(worldType)) return true;
    MessageAlarmUI::Refuse("LOCKED_MSG_DIRECT_NIGHT");
    return false;
}

// Follows the stage up to its world and reads that world's toggle, so the answer doesn't depend on
// the player's current mode.
bool StageTF::IsNightStage(std::int32_t stageID) {
    const std::int32_t worldID = GetWorldID(GetChapterID(GetAreaID(stageID)));
    return static_cast<WorldMode>(ColumnOf(worldID, &THWorldTable::toggle)) == WorldMode::Night;
}

// What is kept on the device.

std::string StageTF::GetKeyOfNewStateState(std::int32_t stageID) {
    return "STAGE_NEW_STATE_" + std::to_string(stageID);
}

// A stage with nothing stored counts as new.
NewState StageTF::GetNewStateOfStage(std::int32_t stageID) {
    return UserPlayerPrefs::GetEnum(GetKeyOfNewStateState(stageID), NewState::New);
}

void StageTF::SetNewStateOfStage(std::int32_t stageID, NewState value) {
    UserPlayerPrefs::SetEnum(GetKeyOfNewStateState(stageID), value);
}

void StageTF::SaveWeeklyDungeonDifficulty() const {
    const THStageList* stage = CurrentStage();
    // The difficulty is the step of the chosen stage, stored under the chosen chapter. Other kinds
    // of stages leave the stored value alone.
    if (stage && IsWeeklyDungeon(stage->stageType)) SaveWeeklyDungeonDifficulty(m_chapterID, stage->step);
}

void StageTF::SaveWeeklyDungeonDifficulty(std::int32_t chapterID, std::int32_t difficulty) {
    UserPlayerPrefs::SetInt(WeeklyDifficultyKey(chapterID), difficulty);
}

// A chapter without a stored difficulty starts at 1.
std::int32_t StageTF::GetWeeklyDungeonDifficulty(std::int32_t chapterID) {
    return UserPlayerPrefs::GetInt(WeeklyDifficultyKey(chapterID), 1);
}

// Kinds of stages.

bool StageTF::IsPVE(StageType stageType) {
    return stageType == StageType::AllPve || stageType == StageType::All ||
           THStageDeckSaveGetter::GetVersusType(stageType) == TableEnum::StageVersus::Pve;
}

bool StageTF::IsPVP(StageType stageType) {
    return stageType == StageType::AllPvp || stageType == StageType::All ||
           THStageDeckSaveGetter::GetVersusType(stageType) == TableEnum::StageVersus::Pvp;
}

bool StageTF::IsWeeklyDungeon(StageType stageType) {
    // The range test relies on Weekly1 to Weekly5 standing together in the enum; a value put
    // between them would count as weekly too.
    return (stageType >= StageType::Weekly1 && stageType <= StageType::Weekly5) || stageType == StageType::Weekly ||
           stageType == StageType::AllPve || stageType == StageType::All;
}

// Maps the deck type to its stage type through the table. A deck type without a row uses no
// revised data.
bool StageTF::UseRevisedData(std::int32_t deckType) {
    const THStageDeckSave* row = GTableMng::Instance().Value2Item<THStageDeckSave>("deckType", deckType);
    return row && IsStandAlone(row->stageType);
}

// The lent medal holds its slot only in the event rental deck. The table counts slots from 1 and
// the deck from 0, so a keySlot of 3 fixes index 2.
bool StageTF::isFixedSlot(std::int32_t slotIndex, std::int32_t deckType) {
    const THStageList* stage = CurrentStageWithKeyUnit();
    return static_cast<TableEnum::StageDeck>(deckType) == TableEnum::StageDeck::EventRental && stage &&
           stage->keySlot - 1 == slotIndex;
}

// The type is the caller's, but the lent medal is that of the chosen stage.
bool StageTF::isFixedSlotMedal(std::int32_t medalID, StageType stageType) {
    const THStageList* stage = CurrentStageWithKeyUnit();
    return IsStandAlone(stageType) && stage && stage->keyUnit == medalID;
}

// 0 means that no level is imposed: the stage is unknown or isn't a stand-alone one.
std::int32_t StageTF::GetRevisedLevel(std::int32_t stageID) {
    const THStageList* stage = GTableMng::Instance().Key2Item<THStageList>(stageID);
    return stage && IsStandAlone(stage->stageType) ? stage->level : 0;
}

std::int32_t StageTF::GetRevisedLevel(std::int32_t stageID, std::int32_t deckType) {
    return UseRevisedData(deckType) ? GetRevisedLevel(stageID) : 0;
}

void StageTF::ClearRevisedData() {
    const engine::Ref<DeckTF> decks = FindHolder<DeckTF>();
    if (!decks) return;
    // Ids that lead to no medal are skipped, so gaps in the deck do no harm.
    for (const unique::id& id : decks->GetCurrentDeck())
        if (const engine::Ref<QZMedal> medal = QZMedal::Search(id)) medal->ClearRevisedData();
}

} // namespace game
