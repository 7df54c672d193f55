#include "screens/stage/map/WorldMapUI.h"

#include "core/scene/TransformExtentions.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "screens/lobby/QZLobbyStage.h"
#include "screens/stage/map/NavigationButtons.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/stages/MapParts.h"

namespace game {

CLASS_TABLE(WorldMapUI, NEEDED_FIELD(world), NEEDED_FIELD(scrollRect), FIELD(content), FIELD(startEffectRoot),
            FIELD(onSetChapterID), FIELD(onAskScrollToChapter), METHOD(SetWorldMap), METHOD(SetSelectedChapterID),
            METHOD(LoadWantedDungeon), METHOD(OnRefreshWorldMap),
            WRITE_ONLY_PROPERTY(scrollNomalizedPosition, SetScrollNomalizedPosition), TRIGGER_ACCESS)

namespace {

void SkipAppearing(const engine::Ref<AnimationPlayer>& player) {
    if (!player) return;
    player->Initialize();
    player->SetPlayedForward();
}

} // namespace

void WorldMapUI::OnViewCreate() {
    Base::OnViewCreate();
    if (const engine::Ref<StageTF> stages = FindHolder<StageTF>()) stages->OnChangedWorld.Add<&Self::SetWorldMap>(this);
}

void WorldMapUI::OnViewDestroy() {
    if (const engine::Ref<StageTF> stages = FindHolder<StageTF>())
        stages->OnChangedWorld.Remove<&Self::SetWorldMap>(this);
    Base::OnViewDestroy();
}

void WorldMapUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    blockStartEffect =
        GetBoolParameter(parameters, "blockStartEffect").value_or(blockStartEffect || UI::Manager::doSceneLoading());
    defaultSelectedChapterID = GetIntParameter(parameters, "selectedChapterID").value_or(defaultSelectedChapterID);
    initialChapterID = GetIntParameter(parameters, "initialChapterID").value_or(initialChapterID);
    if (const auto stageID = GetIntParameter(parameters, "selectedStageID"))
        onAskScrollToChapter.Call(StageTF::GetChapterID(StageTF::GetAreaID(*stageID)));
    if (const auto dayNight = GetIntParameter(parameters, "daynight")) {
        const auto mode = static_cast<TableEnum::WorldMode>(*dayNight);
        // The device keeps the mode: any other number would leave the map without both for good.
        const bool isMode = mode == TableEnum::WorldMode::Day || mode == TableEnum::WorldMode::Night;
        if (isMode && mode != StageTF::GetWorldType() && !StageTF::SetWorldType(mode))
            MessageAlarmUI::Refuse("LOCKED_MSG_DIRECT_NIGHT");
    }
}

void WorldMapUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    m_isBack = !first;
    if (m_isBack) {
        SkipAppearing(scrollRect->GetComponent<AnimationPlayer>());
        SetWorldMap(); // a quest's reward may have opened a chapter meanwhile
        return;
    }
    SetWorldMap();
    if (!std::exchange(blockStartEffect, false)) {
        Parts::Show(startEffectRoot, true);
        return;
    }
    for (const auto& player : Owner().GetComponentsInChildren<AnimationPlayer>(engine::Search::WithInactive))
        SkipAppearing(player);
}

void WorldMapUI::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    Parts::Show(startEffectRoot, false);
    if (last) defaultSelectedChapterID = 0; // the pool may hand the map out for another link
}

void WorldMapUI::OnBackPressed(bool pressed) {
    if (hiding) return;
    if (const engine::Ref<QZLobbyStage> lobby = QZLobbyStage::Current()) lobby->SetEnvDayNight(StageTF::GetWorldType());
    Base::OnBackPressed(pressed);
}

void WorldMapUI::SetWorldMap() {
    StageTF& stages = Holder<StageTF>();
    stages.SetWorldGroupQuietly(stages.worldGroup()); // whose world by day isn't that by night
    const auto data = std::make_shared<WorldData>();
    if (!data->Set(stages.CurrentWorld())) return;
    SetTitle(std::string(data->worldTableItem->name));
    world->Set(data);
    SetBlindChapter(data->worldID);
}

void WorldMapUI::SetBlindChapter(std::int32_t worldID) {
    const auto hasBlind = [=](const THChapterTable& row) { return row.worldTable == worldID && !row.blind.empty(); };
    for (const THChapterTable* chapter : GTableMng::Instance().FindItems<THChapterTable>(hasBlind)) {
        std::string name(chapter->blind);
        const bool showsWhileOpen = name.starts_with('!');
        if (showsWhileOpen) std::erase(name, '!');
        Parts::Show(FindChildren(Owner(), name), Holder<StageTF>().IsChapterUnlocked(chapter->key) == showsWhileOpen);
    }
}

void WorldMapUI::SetSelectedChapterID() {
    const auto questTarget = MainQuestTarget();
    const std::int32_t questChapterID = questTarget ? questTarget->chapterID() : 0;
    const bool leadsOn = std::exchange(m_questChapterID, questChapterID) != questChapterID;
    if (m_isBack && leadsOn) defaultSelectedChapterID = 0; // a reward has been taken over the map
    const bool isAskedFor = defaultSelectedChapterID != 0;
    const std::int32_t target = isAskedFor ? defaultSelectedChapterID : questChapterID;
    if (target != 0 || leadsOn) onSetChapterID.Call(target, isAskedFor); // 0 takes the mark from the last one

    if (initialChapterID != 0) return onAskScrollToChapter.Call(std::exchange(initialChapterID, 0));
    if (m_isBack) return onAskScrollToChapter.Call(NoParticularChapter);
    QuestButtonInNavigationButtons::SetShowQuestFocusEffect(!isAskedFor && target != 0, *this);
    if (target != 0) onAskScrollToChapter.Call(target);
}

void WorldMapUI::LoadWantedDungeon(bool first, Action callback) {
    if (!StageTF::EnableWorldNight()) return callback();
    WantedDungeonTF::RequestListWantedStage([callback](bool) { callback(); });
}

void WorldMapUI::SetScrollNomalizedPosition(float position) {
    scrollRect->SetNormalizedPosition(engine::Axis::Horizontal, position);
}

} // namespace game
