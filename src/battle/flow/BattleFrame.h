/// The root of the battle scene: loads the stage and the decks, starts the game once, and releases everything that the
/// battle has used.
#pragma once

#include "core/ISceneFrame.h"
#include "net/http/ListeningComponent.h"

namespace game {

class AsyncPvPTF;
class QZActor;
class QZMedal;
class QZStage;
class RelayControlTF;

class BattleFrame : public ListeningComponent, public ISceneFrame {
    ENGINE_CLASS(BattleFrame, ListeningComponent)

public:
    /// Absent outside battles.
    static engine::Ref<BattleFrame> Instance() { return s_instance; }

    bool isLoadingComplete() override { return completeLoadScene; }
    bool hasItsStage() override;
    bool isGameStarted() const { return m_isGameStarted; }
    /// Whether the pause view opens when the application loses the focus.
    bool isOpenPauseMenu = false;

    // The steps of loading, in forms that spread their work over frames.

    engine::Routine InitializeStageAsync();
    engine::Routine InitializeLocalDeckAsync();
    engine::Routine InitializeRuleAsync();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    engine::Routine LoadBattle();
    void InitializeStage();
    engine::Routine InitializeLocalDeck();
    engine::Routine InitializeRule();
    void TakeStage(const engine::Ref<QZStage>& stage);
    engine::Routine SetUpRule(engine::Routine (RelayControlTF::*makePeerDeck)(),
                              engine::Routine (AsyncPvPTF::*makeStoredDeck)());

    bool IsReadyToStart();
    void StartGame();
    static void PrepareLocalUnits();
    static void InitializeDeckByStageType(QZActor& actor, const QZMedal& medal, std::int32_t deckIndex);

    // A development build logs the frame rate of each battle.
    void StartPerformance();
    void UpdatePerformance() { ++updateFrameCount; }
    std::string FinishPerformance() const;

    static inline engine::Ref<BattleFrame> s_instance;

    engine::Ref<QZStage> currentStage;
    bool completeLoadScene = false;
    bool m_isGameStarted = false;
    std::int32_t updateFrameCount = 0;
    double realtimeBattleStart = 0.0;
};

} // namespace game
