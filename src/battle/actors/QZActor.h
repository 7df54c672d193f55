/// Makes an object an actor: a creature, a boss, a summon or the player's avatar, in a battle, the lobby or a screen.
///
/// It ties its sibling components together. Actors come from pools: keep one as a `Held<QZActor>`, and ask
/// `IsInPlay(actor)` after every call that can hit, kill or transform it.
///
/// Its sources, by concern: QZActor.cpp (life cycle and uses), and in acting/: Creation, FrameWork, Actions, Commands,
/// Relay, Tag, UnitHuds, ActorSignals, Body and Touch; what it suffers is in damage/.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/actors/ActorTypes.h"
#include "battle/actors/acting/PictureChanges.h"
#include "battle/flow/BattleTypes.h"
#include "battle/hits/MBHitableObject.h"
#include "core/util/DeltaImp.h"
#include "net/http/ListeningComponent.h"
#include "records/Association.h"
#include "triggers/engine/core/TriggerArguments.h"
#include "triggers/engine/core/TriggerKinds.h"

namespace engine {
class CapsuleMover;
class Material;
class SkinnedRenderer;
struct RayHit;
} // namespace engine

namespace game {

class ActionBase;
class ActionSignal;
class ActorShadowControl;
class AsyncPvPTF;
class BattleDeckTF;
class BattleRuleTF;
class BattleSkillTooltipUI;
class MAAIController;
class MABattleLog;
class MAFaceControl;
class MAHitMaterial;
class MAModBase;
class MAMovementBase;
class MARenderTextureOffset;
class MASkillBase;
class MAState;
class MaterialChanger;
class MBActionBase;
class MBAniBase;
class PacketRecordTF;
class PseudoRandom;
class QuestTF;
class QZMedal;
class ReplayControlTF;
class RootMotionBase;
class TagTargetFollowArrowHUD;
enum class DamageTextType : std::int32_t;
enum class ShowNow;
enum class Tween;
struct ActionElement;
struct SoundSignal;
struct StateSignal;
struct THActorTable;
struct THCharList;
struct UserPartsData;

class QZActor : public ListeningComponent, public IAssociation<QZActor>, public IMBHitableObject {
    ENGINE_CLASS(QZActor, ListeningComponent)

public:
    using Actor = engine::Ref<QZActor>;
    using Actors = std::vector<Actor>;
    /// Gets none when nothing was made.
    using OnCreateActorAsync = std::function<void(const Actor& actor)>;

    using AbilityHitableState = game::AbilityHitableState;
    using ActionState = game::ActionState;
    using ApplySignalConditionByUnitType = game::ApplySignalConditionByUnitType;
    using HitActionType = game::HitActionType;
    using HoldingHPRecoveryType = game::HoldingHPRecoveryType;
    using PseudoRandomType = game::PseudoRandomType;
    using UsingType = game::UsingType;

    /// The frames over which one action blends into the next, unless it is said otherwise.
    static constexpr float DefaultBlendFrames = 3.0f;

    /// Set when a battle starts.
    static inline std::int32_t localPlayerTeam = 1;

    QZActor();
    ~QZActor() override;

    // ---- Creation. Without its rows or its template no actor is made, and that is logged.

    enum class MedalData { Own, Revised };

    static Actor CreateActor(const ActorBuild& build, const ActorOptions& options);
    /// Makes the actor at level 1 and the character's own rank.
    static Actor CreateActor(std::int32_t charListTableID, std::int32_t skillLevel, const ActorOptions& options);
    static Actor CreateActor(const QZMedal& medal, const ActorOptions& options, MedalData data = MedalData::Own);
    /// With `allocateOnly` the callback is called twice: with the actor before it goes to its pool, then with none.
    /// A creation that is stopped leaves no actor behind.
    static engine::Routine CreateActorAsync(ActorBuild build, ActorOptions options, OnCreateActorAsync callback = {});
    static engine::Routine CreateActorAsync(std::int32_t charListTableID, std::int32_t skillLevel, ActorOptions options,
                                            OnCreateActorAsync callback = {});
    static engine::Routine CreateActorAsync(const QZMedal& medal, ActorOptions options, OnCreateActorAsync callback);
    /// The avatar in its parts. Of the options, the use, the scale, the forced actions and `dontDestroy` count.
    static Actor CreateUserCharacter(const UserPartsData& partsData, const ActorOptions& options);
    /// `onComplete` is called only with an actor.
    static engine::Routine CreateUserCharacterAsync(UserPartsData partsData, ActorOptions options,
                                                    OnCreateActorAsync onComplete);
    /// Fills the pools and caches, so that one more such actor can be made without loading.
    static void CachedActor(std::int32_t charListTableID, UsingType usingType);
    static engine::Routine CachedActorAsync(std::int32_t charListTableID, UsingType usingType,
                                            OnCreateActorAsync callback = {});

