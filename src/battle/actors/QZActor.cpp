#include "battle/actors/QZActor.h"

#include "assets/pools/ObjectPoolComponent.h"
#include "battle/abilities/MAAbilityState.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/motion/RootMotionBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMods.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/looks/MARenderTextureOffset.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/MABattleLog.h"
#include "battle/flow/PseudoRandom.h"
#include "battle/hits/MAHitMaterial.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/PacketRecordTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/QuadtreeObject.h"
#include "camera/input/TouchReceiver.h"
#include "core/scene/SceneObjects.h"
#include "effects/materials/MaterialChanger.h"
#include "effects/shadows/ActorShadowControl.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Layers.h"
#include "engine/physics/CapsuleMover.h"
#include "screens/battle/TagTargetFollowArrowHUD.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/QZMedal.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "ui/framework/views/ViewController.h"

namespace game {

using engine::Ref;
using engine::Vector3;

ENUM_TABLE(HoldingHPRecoveryType, MEMBER(None), MEMBER(Nothing), MEMBER(SkipLastDamage), MEMBER(Holding))

#define AS_BYTE(index) COMPRESSED_PARAMETER(index, PacketCompressIntegerToByte)
#define AS_SHORT(index) COMPRESSED_PARAMETER(index, PacketCompressIntegerToShort)
#define AS_HUNDREDTHS(index) COMPRESSED_PARAMETER(index, PacketCompressFloatToShort2Decimal)
#define AS_POSITION(index) COMPRESSED_PARAMETER(index, PacketCompressVector3ToPosition)
#define AS_YAW(index) COMPRESSED_PARAMETER(index, PacketCompressVector3ToYAngle)
#define COMMAND(name) METHOD(On##name), PROTOCOL_METHOD(#name, First)

// clang-format off
CLASS_TABLE(QZActor, FIELD(currentUsingType),
    METHOD(OnStop), METHOD(OnDrop), METHOD(OnTouchDown), METHOD(OnTouchUp), METHOD(OnTouch),
    COMMAND(CmdAction), AS_SHORT(0), AS_BYTE(1), AS_HUNDREDTHS(2),
    COMMAND(CmdMixedAction), AS_SHORT(0),
    COMMAND(CmdStopMixedAction), AS_SHORT(0),
    COMMAND(CmdMove), AS_POSITION(0), AS_SHORT(1), AS_POSITION(2), AS_YAW(3),
    COMMAND(CmdMoveTarget), AS_POSITION(0), AS_SHORT(1), AS_HUNDREDTHS(3),
    COMMAND(CmdStop), AS_POSITION(0), AS_SHORT(1),
    COMMAND(CmdLook), AS_YAW(0),
    COMMAND(CmdLookTarget),
    COMMAND(CmdWarp), AS_POSITION(0),
    COMMAND(CmdUseSkill), AS_POSITION(0), AS_YAW(1), AS_BYTE(2), AS_BYTE(3), AS_SHORT(4),
    COMMAND(CmdAddAbility), AS_HUNDREDTHS(1),
    COMMAND(CmdAddBasicAbility),
    COMMAND(CmdMagnetism), AS_POSITION(0), AS_POSITION(2), AS_HUNDREDTHS(3),
    COMMAND(CmdDie), AS_SHORT(0),
    COMMAND(CmdTag), AS_POSITION(1), AS_YAW(2), AS_HUNDREDTHS(4),
    COMMAND(CmdRevive),
    COMMAND(CmdInvincibility),
    COMMAND(CmdGhostMode),
    COMMAND(CmdHoldingHP),
    COMMAND(ChangeTarget),
    OVERLOAD(OnDamage, void, Vector3, Vector3, float, const HitResult&), PROTOCOL_METHOD("OnDamage", First),
    OVERLOAD(OnAbility, void, std::int32_t, float, std::int32_t, const AbilityHitResult&, std::int32_t),
        PROTOCOL_METHOD("OnAbility", First))
// clang-format on

#undef AS_BYTE
#undef AS_SHORT
#undef AS_HUNDREDTHS
#undef AS_POSITION
#undef AS_YAW
#undef COMMAND

CLASS_TABLE(QZLocalActor)
CLASS_TABLE(QZSoul)

namespace {

constexpr std::size_t GeneratorCount = 3;
constexpr std::int64_t LastShortID = 65534;
constexpr float MoverSkinWidth = 0.01f;

/// What the clips move: the model, without shadow and circle.
Ref<engine::GameObject> BodyOf(const Ref<MBAniBase>& aniBase) {
    const Ref<engine::ClipPlayer> player = aniBase ? aniBase->animationBase() : nullptr;
    return player ? &player->Owner() : nullptr;
}

template <class T>
void EnableIfPresent(const engine::GameObject& object, bool enable) {
    if (const Ref<T> component = object.GetComponent<T>()) component->SetEnabled(enable);
}

/// Actors are not in each other's way as the scenery is: they push one another aside by their masses.
std::uint32_t AllButActors() {
    std::uint32_t mask = ~0u;
    for (const std::string_view name : {"Actor", "Actor_Exclusive", "Actor_Ghost"})
        if (const int layer = engine::Layers::Find(name); layer != -1) mask &= ~(1u << layer);
    return mask;
}

template <class Capsule>
void FitCapsule(Capsule& capsule, const THActorTable& row, float scaleFactor) {
    capsule.SetRadius(row.unitSize * scaleFactor);
    capsule.SetHeight(row.height * scaleFactor);
    capsule.SetCenter({0.0f, std::max(row.unitSize, row.height * 0.5f) * scaleFactor, 0.0f});
}

} // namespace

QZActor::QZActor() = default;
QZActor::~QZActor() = default;

// Holders and what they say

const Ref<BattleRuleTF>& QZActor::battleRuleTF() const {
    return FindHolder(m_battleRuleTF);
}

const Ref<PacketRecordTF>& QZActor::recordTF() const {
    return FindHolder(m_recordTF);
}

const Ref<BattleDeckTF>& QZActor::battleDeckTF() const {
    return FindHolder(m_battleDeckTF);
}

const Ref<ReplayControlTF>& QZActor::replayControlTF() const {
    return FindHolder(m_replayControlTF);
}

const Ref<AsyncPvPTF>& QZActor::asyncTF() const {
    return FindHolder(m_asyncTF);
}

const Ref<QuestTF>& QZActor::questTF() const {
    return FindHolder(m_questTF);
}

bool QZActor::IsRule(BattleRuleType ruleType) const {
    return battleRuleTF() && battleRuleTF()->ruleType() == ruleType;
}

bool QZActor::IsReplayLoaded() const {
    return replayControlTF() && replayControlTF()->doUpdate;
}

bool QZActor::IsReplayPlaying() const {
    return IsReplayLoaded() && replayControlTF()->play;
}

bool QZActor::IsOwnerDisconnected() const {
    if (!IsRule(BattleRuleType::PvP)) return false;
    const Ref<RelayControlTF> relay = FindHolder<RelayControlTF>();
    return relay && relay->doUpdate && !relay->IsConnectedUser(uniqueID().usn);
}

bool QZActor::IsDie() const {
    switch (currentUsingType) {
    case UsingType::None:
    case UsingType::Exhibit:
        return true;
    case UsingType::Lobby:
    case UsingType::FriendLobby:
        return false;
    default:
        return IsState(ActionState::Die) || (m_stateBase && m_stateBase->status.hp <= 0.0f);
    }
}

bool QZActor::IsLocalActor() const {
    return m_stateBase->team == localPlayerTeam;
}

// The engine's steps

void QZActor::OnCreate() {
    ListeningComponent::OnCreate();
    isDestroyed = false;
    pseudoRandom.assign(GeneratorCount, {});
    LinkComponents();
    rendererBase = Owner().GetComponentsInChildren<engine::SkinnedRenderer>(engine::Search::WithInactive);
    if (const auto body = BodyOf(m_aniBase); body && origScale == Vector3{}) origScale = body->LocalScale();
    ForgetLastUse();

    if (m_actionBase) {
        using Insert = MBActionBase::Insert;
        m_actionBase->InsertInitSignalReceiver(ActionBase::FuncInit::To<&QZActor::CheckInitSignal>(this),
                                               Insert::Append);
        m_actionBase->InsertPreSignalReceiver(ActionBase::Func::To<&QZActor::CheckPreSignal>(this), Insert::Append);
    }
    TakeIDs();
}

void QZActor::LinkComponents() {
    m_actionBase = GetComponent<MBActionBase>();
    m_stateBase = GetComponent<MAState>();
    m_movementBase = GetComponent<MAMovementBase>();
    m_aiBase = GetComponent<MAAIController>();
    m_skillBase = GetComponent<MASkillBase>();
    m_quadBase = GetComponent<QuadtreeObject>();
    m_hitBase = GetComponent<MBHitableObject>();
    m_aniBase = GetComponent<MBAniBase>();
    m_ccBase = GetComponent<engine::CapsuleMover>();
    m_hitMatBase = GetComponent<MAHitMaterial>();
    m_rmBase = GetComponent<RootMotionBase>();
    m_materialChangerBase = GetComponent<MaterialChanger>();
    m_faceControlBase = GetComponent<MAFaceControl>();
    m_battleLogBase = GetComponent<MABattleLog>();
    m_rtoBase = GetComponent<MARenderTextureOffset>();
}

/// The copy that a pool hands out as a mob may have been the player's unit before.
void QZActor::ForgetLastUse() {
    m_modBase = nullptr;
    initializeComplete = isPlayableActor = isStartActor = dontDestroyImmediate = readyBattleRun = false;
    needBattleUnitHUD = true;
    triggerUnitGroupID = -1;
    triggerMobID = 0;

    isSummonActor = false;
    summonMaintainParent = nullptr;
    summonLifetime.Reset(0.0f, false);

    lastHitTime = recvPacketTick = impossibleMassDelta = 0.0f;
    activeAbilityAlarmCount = activeDamageTextCount = activeHealDamageTextCount = 0;
    holdingType = HoldingHPRecoveryType::None;
    hitStiffDelta.Reset(true);
    magnetismDelta.Reset(true);
    followArrowHUD = nullptr;

    // A signal that doesn't check its range is never undone.
    modifyTimeControl = false;
    currentReplaceHitSound = nullptr;
}

void QZActor::TakeIDs() {
    std::int64_t& count = Association<QZActor>::uniqueCount;
    // The serial 0 would be no id. A medal's number is kept free for its own unit, which may come later.
    const auto isTaken = [](const unique::id& id) {
        return id == unique::id::zero || Search(id) || QZMedal::Search(id);
    };
    while (isTaken({UserInfoTF::usn, count}))
        ++count;
    const std::int64_t serial = count++;
    SetUniqueID({UserInfoTF::usn, serial});
    if (serial <= LastShortID) SetShortUniqueID(static_cast<std::uint16_t>(serial));
}

void QZActor::OnEnable() {
    if (m_quadBase) m_quadBase->RegisterRepresentationClass<QZActor>();
}

void QZActor::OnFirstFrame() {
    ListeningComponent::OnFirstFrame();
    if (m_actionBase) {
        m_actionBase->InsertSignalReceiver(MBActionBase::OnSignalFunc::To<&QZActor::OnSignal>(this),
                                           MBActionBase::Insert::Replace);
        m_actionBase->InsertOnChangeActionReceiver(
            MBActionBase::OnChangeActionFunc::To<&QZActor::OnChangeAction>(this));
        m_actionBase->InsertOutRangeSignalReceiver(
            MBActionBase::OnOutRangeSignalFunc::To<&QZActor::OnOutRangeSignal>(this));
    }
    if (m_aiBase)
        m_aiBase->InsertChangeTargetReceiver(
            MAAIController::OnChangeTargetDelegate::To<&QZActor::OnChangeAITarget>(this));
    RefreshMovementHeight();
}

void QZActor::OnDisable() {
    if (m_quadBase) m_quadBase->UnregisterRepresentationClass<QZActor>();
    if (followArrowHUD) followArrowHUD->Hide();
}

void QZActor::OnDestroy() {
    SundriesFunc::Destroy(std::exchange(playerCharCircle, nullptr));
    initializeComplete = false;
    SundriesFunc::DestroyImmediate(Ref<engine::Component>(std::exchange(m_shadowBase, nullptr)));

    if (m_stateBase && m_stateBase->abilityStateBase)
        m_stateBase->abilityStateBase->Initialize(MBAbilityState::Basics::Clear);
    if (m_actionBase) LeaveActions();
    if (m_hitMatBase) m_hitMatBase->RestoreHitColor();
    if (m_materialChangerBase) m_materialChangerBase->RevertAllMaterialEffect();
    if (IsInPool()) RevertTintColor();
    if (m_aniBase) m_aniBase->applyRootmotionOffset = false; // a cutscene may have set it
    m_pictureChanges.Forget();
    ForgetHitTargets();

    RemoveQuadtreeObject();
    if (m_aiBase)
        m_aiBase->RemoveChangeTargetReceiver(
            MAAIController::OnChangeTargetDelegate::To<&QZActor::OnChangeAITarget>(this));
    if (m_modBase) m_modBase->SetEnabled(false); // its next use may have no mod

    ReleaseID();
    dieSort = 0;
    dicLastSendPacketTick.clear();
    currentUsingType = UsingType::None;
    isDestroyed = true;
    ListeningComponent::OnDestroy();
}

/// What its signals have changed on the stage is undone while it still listens.
void QZActor::LeaveActions() {
    MBActionBase& player = *m_actionBase;
    EndMixedActions();
    player.FlushOutRangeCurrentAction();
    player.SetUseUnscaledTime(false);
    player.InitFPS();

    player.RemoveInitSignalReceiver(ActionBase::FuncInit::To<&QZActor::CheckInitSignal>(this));
    player.RemovePreSignalReceiver(ActionBase::Func::To<&QZActor::CheckPreSignal>(this));
    player.RemoveSignalReceiver(MBActionBase::OnSignalFunc::To<&QZActor::OnSignal>(this));
    player.RemoveOnChangeActionReceiver(MBActionBase::OnChangeActionFunc::To<&QZActor::OnChangeAction>(this));
    player.RemoveOutRangeSignalReceiver(MBActionBase::OnOutRangeSignalFunc::To<&QZActor::OnOutRangeSignal>(this));
}

// Initialisation

bool QZActor::Initialize(const ActorBuild& build, const ActorOptions& options) {
    m_rmBase->SetCalcAxis(RootMotionBase::IgnoreAniDistanceAxis::none);
    m_charListTableID = build.charListTableID;

    const THActorTable* row = GetActorTableItem(GetCharListItem(m_charListTableID));
    if (!row || !m_stateBase->Initialize(*row, m_charListTableID, build.level, build.curRank, build.soulID,
                                         build.itemID, build.optionData))
        return false;
    m_stateBase->team = options.defaultTeam;
    m_stateBase->scaleFactor = options.scaleFactor;

    if (!build.skillList.empty()) m_skillBase->Initialize(build.skillList);
    m_skillBase->conditionSkillBase()->Initialize(build.itemID, build.soulID);
    PreCalculateSignals();
    InitializeSizes(*row, options.scaleFactor);

    EnableIdentifyCircle(true);
    m_enableGhostMode = false;
    actionState = ActionState::None;
    // With a mod the pool looks up the actor's parts anew. The shadow has a pool of its own, so it comes afterwards.
    if (!IsLocalActor() && battleRuleTF()) InitializeMODComponent(battleRuleTF()->ruleType(), options);
    CreateShadow(row->shadowSize * options.scaleFactor);

    interpolationTargetPos.reset();
    dieSort = 0;
    initializeComplete = true;
    return true;
}

void QZActor::InitializeSizes(const THActorTable& row, float scaleFactor) {
    FitCapsule(*m_ccBase, row, scaleFactor);
    m_ccBase->SetSkinWidth(MoverSkinWidth);
    m_ccBase->SetLayerMask(AllButActors());
    if (const auto collider = GetComponent<engine::CapsuleCollider>()) FitCapsule(*collider, row, scaleFactor);

    const float radius = row.unitSize * scaleFactor;
    m_quadBase->radius = radius;
    m_hitBase->listHitInfo = {{.radius = radius}};

    if (const auto body = BodyOf(m_aniBase)) {
        body->SetLocalScale(origScale * scaleFactor);
        body->SetActive(true); // it may have gone to its pool hidden
    }
}

void QZActor::InitializeMODComponent(BattleRuleType ruleType, const ActorOptions& options) {
    const UsingType use = options.usingType;
    if (use != UsingType::Battle && use != UsingType::Lobby && use != UsingType::FriendLobby) return;

    const std::string ruleName = engine::EnumText(EnumTableOf(ruleType), static_cast<std::int64_t>(ruleType));
    const engine::ClassTable* modClass = engine::Classes::Find("MAMod" + ruleName);
    if (!modClass) return;
    Ref<engine::Component> mod = Owner().FindComponent(*modClass);
    if (!mod) mod = Owner().AddComponent(*modClass);
    m_modBase = mod->As<MAModBase>();

    const auto script = GTableMng::Instance().Key2ItemValue<THActorTable, std::string_view>(
        GetCharListItem(m_charListTableID)->actorTableID, "aiTriggerName" + ruleName);
    if (script.empty()) return;
    if (const auto pool = GetComponent<ObjectPoolComponent>()) pool->UpdateComponent();
    m_modBase->LoadAI(std::string(script), DontDestroyManager::PoolType::AITrigger,
                      options.dontDestroy ? ResMng::Keep::Yes : ResMng::Keep::No);
}

void QZActor::CreateShadow(float shadowSize) {
    const Ref<GlobalResourceTF> resources = GlobalResourceTF::Instance();
    const auto shadow = resources ? SundriesFunc::Instantiate(resources->actorShadowLoaded()) : nullptr;
    if (!shadow) return;
    shadow->SetParent(&Owner());
    shadow->SetLocalPosition({});
    shadow->SetLocalScale(Vector3::One() * shadowSize);
    m_shadowBase = shadow->GetComponent<ActorShadowControl>();
}

// Uses

void QZActor::ChangeUsingType(UsingType usingType, ActiveSelf activeSelf) {
    if (usingType != currentUsingType) {
        if (currentUsingType == UsingType::Battle)
            SundriesFunc::DestroyImmediate(std::exchange(playerCharCircle, nullptr));
        hitDownDelta.Reset(true);
        m_movementBase->ResetGravityOffset();
        currentUsingType = usingType;
        m_hasJustCome = usingType == UsingType::Battle;
    }
    EnterUse(usingType, activeSelf);

    OnAIEvent(TriggerEventType::AIOnChangeUsingType, {usingType});
    // An effect that has ended may be another actor's by now.
    for (const auto& effect : std::exchange(listAttachedHitEffect, {}))
        if (effect && effect->IsDescendantOf(Owner())) SundriesFunc::Destroy(effect);
    m_materialChangerBase->RevertAllMaterialEffect();
    SundriesFunc::Destroy(std::exchange(possibleTagAreaInst, nullptr));
}

void QZActor::EnterUse(UsingType usingType, ActiveSelf activeSelf) {
    using Conditions = MBActionBase::ConditionActions;
    const auto prepare = [&](bool walks, Conditions conditionActions = Conditions::KeepQueued) {
        if (activeSelf == ActiveSelf::Follow) Owner().SetActive(true);
        m_actionBase->StopAllMixedAction(MBActionBase::Listeners::Told, MBActionBase::Objects::FadeOut,
                                         conditionActions);
        EnableWalking(walks);
        m_aiBase->EnableAI(false);
    };

    switch (usingType) {
    case UsingType::None:
        RemoveQuadtreeObject();
        m_actionBase->ClearMaintenanceGameObject(MBActionBase::Ending::KeptByActions);
        m_actionBase->ClearMaintenanceSound(MBActionBase::Ending::KeptByActions);
        EndMixedActions();
        if (activeSelf == ActiveSelf::Follow) Owner().SetActive(false);
        return;
    case UsingType::Exhibit:
        prepare(false);
        EnableIfPresent<engine::CapsuleCollider>(Owner(), false);
        return;
    case UsingType::Cutscene:
        prepare(false, Conditions::RestartPlaying);
        return;
    case UsingType::Battle:
        EnterBattle(activeSelf);
        break;
    case UsingType::Lobby:
    case UsingType::FriendLobby:
        prepare(true);
        EnableIfPresent<TouchReceiver>(Owner(), usingType == UsingType::FriendLobby);
        EnableIfPresent<engine::CapsuleCollider>(Owner(), true);
        break;
    case UsingType::UI:
        prepare(false);
        m_actionBase->SetUseUnscaledTime(true);
        EnableIfPresent<engine::CapsuleCollider>(Owner(), false);
        break;
    case UsingType::Equip:
        break;
    }
    if (GetCurrentActionIndex() == -1) SetAction("Stand", SameAction::Ignore, 0, 0.0f);
}

void QZActor::EnterBattle(ActiveSelf activeSelf) {
    if (activeSelf == ActiveSelf::Follow) Owner().SetActive(true);
    EnableWalking(true);
    m_aiBase->EnableAI(true);
    m_skillBase->ResetCooltime(TableEnum::SkillType::Normal, 0, 1.0f);
    EnableIfPresent<engine::CapsuleCollider>(Owner(), true);
    AddQuadtreeObject();
    if (m_stateBase->enableMetabolism) CreateBattleUnitHUD(ShowNow::Yes);
    if (!IsDie()) CreateIdentifyCircle();
}

void QZActor::EnableWalking(bool enable) {
    m_ccBase->SetEnabled(enable);
    m_movementBase->SetEnabled(enable);
    if (m_modBase) m_modBase->SetEnabled(enable);
    RefreshMovementHeight(); // a walk that is ordered before its first frame needs a path too
}

void QZActor::SetActorActive(bool active) {
    if (m_shadowBase) m_shadowBase->Owner().SetActive(active);
    if (active)
        CreateIdentifyCircle();
    else
        SundriesFunc::Destroy(std::exchange(playerCharCircle, nullptr));
    const auto body = BodyOf(m_aniBase);
    m_hasJustCome |= active && body && !body->IsActiveSelf();
    SundriesFunc::SetActive(body, active);
}

void QZActor::EnableIdentifyCircle(bool enable) {
    if (std::exchange(enableIdentifyCircle, enable) != enable) SundriesFunc::SetActive(playerCharCircle, enable);
}

void QZActor::RemoveQuadtreeObject() {
    if (const Ref<QZStage> stage = QZStage::currentStage(); stage && m_quadBase)
        stage->RemoveObjectToQuadtree(m_quadBase);
}

void QZActor::RefreshMovementHeight() {
    if (!m_movementBase || m_movementBase->currentHeight) return;
    if (const Ref<QZStage> stage = QZStage::currentStage()) m_movementBase->currentHeight = stage->heightBase();
}

} // namespace game
