// A stage's script conducts its battle: the rule and its phases, time, the decks' gauges, and the end.
#include "battle/flow/BattleFrame.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/stage/QZStage.h"
#include "screens/battle/stage/BattleMenu.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "triggers/actions/units/UnitActions.h"
#include "ui/framework/manager/Manager.h"

#include <algorithm>

namespace game {

namespace {

// The rule and its phases

/// `Value` is the number of phases.
struct TriggerAction_InitBattleRule : TriggerAction {
    PARAMETERS((BattleRuleType, RuleType), (Variable, Value))
    bool Doing() override {
        Holder<BattleRuleTF>().InitBattleRule(data().RuleType, data().Value.Int());
        return true;
    }
};

struct TriggerAction_ModifyBattlePhase : TriggerAction {
    PARAMETERS((Variable, Value))
    bool Doing() override {
        Holder<BattleRuleTF>().ChangeBattlePhase(data().Value.Int());
        return true;
    }
};

struct TriggerAction_CopyCurrentBattlePhaseToCustomValueInteger : TriggerAction {
    PARAMETERS((Variable, CustomValue))
    bool Doing() override {
        data().CustomValue.Write(Holder<BattleRuleTF>().currentPhase());
        return true;
    }
};

/// The limits of a push, in percent; 0 for none.
struct TriggerAction_SetActorLimitVelocity : TriggerAction {
    PARAMETERS((float, Velocity), (float, Resistance))
    bool Doing() override {
        if (const engine::Ref<QZStage> stage = QZStage::currentStage())
            stage->SetActorLimitVelocity(data().Velocity * 0.01f, data().Resistance * 0.01f);
        return true;
    }
};

// Time

/// Nothing else advances the time that the battle's records go by.
struct TriggerAction_SetBattleTime : TriggerAction {
    PARAMETERS((Variable, Time))
    bool Doing() override {
        Holder<BattleRuleTF>().battleTime = data().Time.Int();
        return true;
    }
};

/// Changes the speed for `Time` real seconds.
struct TriggerAction_ModifyGameSpeed : TriggerAction {
    PARAMETERS((Variable, Speed), (Variable, Time))
    bool Doing() override {
        constexpr std::int32_t order = 1;
        Holder<GameTimerTF>().ChangeTimeScale(TimerType::Stage, data().Speed.Float(), data().Time.Float(), order);
        return true;
    }
};

/// Works only in a battle. Time slows down or picks up over `Duration` seconds.
struct TriggerAction_PauseGame : TriggerAction {
    PARAMETERS((bool, Pause), (float, Duration))
    bool Doing() override {
        if (BattleFrame::Instance())
            Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, data().Pause ? 0.0f : 1.0f, data().Duration);
        return true;
    }
};

// The decks

struct TriggerAction_OnOffTag : TriggerAction {
    PARAMETERS((bool, OnOff))
    bool Doing() override {
        Holder<BattleDeckTF>().enableTag = data().OnOff;
        return true;
    }
};

struct TriggerAction_RefreshHpByBenchDeck : TriggerAction {
    PARAMETERS((std::int32_t, Hp), (std::int32_t, SkillCoolTime))
    bool Doing() override {
        Holder<BattleDeckTF>().RefreshBenchUnitStatus(Percent(data().Hp), Percent(data().SkillCoolTime));
        return true;
    }
};

struct TagGaugeAction : TriggerAction {
    enum class TeamEnum : std::int32_t { Alience, Enemy };
    PARAMETERS((TeamEnum, Team), (Variable, Value))

