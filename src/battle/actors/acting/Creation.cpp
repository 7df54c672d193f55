// How actors are made from their rows, and found again.

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/motion/RootMotionBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/looks/MAFaceControl.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "battle/actors/stats/MAState.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/QuadtreeGrid.h"
#include "battle/stage/QuadtreeObject.h"
#include "core/log/WarnOnce.h"
#include "effects/materials/MaterialChanger.h"
#include "engine/base/Log.h"
#include "engine/physics/CapsuleMover.h"
#include "records/UserPartsData.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/SkillRows.h"
#include "triggers/ai/QZAITriggerContainer.h"

namespace game {

using engine::GameObject;
using engine::Ref;
using engine::Routine;

namespace {

using PoolType = DontDestroyManager::PoolType;

/// Allocating ahead stops when a pool has that many copies.
constexpr int FullPool = 3;

/// What an actor loads for a use.
struct UsingLoads {
    ActionNames groups;
    bool script = false;
    bool rootMotion = false;
};

UsingLoads CalculateUsingLoads(UsingType usingType) {
    switch (usingType) {
    case UsingType::Cutscene:
        return {.groups = {"Common", "Battle"}, .rootMotion = true};
    case UsingType::Lobby:
    case UsingType::FriendLobby:
    case UsingType::Equip:
        return {.groups = {"Common", "Lobby", "Equip"}};
    case UsingType::UI:
        return {.groups = {"Common", "Equip", "Dialog"}};
    default:
        return {.groups = {"Common", "Battle"}, .script = true, .rootMotion = true};
    }
}

/// While it lives, the components of a new copy load nothing on their own.
class NoLoadsOnCreate {
public:
    NoLoadsOnCreate() { Set(false); }
    ~NoLoadsOnCreate() { Set(true); }
    NoLoadsOnCreate(const NoLoadsOnCreate&) = delete;
    NoLoadsOnCreate& operator=(const NoLoadsOnCreate&) = delete;

private:
    static void Set(bool load) {
        ActionBase::loadOnAwake = MAAIController::loadOnAwake = RootMotionBase::loadOnAwake = load;
    }
};

/// An actor that its awaited creation hasn't handed over yet. It goes back to its pool if that creation is stopped.
class UnclaimedActor {
public:
    explicit UnclaimedActor(const QZActor::Actor& actor) : m_actor(actor) {}
    UnclaimedActor(const UnclaimedActor&) = delete;
    UnclaimedActor& operator=(const UnclaimedActor&) = delete;
    ~UnclaimedActor() {
        try {
            Discard();
        } catch (...) {
            engine::Log::CurrentException("QZActor.CreateActorAsync");
        }
    }

    /// Absent once it has gone to its pool.
    QZActor::Actor Claim() { return std::exchange(m_actor, nullptr); }
    void Discard() {
        if (const QZActor::Actor actor = Claim()) SundriesFunc::DestroyImmediate(&actor->Owner());
    }

private:
    Held<QZActor> m_actor;
};

/// Empty when the object has all that an actor can't do without.
std::string_view MissingComponent(const GameObject& object) {
    for (const engine::ClassTable* needed :
         {&QZActor::Class(), &MAState::Class(), &MBActionBase::Class(), &MBAniBase::Class(), &RootMotionBase::Class(),
          &MAMovementBase::Class(), &MAAIController::Class(), &MASkillBase::Class(), &MAConditionSkillBase::Class(),
          &QuadtreeObject::Class(), &MBHitableObject::Class(), &engine::CapsuleMover::Class(),
          &MaterialChanger::Class()})
        if (!object.FindComponent(*needed)) return needed->name;
    return {};
}

ActorBuild BuildOfCharacter(std::int32_t charListTableID, std::int32_t skillLevel) {
    return {.charListTableID = charListTableID,
            .skillList =
                MASkillBase::GetSkillTableIDList(charListTableID, skillLevel).value_or(MASkillBase::Numbers{})};
}

Ref<QZItem> FindWornItem(const unique::id& id) {
    if (id == unique::id::zero) return nullptr;
    if (const Ref<QZItem> item = QZItem::Search(id)) return item;
    const Ref<InvenTF> inventories = FindHolder<InvenTF>();
    return inventories ? inventories->itemInven()->Search(id) : nullptr;
}

ActorBuild BuildOfMedal(const QZMedal& medal, QZActor::MedalData data) {
    const bool isRevised = data == QZActor::MedalData::Revised;
    ActorBuild build{.charListTableID = medal.charListTableID(),
                     .level = isRevised ? medal.revisedlevel() : medal.level(),
                     .curRank = isRevised ? medal.revisedRank() : medal.curRank(),
                     .skillList = medal.skills()};
    if (const Ref<QZItem> item = FindWornItem(medal.equipIsn)) {
        build.itemID = item->itemID();
        build.optionData = item->optionData();
    }
    if (const Ref<QZItem> soul = FindWornItem(medal.soulIsn)) build.soulID = soul->itemID();
    return build;
}

/// The making of one actor, at once or over frames.
class ActorCreation {
public:
    /// `formsBefore` are the characters for whose sake this one is allocated; they may be able to turn into each other.
    ActorCreation(ActorBuild build, ActorOptions options, std::vector<std::int32_t> formsBefore = {});