    static const THCharList* GetCharListItem(std::int32_t charListTableID);
    static const THActorTable* GetActorTableItem(const THCharList* character);
    /// Makes sure of a capsule collider, for touches.
    static void SetActorCollisionTrigger(engine::GameObject& object);
    static void SetActorLayer(engine::GameObject& object);
    static void SetDefaultLayer(engine::GameObject& object);

    // ---- Search. By place it looks from above, and finds nothing without a stage.

    enum class List { Append, Clear };

    static Actor Search(const unique::id& uniqueID) { return Association<QZActor>::Search(uniqueID); }
    static Actor SearchByShort(std::uint16_t shortID) { return Association<QZActor>::SearchByShort(shortID); }
    static bool Search(const engine::Vector3& pos, float radius, Actors& list, List how = List::Clear);
    static Actor SearchByNearest(const engine::Vector3& pos, float radius);
    static bool SearchByCheckActor(const engine::Vector3& pos, float radius, const Actor& target);

    /// The actor that has its ids now: itself, or the body that has taken its place since `id` was noted. Absent when
    /// it has just gone.
    Actor PresentBody(const unique::id& id) { return IsInPool() || uniqueID() != id ? Search(id) : Actor(this); }

    // ---- Its components; absent where the template has none.

    const engine::Ref<MAState>& stateBase() const { return m_stateBase; }
    const engine::Ref<MBActionBase>& actionBase() const { return m_actionBase; }
    const engine::Ref<MBAniBase>& aniBase() const { return m_aniBase; }
    const engine::Ref<MAMovementBase>& movementBase() const { return m_movementBase; }
    const engine::Ref<MAAIController>& aiBase() const { return m_aiBase; }
    const engine::Ref<MASkillBase>& skillBase() const { return m_skillBase; }
    const engine::Ref<QuadtreeObject>& quadBase() const { return m_quadBase; }
    const engine::Ref<MBHitableObject>& hitBase() const { return m_hitBase; }
    const engine::Ref<engine::CapsuleMover>& ccBase() const { return m_ccBase; }
    const engine::Ref<MAHitMaterial>& hitMatBase() const { return m_hitMatBase; }
    const engine::Ref<RootMotionBase>& rmBase() const { return m_rmBase; }
    const engine::Ref<MaterialChanger>& materialChangerBase() const { return m_materialChangerBase; }
    /// Only the other team's actors have one, under a rule with a mod.
    const engine::Ref<MAModBase>& modBase() const { return m_modBase; }
    const engine::Ref<MAFaceControl>& faceControlBase() const { return m_faceControlBase; }
    const engine::Ref<MABattleLog>& battleLogBase() const { return m_battleLogBase; }
    /// A summon counts in the log of its parent.
    void SetBattleLogBase(const engine::Ref<MABattleLog>& log) { m_battleLogBase = log; }
    const engine::Ref<MARenderTextureOffset>& rtoBase() const { return m_rtoBase; }
    const engine::Ref<ActorShadowControl>& shadowBase() const { return m_shadowBase; }

    // ---- The state holders that it asks often; absent while they aren't made.

    const engine::Ref<BattleRuleTF>& battleRuleTF() const;
    const engine::Ref<PacketRecordTF>& recordTF() const;
    const engine::Ref<BattleDeckTF>& battleDeckTF() const;
    const engine::Ref<ReplayControlTF>& replayControlTF() const;
    const engine::Ref<AsyncPvPTF>& asyncTF() const;
    const engine::Ref<QuestTF>& questTF() const;

