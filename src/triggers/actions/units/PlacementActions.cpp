// A script places one unit of a player, an avatar or a member of a deck, exactly at an area. "Dispose" means to place.
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "battle/stage/QZStage.h"
#include "core/scene/SceneObjects.h"
#include "screens/lobby/LobbyFrame.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "state/inventory/QZMedal.h"
#include "state/pvp/PvPStageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "triggers/actions/units/CreateActorJob.h"
#include "triggers/actions/units/UnitActions.h"

#include <set>

namespace game {

namespace {

// Shared by the lobby's and the battle's placing actions. The unit takes the area's position as it
// stands, height included, with no draw and no check for room.
struct PlaceUnit : TriggerAction {
    PARAMETERS((Area, AreaName), (Variable, GroupID))

    void Place(QZActor& unit) const {
        // Read once, so that the unit and its announcement carry the same number.
        const std::int32_t groupID = data().GroupID.Int();
        unit.Owner().SetPosition(data().AreaName->position);
        unit.Owner().SetForward(data().AreaName->direction);
        unit.triggerUnitGroupID = groupID;
        // Comes last, when position, direction and group are already set.
        AnnounceUnits(triggerSystem(), groupID, {unit.uniqueID()});
    }
};

// In the lobby

struct PlaceInLobby : PlaceUnit {
    // Scale goes into the options for making the unit; placing it does not change its size.
    MORE_PARAMETERS(PlaceUnit, (float, Scale))
    enum class Touchable { No, Yes };

    // Zero stands for no scaling, so it becomes 1; other values pass unchanged, 0.5 as 0.5.
    float ScaleFactor() const { return data().Scale == 0.0f ? 1.0f : data().Scale; }
    ActorOptions Options(UsingType use = UsingType::Lobby) const {
        return {.usingType = use, .scaleFactor = ScaleFactor()};
    }

    /// Places a unit that was just made, if one was, and hands it to the stage.
    void Admit(const engine::Ref<QZActor>& unit, Touchable touchable = Touchable::Yes) const {
        // Lets the callers pass on the result of a failed making without a check of their own.
        if (!unit) return;
        Place(*unit);
        const engine::Ref<QZStage> stage = QZStage::currentStage();
        // The unit has been placed and announced by now; without a stage, or when it is not in
        // play, the rest is left out.
        if (!stage || !IsInPlay(unit)) return;
        stage->AddDynamicReflectionRenderer(unit->Owner());
        // A unit that is not touchable still gets its reflection, but the stage is not told that
        // it is complete.
        if (touchable == Touchable::Yes) stage->OnActorCreateComplete(unit);
    }
};

/// Preloads by making the avatar and giving it back to its pool.
struct TriggerAction_DisposeAvatarUnit : PlaceInLobby {
    /// A script has begun to preload the avatar.
    static inline bool doCaching = false;

    bool Doing() override {
        Admit(Holder<UserInfoTF>().CreateUserCharacter(Options()));
        return true;
    }

    bool needCaching() const override { return true; }
    // Has nothing to do if the pool exists already; otherwise the avatar is made and handed back
    // at once.
    void Caching() override {
        if (!HasPool()) GiveBack(Holder<UserInfoTF>().CreateUserCharacter(Options()));
    }
    engine::Routine CachingAsync() override {
        // The order matters: with a pool the flag stays as it was. Otherwise exchange sets it and
        // returns the old value, so the first action goes on to make the avatar and a second one
        // ends here without waiting for it.
        if (HasPool() || std::exchange(doCaching, true)) co_return;
        co_await Holder<UserInfoTF>().CreateUserCharacterAsync(Options(), GiveBack);
    }
    // The flag is static and would otherwise stop the actions of later scripts from preloading the
    // avatar.
    void Destroy() override { doCaching = false; }

    // Finds the body's character through the table row for the player's parts. Without such a row
    // it says no, and the avatar is made.
    static bool HasPool() {
        const auto* body =
            GTableMng::Instance().Key2Item<THPlayerCharList>(Holder<UserInfoTF>().userPartsData().charID);
        return body && HasActorPool(body->charID);
    }
    // Static, so that it can serve as the routine's callback without holding on to the action. It
    // accepts a making that failed.
    static void GiveBack(const engine::Ref<QZActor>& avatar) {
        if (avatar) SundriesFunc::DestroyImmediate(&avatar->Owner(), UsePool::Yes);
    }
};

// Makes the avatar in a routine and holds the script up until that has ended, with or without an
// avatar.
struct TriggerAction_DisposeAvatarUnitAsync : PlaceInLobby {
    // True between the call that starts the routine and the one that finds it ended.
    bool doCreate = false;
    engine::RoutineHandle creation;

