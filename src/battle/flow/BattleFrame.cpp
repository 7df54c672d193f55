#include "battle/flow/BattleFrame.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/ResMng.h"
#include "assets/pools/ObjectPoolMng.h"
#include "assets/thumbnails/ThumbnailTF.h"
#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/motion/RootMotionMng.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleObserver.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/projectiles/QZProjectile.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "battle/stage/QZStage.h"
#include "core/ClassPool.h"
#include "core/prefs/GameOption.h"
#include "core/sound/SoundMng.h"
#include "devtools/DeveloperOptions.h"
#include "effects/objects/EffectLifetimes.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/draw/device/Screen.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "screens/ar/ARViewer.h"
#include "state/Holder.h"
#include "state/TFMng.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZMedal.h"
#include "state/stages/StageTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "triggers/ai/QZAITriggerContainer.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/notices/ToastManager.h"

namespace game {

CLASS_TABLE(BattleFrame)

namespace {

/// Empties the battle's deck, and gives the medals that are to fill it.
DeckTF::Deck BeginLocalDeck() {
    DeckTF::Deck medals = Holder<DeckTF>().GetCurrentDeck();
    Holder<BattleDeckTF>().ClearDeck();
    Association<QZActor>::ResetUniqueCount();
    return medals;
}

void AddAccountAbilities(QZActor& actor) {
    for (const auto& ability : Holder<PeriodAccountEffectTF>().GenerateAccountAbility(StageTF::CurrentStageType()))
        actor.CmdAddBasicAbility(ability);
}

void CorrectDecksForMatch() {
    for (const std::int32_t team : {0, 1})
        for (std::int32_t index = 0; index < BattleDeckTF::deckCount; ++index)
            if (const auto actor = QZActor::Search(Holder<RelayControlTF>().GetPlayerDeck(team, index));
                IsInPlay(actor))
                actor->stateBase()->RefreshCorrection(MAState::StateCorrectionType::PvP, 0);
}

void CorrectStoredDeckForStage(const QZStage& stage) {
    for (std::int32_t index = 0; index < BattleDeckTF::deckCount; ++index) {
        const engine::Ref<QZActor> actor = Holder<AsyncPvPTF>().GetDeckActor(index);
        if (!actor) continue;
        if (const auto* mob = stage.monsterControl().GetMonsterInfoByCharListID(actor->charListTableID()))
            actor->stateBase()->RefreshCorrection(MAState::StateCorrectionType::StageMonster, mob->balanceTableID);
    }
}

void ReleaseBattleResources() {
    if (const auto resources = GlobalResourceTF::Instance()) resources->Finalization();
    if (const auto thumbnails = FindHolder<ThumbnailTF>()) thumbnails->ClearCache();
    QZAITriggerContainer::Instance().Finalization();
    SoundMng::Instance().Finalization(SoundMng::Music::GoesOn);
    ActionCoreMng::Instance().Flush();
    RootMotionMng::Instance().Flush();
    AutoDestroyObject::ClearCache();
    ObjectPoolMng::Instance().ResetPools();
    QZProjectile::Flush(false);
    ClassPoolCleaner::ClearLeaks();
    if (const auto bundles = AssetBundleManager::Instance())
        bundles->UnloadAllAssetBundles(AssetBundleManager::Assets::Destroy, AssetBundleManager::Manually::No);
    UI::Manager::UnloadUnusedAssets();
}

} // namespace

void BattleFrame::OnCreate() {
    Base::OnCreate();
    s_instance = this;
    if (!ResMng::Instance().completeResourceAccess()) return;

    ObjectPoolMng::Instance().InitializeActiveScenePool();
    SoundMng::Instance().Initialization();
    QZAITriggerContainer::Instance().Initialization();
    Holder<BattleDeckTF>().doUpdate = true;
    Holder<BattleRuleTF>().doUpdate = true;
}

void BattleFrame::OnDestroy() {
    Base::OnDestroy();
    if (m_isGameStarted && DeveloperOptions::isDevelopment()) engine::Log::Info(FinishPerformance());
    SundriesFunc::DestroyImmediate(currentStage);
    // At a reset and at the client's end the holders have gone before the scene, and have heard of it then.
    if (TFMng::isInitialized()) TFMng::Instance().OnBattleEnded();
    QZActor::localPlayerTeam = 1; // as team 0, the lobby's creatures would pass for the player's and get no mind
    ReleaseBattleResources();
    MessageAlarmUI::enableMessageAlarm = true;
    s_instance = nullptr;
}

// Loading

void BattleFrame::OnFirstFrame() {
    Base::OnFirstFrame();
    StartRoutine(LoadBattle());
}

engine::Routine BattleFrame::LoadBattle() {
    co_await GlobalResourceTF::Instance()->InitializationAsync(GlobalResourceTF::ResourceType::Battle);
    Holder<BattleDeckTF>().enableTag = true;
    isOpenPauseMenu = true;
    InitializeStage();
    co_await InitializeLocalDeck();

    if (QZStageTriggerSystem* triggers = QZTriggerSystem::Instance()) triggers->CachingTrigger();
    UI::Manager::UnloadUnusedAssets();
    completeLoadScene = true;
    if (const auto toasts = ToastManager::Instance()) toasts->HideToastUI();
}

void BattleFrame::InitializeStage() {
    TakeStage(QZStage::CreateStage(Holder<StageTF>().StageID()));
}

engine::Routine BattleFrame::InitializeStageAsync() {
    co_await QZStage::CreateStageAsync(Holder<StageTF>().StageID(), std::bind_front(&BattleFrame::TakeStage, this));
}

bool BattleFrame::hasItsStage() {
    return currentStage && !currentStage->LacksScript();
}

void BattleFrame::TakeStage(const engine::Ref<QZStage>& stage) {
    currentStage = stage;
    // The stage's triggers set the rule now, which the decks depend on.
    if (stage) QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGameInitialize);
}