    bool IsRule(BattleRuleType ruleType) const;
    bool IsReplayLoaded() const;
    bool IsReplayPlaying() const;
    /// True in a running real-time match that the player who drives this actor has left.
    bool IsOwnerDisconnected() const;

    // ---- Who and how it is.

    std::int32_t charListTableID() const { return m_charListTableID; }
    UsingType usingType() const { return currentUsingType; }
    /// Out of use and while it is dragged it counts as dead, in a lobby never.
    bool IsDie() const override;
    /// Whether it is in any of those states.
    bool IsState(ActionState state) const { return HasAny(actionState, state); }
    bool IsLocalActor() const;
    bool isGhostMode() const { return m_enableGhostMode; }

    bool CanMovable() const;
    bool CanAttack() const;
    bool CanSkill() const;
    bool CanTagable() const;
    bool CanTarget() const;
    bool CanHitMotion(HitActionType hitActionType) const;

    /// What event areas test.
    engine::Vector3 GetTriggerEventAreaInsideCheckPosition() const;
    float GetTriggerEventAreaInsideCheckUnitSize() const;

    // What the action that plays allows, by its "State" signal. Only the actor writes these.
    ActionState actionState = ActionState::None;
    AbilityHitableState abilityHitable = AbilityHitableState::None;
    HitActionType ignoreHitActionType = HitActionType::None;
    bool hitable = false;
    bool movable = false;
    bool tagable = false;
    bool skillUsable = false;
    bool invisibleHUD = false;

    // Only the actor writes these too.
    bool initializeComplete = false;
    bool isDestroyed = false;
    bool modifyTimeControl = false; ///< a "TimeControl" signal is in force
    std::int32_t dieSort = 0;       ///< which death of the battle its own was
    float lastHitTime = 0.0f;       ///< by the stage's timer, of an enemy's hit

    // Whoever makes, places or leads the actor writes these: decks, stages, scripts, abilities and the player's hand.
    bool isPlayableActor = false;
    bool dontDestroyImmediate = false; ///< its owner keeps the object, also after its death
    bool isStartActor = false;         ///< it stood on the field when the battle began
    bool readyBattleRun = false;       ///< "Walk" plays as "RunBattle", until another action comes
    bool needBattleUnitHUD = true;
    std::int32_t triggerUnitGroupID = -1;
    std::int32_t triggerMobID = 0;

    // Written by `SetSummonInfo`; a transformation also sets the lifetime.
    bool isSummonActor = false;
    Held<QZActor> summonMaintainParent;
    DeltaImp summonLifetime{0.0f, VariationType::Decrease, false};

    // What stands above it, for stacking. Ability alarms count themselves in and out.
    std::int32_t activeAbilityAlarmCount = 0;
    std::int32_t activeDamageTextCount = 0;
    std::int32_t activeHealDamageTextCount = 0;

    // Only the actor writes these.
    std::vector<engine::Ref<engine::GameObject>> listAttachedHitEffect; ///< destroyed when its use changes
    engine::Ref<TagTargetFollowArrowHUD> followArrowHUD;

    // ---- Uses and looks.

    /// Whether a change of use also activates the object, or deactivates it for `None`.
    enum class ActiveSelf { Keep, Follow };

    /// False without its rows. For creation.
    bool Initialize(const ActorBuild& build, const ActorOptions& options);
    void ChangeUsingType(UsingType usingType, ActiveSelf activeSelf = ActiveSelf::Follow);
    /// Shows or hides body, shadow and circle; the object stays active.
    void SetActorActive(bool active);
    void EnableIdentifyCircle(bool enable);
    void CreateIdentifyCircle();
    void AddQuadtreeObject();
    void RemoveQuadtreeObject();
    void RefreshMovementHeight();
    void SetSummonInfo(const Actor& maintainParentActor, float summonLifetime);
    /// Called after the actor's parts were exchanged.
    void RefreshRenderers();
    void ApplyTintColor(const engine::Color& color);
    void RevertTintColor();
    PictureChanges& pictureChanges() { return m_pictureChanges; }
    /// The layer on which the effects of its hits and its projectiles are seen with it.
    std::string_view EffectLayerName() const;

