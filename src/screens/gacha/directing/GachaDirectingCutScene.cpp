#include "screens/gacha/directing/GachaDirectingCutScene.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "camera/cutscenes/QZCutscene.h"
#include "core/util/GameConfig.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Random.h"
#include "engine/base/StableSort.h"
#include "net/packets/ShopPackets.h"
#include "screens/gacha/directing/GachaDirectingUI.h"
#include "state/Holder.h"
#include "state/inventory/DictionaryTF.h"
#include "state/shop/ShopTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/ShopRows.h"

namespace game {

using engine::Ref;

CLASS_TABLE(GachaDirectingCutScene, FIELD(cutscene), NEEDED_FIELD(randomActor), NEEDED_FIELD(gachaActor))

namespace {

constexpr float FullTurn = 360.0f;
constexpr float UncountedDegrees = 15.0f; // a gesture's first steps only tell where it begins
constexpr const char* LeverAction = "gacha_lever";
constexpr const char* EffectIsOver = "Gacha_Wait";
constexpr const char* RevealIsOver = "Gacha_Join_05_FinishWait";

/// The camera is set for creatures of the usual size, so a giant is shown smaller.
void FitIntoPicture(QZActor& creature) {
    constexpr float Tallest = 1.6f;
    const float height = QZActor::GetActorTableItem(QZActor::GetCharListItem(creature.charListTableID()))->height;
    if (height > Tallest) creature.Owner().SetLocalScale(engine::Vector3::One() * (Tallest / height));
}

} // namespace

// Making and ending

engine::Routine GachaDirectingCutScene::CreateGachaDirectingAsync(
    std::int32_t goodsID, std::function<void(const Ref<GachaDirectingCutScene>&)> justBeforeByPostAction) {
    const ShopTF::GoodsRef goods = Holder<ShopTF>().GetShopGoodsInfo(goodsID);
    if (!goods || goods->actionTemplate.empty()) co_return;
    const auto loaded = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(
        SundriesFunc::GetAssetPath(goods->actionTemplate, ".prefab"));

    const Ref<engine::GameObject> object = SundriesFunc::Instantiate(loaded, UsePool::No);
    // A copy of an inactive template gets its creation step only now, and without one it wouldn't get its last either.
    SundriesFunc::SetActive(object, true);
    const Ref<GachaDirectingCutScene> directing = object ? object->GetComponent<GachaDirectingCutScene>() : nullptr;
    if (!directing || !directing->cutscene) co_return engine::DestroyNow(object);
    object->SetActive(false);
    co_await directing->cutscene->CachingAsync();
    if (justBeforeByPostAction) justBeforeByPostAction(directing);
}

void GachaDirectingCutScene::OnCreate() {
    ComponentEx::OnCreate();
    checkedSkipRank = SundriesFunc::GetGameConfigInt("RANDOM_PICK_SKIP_RANK_CONDITION", checkedSkipRank);
    currentScene = this;
    if (!cutscene) cutscene = GetComponent<QZCutscene>();
    turnUI = GachaTurnUI::OpenMine(ShowNow::No);
    SetRandomPickProb();
}

engine::Routine GachaDirectingCutScene::InitializeAsync(std::int32_t goodsID, BuyGoodsResponse response) {
    if (response.IsFail()) co_return;
    goodsInfo = Holder<ShopTF>().GetShopGoodsInfo(goodsID);
    sequenceGacha = false;
    rewardFennik.clear();
    m_newFennikList.assign(response.medals.begin(), response.medals.end());
    std::erase(m_newFennikList, nullptr);
    if (m_newFennikList.empty()) co_return;
    OrderMedals(m_newFennikList);

    const Ref<GachaDirectingCutScene> self = this;
    rewardFennik.resize(m_newFennikList.size());
    for (size_t index = 0; index < rewardFennik.size(); ++index)
        m_creations.push_back(engine::AsyncStepExecutor::Start(CreateCreature(index)));
    for (const engine::RoutineHandle& creation : std::vector(m_creations))
        co_await creation;
    if (!self) co_return;
    rewards.assign(response.rewards.begin(), response.rewards.end());
    needShowNewCharIdList = DictionaryTF::GetNewMedalIDList(response.rewards);
    SetStep(Step::Init);
}

engine::Routine GachaDirectingCutScene::CreateCreature(size_t index) {
    co_await QZActor::CreateActorAsync(m_newFennikList[index]->fennikID, 1,
                                       {.usingType = UsingType::UI, .listForcePieceElement = {"Start_Entry"}},
                                       [this, index](const Ref<QZActor>& made) { rewardFennik[index] = made; });
    if (rewardFennik[index]) rewardFennik[index]->Owner().SetActive(false);
}

void GachaDirectingCutScene::OnDestroy() {
    ComponentEx::OnDestroy();
    if (currentScene.Get() == this) currentScene = nullptr;
    if (turnUI && m_step == Step::Gesture)
        turnUI->Close(Tween::No);
    else if (turnUI)
        turnUI->Destroy(); // it was never opened, so no stack ends it
    for (engine::RoutineHandle& creation : m_creations)
        creation.Stop();
    for (const Ref<QZActor>& creature : rewardFennik)
        if (IsInPlay(creature)) SundriesFunc::DestroyImmediate(&creature->Owner());
    // A show that ends with its scene or with the client buys nothing.
    if (sequenceGacha && goodsInfo && m_step == Step::CloseUI) Holder<ShopTF>().OnConfirmBuyPopup(goodsInfo);
}

// What is drawn for the show

GachaBallType GachaDirectingCutScene::SetRank(std::int32_t rank) {
    if (rank == static_cast<std::int32_t>(TableEnum::RANK::S_Rank)) return GachaBallType::Purple;
    return rank == static_cast<std::int32_t>(TableEnum::RANK::A_Rank) ? GachaBallType::Gold : GachaBallType::Blue;
}

void GachaDirectingCutScene::OrderMedals(Medals& medals) {
    engine::StableSort(medals, [](const auto& one, const auto& other) { return one->rank < other->rank; });
    const auto count = static_cast<std::int32_t>(medals.size());
    for (std::int32_t index = 0, passes = 0; index < count - 1 && passes <= count * count; ++passes) {
        const std::int32_t picked = engine::Random::Shared().Range(index, count - 1);
        if (index > 0 && medals[picked]->fennikID == medals[index - 1]->fennikID)
            index = 0;
        else
            std::swap(medals[index++], medals[picked]);
    }
}

void GachaDirectingCutScene::SetRandomPickProb() {
    constexpr std::int32_t GroupCount = 4;
    for (std::int32_t group = 1; group <= GroupCount; ++group) {
        const auto rows = GTableMng::Instance().Value2Items<THRandomPickEffect>("group", group);
        Odds& odds = probDic[group];
        for (size_t column = 0; column < odds.front().size(); ++column) {
            const auto found =
                std::ranges::find(rows, static_cast<std::int32_t>(column + 1), &THRandomPickEffect::effect);
            if (found == rows.end()) continue;
            const THRandomPickEffect& row = **found;
            const std::array byRank = {row.probE, row.probD, row.probC, row.probB, row.probA, row.probS};
            for (size_t rank = 0; rank < byRank.size(); ++rank)
                odds[rank][column] = byRank[rank];
        }
    }
}

std::string GachaDirectingCutScene::GetStepActionName(std::int32_t group, std::int32_t rank) const {
    const auto odds = probDic.find(group);
    if (odds == probDic.end() || rank < 1 || rank > std::ssize(odds->second)) return {};
    const std::int32_t roll = engine::Random::Shared().Range(0, 101);
    std::int64_t reach = 0;
    std::int32_t effect = 0;
    for (const std::int32_t percent : odds->second[rank - 1]) {
        ++effect;
        reach += percent;
        // Without the first test a roll of 0 would show a rank an effect that it never has.
        if (percent > 0 && roll <= reach) return engine::Format("Gacha_Join_{0:D2}_{1:D2}", group, effect);
    }
    return {};
}

// The steps

void GachaDirectingCutScene::SetStep(Step next) {
    if (m_waitNextStep || next == m_step) return;
    const Step before = std::exchange(m_step, next);
    if (before == Step::Gesture) PutLeverAway();
    switch (next) {
    case Step::Init:
        Play("Gacha_Join_00_01");
        return CheckAction("Gacha_Join_00_03", Step::PreGesture);
    case Step::PreGesture:
        return CheckAction("Gacha_Join_00_loop", Step::Gesture);
    case Step::SkipInit:
        cutscene->Play("Gacha_Join_00_skip", QZCutscene::Start::Immediate, CutsceneSkipType::Never);
        return SetStep(Step::PreGesture);
    case Step::Gesture:
        return BeginGesture();
    case Step::FinishGesture:
        return BeginMedal();
    case Step::Start:
        return CheckAction(EffectIsOver, [this] { PlayNextEffect(); });
    case Step::End:
        return Reveal();
    case Step::Next:
        return GoOn();
    case Step::Result:
        return ShowResult(before);
    case Step::Exit:
        Play("Gacha_Join_07");
        return CheckAction("", Step::CloseUI);
    case Step::None:
    case Step::CloseUI:
        return;
    }
}

void GachaDirectingCutScene::Play(const std::string& actionName) {
    cutscene->Play(actionName, QZCutscene::Start::Queued, CutsceneSkipType::Never);
}

void GachaDirectingCutScene::CheckAction(std::string actionName, Step next) {
    CheckAction(std::move(actionName), [this, next] { SetStep(next); });
}

void GachaDirectingCutScene::CheckAction(std::string actionName, std::function<void()> callback) {
    checkActionRoutine.Stop();
    checkActionRoutine = StartRoutine(WatchAction(std::move(actionName), std::move(callback)));
}

engine::Routine GachaDirectingCutScene::WatchAction(std::string actionName, std::function<void()> callback) {
    do
        co_await engine::EndOfFrame();
    while (cutscene->IsPlaying() && (actionName.empty() || cutscene->IsPlayingAction() != actionName));
    callback();
}

// The lever

void GachaDirectingCutScene::BeginGesture() {
    if (!turnUI) return SetStep(Step::FinishGesture);
    turnUI->Open();
    turnUI->AddGestureEvent(GachaTurnUI::Listener::To<&Self::OnGesture>(this));
}

/// Its view takes all touches, and no back key closes it.
void GachaDirectingCutScene::PutLeverAway() {
    const Ref<GachaTurnUI> view = std::exchange(turnUI, nullptr);
    if (!view) return;
    view->RemoveGestureEvent(GachaTurnUI::Listener::To<&Self::OnGesture>(this));
    view->Close();
}

void GachaDirectingCutScene::OnGesture(bool isClockwise, float degrees) {
    if (!isClockwise) return;
    rotateAngle += degrees;
    if (rotateAngle >= FullTurn - UncountedDegrees) rotateAngle = FullTurn;
    UpdateLever();
    if (rotateAngle >= FullTurn) SetStep(Step::FinishGesture);
}

void GachaDirectingCutScene::UpdateLever() {
    const Ref<MBActionBase> machine = gachaActor->actorBase() ? gachaActor->actorBase()->actionBase() : nullptr;
    const std::shared_ptr<ActionElement> lever = machine ? machine->GetElement(LeverAction) : nullptr;
    if (m_step != Step::Gesture || !lever) return;
    if (machine->GetCurrentAction() != LeverAction) {
        machine->SetAction(LeverAction);
        machine->SetFPS(0.0f, MBActionBase::Spawned::KeepTheirPace);
    }
    if (rotateAngle >= FullTurn) machine->SetFPS(ActionFramesPerSecond, MBActionBase::Spawned::KeepTheirPace);
    machine->SetActionFrame(static_cast<float>(lever->length) * rotateAngle / FullTurn, MBActionBase::Signals::Fire);
}

// The medals

void GachaDirectingCutScene::BeginMedal() {
    randStep = 1;
    SetStep(PlayEffect() ? Step::Start : Step::End);
}

/// False when the group draws none for the medal.
bool GachaDirectingCutScene::PlayEffect() {
    if (directingIndex >= m_newFennikList.size()) return false;
    const std::string actionName = GetStepActionName(randStep, m_newFennikList[directingIndex]->rank);
    if (!actionName.empty()) Play(actionName);
    return !actionName.empty();
}

void GachaDirectingCutScene::PlayNextEffect() {
    ++randStep;
    if (PlayEffect())
        CheckAction(EffectIsOver, [this] { PlayNextEffect(); });
    else
        SetStep(Step::End);
}

void GachaDirectingCutScene::Reveal() {
    if (directingIndex >= m_newFennikList.size()) return SetStep(Step::Next);
    const MedalInfo& medal = *m_newFennikList[directingIndex];
    const Ref<QZActor> creature = rewardFennik[directingIndex++];
    const GachaBallType ball = SetRank(creature ? static_cast<std::int32_t>(creature->stateBase()->eRank) : medal.rank);
    const std::string actionName = engine::Format("Gacha_Join_05_{0:D2}", static_cast<std::int32_t>(ball) + 1);

    randomActor->Owner().SetActive(true);
    randomActor->CreateGachaActor(creature);
    if (creature) FitIntoPicture(*creature);
    for (const Ref<QZActor>& one : rewardFennik)
        if (one) one->Owner().SetActive(one == creature);
    const auto reward =
        std::ranges::find_if(rewards, [&](const auto& one) { return one && one->isn == medal.medalNo; });
    currentReward = reward == rewards.end() ? nullptr : *reward;

    if (cutscene->IsPlayingAction() == actionName) return SetStep(Step::Next);
    Play(actionName);
    CheckAction(RevealIsOver, Step::Next);
}

void GachaDirectingCutScene::GoOn() {
    if (const Ref<QZActor> creature = randomActor->actorBase()) {
        creature->actionBase()->ClearMaintenanceSound(MBActionBase::Ending::All);
        creature->actionBase()->ClearMaintenanceGameObject(MBActionBase::Ending::All);
    }
    randomActor->Owner().SetActive(false);
    if (directingIndex < m_newFennikList.size())
        BeginMedal();
    else
        SetStep(Step::Result);
}

void GachaDirectingCutScene::ShowResult(Step before) {
    // During a reveal the index names the medal after it already.
    for (size_t index = directingIndex + (before == Step::End ? 0 : 1); index < m_newFennikList.size(); ++index) {
        if (m_newFennikList[index]->rank < checkedSkipRank) continue;
        directingIndex = index;
        return SetStep(Step::Next);
    }
    checkActionRoutine.Stop();
    Play("Gacha_Join_06");
}

bool GachaDirectingCutScene::IsNewCharacter() const {
    return currentReward && std::ranges::count(needShowNewCharIdList, currentReward->itemID) > 0;
}

void GachaDirectingCutScene::OpenNewCharacter() {
    if (!IsNewCharacter()) return;
    cutscene->Pasue();
    std::erase(needShowNewCharIdList, currentReward->itemID);
    m_waitNextStep = true;
    const auto goOn = [this] {
        cutscene->Resume();
        m_waitNextStep = false;
        CheckAction(RevealIsOver, Step::Next);
    };
    engine::AsyncStepExecutor::Start(
        DictionaryTF::ShowNewMedalAsync(currentReward->itemID, true, needShowNewCharIdList, Action{this, goOn}));
}

} // namespace game
