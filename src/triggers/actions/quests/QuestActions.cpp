// How the scripts of quests and tutorials lead the player through the game outside battles.

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleStart.h"
#include "camera/input/TouchReceiver.h"
#include "engine/base/NumberFormat.h"
#include "logs/ZTLogManager.h"
#include "net/packets/ShopPackets.h"
#include "screens/gacha/GachaUI.h"
#include "screens/gacha/directing/GachaDirectingUI.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/QuestRows.h"
#include "triggers/actions/guides/GuideTargets.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "triggers/tutorial/FocusUIComponent.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

/// An action on the quest whose script it stands in.
struct RunningQuestAction : TriggerAction {
    // Counts on the script belonging to a QZQuestTriggerSystem. Actions that must also work
    // elsewhere take a quest ID as a parameter and derive from TriggerAction directly.
    QZQuestTriggerSystem& Quest() const { return SystemAs<QZQuestTriggerSystem>(); }
    // May be null when the table has no row for the quest, so callers check it before reading a
    // stage from it.
    const THQuestList* QuestRow() const { return GTableMng::Instance().Key2Item<THQuestList>(Quest().questID); }
};

// The quest itself

struct TriggerAction_QuestCompleteQuest : RunningQuestAction {
    PARAMETERS((bool, DontDestroyImmidiate), (bool, IsSkipTutorial))
    ReplyWait reply;

    bool Doing() override {
        // Doing is called again while it returns false. Once a request exists, the later calls
        // only poll it, so the quest is completed once and not on each call.
        if (reply.request()) return reply.Poll();
        // Set before the request goes out, so that the flag is in place whatever the completion
        // sets off.
        Quest().dontDestroyImmidiate = data().DontDestroyImmidiate;
        Holder<QuestTF>().CompleteQuest(Quest().questID, data().IsSkipTutorial, reply.Begin());
        return reply.Poll();
    }
};

// Completes the quest of the given ID, which needn't be the one whose script is running. It leaves
// `dontDestroyImmidiate` alone, as it may have no quest system of its own.
struct TriggerAction_QuestCompleteQuestByQuestID : TriggerAction {
    PARAMETERS((Variable, QuestID), (bool, IsSkipTutorial))
    ReplyWait reply;

    bool Doing() override {
        if (reply.request()) return reply.Poll();
        const std::int32_t questID = data().QuestID.Int();
        Holder<QuestTF>().CompleteQuest(questID, data().IsSkipTutorial, reply.Begin());
        return reply.Poll();
    }
};

struct TriggerAction_QuestDestroyTrigger : RunningQuestAction {
    bool Doing() override {
        // The trigger being removed is the one this action runs in. Anything that needs Quest()
        // has to come before this call.
        QZQuestTriggerManager::Instance().RemoveQuestTrigger(Quest().questID, false, false);
        return true;
    }
};

struct TriggerAction_QuestRemoveDiaryQuest : RunningQuestAction {
    bool Doing() override {
        Holder<QuestTF>().RemoveQuestForDialog(Quest().questID);
        // Counts on QuestLoadDiaryStageByQuest having backed up the stage ID earlier.
        Holder<StageTF>().RevertStageID();
        return true;
    }
};

struct TriggerAction_QuestSendStartLog : RunningQuestAction {
    PARAMETERS((bool, IsSkipTutorial))
    bool Doing() override {
        ZTLogManager::Instance().TutorialStart(Quest().questID, data().IsSkipTutorial);
        return true;
    }
};

// Takes the ID from a variable, so it can also stand in a script that isn't a quest's.
struct TriggerAction_QuestSendStartLogByQuestID : TriggerAction {
    PARAMETERS((Variable, QuestID), (bool, IsSkipTutorial))
    bool Doing() override {
        ZTLogManager::Instance().TutorialStart(data().QuestID.Int(), data().IsSkipTutorial);
        return true;
    }
};

// Events for other scripts