    struct BodyChange {
        std::string actionName = {}; ///< what the new body plays first
        UsingType curUsingType = UsingType::Battle;
        bool preserveActiveCooltime = false;
        bool maintainOrigStatus = false; ///< the new body fights with the raw stats of this one
    };
    /// Puts an actor of another character in its place, under its ids, and destroys this one. When none can be made,
    /// none comes back and nothing has changed.
    Actor ChangeBody(std::int32_t changeCharListTableID, const BodyChange& change);

    // ---- Actions, on this side only.

    /// What asking for the action that plays already does.
    enum class SameAction { Restart, Ignore };
    enum class ConditionAction { No, Yes };

    void SetActionQueue(std::string actionName, SameAction sameAction, int loopCount = 0,
                        float blendFrame = DefaultBlendFrames, float startFrame = 0.0f);
    void SetAction(std::string actionName, SameAction sameAction, int loopCount = 0,
                   float blendFrame = DefaultBlendFrames, float startFrame = 0.0f);
    void SetMixedActionQueue(const std::string& actionName, SameAction sameAction,
                             ConditionAction conditionAction = ConditionAction::No);
    void StopMixedAction(const std::string& actionName);
    bool ExistMixedAction(std::string_view actionName) const;
    const std::string& GetCurrentAction() const;
    int GetCurrentActionIndex() const;

    /// Notes each action's state, and makes the lists of whom its signals have hit. Again after actions were added.
    void PreCalculateSignals();
    void RefreshPreCalculateActionState(std::string_view actionName);
    /// Lets that ability signal reach the target again.
    void RemoveDicAbilitySignalHitedActor(std::string_view actionName, int signalIndex,
                                          const engine::Ref<MBHitableObject>& hit);
    /// The pace of its actions, for hits, speed and control of time: the latest holds, and none of them thaws a frost.
    void SetFPS(float fps);
    /// Its actions run at `fps` for `delta` seconds, or until its speed sets their pace.
    void AddHitStiff(float fps, float delta);
    /// Pulls it next to the target, or to that place while there is none.
    void SetMagnetism(const Actor& target, const engine::Vector3& lastTargetPosition, float duration);
    /// Notes that the actor was pushed back while it walked. If that goes on, it tries a way around.
    void SetImpossibleMass() { m_impossibleMass = true; }
    void UpdateRunState();

    // Messages of its movement.
    virtual void OnStop();
    virtual void OnDrop();

    // ---- Commands: done here, and sent to the peer or the recorder by the side that drives the actor.

    enum class LookTarget { No, Yes };

    void CmdAction(const std::string& actionName, int loopCount = 0, float blendFrame = DefaultBlendFrames,
                   Immediate immediate = Immediate::No);
    void CmdMixedAction(const std::string& actionName, ConditionAction conditionAction = ConditionAction::No);
    void CmdStopMixedAction(const std::string& actionName);
    /// Without a direction to look in on arrival, it keeps that of its way.
    void CmdMove(const std::string& actionName, const engine::Vector3& destination,
                 const engine::Vector3& arrivalLookDir = {});
    /// The distance is that between the two bodies.
    void CmdMove(const std::string& actionName, const Actor& target, float stopDistance);
    void CmdStop(const std::string& actionName);
    void CmdLook(const engine::Vector3& dir, Immediate immediate);
    void CmdLook(const Actor& target, Immediate immediate);
    void CmdWarp(const engine::Vector3& position);
    bool CmdUseSkill(TableEnum::SkillType skillType, std::int32_t index, LookTarget lookTarget);
    bool CmdAddAbility(const std::shared_ptr<QZAbility>& ability);
    bool CmdAddBasicAbility(const std::shared_ptr<QZAbility>& ability);
    void CmdMagnetism(const Actor& target, float duration);
    /// Without a name it plays "Die". A transformed actor first changes back, and that body dies.
    void CmdDie(const std::string& dieActionName, const Death& death = {});
    /// Leaves the field to the unit of that deck slot.
    void CmdTag(std::int32_t tagDeckIndex);
    void CmdRevive(float chargeHp, float chargeSkillGauge);
    void CmdInvincibility(bool enable);
    /// A ghost walks straight through the stage's obstacles.
    void CmdGhostMode(bool enable);
    void CmdHoldingHP(float ratio, HoldingHPRecoveryType type, std::int32_t eventID);
    /// This command isn't sent.
    void CmdChangeMetabolism(bool enable);

