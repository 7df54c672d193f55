#include "camera/cutscenes/CutsceneSlots.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/motion/RootMotionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/stage/QZStage.h"
#include "camera/cutscenes/TraceLine.h"
#include "core/scene/SceneObjects.h"
#include "effects/materials/MaterialChanger.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"

namespace game {

using engine::Ref;
using engine::Routine;

CLASS_TABLE(CutsceneSlot, FIELD(fixedUnitCharTableID))
CLASS_TABLE(QZCutsceneAvatar, FIELD(avatarType))
CLASS_TABLE(QZCutsceneActor, FIELD(actorType), FIELD(monsterUnitTriggerMobID))
CLASS_TABLE(QZCutscene_BlockAvatarParts, FIELD(blockPartsList), FIELD(setBlockOnStart), FIELD(setUnlockOnDestroy),
            METHOD(SetBlock))

namespace {

constexpr std::int32_t CastSkillLevel = 1;

ActorOptions CastOptions(CutsceneSlot::Names listForcePieceElement = {}, float scaleFactor = 1.0f) {
    return {.usingType = UsingType::Cutscene,
            .scaleFactor = scaleFactor,
            .listForcePieceElement = std::move(listForcePieceElement)};
}

bool HasFallen(const QZActor& actor) {
    return actor.stateBase()->status.hp <= 0.0f;
}

} // namespace

// What all slots do

void CutsceneSlot::OnCreate() {
    m_listTraceLineBase = Owner().GetComponents<TraceLine>();
}

Ref<QZActor> CutsceneSlot::actorBase() const {
    return m_actorBase;
}

Ref<TraceLine> CutsceneSlot::FindTraceLineBase(std::string_view keyName) const {
    for (const Ref<TraceLine>& line : m_listTraceLineBase)
        if (line && line->keyName == keyName) return line;
    return nullptr;
}

void CutsceneSlot::EnableCalculateRootmotionInsideAniBase(bool enable) {
    using Axis = RootMotionBase::IgnoreAniDistanceAxis;
    if (!actorBase()) return;
    m_actorBase->aniBase()->applyRootmotionOffset = enable;
    m_actorBase->rmBase()->SetCalcAxis(enable ? Axis::xz : Axis::none);
}

std::function<void(const Ref<QZActor>&)> CutsceneSlot::TakeCreatedActor() {
    return [self = Ref<CutsceneSlot>(this)](const Ref<QZActor>& actor) {
        if (self && !self->actorBase())
            self->m_actorBase = actor;
        else if (actor)
            SundriesFunc::DestroyImmediate(&actor->Owner());
    };
}

void CutsceneSlot::LoadClips(const Names& listAdditionalAnimation) const {
    if (!actorBase()) return;
    for (const std::string& clip : listAdditionalAnimation)
        if (!m_actorBase->aniBase()->ExistAnimation(clip)) m_actorBase->aniBase()->LoadAnimation(clip);
}

void CutsceneSlot::Attach() const {
    engine::GameObject& body = m_actorBase->Owner();
    body.SetParent(&Owner());
    body.SetLocalPosition({});
    body.SetLocalRotation({});
    body.SetLocalScale(engine::Vector3::One());
}

void CutsceneSlot::ResetBody() {
    CutsceneSlot::EnableCalculateRootmotionInsideAniBase(false);
    if (const Ref<MaterialChanger> materials = m_actorBase->materialChangerBase()) materials->RestoreAllOutlineWidths();
}

void CutsceneSlot::DestroyActor() {
    if (!actorBase()) return;
    ResetBody();
    SundriesFunc::DestroyImmediate(&std::exchange(m_actorBase, nullptr)->Owner());
}

// Avatars

bool QZCutsceneAvatar::HasFixedUnit() const {
    return avatarType >= AvatarType::FixedUnit1 && avatarType <= AvatarType::FixedUnit8 && fixedUnitCharTableID > 0;
}

void QZCutsceneAvatar::CreateAvatar(AllocOnly allocOnly, const Names& listAdditionalAnimation,
                                    const Names& listForcePieceElement) {
    const Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    if (!actorBase() && avatarType == AvatarType::LocalAvatar && user)
        m_actorBase = user->CreateUserCharacter(CastOptions());
    else if (!actorBase() && HasFixedUnit())
        m_actorBase = QZActor::CreateActor(fixedUnitCharTableID, CastSkillLevel, CastOptions(listForcePieceElement));
    LoadClips(listAdditionalAnimation);
    Place(allocOnly);
}

Routine QZCutsceneAvatar::CreateAvatarAsync(AllocOnly allocOnly, Names listAdditionalAnimation,
                                            Names listForcePieceElement) {
    const Ref<QZCutsceneAvatar> self = this;
    const Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    const ActorOptions options = CastOptions(std::move(listForcePieceElement));
    if (!actorBase() && HasFixedUnit())
        co_await QZActor::CreateActorAsync(fixedUnitCharTableID, CastSkillLevel, options, TakeCreatedActor());
    else if (!actorBase() && avatarType == AvatarType::LocalAvatar && user)
        co_await user->CreateUserCharacterAsync(options, TakeCreatedActor());
    if (!self || !actorBase()) co_return;

    std::vector<engine::RoutineHandle> loads;
    for (const std::string& clip : listAdditionalAnimation)
        if (!m_actorBase->aniBase()->ExistAnimation(clip))
            loads.push_back(engine::AsyncStepExecutor::Start(m_actorBase->aniBase()->LoadAnimationAsync(clip)));
    for (const engine::RoutineHandle& load : loads)
        co_await load;
    if (self) Place(allocOnly);
}

void QZCutsceneAvatar::Place(AllocOnly allocOnly) const {
    if (!actorBase()) return;
    m_actorBase->Owner().SetActive(allocOnly == AllocOnly::No);
    if (allocOnly == AllocOnly::No) Attach();
}

void QZCutsceneAvatar::EnableCalculateRootmotionInsideAniBase(bool enable) {
    if (!actorBase() || m_actorBase->aniBase()->applyRootmotionOffset == enable) return;
    CutsceneSlot::EnableCalculateRootmotionInsideAniBase(enable);
    if (enable)
        firstApplyRootmotionPivot = m_actorBase->Owner().LocalPosition();
    else
        m_actorBase->Owner().SetLocalPosition(firstApplyRootmotionPivot);
}

// Creatures

bool QZCutsceneActor::MakesItsActor() const {
    return IsAmong(ActorType::Boss, ActorType::FixedUnit11) || IsAmong(ActorType::Monster1, ActorType::Monster4);
}

bool QZCutsceneActor::BorrowsFromDeck() const {
    return IsAmong(ActorType::LocalSlot1, ActorType::LocalSlot6) ||
           IsAmong(ActorType::ActiveLocalUnit1, ActorType::ActiveLocalUnit3);
}

std::optional<QZCutsceneActor::Character> QZCutsceneActor::CharacterToMake() const {
    if (actorBase() || !MakesItsActor()) return std::nullopt;
    if (IsAmong(ActorType::FixedUnit1, ActorType::FixedUnit11))
        return fixedUnitCharTableID > 0 ? std::optional(Character{fixedUnitCharTableID}) : std::nullopt;

    const Ref<QZStage> stage = QZStage::currentStage();
    if (!stage) return std::nullopt;
    const QZStageMonsterControl& mobs = stage->monsterControl();
    const auto* mob = actorType == ActorType::Boss       ? mobs.GetMonsterInfoByMobType(TableEnum::mobType::boss)
                      : actorType == ActorType::LastBoss ? mobs.GetMonsterInfoByMobType(TableEnum::mobType::lastBoss)
                                                         : mobs.GetMonsterInfo(monsterUnitTriggerMobID);
    return mob ? std::optional(Character{mob->charTableID, mob->scaleFactor}) : std::nullopt;
}

Ref<QZActor> QZCutsceneActor::FindDeckActor() const {
    const Ref<BattleDeckTF> deck = FindHolder<BattleDeckTF>();
    if (!deck) return nullptr;
    if (actorType <= ActorType::LocalSlot6) return deck->GetDeckActor(static_cast<std::int32_t>(actorType));

    QZActor::Actors fighters = deck->listActiveActor();
    BattleDeckTF::SortByLastHitTime(fighters);
    const size_t index = static_cast<size_t>(actorType) - static_cast<size_t>(ActorType::ActiveLocalUnit1);
    return index < fighters.size() ? fighters[index] : nullptr;
}

void QZCutsceneActor::CreateActor(AllocOnly allocOnly, const Names& listAdditionalAnimation) {
    if (BorrowsFromDeck()) {
        if (allocOnly == AllocOnly::Yes) return;
        Borrow(FindDeckActor());
    } else if (const std::optional<Character> character = CharacterToMake()) {
        m_actorBase =
            QZActor::CreateActor(character->charTableID, CastSkillLevel, CastOptions({}, character->scaleFactor));
    }
    Place(allocOnly, listAdditionalAnimation);
}

Routine QZCutsceneActor::CreateActorAsync(AllocOnly allocOnly, Names listAdditionalAnimation,
                                          Names listForcePieceElement) {
    const Ref<QZCutsceneActor> self = this;
    if (BorrowsFromDeck()) {
        if (allocOnly == AllocOnly::Yes) co_return;
        if (const Ref<BattleDeckTF> deck = FindHolder<BattleDeckTF>(); deck && actorType > ActorType::LocalSlot6)
            deck->SortActiveActorsByLastHitTime();
        Borrow(FindDeckActor());
    } else if (const std::optional<Character> character = CharacterToMake()) {
        co_await QZActor::CreateActorAsync(character->charTableID, CastSkillLevel,
                                           CastOptions(std::move(listForcePieceElement), character->scaleFactor),
                                           TakeCreatedActor());
    }
    if (self) Place(allocOnly, listAdditionalAnimation);
}

void QZCutsceneActor::CreateGachaActor(const Ref<QZActor>& actor, const Names& listAdditionalAnimation) {
    Take(actor);
    if (!actorBase()) return;
    actor->ChangeUsingType(UsingType::Cutscene, QZActor::ActiveSelf::Keep);
    LoadClips(listAdditionalAnimation);
    Attach();
}

void QZCutsceneActor::Borrow(const Ref<QZActor>& actor) {
    Take(actor);
    if (actorBase()) actor->ChangeUsingType(UsingType::Cutscene);
}

Ref<QZCutsceneActor> QZCutsceneActor::FindSlotOf(const QZActor& actor) {
    const Ref<engine::GameObject> parent = actor.Owner().Parent();
    const Ref<QZCutsceneActor> slot = parent ? parent->GetComponent<QZCutsceneActor>() : nullptr;
    return slot && slot->actorBase().Get() == &actor ? slot : nullptr;
}

/// From another cutscene, which may be about to end, it takes the actor over with what that goes back to.
void QZCutsceneActor::Take(const Ref<QZActor>& actor) {
    if (actorBase()) ResetBody();
    const Ref<QZCutsceneActor> holder = actor ? FindSlotOf(*actor) : nullptr;
    m_actorBase = actor;
    if (!actor) return;
    actor->pictureChanges().End(); // it may come out of the middle of a skill
    actor->actionBase()->ClearOverlays();
    if (!holder) {
        const engine::GameObject& body = actor->Owner();
        m_origin = {.origParentTrans = body.Parent(),
                    .origPos = body.Position(),
                    .origRotation = body.Rotation(),
                    .origLocalScale = body.LocalScale(),
                    .origUsingType = actor->usingType(),
                    .origActionName = actor->GetCurrentAction(),
                    .hadFallen = HasFallen(*actor)};
    } else if (holder.Get() != this) {
        holder->ResetBody();
        holder->m_actorBase = nullptr;
        m_origin = holder->m_origin;
    }
}

void QZCutsceneActor::ApplyChangeActor(const QZActor& origActor, const Ref<QZActor>& changeActor) {
    const Ref<QZCutsceneActor> slot = FindSlotOf(origActor);
    if (!slot) return;
    slot->ResetBody();
    slot->m_actorBase = changeActor;
    changeActor->ChangeUsingType(UsingType::Cutscene);
    slot->LoadClips(slot->m_clips);
    changeActor->Owner().SetParent(&slot->Owner());
    changeActor->Owner().SetLocalScale(origActor.Owner().LocalScale());
}

void QZCutsceneActor::Place(AllocOnly allocOnly, const Names& listAdditionalAnimation) {
    if (!actorBase()) return;
    m_clips = listAdditionalAnimation;
    LoadClips(m_clips);
    m_actorBase->Owner().SetActive(allocOnly == AllocOnly::No);
    if (allocOnly == AllocOnly::No) Attach();
}

void QZCutsceneActor::OnDestroy() {
    if (MakesItsActor())
        DestroyActor();
    else if (actorBase())
        GiveBack();
}

void QZCutsceneActor::GiveBack() {
    ResetBody();
    const Ref<QZActor> actor = std::exchange(m_actorBase, nullptr);
    engine::GameObject& body = actor->Owner();
    if (body.Parent().Get() != &Owner()) return; // it was tagged in, and stands elsewhere
    // It leaves the dying slot first: what its use starts needs an object that is active in the tree.
    body.SetParent(m_origin.origParentTrans);
    body.SetLocalScale(m_origin.origLocalScale); // a skip may come while a clip has the slot shrunk
    // One that was sent to the bench meanwhile stays there. Its clips may have cut short the action that hides it.
    if (actor->usingType() == UsingType::None) body.SetActive(false);
    if (actor->usingType() != UsingType::Cutscene) return;
    body.SetPosition(m_origin.origPos);
    body.SetRotation(m_origin.origRotation);
    actor->ChangeUsingType(m_origin.origUsingType);

    // Its former action is that of a unit that stands, or lies.
    const bool hasFallen = HasFallen(*actor);
    if (hasFallen == m_origin.hadFallen)
        actor->SetActionQueue(m_origin.origActionName, QZActor::SameAction::Restart, 0, 0.0f);
    else if (hasFallen != actor->IsState(ActionState::Die))
        actor->SetActionQueue(hasFallen ? "Die" : "Stand", QZActor::SameAction::Restart, 0, 0.0f);
}

// Blocked parts

void QZCutscene_BlockAvatarParts::OnCreate() {
    if (setBlockOnStart) SetBlock(true);
}

void QZCutscene_BlockAvatarParts::OnDestroy() {
    if (setUnlockOnDestroy) SetBlock(false);
}

void QZCutscene_BlockAvatarParts::SetBlock(bool block) {
    const Ref<UserInfoTF> user = FindHolder<UserInfoTF>();
    if (!user) return;
    for (const TableEnum::Parts part : blockPartsList)
        user->SetBlockUserParts(part, block);
}

} // namespace game
