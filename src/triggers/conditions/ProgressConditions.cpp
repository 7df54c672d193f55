// Questions about where the player is and how far: stages, the lobby, quests and tutorials.
#include "camera/dialogs/DialogUI.h"
#include "core/text/StringExtension.h"
#include "engine/base/NumberParse.h"
#include "engine/objects/Scenes.h"
#include "screens/lobby/LobbyFrame.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "tables/rows/StageRows.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/tutorial/TutorialManager.h"

#include <algorithm>

namespace game {

namespace {

// Stages, the world and the lobby

struct TriggerCondition_CheckCurrentStageID : TriggerCondition {
    PARAMETERS((Variable, StageID), (OperatorType, Operator))
    bool Doing() override {
        // The current stage is the left operand and the parameter the right one, which matters for
        // operators that ask for more or less.
        return OperatorCompareTo(data().Operator, Holder<StageTF>().StageID(), data().StageID.Int());
    }
};

struct TriggerCondition_CheckCurrentStageType : TriggerCondition {
    PARAMETERS((TableEnum::StageType, StageType), (bool, Value))
    bool Doing() override {
        const THStageList* stage = StageTF::CurrentStage();
        // The comparison with Value sits inside the null check, so without a current stage the
        // condition fails for Value false as well, not only for Value true.
        return stage && (stage->stageType == data().StageType) == data().Value;
    }
};

struct TriggerCondition_CheckWorldType : TriggerCondition {
    PARAMETERS((TableEnum::WorldMode, WorldType), (bool, Value))
    bool Doing() override { return (StageTF::GetWorldType() == data().WorldType) == data().Value; }
};

struct TriggerCondition_CheckWantedDungeon : TriggerCondition {
    PARAMETERS((Variable, Value), (OperatorType, Operator))
    bool Doing() override {
        // As with the stage ID, the player's count stands on the left and the script's Value on
        // the right.
        return OperatorCompareTo(data().Operator, Holder<WantedDungeonTF>().wantedDungeonCount(), data().Value.Int());
    }
};

/// Repeats its first answer, whatever the stage is by then.
struct TriggerCondition_CheckExistQuestDialog : TriggerCondition {
    PARAMETERS((TableEnum::dialog_value2, When))
    std::optional<bool> exist;