    // ---- The relay.

    /// Whether the time of a sending is kept, so that the peer's older commands can be told.
    enum class Refresh { No, Yes };
    enum class Interpolation { No, Yes };

    /// Only while the battle runs and no replay is loaded. The arguments have the types of the handler's parameters.
    void SendPacket(std::string_view command, Refresh refresh, std::initializer_list<PacketValue> arguments);
    bool IsSuitableProtocol(std::string_view command, int& parameterSkipSize) override;
    /// Whether the packet that is being handled is later than this side's last sending of that command.
    bool CheckSendRecvPacketTime(std::string_view sendCommand) const;
    bool NeedSendPacket() const;
    // Whether this side works the thing out; otherwise it comes from the peer or the replay.
    bool NeedCalculateDamage(const Actor& attacker) const;
    bool NeedCalculateAbility(const AbilityHitResult* hitResult) const;
    bool NeedCalculateDie() const;
    /// Takes it to where the peer has it: over the next frames, or at once.
    void SetInterpolationPos(const engine::Vector3& targetPos, Interpolation interpolation);

    /// Takes a seed from the clock, 0 to 32766, so that it fits a packet.
    void ResetRandomSeed(PseudoRandomType type);
    std::int32_t GetRandomSeed(PseudoRandomType type) const;
    void SetRandomSeed(PseudoRandomType type, std::int32_t seed);
    /// `max` itself never comes.
    std::int32_t RandomRange(PseudoRandomType type, std::int32_t min, std::int32_t max);
    float RandomRange(PseudoRandomType type, float min, float max);

    // ---- Damage, abilities, death and revival.

    /// Whether a hit was worked out by the peer.
    enum class RecvPacket { No, Yes };
    /// What a forced change is a share of.
    enum class RatioOf { Maximum, Current };
    enum class ShowNumber { No, Yes };

    bool CanHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                    bool ignoreHitableState) const override;
    bool CanAbilityHitable(const engine::Ref<MBHitableObject>& attacker, HitTargetFilter applyTargetFilter,
                           bool compulsionHitable) const override;
    bool CanAbilityHitable(std::int32_t skillAbilityID, const AbilityHitResult& hitResult) const override;

    bool CalculateDamage(HitResult& hitResult) override;
    /// What its defence leaves of a hit; at least 1 when `p` is above 0.
    std::int32_t ReductionDamage(float damage, float skillAttackRatio, float criticalDamage, float p) const;
    /// Heals the attacker by its share of the damage.
    void CalculateDamageAbsorb(const HitResult& hitResult, float applyDamage);
    void OnDamage(HitResult& hitResult) override;
    virtual void OnDamage(HitResult& hitResult, RecvPacket recvPacket, float resultHp);
    /// True unless it is a burn or an ability's hit.
    static bool IsNormalHitActionType(HitActionType type);
    /// Gives the count as it was before.
    std::int32_t IncreaseDamageTextActiveCount(DamageTextType type);
    std::int32_t CurrentDamageTextActiveCount(DamageTextType type) const;
    /// The actor keeps at least a hundredth of its most HP.
    void ForceUpdateHPByRatio(float ratio, RatioOf ratioOf, ShowNumber showNumber);
    void ForceUpdateShieldByRatio(float ratio, RatioOf ratioOf);

    void OnAbility(const std::shared_ptr<QZAbility>& abilityData, const AbilityHitResult* abilityHitResult) override;
    virtual void OnAbility(const std::shared_ptr<QZAbility>& abilityData, const AbilityHitResult* abilityHitResult,
                           RecvPacket recvPacket);
    void AddConditionAbility(const std::shared_ptr<QZConditionAbility>& conditionAbility, bool addList) override;
    bool IsConditionSkill(TableEnum::ActionCondition key) override;