    // The first call starts the routine, later calls only ask whether it still runs. If it ends
    // within the first call, the action is done right there. The avatar is admitted by the
    // callback, which uses this action, so the action must outlive the routine.
    bool Doing() override {
        const auto admit = [this](const engine::Ref<QZActor>& avatar) { Admit(avatar); };
        if (!doCreate) creation = StartRoutine(Holder<UserInfoTF>().CreateUserCharacterAsync(Options(), admit));
        doCreate = creation.IsRunning();
        return !doCreate;
    }
};

/// The avatar of the friend who is visited, or of the opponent on offer.
struct TriggerAction_DisposeAvatarUnitByType : PlaceInLobby {
    enum class AvatarTypeEnum : std::int32_t { Friend, Enemy };
    MORE_PARAMETERS(PlaceInLobby, (AvatarTypeEnum, AvatarType))

    bool Doing() override {
        // The parts decide whether anything is made: when they are empty the action is done
        // without a unit.
        const UserPartsData parts = Parts();
        const UsingType use = data().AvatarType == AvatarTypeEnum::Friend ? UsingType::FriendLobby : UsingType::Lobby;
        // Neither the friend's nor the opponent's avatar is reported to the stage as complete.
        if (!parts.IsEmpty()) Admit(QZActor::CreateUserCharacter(parts, Options(use)), Touchable::No);
        return true;
    }

    // The opponent's parts are read from the text in the match offer. Without an offer, or for an
    // unknown type, the result is a default value, which Doing tests with IsEmpty.
    UserPartsData Parts() const {
        if (data().AvatarType == AvatarTypeEnum::Friend) return Holder<VisitFriendTF>().userPartsData();
        if (data().AvatarType != AvatarTypeEnum::Enemy) return {};
        const auto& opponent = Holder<PvPStageTF>().asyncMatchList();
        return opponent ? UserPartsData::FromText(opponent->avatarInfo) : UserPartsData();
    }
};

/// The medal in one slot of a lobby's deck.
template <class Lobby>
struct PlaceLobbyMedal : PlaceInLobby {
    MORE_PARAMETERS(PlaceInLobby, (Variable, DeckIndex))

    engine::Ref<QZMedal> SlotMedal() const { return Holder<Lobby>().GetDeckMedal(data().DeckIndex.Int()); }

    // An empty slot is no error: the unit is then null, Admit ignores it and the action is done.
    bool Doing() override {
        const engine::Ref<QZMedal> medal = SlotMedal();
        const engine::Ref<QZActor> unit = medal ? QZActor::CreateActor(*medal, Options()) : nullptr;
        Admit(unit);
        // A null unit reaches this line too, so the call relies on IsInPlay being false for it.
        if (IsInPlay(unit)) unit->CmdAction("Stand");
        return true;
    }
};

// Takes its medals from the friend who is visited and otherwise behaves just like the template.
struct TriggerAction_DisposeFriendLobbyDeckUnit : PlaceLobbyMedal<VisitFriendTF> {};

// Takes its medals from the player's own lobby and can preload their characters if the script asks
// for it.
struct TriggerAction_DisposeLobbyDeckUnit : PlaceLobbyMedal<LobbyTF> {
    MORE_PARAMETERS(PlaceLobbyMedal, (bool, DoCaching))
    /// The characters that a script has begun to preload.
    static inline std::set<std::int32_t> dicDoCaching;
    std::int32_t preloaded = 0; ///< which of them this action began: the slot may hold another medal by its end

    // Used for preloading only. Scale is left out here, since Doing makes the unit to be shown
    // with Options.
    static ActorOptions IntoPool() { return {.usingType = UsingType::Lobby, .allocateOnly = true}; }

