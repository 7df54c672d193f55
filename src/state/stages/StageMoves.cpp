// The stage holder's ways to the maps.
#include "state/stages/StageTF.h"

#include "engine/base/NumberFormat.h"
#include "tables/GTableMng.h"
#include "tables/rows/RuleGetters.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

// The leading slash makes a link absolute. Links that start with this prefix lay their screen over
// the world map, while MoveToChapterMap and MoveToStage also build links without it.
constexpr const char* WorldMapLink = "/LobbyUI/WorldMapUI";

/// Whether a relative link would lay the lobby's screens over another scene, from where no way leads home.
bool IsOutsideLobby() {
    // An empty name counts as being in the lobby, so a relative link stays possible while no scene
    // name is known.
    const std::string scene = UI::Manager::curSceneName();
    return !scene.empty() && scene != "LobbyScene";
}

// The lobby scene is loaded with the link attached, and the link is opened as part of that load.
// Callers that don't ask for a tween get none.
void OpenInLobby(std::string deepLink, Tween tween = Tween::No) {
    UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = std::move(deepLink), .deepLinkTween = tween});
}

/// The screen of a type of chapters, and what its link says of the last view.
struct ChapterScreen {
    // The key by which MoveToChapterMap finds its row. A type without a row has no screen, and the
    // move ends there with false.
    TableEnum::ChapterType chapterType;
    const char* view;
    const char* lastView;
};

// An empty last entry leaves lastUI out of the link, as for Wanted and Train. PVP opens a popup
// and therefore names the chapter map as its last view.
constexpr ChapterScreen ChapterScreens[] = {
    {TableEnum::ChapterType::Normal, "ChapterMapUI", "&lastUI=ChapterMapUI"},
    {TableEnum::ChapterType::Weekly, "WeeklyDungeonUI", "&lastUI=WeeklyDungeonUI"},
    {TableEnum::ChapterType::Wanted, "WantedDungeonUI", ""},
    {TableEnum::ChapterType::Train, "MurrowTrainUI", ""},
    {TableEnum::ChapterType::PVP, "SelectPVPPopup", "&lastUI=ChapterMapUI"},
};

} // namespace

// The meaning of directValue follows directType: a chapter, a stage or an area; World, EventPop
// and None ignore it. A stage is first reduced to its area, so Stage and Area end in the same
// call. The results are dropped, so a caller doesn't learn that a target was closed.
void StageTF::MoveTo(TableEnum::directType directType, std::int32_t directValue, std::int32_t questID) {
    switch (directType) {
    case TableEnum::directType::World:
        MoveToWorldMap();
        break;
    case TableEnum::directType::Chapter:
        ToggleAndMoveToWorldMap(directValue);
        break;
    case TableEnum::directType::Stage:
        ToggleAndMoveToChapterMap(GetAreaID(directValue), questID);
        break;
    case TableEnum::directType::EventPop:
        MoveToEventStages();
        break;
    case TableEnum::directType::Area:
        ToggleAndMoveToChapterMap(directValue, questID);
        break;
    case TableEnum::directType::None:
        break;
    }
}

void StageTF::MoveToWorldMap() {
    OpenInLobby(engine::Format("{0}?showQuestFocusEffect=true&lastUI=WorldMapUI", WorldMapLink));
}

// The group and the chapter travel in the link, so the map can open on them. Nothing in the holder
// changes here; ToggleAndMoveToWorldMap sets the group beforehand.
void StageTF::MoveToWorldMap(std::int32_t worldGroup, std::int32_t chapterID) {
    OpenInLobby(
        engine::Format("{0}?showQuestFocusEffect=true&lastUI=WorldMapUI&initialWorldGroup={1}&selectedChapterID={2}",
                       WorldMapLink, worldGroup, chapterID));
}

// Needs only a row in the chapter table, not an unlocked chapter, and leaves the chosen chapter as
// it was.
bool StageTF::ToggleAndMoveToWorldMap(std::int32_t chapterID) {
    const THChapterTable* chapter = GTableMng::Instance().Key2Item<THChapterTable>(chapterID);
    // The mode must be settled before the group is set, because CalculateWorldID picks the group's
    // world by the current mode.
    if (!chapter || !ToggleWorldMode(THChapterTypeRuleTestGetter::GetWorldMode(chapter->chapterType))) return false;
    SetWorldGroupQuietly(GetWorldGroup(chapter->worldTable));
    MoveToWorldMap(m_worldGroup, chapterID);
    return true;
}

// A move by area always takes the absolute link. An unknown area yields chapter 0, which then has
// to be found among the unlocked chapters.
bool StageTF::ToggleAndMoveToChapterMap(std::int32_t areaID, std::int32_t questID) {
    return ToggleAndMoveToChapterMap(GetChapterID(areaID), areaID, questID, true);
}