engine::Routine BattleFrame::InitializeLocalDeck() {
    const DeckTF::Deck medals = BeginLocalDeck();
    if (Holder<BattleRuleTF>().ruleType() == BattleRuleType::Cutscene) co_return;

    const auto revised = StageTF::isRevisedData() ? BattleDeckTF::RevisedData::Yes : BattleDeckTF::RevisedData::No;
    for (std::int32_t index = 0; index < std::ssize(medals); ++index) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(medals[index]);
        const auto actor = Holder<BattleDeckTF>().AddDeck(medal, index, QZActor::localPlayerTeam, revised);
        if (!actor) continue;
        actor->SetShortUniqueID(BattleDeckTF::GetShortUniqueID(index, QZActor::localPlayerTeam));
        co_await engine::NextFrame();
    }
    co_await InitializeRule();
}

engine::Routine BattleFrame::InitializeLocalDeckAsync() {
    const DeckTF::Deck medals = BeginLocalDeck();
    if (Holder<BattleRuleTF>().ruleType() == BattleRuleType::Cutscene) co_return;

    for (std::int32_t index = 0; index < std::ssize(medals); ++index) {
        const auto complete = [index](const engine::Ref<QZActor>& actor) {
            if (!actor) return;
            actor->SetShortUniqueID(BattleDeckTF::GetShortUniqueID(index, QZActor::localPlayerTeam));
            if (!ReplayControlTF::IsReplay()) AddAccountAbilities(*actor);
        };
        co_await Holder<BattleDeckTF>().AddDeckAsync(QZMedal::Search(medals[index]), index, QZActor::localPlayerTeam,
                                                     complete);
    }
    co_await InitializeRuleAsync();
}

engine::Routine BattleFrame::InitializeRule() {
    return SetUpRule(&RelayControlTF::InitializePlayerDeck, &AsyncPvPTF::InitializeEnemyDeck);
}

engine::Routine BattleFrame::InitializeRuleAsync() {
    return SetUpRule(&RelayControlTF::InitializePlayerDeckAsync, &AsyncPvPTF::InitializeEnemyDeckAsync);
}

engine::Routine BattleFrame::SetUpRule(engine::Routine (RelayControlTF::*makePeerDeck)(),
                                       engine::Routine (AsyncPvPTF::*makeStoredDeck)()) {
    using enum BattleDeckTF::TimeBase;
    switch (Holder<BattleRuleTF>().ruleType()) {
    case BattleRuleType::PvP:
        Holder<RelayControlTF>().doUpdate = true;
        Holder<BattleDeckTF>().ResetCooltimeTimeScale(Unscaled);
        co_await std::invoke(makePeerDeck, Holder<RelayControlTF>());
        CorrectDecksForMatch();
        break;
    case BattleRuleType::PvPAsync:
        Holder<AsyncPvPTF>().doUpdate = true;
        co_await std::invoke(makeStoredDeck, Holder<AsyncPvPTF>());
        Holder<BattleDeckTF>().ResetCooltimeTimeScale(Scaled);
        if (currentStage) CorrectStoredDeckForStage(*currentStage);
        break;
    default:
        Holder<BattleDeckTF>().ResetCooltimeTimeScale(Scaled);
    }
    BattleObserver::Current().OnUnitsMade();
}