/// Sends to every quest for an id below 0.
struct TriggerAction_QuestSendEventToQuest : RunningQuestAction {
    PARAMETERS((Variable, QuestID), (Variable, EventID))
    bool Doing() override {
        constexpr auto event = TriggerEvent::EventType::OnRecvEvent;
        const std::int32_t questID = data().QuestID.Int();
        // There are three ways to go. An ID of -1 goes to the manager, which passes the event
        // around. The running quest's own ID goes straight to its system without a lookup. Another
        // ID is looked up first, and if that quest has no trigger the event is dropped. In each
        // case the event carries `EventID` as its only value.
        if (questID < 0)
            QZQuestTriggerManager::OnEvent(event, {data().EventID.Int()});
        else if (questID == Quest().questID)
            Quest().OnEvent(event, {data().EventID.Int()});
        else if (const auto other = QZQuestTriggerManager::Instance().GetQuestTrigger(questID))
            other->OnEvent(event, {data().EventID.Int()});
        return true;
    }
};

struct TriggerAction_QuestSendEventToStage : TriggerAction {
    PARAMETERS((Variable, EventID))
    bool Doing() override {
        // A static call that names no receiver, so unlike QuestSendEventToQuest there is no ID to
        // choose one by.
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnRecvEvent, {data().EventID.Int()});
        return true;
    }
};

// Stages. The scene loads by itself; the trigger goes on at once.

void LoadBattleOfStage(std::int32_t stageID) {
    // A live match is given up first, before the stage it might depend on is changed.
    BattleStart::GiveUpLiveMatch();
    // Has to come before the load below, which runs on in the background, so that the battle scene
    // finds the new stage when it comes up.
    Holder<StageTF>().SetStageIDWithOwnerUserNo(stageID, 0);
    UI::Manager::LoadSceneAsync("BattleScene");
}

struct TriggerAction_QuestLoadStageByQuest : RunningQuestAction {
    bool Doing() override {
        // A quest without a row loads nothing, and the script goes on.
        if (const THQuestList* row = QuestRow()) LoadBattleOfStage(row->stage);
        return true;
    }
};

/// QuestRemoveDiaryQuest brings the current stage back.
struct TriggerAction_QuestLoadDiaryStageByQuest : RunningQuestAction {
    bool Doing() override {
        const THQuestList* row = QuestRow();
        // Leaves before the backup, so a missing row doesn't overwrite a stage ID that was saved
        // earlier.
        if (!row) return true;
        // Must come before LoadBattleOfStage, which overwrites the current ID. With stage 12
        // current and a `libraryStage` of 40, the backup keeps 12 and the load then sets 40. The
        // other way round, 40 would be saved and 12 lost.
        Holder<StageTF>().BackupStageID(Holder<StageTF>().StageID());
        LoadBattleOfStage(row->libraryStage);
        return true;
    }
};

struct TriggerAction_QuestLoadStageByTableID : TriggerAction {
    PARAMETERS((Variable, StageListTableID))
    bool Doing() override {
        LoadBattleOfStage(data().StageListTableID.Int());
        return true;
    }
};

// Sets only the chapter. It loads no scene, so a script that wants a battle needs one of the
// loading actions as well.
struct TriggerAction_SetChapterID : TriggerAction {
    PARAMETERS((Variable, Value))
    bool Doing() override {
        Holder<StageTF>().SetChapterID(data().Value.Int());
        return true;
    }
};

// The player's medals

/// Changes nothing unless the player owns all six.
struct TriggerAction_QuestChangeLobbyDeck : TriggerAction {
    PARAMETERS((Variable, Unit1ID), (Variable, Unit2ID), (Variable, Unit3ID), (Variable, Unit4ID), (Variable, Unit5ID),
               (Variable, Unit6ID))
    ReplyWait reply;