bool StageTF::ToggleAndMoveToChapterMap(std::int32_t chapterID, bool absoluteDeepLink) {
    return ToggleAndMoveToChapterMap(chapterID, INVALID_AREA_ID, 0, absoluteDeepLink);
}

// Only an unlocked chapter with data gets through. The day or night mode is switched first, then
// the chapter is chosen, so that ChooseChapter works out the world for the new mode. If the night
// is still closed, nothing is chosen and the player is told.
bool StageTF::ToggleAndMoveToChapterMap(std::int32_t chapterID, std::int32_t areaID, std::int32_t questID,
                                        bool absoluteDeepLink) {
    const UnlockedChapter* chapter = GetUnlockedChapter(chapterID);
    const std::shared_ptr<ChapterData> data = chapter ? chapter->GetChapterData() : nullptr;
    if (!data || !ToggleWorldMode(data->worldType)) return false;
    ChooseChapter(chapterID);
    MoveToChapterMap(chapterID, areaID, questID, data->chapterType(), absoluteDeepLink);
    return true;
}

bool StageTF::MoveToChapterMap(std::int32_t chapterID, std::int32_t areaID, std::int32_t questID,
                               TableEnum::ChapterType chapterType, bool absoluteDeepLink) {
    const ChapterScreen* screen = std::ranges::find(ChapterScreens, chapterType, &ChapterScreen::chapterType);
    if (screen == std::end(ChapterScreens)) return false;
    // For a Normal chapter 3, area 12 and no quest this gives
    // ChapterMapUI?blockStartEffect=true&showQuestFocusEffect=true&lastUI=ChapterMapUI&initialChapterID=3&selectedAreaID=12&questID=0.
    const std::string link = engine::Format(
        "{0}?blockStartEffect=true&showQuestFocusEffect=true{1}&initialChapterID={2}&selectedAreaID={3}&questID={4}",
        screen->view, screen->lastView, chapterID, areaID, questID);
    if (absoluteDeepLink || IsOutsideLobby()) {
        // Listeners hear of the move before the scene load is requested, and only when the link is
        // absolute.
        onMoveToChapterMap.Call();
        OpenInLobby(WorldMapLink + ("/" + link));
    } else
        OpenInLobby(link, Tween::Yes);
    return true;
}

void StageTF::MoveToEventStages() {
    OpenInLobby(engine::Format("{0}/EventStageUI?blockStartEffect=true&showQuestFocusEffect=false&lastUI=EventStageUI",
                               WorldMapLink));
}

// A locked stage ends the move without a message. The stage must be chosen before the link is
// built: no link here carries its id, and CurrentStageType reads it from the holder.
void StageTF::MoveToStage(std::int32_t stageID, std::int64_t ownerUserNo) {
    if (!IsStageUnlocked(stageID)) return;
    ChooseStage(stageID, ownerUserNo);
    // From another scene the link has to name the screen beneath the stage as well: an owner other
    // than 0 means the wanted dungeon, 0 the chapter map.
    if (IsOutsideLobby())
        OpenInLobby(engine::Format("{0}/{1}/StageUI?blockStartEffect=true", WorldMapLink,
                                   ownerUserNo != 0 ? "WantedDungeonUI" : "ChapterMapUI"));
    else
        DeepLinkManager::MoveWithDeepLinkAsync(
            engine::Format("StageUI?UsingStageType={0}", static_cast<std::int32_t>(CurrentStageType())), Tween::Yes);
}

void StageTF::SharedEvent::Add(engine::Callback<> listener) {
    const std::scoped_lock lock(m_lock);
    m_listeners.push_back(std::move(listener));
}

// The search runs from the back, so of equal listeners the one added last goes. With A, B, A,
// removing A leaves A, B. The step by std::next is needed because the base of a reverse iterator
// points one element past the one it names. An unknown listener changes nothing.
void StageTF::SharedEvent::Remove(const engine::Callback<>& listener) {
    const std::scoped_lock lock(m_lock);
    const auto found = std::find(m_listeners.rbegin(), m_listeners.rend(), listener);
    if (found != m_listeners.rend()) m_listeners.erase(std::next(found).base());
}

void StageTF::SharedEvent::Call() const {
    std::unique_lock lock(m_lock);
    // The listeners are called from a copy, after the lock is released, so one of them may add or
    // remove listeners without blocking on its own call. A listener removed meanwhile by another
    // still gets this call.
    const std::vector<engine::Callback<>> listeners = m_listeners;
    lock.unlock();
    for (const engine::Callback<>& listener : listeners)
        listener();
}

} // namespace game