    QZActor::Actor Run();
    static Routine RunAsync(ActorCreation self, QZActor::OnCreateActorAsync callback);

private:
    enum class OwnForm { Skip, Include };

    bool HasRows() const;
    bool HasActions(const QZActor& actor) const;
    std::string TemplatePath() const { return SundriesFunc::GetAssetPath(m_row->prefabName, ".prefab"); }
    AssetLoadOptions TemplateLoad() const { return {.poolType = PoolType::SceneObject, .keep = m_keep}; }
    bool IsPoolFull(const GameObject& source) const;
    void TopUpScript() const;
    QZActor::Actor Instantiate(const Ref<GameObject>& source, UsePool usePool) const;
    void PrepareActions(const QZActor& actor) const;
    Routine LoadAsync(Held<QZActor> actor) const;
    void CreateActorPost(QZActor& actor);
    std::vector<ActorCreation> OtherForms(OwnForm ownForm) const;
    void AllocateOtherForms() const;
    Routine AllocateOtherFormsAsync(OwnForm ownForm) const;
    void Report(std::string_view fault) const;

    ActorBuild m_build;
    ActorOptions m_options;
    std::vector<std::int32_t> m_formsBefore;
    const THCharList* m_character;
    const THActorTable* m_row;
    UsingLoads m_loads;
    ResMng::Keep m_keep;
};

ActorCreation::ActorCreation(ActorBuild build, ActorOptions options, std::vector<std::int32_t> formsBefore)
    : m_build(std::move(build)),
      m_options(std::move(options)),
      m_formsBefore(std::move(formsBefore)),
      m_character(QZActor::GetCharListItem(m_build.charListTableID)),
      m_row(QZActor::GetActorTableItem(m_character)),
      m_loads(CalculateUsingLoads(m_options.usingType)),
      m_keep(m_options.dontDestroy ? ResMng::Keep::Yes : ResMng::Keep::No) {
    if (!m_options.listForcePieceElement.empty()) AddNames(m_options.listForcePieceElement, {"Stand"});
}

QZActor::Actor ActorCreation::Run() {
    if (!HasRows()) return nullptr;
    const auto source = SundriesFunc::LoadAsset<GameObject>(TemplatePath(), TemplateLoad());
    if (source && m_options.usePool && m_options.allocateOnly && IsPoolFull(*source)) {
        TopUpScript();
        AllocateOtherForms();
        return nullptr;
    }

    QZActor::Actor actor = Instantiate(source, m_options.usePool ? UsePool::Yes : UsePool::No);
    if (!actor) return nullptr;
    actor->Owner().SetPosition({});
    PrepareActions(*actor);

    const std::string actions(m_row->actionName), script(m_row->aiTriggerName), rootMotion(m_row->rootMotionName);
    if (!actor->actionBase()->BypassLoad(actions, m_options.listForcePieceElement))
        actor->actionBase()->LoadAction(actions, PoolType::Action, m_keep, m_options.listForcePieceElement);
    if (!HasActions(*actor)) {
        SundriesFunc::DestroyImmediate(&actor->Owner());
        return nullptr;
    }
    using AllocateOnly = MAAIController::AllocateOnly;
    if (m_loads.script &&
        !actor->aiBase()->BypassLoad(script, m_options.cachingOnly ? AllocateOnly::Yes : AllocateOnly::No))
        actor->aiBase()->LoadAI(script, PoolType::AITrigger, m_keep);
    if (m_loads.rootMotion && !actor->rmBase()->BypassLoad(rootMotion)) actor->rmBase()->Load(rootMotion);

    if (m_options.allocateOnly) {
        SundriesFunc::DestroyImmediate(Ref<engine::Component>(std::exchange(actor, nullptr)));
    } else {
        QZActor::SetActorCollisionTrigger(actor->Owner());
        QZActor::SetActorLayer(actor->Owner());
        CreateActorPost(*actor);
    }
    AllocateOtherForms();
    return actor;
}

Routine ActorCreation::RunAsync(ActorCreation self, QZActor::OnCreateActorAsync callback) {
    const auto answer = [&callback](const QZActor::Actor& actor) {
        if (callback) callback(actor);
    };
    if (!self.HasRows()) co_return answer(nullptr);

    const std::string path = self.TemplatePath();
    Ref<GameObject> source = SundriesFunc::GetObjectFromPool(path);
    if (!source) source = co_await LoadAssetAsyncOperation<GameObject>::Start(path, self.TemplateLoad());
    if (source && self.m_options.allocateOnly && !callback && self.IsPoolFull(*source)) {
        self.TopUpScript();
        co_await self.AllocateOtherFormsAsync(OwnForm::Skip);
        co_return;
    }

    const Held<QZActor> actor = self.Instantiate(source, UsePool::Yes);
    if (!actor) co_return answer(nullptr);
    UnclaimedActor unclaimed(actor);
    QZActor::SetDefaultLayer(actor->Owner());
    self.PrepareActions(*actor);
    co_await self.LoadAsync(actor);
    if (!actor) co_return answer(nullptr); // its scene has ended meanwhile
    if (!self.HasActions(*actor)) {
        unclaimed.Discard();
        co_return answer(nullptr);
    }

    if (self.m_options.allocateOnly) {
        answer(actor);
        unclaimed.Discard();
    } else {
        QZActor::SetActorCollisionTrigger(actor->Owner());
        if (self.m_options.refreshLayer) QZActor::SetActorLayer(actor->Owner());
        self.CreateActorPost(*actor);
    }
    co_await self.AllocateOtherFormsAsync(OwnForm::Include);
    answer(unclaimed.Claim());
}

Routine ActorCreation::LoadAsync(Held<QZActor> actor) const {
    const std::string actions(m_row->actionName), script(m_row->aiTriggerName), rootMotion(m_row->rootMotionName);
    if (!actor->actionBase()->BypassLoad(actions, m_options.listForcePieceElement))
        co_await actor->actionBase()->LoadActionAsync(m_options.usingType, actions, PoolType::Action, m_keep,
                                                      m_options.listForcePieceElement, {});
    if (!actor) co_return;
    if (m_loads.script && !actor->aiBase()->BypassLoad(script, MAAIController::AllocateOnly::No))
        co_await actor->aiBase()->LoadAIAsync(script, PoolType::AITrigger, m_keep, {});
    if (!actor || !m_loads.rootMotion || actor->rmBase()->BypassLoad(rootMotion)) co_return;

    const auto loaded =
        co_await LoadAssetAsyncOperation<engine::TextAsset>::Start(SundriesFunc::GetAssetPath(rootMotion, ".bytes"));
    if (actor) actor->rmBase()->Load(loaded);
}

bool ActorCreation::HasRows() const {
    if (!m_row) Report(m_character ? "has no actor row" : "is not in the table");
    return m_row != nullptr;
}

/// Without the actions that its row names, a unit could be neither hit nor killed.
bool ActorCreation::HasActions(const QZActor& actor) const {
    if (m_row->actionName.empty() || actor.actionBase()->isLoaded()) return true;
    Report("lacks its actions " + std::string(m_row->actionName));
    return false;
}

bool ActorCreation::IsPoolFull(const GameObject& source) const {
    return ObjectPoolMng::Instance().GetPoolCapacity(source.Name()) >= FullPool;
}

void ActorCreation::TopUpScript() const {
    if (m_loads.script) QZAITriggerContainer::Instance().AllocCloneAI(m_row->aiTriggerName);
}

QZActor::Actor ActorCreation::Instantiate(const Ref<GameObject>& source, UsePool usePool) const {
    if (!source) {
        Report("lacks its template " + std::string(m_row->prefabName));
        return nullptr;
    }
    if (const std::string_view missing = MissingComponent(*source); !missing.empty()) {
        Report("has a template without " + std::string(missing));
        return nullptr;
    }

    const ObjectPoolMng& pools = ObjectPoolMng::Instance();
    const int poolSize = pools.GetPoolCapacity(source->Name()) + (pools.IsRemainPool(source->Name()) ? 0 : 1);
    const NoLoadsOnCreate noLoads;
    const Ref<GameObject> copy = SundriesFunc::Instantiate(source, usePool, usePool == UsePool::Yes ? poolSize : 1);
    return copy ? copy->GetComponent<QZActor>() : nullptr;
}

void ActorCreation::PrepareActions(const QZActor& actor) const {
    actor.actionBase()->AddUsingElement(ActionBase::Groups::Replace, m_loads.groups);
    const std::string_view path = m_row->prefabName;
    const std::size_t folderEnd = path.rfind('/');
    actor.aniBase()->rootPath = std::string(path.substr(0, folderEnd == path.npos ? 0 : folderEnd)) + "/Ani/";
}

void ActorCreation::CreateActorPost(QZActor& actor) {
    const auto isKnown = [](std::int32_t skill) {
        return skill == 0 || GTableMng::Instance().ExistKey<THCharSkill>(skill); // 0 for one that isn't learnt
    };
    if (!std::ranges::all_of(m_build.skillList, isKnown)) Report("has skills that aren't in the table");
    if (m_options.justBeforeByPostAction) m_options.justBeforeByPostAction(actor);
    m_build.curRank = std::max(m_build.curRank, static_cast<std::int32_t>(m_character->rank));
    if (!actor.Initialize(m_build, m_options)) Report("has no stats at level " + std::to_string(m_build.level));
    actor.ChangeUsingType(m_options.usingType);
}

/// The allocations for the characters that a fighter can turn into.
std::vector<ActorCreation> ActorCreation::OtherForms(OwnForm ownForm) const {
    if (m_options.usingType != UsingType::None && m_options.usingType != UsingType::Battle) return {};
    std::vector<std::int32_t> formsBefore = m_formsBefore;
    formsBefore.push_back(m_build.charListTableID);
    const std::vector<std::int32_t>& skipped = ownForm == OwnForm::Skip ? formsBefore : m_formsBefore;

    std::vector<ActorCreation> forms;
    for (const std::int32_t form : {m_character->transActor1, m_character->transActor2})
        if (form > 0 && std::ranges::find(skipped, form) == skipped.end())
            forms.emplace_back(BuildOfCharacter(form, 1),
                               ActorOptions{.defaultTeam = m_options.defaultTeam,
                                            .allocateOnly = true,
                                            .cachingOnly = m_options.cachingOnly},
                               formsBefore);
    return forms;
}

void ActorCreation::AllocateOtherForms() const {
    for (ActorCreation& form : OtherForms(OwnForm::Skip))
        form.Run();
}

Routine ActorCreation::AllocateOtherFormsAsync(OwnForm ownForm) const {
    for (ActorCreation& form : OtherForms(ownForm))
        co_await RunAsync(std::move(form), {});
}

void ActorCreation::Report(std::string_view fault) const {
    WarnOnce("Character " + std::to_string(m_build.charListTableID) + " " + std::string(fault));
}

/// Keeps only the options that count for an avatar.
ActorOptions AvatarOptions(const ActorOptions& options) {
    return {.usingType = options.usingType,
            .scaleFactor = options.scaleFactor,
            .refreshLayer = false,
            .dontDestroy = options.dontDestroy,
            .listForcePieceElement = options.listForcePieceElement};
}

Ref<QuadtreeGrid> StageGrid() {
    const Ref<QZStage> stage = QZStage::currentStage();
    return stage ? stage->quadGridBase() : nullptr;
}

} // namespace

QZActor::Actor QZActor::CreateActor(const ActorBuild& build, const ActorOptions& options) {
    return ActorCreation(build, options).Run();
}

QZActor::Actor QZActor::CreateActor(std::int32_t charListTableID, std::int32_t skillLevel,
                                    const ActorOptions& options) {
    return CreateActor(BuildOfCharacter(charListTableID, skillLevel), options);
}

QZActor::Actor QZActor::CreateActor(const QZMedal& medal, const ActorOptions& options, MedalData data) {
    return CreateActor(BuildOfMedal(medal, data), options);
}

Routine QZActor::CreateActorAsync(ActorBuild build, ActorOptions options, OnCreateActorAsync callback) {
    return ActorCreation::RunAsync({std::move(build), std::move(options)}, std::move(callback));
}

Routine QZActor::CreateActorAsync(std::int32_t charListTableID, std::int32_t skillLevel, ActorOptions options,
                                  OnCreateActorAsync callback) {
    return CreateActorAsync(BuildOfCharacter(charListTableID, skillLevel), std::move(options), std::move(callback));
}

Routine QZActor::CreateActorAsync(const QZMedal& medal, ActorOptions options, OnCreateActorAsync callback) {
    return CreateActorAsync(BuildOfMedal(medal, MedalData::Own), std::move(options), std::move(callback));
}

void QZActor::CachedActor(std::int32_t charListTableID, UsingType usingType) {
    CreateActor(charListTableID, 1, {.usingType = usingType, .allocateOnly = true, .cachingOnly = true});
}

Routine QZActor::CachedActorAsync(std::int32_t charListTableID, UsingType usingType, OnCreateActorAsync callback) {
    return CreateActorAsync(charListTableID, 1, {.usingType = usingType, .allocateOnly = true, .cachingOnly = true},
                            std::move(callback));
}

QZActor::Actor QZActor::CreateUserCharacter(const UserPartsData& partsData, const ActorOptions& options) {
    const auto* avatar = GTableMng::Instance().Key2Item<THPlayerCharList>(partsData.charID);
    if (!avatar) return nullptr;
    const Actor actor = CreateActor({.charListTableID = avatar->charID, .curRank = 1}, AvatarOptions(options));
    if (!actor) return nullptr;

    if (const Ref<MAPartsBody> body = actor->GetComponent<MAPartsBody>()) {
        body->SetParts(partsData);
        body->BuildMesh(MAPartsBody::BlockedParts::Skip, options.dontDestroy ? ResMng::Keep::Yes : ResMng::Keep::No);
    }
    actor->RefreshRenderers();
    if (actor->m_faceControlBase) actor->m_faceControlBase->Initialize();
    return actor;
}

Routine QZActor::CreateUserCharacterAsync(UserPartsData partsData, ActorOptions options,
                                          OnCreateActorAsync onComplete) {
    const auto* avatar = GTableMng::Instance().Key2Item<THPlayerCharList>(partsData.charID);
    if (!avatar) co_return;
    Held<QZActor> actor;
    co_await CreateActorAsync(avatar->charID, 1, AvatarOptions(options), [&actor](const Actor& made) { actor = made; });
    if (!actor) co_return;
    UnclaimedActor unclaimed(actor);

    if (const Ref<MAPartsBody> body = actor->GetComponent<MAPartsBody>()) {
        body->SetParts(partsData);
        co_await body->BuildMeshAsync(options.dontDestroy ? ResMng::Keep::Yes : ResMng::Keep::No);
        if (!actor) co_return;
    }
    actor->RefreshRenderers();
    if (actor->m_faceControlBase) co_await actor->m_faceControlBase->InitializeAsync();
    if (!actor) co_return;
    SetActorLayer(unclaimed.Claim()->Owner());
    if (onComplete) onComplete(actor);
}

const THCharList* QZActor::GetCharListItem(std::int32_t charListTableID) {
    return GTableMng::Instance().Key2Item<THCharList>(charListTableID);
}

const THActorTable* QZActor::GetActorTableItem(const THCharList* character) {
    return character ? GTableMng::Instance().Key2Item<THActorTable>(character->actorTableID) : nullptr;
}

void QZActor::SetActorCollisionTrigger(GameObject& object) {
    if (!object.GetComponent<engine::CapsuleCollider>()) object.AddComponent<engine::CapsuleCollider>();
}

void QZActor::SetActorLayer(GameObject& object) {
    SundriesFunc::ChangeLayer(&object, "Actor");
}

void QZActor::SetDefaultLayer(GameObject& object) {
    object.SetLayerOfTree(0);
}

bool QZActor::Search(const engine::Vector3& pos, float radius, Actors& list, List how) {
    using ClearList = QuadtreeGrid::ClearList;
    const Ref<QuadtreeGrid> grid = StageGrid();
    return grid && grid->Search(OnGround(pos), radius, list, how == List::Clear ? ClearList::Yes : ClearList::No);
}

QZActor::Actor QZActor::SearchByNearest(const engine::Vector3& pos, float radius) {
    const Ref<QuadtreeGrid> grid = StageGrid();
    return grid ? grid->SearchByNearest<QZActor>(OnGround(pos), radius) : nullptr;
}

bool QZActor::SearchByCheckActor(const engine::Vector3& pos, float radius, const Actor& target) {
    const Ref<QuadtreeGrid> grid = StageGrid();
    return grid && IsInPlay(target) && grid->SearchByCheckedInRadius(OnGround(pos), radius, target->m_quadBase);
}

} // namespace game