    /// The opponent has a deck of its own only in a match against a stored deck; null in other battles.
    BattleDeckTF* Deck() const {
        if (data().Team == TeamEnum::Alience) return &Holder<BattleDeckTF>();
        const bool isStoredDeck = Holder<BattleRuleTF>().ruleType() == BattleRuleType::PvPAsync;
        return data().Team == TeamEnum::Enemy && isStoredDeck ? &Holder<AsyncPvPTF>() : nullptr;
    }
};

/// 100 fills the gauge.
struct TriggerAction_RefreshTagCooltime : TagGaugeAction {
    bool Doing() override {
        if (BattleDeckTF* deck = Deck()) deck->ResetTagCooltime(std::clamp(Percent(data().Value.Int()), 0.0f, 1.0f));
        return true;
    }
};

/// 100 is the normal speed.
struct TriggerAction_ModifyTagCooltimeSpeed : TagGaugeAction {
    bool Doing() override {
        const float speed = Percent(data().Value.Int());
        if (BattleDeckTF* deck = Deck(); deck && speed >= 0.0f) deck->ResetTagCooltimeSpeed(speed);
        return true;
    }
};

// The end

/// While it is set, the units' logs record nothing.
struct TriggerAction_SetBattleEnd : TriggerAction {
    PARAMETERS((bool, isComplete))
    bool Doing() override {
        Holder<BattleRuleTF>().battleEndInTrigger = data().isComplete;
        return true;
    }
};

struct BattleEndAction : TriggerAction {
    PARAMETERS((BattleResultType, CompleteType), (Variable, ClearTime))
};

/// A victory counts for the quests; any other end takes back the quest items that were collected.
struct TriggerAction_CheckClearStageQuests : BattleEndAction {
    bool Doing() override {
        QuestTF& quests = Holder<QuestTF>();
        if (data().CompleteType == BattleResultType::Success) {
            const BattleRuleTF::GamePlayLog deck = BattleRuleTF::CalculateGamePlayLog();
            quests.CheckAndAddQuests_CountClear({deck.characters, deck.tribes, deck.survive}, 1, false);
            return true;
        }
        KeyAndCount& collected = Holder<BattleRuleTF>().questItems;
        quests.CheckAndSubtractQuests_CountQuestItem({}, collected.Count(), false);
        collected.Clear();
        return true;
    }
};

/// Waits for the server's answer, whatever that is.
struct TriggerAction_CompleteBattle : BattleEndAction {
    ReplyWait reply;

    bool Doing() override {
        if (!reply.request()) {
            const std::int32_t clearTime = data().ClearTime ? data().ClearTime.Int() : 0;
            Holder<BattleRuleTF>().CompleteBattle(data().CompleteType, clearTime, reply.Begin());
        }
        return reply.Poll();
    }
};

/// Offers a continue, then sends its script `EventID1` if the player has bought it, and `EventID2` if not.
struct TriggerAction_ContinueBattle : TriggerAction {
    PARAMETERS((Variable, EventID1), (Variable, EventID2))
    ReplyWait reply;
    bool continueResult = false;

    bool Doing() override {
        if (!reply.request()) {
            KeepPauseViewAway(true);
            continueResult = false;
            const auto keep = WhileAlive([this](bool isBought) { continueResult = isBought; });
            Holder<BattleRuleTF>().ContinueBattle(reply.Begin(keep));
        }
        if (!reply.Poll()) return false;
        KeepPauseViewAway(false);
        const VariableParameter& event = continueResult ? data().EventID1 : data().EventID2;
        triggerSystem().OnEvent(TriggerEventType::OnRecvEvent, {event.Int()});
        return true;
    }

    /// A player who turns away from the client must not find the pause view over the offer.
    static void KeepPauseViewAway(bool keepAway) {
        if (const auto menu = UI::Manager::GetPlaying<BattleMenuHUD>())
            menu->disablePauseUIWhenApplicationFocus = keepAway;
    }
};

} // namespace

void RegisterBattleActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_InitBattleRule, TriggerAction_ModifyBattlePhase,
                 TriggerAction_CopyCurrentBattlePhaseToCustomValueInteger, TriggerAction_SetActorLimitVelocity,
                 TriggerAction_SetBattleTime, TriggerAction_ModifyGameSpeed, TriggerAction_PauseGame,
                 TriggerAction_OnOffTag, TriggerAction_RefreshHpByBenchDeck, TriggerAction_RefreshTagCooltime,
                 TriggerAction_ModifyTagCooltimeSpeed, TriggerAction_SetBattleEnd, TriggerAction_CheckClearStageQuests,
                 TriggerAction_CompleteBattle, TriggerAction_ContinueBattle>();
}

} // namespace game