    /// Of the death's fields, `immediate` and `unconditional` count.
    virtual void OnDie(const Death& death);
    bool IsPossibleRevive() const override;
    /// Both are shares of the full measure.
    virtual void OnRevive(float chargeHp, float chargeSkillGauge);
    bool GenerateQuestDropItem(std::int32_t characterID);
    void CheckAndAddCountKill(const THCharList& character);

    // ---- Its mind.

    /// Tells the actor's script and that of its mod.
    void OnAIEvent(TriggerEventType eventType, const TriggerArguments& arguments = {});
    static void ApplyChangeActorToAITarget(const Actor& origActor, const Actor& changeActor);

    // ---- What follows it on the screen, and touches.

    /// How ready the card that is dragged is to take this actor's place.
    struct TagReadiness {
        bool possible = false;
        bool enoughCooltime = false;
        bool drawTagArea = false;
        bool refreshMixedAction = false;
    };
    void SetReadyPossibleTag(const TagReadiness& readiness);

    void CreateBattleUnitHUD(ShowNow show);
    engine::Routine CreateBattleUnitHUDAsync(ShowNow show);
    /// The tween is that of hiding.
    void ShowBattleUnitHUD(bool show, Tween withTween);
    void CreateDieUnitHUD(ShowNow show);
    engine::Routine CreateDieUnitHUDAsync();
    void CreateBattleUnitGaugeHUD(const std::string& viewName);
    void CloseBattleUnitGaugeHUD();

    // Messages of its touch receiver. Holding a unit shows its skill, and a short touch uses it.
    void OnTouchDown(const engine::RayHit& hitInfo);
    void OnTouchUp(const engine::RayHit& hitInfo);
    void OnTouch(const engine::RayHit& hitInfo);
    void ShowSkillTooltip();
    /// Whether one was open.
    static bool HideSkillTooltip();

    // ---- Signals.

    bool CheckSignalCondition(const ActionSignal& signal) const;
    bool CheckApplySignalConditionByUnitType(ApplySignalConditionByUnitType signalUnitType) const;
    bool CheckApplySignalConditionByCheckType(const std::string& xmlName) const;
    /// Whether what that kind of signal makes is kept from appearing, because the actor isn't seen.
    bool CheckIgnoreInvisibleSignal(std::string_view signalName) const;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnFocus(bool gained) override;

    // Listeners of its action player.
    virtual void OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex);
    virtual void CheckPreSignal(ActionElement& element, int elementIndex, ActionSignal& signal, int signalArrayIndex,
                                ActionBase* actionBase);
    virtual void CheckInitSignal(ActionElement& element, int elementIndex, ActionSignal& signal, int signalArrayIndex);
    virtual void OnSignal(ActionSignal& signal, double signalStartTime, double signalEndTime, int signalArrayIndex,
                          bool firstEnterSignal);
    virtual void OnOutRangeSignal(ActionSignal& signal, int signalArrayIndex);