    bool Doing() override {
        if (reply.request()) return reply.Poll();
        const VariableData& units = data();
        // All the medals are gathered before the deck is touched. If five are found and the sixth
        // is missing, the return below leaves the deck as it was and sends no request.
        std::vector<unique::id> medals;
        for (const std::int32_t charListItemID : {units.Unit1ID.Int(), units.Unit2ID.Int(), units.Unit3ID.Int(),
                                                  units.Unit4ID.Int(), units.Unit5ID.Int(), units.Unit6ID.Int()}) {
            const engine::Ref<QZMedal> medal = InvenTF::Medals()->Search(charListItemID);
            if (!medal) return true;
            medals.push_back(medal->uniqueID());
        }

        LobbyTF& lobby = Holder<LobbyTF>();
        // The order of the parameters is the order of the slots: Unit1ID goes to slot 0 and
        // Unit6ID to slot 5.
        for (int slot = 0; const unique::id& medal : medals)
            lobby.SetDeck(slot++, medal);
        lobby.deckHelper()->Revert();
        // Only now does the request exist. The next call of Doing finds it and polls, and doesn't
        // fill the slots again.
        lobby.RequestChangeLobbyDeck(reply.Begin());
        return reply.Poll();
    }
};

/// Feeds the newest medal of its kind from the newest stack of the item.
struct TriggerAction_QuestMedalLevelUp : TriggerAction {
    PARAMETERS((std::int32_t, MedalID), (std::int32_t, ItemID), (std::int32_t, ItemCount))
    ReplyWait reply;

    bool Doing() override {
        if (reply.request()) return reply.Poll();
        const engine::Ref<QZMedal> medal = InvenTF::Medals()->SearchLatest(data().MedalID);
        const engine::Ref<QZItem> item = InvenTF::Items()->SearchLatest(data().ItemID);
        // Ends without a request when the feeding can't be done, so a tutorial doesn't get stuck
        // on it. Only the one stack counts: with an `ItemCount` of 10 and 6 in the newest stack
        // nothing happens, even if an older stack holds 20.
        if (!medal || medal->IsMaxLevel() || !item || item->qty() < data().ItemCount) return true;

        // The request takes its items as text, the stack's number and the amount joined by a dash:
        // 5 from stack 77 is "77-5".
        const std::string items = engine::Format("{0}-{1}", item->uniqueID().osn, data().ItemCount);
        InvenTF::Items()->RequestExpUpFennikByItem(medal->uniqueID(), items, reply.Begin());
        return reply.Poll();
    }
};

/// Shows the draw of a medal that isn't bought.
struct TriggerAction_QuestStartPseudoGacha : TriggerAction {
    PARAMETERS((GachaUI::DirectingType, GachaType), (Variable, CharListTableID1))
    ReplyWait opening;

    bool Doing() override {
        // Opens the screen on the first call only; later calls go straight to the poll.
        if (!opening.request()) engine::AsyncStepExecutor::Start(GachaDirectingUI::Open(opening.Begin()));
        // The event below must wait until the screen has reported that it is open, or it could be
        // sent before the screen is there to take it.
        if (!opening.Poll()) return false;

        const auto medal = std::make_shared<MedalInfo>();
        medal->fennikID = data().CharListTableID1.Int();
        const std::vector<engine::Ref<QZMedal>> owned = QZMedal::SearchByCharID(medal->fennikID);
        // Borrows the number of a medal of this character that the player already owns, the first
        // one found, or 0 if there is none.
        medal->medalNo = owned.empty() ? 0 : owned.front()->uniqueID().osn;
        // A purchase response filled in here and not received from the server. It holds the one
        // medal and goes out as an event, in the form that a real purchase would have.
        BuyGoodsResponse purchase;
        purchase.medals = {medal};
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnGachaDirecting, {purchase});
        return true;
    }
};

// The screen

/// Named "QuestFocusUnit" in files. The overlay stays until a later action closes it.
struct TriggerAction_QuestChangeUnitLayer : TriggerAction {
    PARAMETERS((Variable, GroupID), (std::int32_t, PaddingWidth), (std::int32_t, PaddingHeight),
               (FocusUIComponent::EffectType, EffectType), (bool, ShowArrow), (std::int32_t, ArrowAngle),
               (float, OffsetX), (float, OffsetY), (bool, HideBack))