    bool needCaching() const override { return data().DoCaching; }
    // The actor that is returned is not needed, so it is neither placed nor announced.
    void Caching() override {
        if (const engine::Ref<QZMedal> medal = SlotMedal()) QZActor::CreateActor(*medal, IntoPool());
    }
    engine::Routine CachingAsync() override {
        const engine::Ref<QZMedal> medal = SlotMedal();
        // If two slots hold medals of character 12, the first action to come here preloads it and
        // the second ends at once.
        if (!medal || !dicDoCaching.insert(medal->charListTableID()).second) co_return;
        // Noted before the wait, so that Destroy knows the number even if it comes while the
        // routine is still under way.
        preloaded = medal->charListTableID();
        co_await QZActor::CreateActorAsync(*medal, IntoPool(), {});
    }
    // Takes back only the entry that this action made, and leaves those of other actions alone. If
    // it began nothing, the number is 0 and there is normally nothing to erase.
    void Destroy() override { dicDoCaching.erase(preloaded); }
};

/// Leaves the making to the lobby, which raises OnCompleteDisposeLobbyDeckUnitAsyncAll when its queue is empty.
struct TriggerAction_DisposeLobbyDeckUnitAsync : PlaceLobbyMedal<LobbyTF> {
    // Done as soon as the job is handed over, so the script goes on before the unit exists.
    // Without a medal or a lobby no job is added.
    bool Doing() override {
        const engine::Ref<QZMedal> medal = SlotMedal();
        if (!medal || !LobbyFrame::Instance()) return true;
        // The job carries the area's position and direction as values of its own, so it does not
        // need this action later.
        LobbyFrame::Instance()->AddActorJob({.charListTableID = medal->charListTableID(),
                                             .deckIndex = data().DeckIndex.Int(),
                                             .position = data().AreaName->position,
                                             .direction = data().AreaName->direction,
                                             .unitGroupID = data().GroupID.Int(),
                                             .scale = ScaleFactor()});
        return true;
    }
};

// Outside the lobby there is no frame to ask, and the action is simply done.
struct TriggerAction_ClearWaitingCreateActor : TriggerAction {
    bool Doing() override {
        if (LobbyFrame::Instance()) LobbyFrame::Instance()->ClearWaitingCreateActor();
        return true;
    }
};

// In a battle

struct PlaceDeckUnit : PlaceUnit {
    MORE_PARAMETERS(PlaceUnit, (Variable, DeckIndex))

    /// Absent for an empty slot, and for one outside the deck.
    engine::Ref<QZActor> Activate(BattleDeckTF& deck) const {
        // Works on whichever deck the caller passes, the player's own or that of the opponent in
        // an asynchronous match.
        const std::int32_t slot = data().DeckIndex.Int();
        // Tested before the status changes, so that a slot without a medal is not marked as
        // active.
        if (!deck.GetDeck(slot)) return nullptr;
        deck.ChangeDeckStatus(slot, DeckStatus::Active);
        return deck.GetDeckActor(slot);
    }

    // Both kinds of deck unit in a battle come through here, and so both count as start actors.
    void PlaceAtStart(QZActor& unit) const {
        Place(unit);
        unit.isStartActor = true;
    }
};

// Activates the slot in the local player's deck first and then places its actor; an empty slot
// leaves the area empty.
struct TriggerAction_DisposePlayerDeckUnit : PlaceDeckUnit {
    bool Doing() override {
        if (const engine::Ref<QZActor> unit = Activate(Holder<BattleDeckTF>())) PlaceAtStart(*unit);
        return true;
    }
};

/// Works only in a match; `Team` counts in a live one.
struct TriggerAction_DisposeOtherPlayerDeckUnit : PlaceDeckUnit {
    MORE_PARAMETERS(PlaceDeckUnit, (Variable, Team))

    bool Doing() override {
        const engine::Ref<QZActor> unit = Opponent();
        if (!unit) return true;
        // Comes before the placing, so that the unit already has the type of a battle unit when it
        // is announced.
        unit->ChangeUsingType(UsingType::Battle);
        PlaceAtStart(*unit);
        return true;
    }

    // In an asynchronous match the opponent's deck is activated like the player's own, and Team is
    // not read. In a live match the relay gives the unit's id for team and slot, and the unit is
    // searched for without a change of status. Under any other rule there is no opponent.
    engine::Ref<QZActor> Opponent() const {
        const BattleRuleType rule = Holder<BattleRuleTF>().ruleType();
        if (rule == BattleRuleType::PvPAsync) return Activate(Holder<AsyncPvPTF>());
        if (rule != BattleRuleType::PvP) return nullptr;
        return QZActor::Search(Holder<RelayControlTF>().GetPlayerDeck(data().Team.Int(), data().DeckIndex.Int()));
    }
};

} // namespace

// The placing actions can be reached from outside only through this list, because their types are
// local to the file. The bases and the template are not registered themselves.
void RegisterPlacementActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_DisposeAvatarUnit, TriggerAction_DisposeAvatarUnitAsync,
                 TriggerAction_DisposeAvatarUnitByType, TriggerAction_DisposeFriendLobbyDeckUnit,
                 TriggerAction_DisposeLobbyDeckUnit, TriggerAction_DisposeLobbyDeckUnitAsync,
                 TriggerAction_ClearWaitingCreateActor, TriggerAction_DisposePlayerDeckUnit,
                 TriggerAction_DisposeOtherPlayerDeckUnit>();
}

} // namespace game