// The start

void BattleFrame::OnFrame() {
    if (m_isGameStarted)
        UpdatePerformance();
    else if (IsReadyToStart())
        StartGame();
}

bool BattleFrame::IsReadyToStart() {
    if (!completeLoadScene || UI::Manager::doSceneLoading()) return false;
    const BattleRuleType ruleType = Holder<BattleRuleTF>().ruleType();
    if (ruleType == BattleRuleType::PvP) return Holder<RelayControlTF>().CompleteLoadScene();
    if (ruleType != BattleRuleType::PvPAsync || !Holder<AsyncPvPTF>().isARMode) return true;

    if (!ARViewer::Instance()) return false;
    isOpenPauseMenu = false;
    return ARViewer::Instance()->IsReady();
}

void BattleFrame::StartGame() {
    using enum GameTimerTF::Enable;
    GameTimerTF& timers = Holder<GameTimerTF>();
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnStartScene,
                                   {QZQuestTriggerSystem::SceneType::Battle});
    timers.ResetTimer(TimerType::Stage, Yes);
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGameStart);
    timers.ResetTimer(TimerType::Stage, Yes);
    timers.ResetTimer(TimerType::Stage_Realtime, Yes);

    if (ReplayControlTF::IsReplay()) {
        Holder<ReplayControlTF>().play = true;
        timers.ResetTimer(TimerType::Replay, Yes);
    } else {
        PrepareLocalUnits();
    }
    StartPerformance();
    m_isGameStarted = true;
}

void BattleFrame::PrepareLocalUnits() {
    const DeckTF::Deck medals = Holder<DeckTF>().GetCurrentDeck();
    for (std::int32_t index = 0; index < BattleDeckTF::deckCount; ++index) {
        const engine::Ref<QZActor> actor = Holder<BattleDeckTF>().GetDeckActor(index);
        if (!actor) continue;
        AddAccountAbilities(*actor);
        if (const auto medal = index < std::ssize(medals) ? QZMedal::Search(medals[index]) : nullptr)
            InitializeDeckByStageType(*actor, *medal, index);
    }
}

void BattleFrame::InitializeDeckByStageType(QZActor& actor, const QZMedal& medal, std::int32_t deckIndex) {
    if (StageTF::CurrentStageType() != TableEnum::StageType::Train) return;
    MBStateBase& status = actor.stateBase()->status;
    status.hp = status.maxHp * static_cast<float>(medal.remainHpRatio) * 0.01f;
    Holder<BattleDeckTF>().RefreshHeal(deckIndex);
}

// The frame rate

void BattleFrame::StartPerformance() {
    realtimeBattleStart = engine::Clock::RealSinceStart();
    updateFrameCount = 0;
}

std::string BattleFrame::FinishPerformance() const {
    using engine::Format;
    const GameOption& options = GameOption::Instance();
    const auto number = [](auto option) { return static_cast<std::int32_t>(option); };
    const auto elapsed = static_cast<float>(engine::Clock::RealSinceStart() - realtimeBattleStart);
    return "Performance Result\n - GameOption\n" +
           Format("   . Resolution : {0} ({1}x{2})\n", number(options.resolutionType()), engine::Screen::Width(),
                  engine::Screen::Height()) +
           Format("   . QualityLevel : {0}\n", engine::EnumText(options.qualityLevel())) +
           Format("   . FrameRate : {0} ({1})\n", number(options.frameRate()), engine::Engine::TargetFrameRate()) +
           Format("   . ImageProcess : {0}\n", number(options.imageProcess())) +
           Format("   . ImageEffect : {0}\n", number(options.imageEffect())) + " - Result\n" +
           Format("   . ElapsedTime : {0}\n", elapsed) + Format("   . UpdateFrameCount : {0}\n", updateFrameCount) +
           Format("   . average Frame: {0}\n", static_cast<float>(updateFrameCount) / elapsed);
}

} // namespace game