    bool Doing() override {
        const auto members = triggerSystem().GetUnitListByGroupID(data().GroupID.Int());
        // An unknown group ends the action as done, as does a group with no member in play further
        // down.
        if (!members) return true;
        // The first member in play, in the order of the group's list, gets the focus. The others
        // are passed over, so the overlay marks one unit even for a large group.
        const auto first =
            std::ranges::find_if(*members, [](const unique::id& id) { return IsInPlay(QZActor::Search(id)); });
        if (first == members->end()) return true;

        const FocusUIComponent::Options options{.marginWidth = data().PaddingWidth,
                                                .marginHeight = data().PaddingHeight,
                                                .effectType = data().EffectType,
                                                .showArrow = data().ShowArrow,
                                                .arrowAngle = static_cast<float>(data().ArrowAngle),
                                                .offset = {data().OffsetX, data().OffsetY},
                                                .hideBackground = data().HideBack};
        // Hands the overlay to the trigger system under the name for overlays, by which a later
        // action can find it.
        triggerSystem().AddCreateUIInfo(GuideNames::Overlays, FocusUIComponent::Open(QZActor::Search(*first), options));
        return true;
    }
};

/// Files rely on `Block` meaning the opposite of its name: true lets touches through.
struct TriggerAction_QuestBlockTouch : TriggerAction {
    PARAMETERS((bool, Block))
    bool Doing() override {
        UI::Manager::EnableEventSystem(UI::EventSystemLayer::Trigger, data().Block);
        // Both flags get the same value, the opposite of the event system's state above. With
        // `Block` true the event system is on and both flags are false; with false it is off and
        // both are true. The three must change together, or one kind of input would stay open
        // while the other is shut.
        TouchReceiver::disableAllReceiver = TouchReceiver::isHeldByScript = !data().Block;
        return true;
    }
};

// Holds the script until CheckLevelUpPopup returns true. Without the user's data the answer is
// false too, so it goes on waiting.
struct TriggerAction_QuestCheckLevelupUI : TriggerAction {
    bool Doing() override {
        const engine::Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
        return user && user->CheckLevelUpPopup();
    }
};

// Waits for `NewMedalAlarmClose` and only reads it. The flag has to be set and cleared elsewhere,
// and while there is no collection yet the script waits as well.
struct TriggerAction_QuestCheckNewMedalAlarm : TriggerAction {
    bool Doing() override {
        const engine::Ref<DictionaryTF> collection = FindHolder<DictionaryTF>();
        return collection && collection->NewMedalAlarmClose;
    }
};

} // namespace

// Has to name each action of this file that scripts may use, since the unnamed namespace hides
// them from other files.
void RegisterQuestActions(TriggerRegistry& registry) {
    registry.Add<
        TriggerAction_QuestCompleteQuest, TriggerAction_QuestCompleteQuestByQuestID, TriggerAction_QuestDestroyTrigger,
        TriggerAction_QuestRemoveDiaryQuest, TriggerAction_QuestSendStartLog, TriggerAction_QuestSendStartLogByQuestID,
        TriggerAction_QuestSendEventToQuest, TriggerAction_QuestSendEventToStage, TriggerAction_QuestLoadStageByQuest,
        TriggerAction_QuestLoadDiaryStageByQuest, TriggerAction_QuestLoadStageByTableID, TriggerAction_SetChapterID,
        TriggerAction_QuestChangeLobbyDeck, TriggerAction_QuestMedalLevelUp, TriggerAction_QuestStartPseudoGacha,
        TriggerAction_QuestBlockTouch, TriggerAction_QuestCheckLevelupUI, TriggerAction_QuestCheckNewMedalAlarm>();
    // Registered apart from the others because files know it by another name than its type's.
    // Changing this text would cut off the scripts that use it.
    registry.AddAs<TriggerAction_QuestChangeUnitLayer>({"QuestFocusUnit"});
}

} // namespace game
