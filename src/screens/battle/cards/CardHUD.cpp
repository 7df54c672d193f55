#include "screens/battle/cards/CardHUD.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "core/scene/SceneObjects.h"
#include "core/util/SafeGet.h"
#include "effects/objects/EffectHolders.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Image.h"
#include "engine/objects/Instantiate.h"
#include "engine/physics/DragJoint.h"
#include "screens/battle/cards/Medal.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/AnimationPlayer.h"

namespace game {

using engine::Ref;
using SundriesFunc::SafeGet;

static_assert(CardHUD::SlotCount == BattleDeckTF::benchDeckCount);

template <std::int32_t Slot>
void CardHUD::SetEnableOf(bool enable) {
    Card(Slot)->SetEnable(enable);
}

/// "slot1DeckIndex", "slot1Enable" and "slot1Visible" for the number 1.
#define SLOT_PROPERTIES(number)                                                                                        \
    engine::detail::DescribeProperty<Self, &Self::DeckIndexOf<number - 1>, &Self::SetDeckIndexOf<number - 1>>(         \
        "slot" #number "DeckIndex"),                                                                                   \
        TRIGGER_ACCESS, WRITE_ONLY_PROPERTY(slot##number##Enable, SetEnableOf<number - 1>), TRIGGER_ACCESS,            \
        WRITE_ONLY_PROPERTY(slot##number##Visible, SetVisibleOf<number - 1>), TRIGGER_ACCESS

CLASS_TABLE(BattleUI)
CLASS_TABLE_NAMED("TagGaugeUI", CardHUD::TagGaugeUI, FIELD(MaxCount), NEEDED_FIELD(possibleEffect),
                  NEEDED_FIELD(gaugeImage), NEEDED_FIELD(gaugeFullImage), NEEDED_FIELD(gaugeAnimation),
                  NEEDED_FIELD(edgeLineEffect))
CLASS_TABLE(CardHUD, NEEDED_FIELD(medalObject), NEEDED_FIELD(slotRoot), NEEDED_FIELD(slotRoots),
            NEEDED_FIELD(slotBackRoots), NEEDED_FIELD(moveGaugeRoot), FIELD(tagGaugeUI),
            NEEDED_FIELD(physicsDragJointObject), NEEDED_FIELD(physicsDragPivotObject), FIELD(medalChargeAniWaitTime),
            SLOT_PROPERTIES(1), SLOT_PROPERTIES(2), SLOT_PROPERTIES(3), METHOD(OnCmdTag),
            PROTOCOL_METHOD("CmdTag", Last))

#undef SLOT_PROPERTIES

namespace {

void PlaceEffect(const Ref<MUEffect>& effect, const engine::Vector3& position) {
    if (effect && effect->show()) effect->objInst()->SetLocalPosition(position);
}

bool CanTagNow() {
    const Ref<BattleDeckTF> deck = FindHolder<BattleDeckTF>();
    return deck && deck->canTag();
}

} // namespace

void BattleUI::OnBackPressed(bool pressed) {
    if (QuestTF::HasPlayingTutorialQuestTrigger()) UI::Manager::ShowExitView();
}

// The gauge

void CardHUD::TagGaugeUI::Initialize() {
    fullEffect.clear();
    maintenanceEffect.clear();
    for (size_t segment = 0; std::cmp_less(segment, MaxCount); ++segment) {
        fullEffect.push_back(gaugeFullImage.at(segment)->GetComponent<MUEffect>());
        maintenanceEffect.push_back(gaugeImage.at(segment)->GetComponent<MUEffect>());
    }
    isState.assign(fullEffect.size(), true);
}

void CardHUD::TagGaugeUI::SetGauge(float gauge) {
    const float segments = static_cast<float>(MaxCount) * gauge;
    count = static_cast<std::int32_t>(segments);
    if (std::exchange(prevCount, count) != count) possibleEffect->ShowEffect(count > 0);
    for (size_t segment = 0; segment < isState.size(); ++segment)
        SetSegment(segment, segments - static_cast<float>(count));
}

void CardHUD::TagGaugeUI::SetSegment(size_t segment, float partial) {
    const bool isFull = std::cmp_less(segment, count);
    const bool isFilling = std::cmp_equal(segment, count);
    const float fill = isFilling ? partial : 0.0f;
    gaugeImage[segment]->SetEnabled(!isFull);
    if (isState[segment] != isFull) {
        isState[segment] = isFull;
        gaugeAnimation.at(segment)->Play(isFull ? KEY_ANIMATION_NAME_TAG_GAUGE_UP : KEY_ANIMATION_NAME_TAG_GAUGE_DOWN);
    }
    if (!isFull) gaugeImage[segment]->SetFillAmount(fill);

    edgeLineEffect.at(segment)->ShowEffect(isFilling);
    PlaceEffect(edgeLineEffect[segment], {0.0f, fill * 100.0f - 50.0f, 0.0f});
    for (const Ref<MUEffect>& effect : {fullEffect[segment], maintenanceEffect[segment]}) {
        if (effect && gaugeFullImage[segment]->IsEnabled() != isFull) effect->ShowEffect(isFull);
        PlaceEffect(effect, {});
    }
    gaugeFullImage[segment]->SetEnabled(isFull);
}

bool CardHUD::UpdateGauge() {
    const Ref<BattleDeckTF> deck = FindHolder<BattleDeckTF>();
    if (deck) tagGaugeUI.SetGauge(deck->tagCooltime().ratio());
    return static_cast<bool>(deck);
}

// The bar

void CardHUD::OnCreate() {
    Base::OnCreate();
    for (size_t slot = 0; slot < m_medalBase.size(); ++slot) {
        m_medalBase[slot] = engine::Instantiate(medalObject, slotRoots.at(slot))->GetComponent<Medal>();
        m_medalBase[slot]->SetChargeAnimationInit(SafeGet(medalChargeAniWaitTime, slot));
    }
    m_physicsDragJoint = engine::Instantiate(physicsDragJointObject);
    m_physicsDragPivot = engine::Instantiate(physicsDragPivotObject);
    m_physicsDragPivot->GetComponent<engine::DragJoint>()->SetAnchor(m_physicsDragJoint->FindByPath("joint"));
    m_animationPlayer = GetComponent<AnimationPlayer>();
    EnablePhysicsExhibit(false);
    tagGaugeUI.Initialize();
}

void CardHUD::OnDestroy() {
    engine::Destroy(m_physicsDragJoint);
    engine::Destroy(m_physicsDragPivot);
    Base::OnDestroy();
}

void CardHUD::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    m_showTagUIwaitTime.reset();
    m_watchingTag.Stop();
    m_watchingTag = StartRoutine(WatchTag());
}

engine::Routine CardHUD::WatchTag() {
    m_tagOn = CanTagNow();
    if (!m_tagOn) co_await PlayTagAnimation();
    for (;;) {
        co_await engine::WaitSeconds(0.1f);
        if (CanTagNow() == m_tagOn) continue;
        m_tagOn = !m_tagOn;
        co_await PlayTagAnimation();
    }
}

engine::Routine CardHUD::PlayTagAnimation() {
    // The first change waits until the bar has come in.
    if (!m_showTagUIwaitTime) m_showTagUIwaitTime = m_animationPlayer->ShowAnimationLength() + 0.2f;
    co_await engine::WaitSeconds(*m_showTagUIwaitTime);
    if (IsHiding()) co_return; // the clip would take the place of the one that hides the bar
    co_await m_animationPlayer->PlayForwardByCoroutine(m_tagOn ? KEY_ANIMATION_NAME_TAG_ON
                                                               : KEY_ANIMATION_NAME_TAG_OFF);
    m_showTagUIwaitTime = 0.0f;
}

// The cards

Ref<Medal> CardHUD::Card(std::int32_t slotIndex) const {
    return SafeGet(m_medalBase, slotIndex);
}

std::int32_t CardHUD::GetSlotDeckIndex(std::int32_t slotIndex) const {
    const Ref<Medal> card = Card(slotIndex);
    return card ? card->currentDeckIndex() : -1;
}

void CardHUD::SetSlotDeckIndex(std::int32_t slotIndex, std::int32_t deckIndex, ChangeEffect changeEffect) {
    if (const Ref<Medal> card = Card(slotIndex)) card->SetInfo(deckIndex, changeEffect);
}

std::int32_t CardHUD::FindSlot(std::int32_t deckIndex) const {
    for (std::int32_t slot = 0; slot < SlotCount; ++slot)
        if (GetSlotDeckIndex(slot) == deckIndex) return slot;
    return -1;
}

void CardHUD::SetVisibleSlot(std::int32_t slotIndex, bool enable) {
    const Ref<Medal> card = Card(slotIndex);
    if (!card) return;
    card->gaugeRoot->SetActive(enable);
    card->Owner().SetActive(enable);
    SundriesFunc::SetActive(SafeGet(slotBackRoots, slotIndex), enable);
}

void CardHUD::EnablePhysicsExhibit(bool enable) {
    for (const Ref<engine::GameObject>& body : {m_physicsDragJoint, m_physicsDragPivot}) {
        if (!body) continue;                                       // the scene is ending
        if (enable) body->SetLocalPosition({0.0f, 1000.0f, 0.0f}); // out of sight until the finger finds ground
        body->SetActive(enable);
    }
}

void CardHUD::MedalChangeChargeAnimation(bool play) {
    for (const Ref<Medal>& card : m_medalBase)
        if (card) card->SetChargeAnimation(play);
}

void CardHUD::OnCmdTag(std::uint16_t toDeactiveUnitUniqueID, float sendTick, std::uint16_t toActiveUnitUniqueID,
                       engine::Vector3 dropPos, engine::Vector3 dir, float hp, float coolTimeRatio) {
    const Ref<BattleDeckTF> deck = FindHolder<BattleDeckTF>();
    const Ref<QZActor> outgoing = QZActor::SearchByShort(toDeactiveUnitUniqueID);
    if (!ReplayControlTF::IsReplay() || !deck || !outgoing || !outgoing->IsLocalActor()) return;
    const std::int32_t incoming = deck->GetDeckIndex(QZActor::SearchByShort(toActiveUnitUniqueID));
    // An empty card stands for -1 too.
    if (incoming >= 0) SetSlotDeckIndex(FindSlot(incoming), deck->GetDeckIndex(outgoing), ChangeEffect::Yes);
}

} // namespace game