private:
    friend class ActorSignals;

    // Life cycle
    void LinkComponents();
    void ForgetLastUse();
    void TakeIDs();
    void LeaveActions();
    void InitializeSizes(const THActorTable& row, float scaleFactor);
    void InitializeMODComponent(BattleRuleType ruleType, const ActorOptions& options);
    void CreateShadow(float shadowSize);
    void EnterUse(UsingType usingType, ActiveSelf activeSelf);
    void EnterBattle(ActiveSelf activeSelf);
    void EnableWalking(bool enable);

    // Each frame
    void UpdateMass();
    void UpdateMass(QZActor& actor, Immediate pressDirect) const;
    void UpdateMagnetism();
    void UpdateHitStiff();
    void UpdateHitDown();
    void UpdateHitAir();
    void UpdateSummonLifetime();
    void UpdatePosInterpolation();
    void UpdateImpossibleMass();

    // Actions
    bool AcceptAction(std::string& actionName, SameAction sameAction);
    void CheckBattleRun(std::string& actionName);
    /// All of them, and what they have spawned at once.
    void EndMixedActions();
    void LookAt(const QZActor& target, Immediate immediate);
    void LookAtAITarget();
    void TakeState(const StateSignal& state);
    void OnChangeActionPartial(bool isMixedAction, int changeActionIndex, int prevActionIndex);
    /// Empties every list of both hit memories, so that all signals may hit everybody again.
    void ForgetHitTargets();
    void ForgetHitTargets(int actionIndex);

    // What the peer or a replay sends.
    void OnCmdAction(std::int32_t index, std::int32_t loopCount, float blendFrame);
    void OnCmdMixedAction(std::int32_t index, bool isConditionAction);
    void OnCmdStopMixedAction(std::int32_t index);
    void OnCmdMove(engine::Vector3 curPos, std::int32_t index, engine::Vector3 destination, engine::Vector3 lookDir);
    void OnCmdMoveTarget(engine::Vector3 curPos, std::int32_t index, std::uint16_t targetID, float stopDistance);
    void OnCmdStop(engine::Vector3 curPos, std::int32_t index);
    void OnCmdLook(engine::Vector3 dir, bool immediate);
    void OnCmdLookTarget(std::uint16_t targetID, bool immediate);
    void OnCmdWarp(engine::Vector3 position);
    void OnCmdUseSkill(engine::Vector3 curPos, engine::Vector3 dir, TableEnum::SkillType skillType, std::int32_t index,
                       std::int32_t seed, bool lookTarget);
    void OnCmdAddAbility(std::int32_t skillAbilityID, float time);
    void OnCmdAddBasicAbility(std::int32_t skillAbilityID);
    void OnCmdMagnetism(engine::Vector3 curPos, std::uint16_t targetID, engine::Vector3 lastTargetPos, float duration);
    void OnCmdDie(std::int32_t index, bool immediate, bool unconditional);
    void OnCmdTag(std::uint16_t toActiveUnitUniqueID, engine::Vector3 dropPos, engine::Vector3 dir, float hp,
                  float coolTimeRatio);
    void OnCmdRevive(float chargeHp, float chargeSkillGauge);
    void OnCmdInvincibility(bool enable);
    void OnCmdGhostMode(bool enable);
    void OnCmdHoldingHP(float ratio, HoldingHPRecoveryType type, std::int32_t eventID);
    void OnDamage(engine::Vector3 curPos, engine::Vector3 dir, float resultHp, const HitResult& hitResult);
    void OnAbility(std::int32_t skillAbilityID, float time, std::int32_t seed, const AbilityHitResult& abilityHitResult,
                   std::int32_t tick);
    void OnChangeTarget(std::uint16_t targetUniqueID);

    void OnChangeAITarget(const Actor& changeTarget, const Actor& prevTarget);
    /// Sends it if this side drives the actor.
    void SendCommand(std::string_view command, std::initializer_list<PacketValue> arguments);
    /// Whether the peer gave its command after this side's last hit that threw the actor off its course.
    bool IsAfterOwnHit() const { return CheckSendRecvPacketTime("OnDamage"); }
    PseudoRandom& Generator(PseudoRandomType type);

    void ShowTagArea();
    void ShrinkTagArea();
    std::vector<engine::Ref<engine::Material>> BodyMaterials() const;

    // Damage, abilities and death
    /// Immunity, invincibility and barrier; true when nothing is left of the hit.
    bool WardOff(HitResult& hitResult) const;
    void Reflect(HitResult& hitResult) const;
    std::int32_t CalculateShock(HitResult& hitResult) const;
    void ChangeHP(const HitResult& hitResult);
    void HoldHP(float hpBefore);
    void PlayOutcomes(const HitResult& hitResult);
    void CountHit(const HitResult& hitResult, std::int32_t number);
    void ShowImpact(const HitResult& hitResult);
    void DieOf(const HitResult& hitResult);
    void ReactTo(const HitResult& hitResult);
    void AnnounceHit(const HitResult& hitResult, std::int32_t number);
    /// A live peer can't strike in the name of a unit that this side drives.
    bool MayPeerHitFor(const Actor& attacker) const;
    void AnnounceDeath(const Death& death);
    /// What follows once its abilities are gone.
    void Fall(const Death& death);
    void CountKill();

    engine::Ref<MAState> m_stateBase;
    engine::Ref<MBActionBase> m_actionBase;
    engine::Ref<MBAniBase> m_aniBase;
    engine::Ref<MAMovementBase> m_movementBase;
    engine::Ref<MAAIController> m_aiBase;
    engine::Ref<MASkillBase> m_skillBase;
    engine::Ref<QuadtreeObject> m_quadBase;
    engine::Ref<MBHitableObject> m_hitBase;
    engine::Ref<engine::CapsuleMover> m_ccBase;
    engine::Ref<MAHitMaterial> m_hitMatBase;
    engine::Ref<RootMotionBase> m_rmBase;
    engine::Ref<MaterialChanger> m_materialChangerBase;
    engine::Ref<MAModBase> m_modBase;
    engine::Ref<MAFaceControl> m_faceControlBase;
    engine::Ref<MABattleLog> m_battleLogBase;
    engine::Ref<MARenderTextureOffset> m_rtoBase;
    engine::Ref<ActorShadowControl> m_shadowBase;

    mutable engine::Ref<BattleRuleTF> m_battleRuleTF;
    mutable engine::Ref<PacketRecordTF> m_recordTF;
    mutable engine::Ref<BattleDeckTF> m_battleDeckTF;
    mutable engine::Ref<ReplayControlTF> m_replayControlTF;
    mutable engine::Ref<AsyncPvPTF> m_asyncTF;
    mutable engine::Ref<QuestTF> m_questTF;

    std::int32_t m_charListTableID = 0;
    UsingType currentUsingType = UsingType::None;
    bool m_enableGhostMode = false;
    bool m_hasJustCome = false; ///< onto the field, or into sight, since the last picture

    // The relay
    float recvPacketTick = 0.0f;
    std::map<std::string, float, std::less<>> dicLastSendPacketTick;
    std::vector<PseudoRandom> pseudoRandom; // by PseudoRandomType

    // Hits. The memories are by action index. Their entries are never erased: a hit that is being worked out refers
    // to one, and can end the actor that deals it.
    std::map<std::string, std::shared_ptr<const StateSignal>, std::less<>> dicPreCalculateActionState;
    std::map<int, DamageIgnoreLists> dicHitSignalHitedActor;
    std::map<int, AbilityIgnoreLists> dicAbilitySignalHitedActor;
    HitableObjects listLastHitResult;
    HitableObjects listLastAbilitytResult;
    DeltaImp hitStiffDelta{0.0f, VariationType::Decrease, false};
    DeltaImp hitDownDelta{0.0f, VariationType::Decrease, false};
    std::shared_ptr<SoundSignal> currentReplaceHitSound;
    HoldingHPRecoveryType holdingType = HoldingHPRecoveryType::None;
    std::int32_t holdingEventID = 0; // -1 for none
    float holdingHPRatio = 0.0f;

    // What moves it beside its walk
    Held<QZActor> magnetismTarget;
    DeltaImp magnetismDelta{0.0f, VariationType::Decrease, false};
    engine::Vector3 magnetismBeginPos;
    engine::Vector3 magnetismLastTargetPos;
    std::optional<engine::Vector3> interpolationTargetPos;
    std::vector<engine::Vector3> listImpossibleMassPos;
    bool m_impossibleMass = false;
    float impossibleMassDelta = 0.0f;

    // Looks
    std::vector<engine::Ref<engine::SkinnedRenderer>> rendererBase;
    engine::Vector3 origScale;
    engine::Ref<engine::GameObject> possibleTagAreaInst;
    engine::Ref<engine::GameObject> playerCharCircle;
    bool enableIdentifyCircle = true;
    PictureChanges m_pictureChanges{this};
};

/// An actor by another name, for templates.
class QZLocalActor : public QZActor {
    ENGINE_CLASS(QZLocalActor, QZActor)
};

/// Marks the object of a soul.
class QZSoul : public ComponentEx {
    ENGINE_CLASS(QZSoul, ComponentEx)
};

} // namespace game