    bool Doing() override {
        // The optional tells "not asked yet" from a stored "no", so a false answer is kept just as
        // a true one is. A fresh answer needs a fresh condition object.
        if (!exist) exist = DialogUI::ExistDialogGroup(Holder<StageTF>().StageID(), data().When);
        return *exist;
    }
};

struct TriggerCondition_CheckEnterFriendLobby : TriggerCondition {
    // The instance is tested first because there may be no lobby frame to read from; the condition
    // then fails.
    bool Doing() override { return LobbyFrame::Instance() && LobbyFrame::Instance()->reservedVisitFriendUSN == 0; }
};

struct TriggerCondition_QuestExistLobbyUnit : TriggerCondition {
    PARAMETERS((bool, Exist))
    bool Doing() override {
        // A slot without a unit is still an entry of the deck and holds the zero id, so the deck's
        // size alone wouldn't answer the question. An empty deck and one of nothing but zero ids
        // both count as having no unit, and both satisfy Exist false.
        const auto isFilled = [](const unique::id& slot) { return slot != unique::id::zero; };
        return std::ranges::any_of(Holder<DeckTF>().GetLobbyDeck(), isFilled) == data().Exist;
    }
};

struct TriggerCondition_QuestCheckCurrentScene : TriggerCondition {
    PARAMETERS((QZQuestTriggerSystem::SceneType, SceneType), (OperatorType, Operator))
    bool Doing() override {
        // In the order of SceneType; any other scene is -1.
        static constexpr std::string_view scenes[] = {"TitleScene", "LobbyScene", "BattleScene", "CustomizeScene",
                                                      "TutorialScene"};
        // The position in the list is what gets compared, so the names must stay in step with the
        // enumeration: with "LobbyScene" active, found - scenes is 1, and an equality test needs a
        // SceneType whose number is 1.
        const auto found = std::ranges::find(scenes, engine::Scenes::Active().Name());
        const auto scene = static_cast<std::int32_t>(found == std::end(scenes) ? -1 : found - scenes);
        // An unlisted scene doesn't fail early. Its -1 goes through the operator like any other
        // position, so an operator other than equality can still hold for it.
        return OperatorCompareTo(data().Operator, scene, static_cast<std::int32_t>(data().SceneType));
    }
};

// Quests and tutorials

struct TriggerCondition_CheckClearQuestID : TriggerCondition {
    PARAMETERS((Variable, QuestID), (bool, Cleared))
    bool Doing() override {
        // The quest system's yes or no is compared with Cleared, so Cleared false holds as long as
        // that answer is no.
        return Holder<QuestTF>().IsCompleteOrRewardedQuestOrAchievement(data().QuestID.Int()) == data().Cleared;
    }
};

struct TriggerCondition_CheckQuestState : TriggerCondition {
    PARAMETERS((Variable, QuestID), (QuestClearState, QuestState), (bool, Value))
    bool Doing() override {
        // Value false asks for any answer but a match with QuestState; it doesn't name a
        // particular other state.
        return Holder<QuestTF>().IsQuestState(data().QuestID.Int(), data().QuestState) == data().Value;
    }
};

struct TriggerCondition_CheckQuestPlaying : TriggerCondition {
    PARAMETERS((TableEnum::QuestType, QuestType), (bool, Value))
    bool Doing() override { return Holder<QuestTF>().HasPlayingQuestTrigger(data().QuestType) == data().Value; }
};

struct TriggerCondition_CheckQuestPlayingExceptOne : TriggerCondition {
    PARAMETERS((Variable, QuestID), (bool, Include), (TableEnum::QuestType, QuestType), (bool, Value))
    bool Doing() override {
        // With Include the exception is 0 and QuestID plays no part. Without it, QuestID 1203
        // makes the search pass over quest 1203, so that only another playing quest of the type
        // counts.
        const std::int32_t excepted = data().Include ? 0 : data().QuestID.Int();
        return Holder<QuestTF>().HasPlayingQuestTrigger(data().QuestType, {excepted}) == data().Value;
    }
};

/// The excepted ids are joined by "-". Without `Include` the script's own quest is among them.
struct TriggerCondition_CheckTutorialPlaying : TriggerCondition {
    PARAMETERS((bool, Include), (bool, Value), (Variable, ExceptedQuestIDs))
    bool Doing() override {
        // A parameter that the script leaves out is read as empty text instead of being asked for
        // its text.
        const std::string text = data().ExceptedQuestIDs ? data().ExceptedQuestIDs.Text() : "";
        QuestTF::QuestIDs excepted;
        // A piece that is no number isn't dropped but becomes 0: "101-x-205" gives 101, 0 and 205.
        // As "-" separates the ids, a negative one can't be written here.
        for (const std::string_view piece : StringExtension::Split(text, '-'))
            excepted.push_back(engine::ParseInt32(piece).value_or(0));
        // The system is looked up on each check and may be absent, in which case only the ids from
        // the text are excepted.
        const auto* quest = FindSystem<QZQuestTriggerSystem>();
        // Without this exception a tutorial quest whose own script asks the question could find
        // itself playing and so answer for itself.
        if (quest && !data().Include) excepted.push_back(quest->questID);
        return Holder<QuestTF>().HasPlayingQuestTrigger(TableEnum::QuestType::Tutorial, excepted) == data().Value;
    }
};

struct TriggerCondition_QuestCheckMainQuestState : TriggerCondition {
    PARAMETERS((bool, IsPlaying))
    bool Doing() override { return (Holder<QuestTF>().GetPlayingMainQuest() != nullptr) == data().IsPlaying; }
};

struct TriggerCondition_QuestCheckQuestState : TriggerCondition {
    PARAMETERS((TableEnum::QuestType, QuestType), (bool, IsPlaying), (bool, isExist))
    bool Doing() override {
        // IsPlaying false asks for cleared quests, not for all that aren't playing. A quest in any
        // third state matches neither setting.
        const QuestClearState wanted = data().IsPlaying ? QuestClearState::Playing : QuestClearState::Cleared;
        const auto isWanted = [=](const QuestRef& quest) { return quest->clearState() == wanted; };
        // One matching quest is enough: with one playing and one cleared quest in the list, either
        // setting of IsPlaying finds a match. An empty list finds none, so the condition then
        // holds only for isExist false.
        return std::ranges::any_of(Holder<QuestTF>().GetPlayingQuestList(data().QuestType), isWanted) == data().isExist;
    }
};

struct TriggerCondition_CheckPopupTutorial : TriggerCondition {
    PARAMETERS((TableEnum::TutorialScene, TutorialScene), (bool, Value))
    bool Doing() override { return TutorialManager::IsSeenTutorial(data().TutorialScene, 0) == data().Value; }
};

} // namespace

void RegisterProgressConditions(TriggerRegistry& registry) {
    // The structs are in an unnamed namespace, so no other file can register them. A new condition
    // has to be added to this list before the registry learns of it from here.
    registry.Add<TriggerCondition_CheckCurrentStageID, TriggerCondition_CheckCurrentStageType,
                 TriggerCondition_CheckWorldType, TriggerCondition_CheckWantedDungeon,
                 TriggerCondition_CheckExistQuestDialog, TriggerCondition_CheckEnterFriendLobby,
                 TriggerCondition_QuestExistLobbyUnit, TriggerCondition_QuestCheckCurrentScene,
                 TriggerCondition_CheckClearQuestID, TriggerCondition_CheckQuestState,
                 TriggerCondition_CheckQuestPlaying, TriggerCondition_CheckQuestPlayingExceptOne,
                 TriggerCondition_CheckTutorialPlaying, TriggerCondition_QuestCheckMainQuestState,
                 TriggerCondition_QuestCheckQuestState, TriggerCondition_CheckPopupTutorial>();
}

} // namespace game
