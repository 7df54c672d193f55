#include "screens/battle/cards/Medal.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/skills/MASkillBase.h"
#include "core/scene/SceneObjects.h"
#include "core/util/GameConfig.h"
#include "core/util/RaisedFlag.h"
#include "effects/objects/EffectHolders.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/draw/scene/Camera.h"
#include "screens/battle/Hud.h"
#include "state/Holder.h"
#include "state/inventory/QZMedal.h"
#include "tables/rows/CharacterRows.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

CLASS_TABLE_NAMED("Medal.FrameAndPortrait", Medal::FrameAndPortrait, FIELD(m_Portrait), FIELD(m_Frame),
                  FIELD(m_MaxLevelFrame), FIELD(m_ThemeHologram))
CLASS_TABLE(Medal, FIELD(frameAndPortrait), NEEDED_FIELD(hpGauge), NEEDED_FIELD(hpGaugeEffect),
            NEEDED_FIELD(skillGauge), NEEDED_FIELD(skillGaugeEffect), NEEDED_FIELD(changeEffect),
            NEEDED_FIELD(healEffect), NEEDED_FIELD(skillEffect), FIELD(unitTypeRoot), NEEDED_FIELD(gaugeRoot),
            NEEDED_FIELD(hpGaugeHealEffect), FIELD(reservedFrameAndPortrait), NEEDED_FIELD(reservedAniRoot),
            NEEDED_FIELD(chargeAnimation))

void Medal::FrameAndPortrait::Set(const unique::id& medalID) const {
    const Ref<QZMedal> medal = QZMedal::Search(medalID);
    if (!medal) return;
    Parts::Show(m_Portrait, true);
    Parts::SetPicture(m_Portrait, medal->portraitName());
    const bool isMaxed = medal->data()->IsMaxLevelAndMaxRank();
    Parts::Show(m_Frame, !isMaxed);
    Parts::Show(m_MaxLevelFrame, isMaxed);
    Parts::Show(m_ThemeHologram, medal->limitedType() == TableEnum::limitedType::Theme);
}

// Coming and going

void Medal::OnCreate() {
    using SundriesFunc::GetGameConfigFloat;
    m_currentDeckIndex = -1;
    dragOffsetHeight = GetGameConfigFloat("TAG_DRAGPOINT", dragOffsetHeight);
    maxTagDistance = GetGameConfigFloat("TAG_AREA", maxTagDistance);
    m_changeTargetDelta.Reset(GetGameConfigFloat("TAG_CHANGE_TARGET_HOLDTIME"), VariationType::Decrease, true);
    m_reservePortraitAniName = Hud::ClipNames(reservedAniRoot);
    m_chargeAniName = Hud::ClipNames(chargeAnimation);
    UI::Manager::onRefreshEventSystem().Add<&Medal::OnRefreshEventSystem>(this);
}

void Medal::OnFirstFrame() {
    m_mainCamera = engine::Camera::Main();
    m_parentHUD = SundriesFunc::FindInParents<CardHUD>(&Owner());
    // These two stay in the bar while the card is dragged.
    gaugeRoot->SetParent(m_parentHUD->moveGaugeRoot);
    reservedAniRoot->Owner().SetParent(Owner().Parent());
}

void Medal::OnDisable() {
    m_tagCnt = 0;
    // The finger's release won't reach a card that is off.
    const RaisedFlag goingOff(m_isGoingOff);
    HideSkillTooltip();
    EndDrag(std::nullopt);
}

void Medal::OnDestroy() {
    UI::Manager::onRefreshEventSystem().Remove<&Medal::OnRefreshEventSystem>(this);
}

void Medal::SetEnable(bool enable) {
    hpGauge->Owner().Parent()->SetActive(enable);
    skillGauge->Owner().Parent()->SetActive(enable);
    const float light = enable ? 1.0f : 0.5f;
    if (const Ref<LoadSpriteInSpriteAtlasImage>& loader = frameAndPortrait.m_Portrait)
        loader->portrait()->CrossFadeColor({light, light, light}, 0.3f, engine::FadeClock::Real,
                                           engine::FadePart::Color);
    SetEnabled(enable);
}

// Its medal

Ref<BattleDeckTF> Medal::Deck() {
    return FindHolder<BattleDeckTF>();
}

Ref<QZActor> Medal::DeckActor() const {
    const Ref<BattleDeckTF> deck = Deck();
    return deck ? deck->GetDeckActor(m_currentDeckIndex) : nullptr;
}

void Medal::SetInfo(std::int32_t deckIndex, CardHUD::ChangeEffect showChangeEffect) {
    healEffect->ShowEffect(false);
    m_currentDeckIndex = deckIndex;
    UpdateStatus();

    const Ref<BattleDeckTF> deck = Deck();
    if (const BattleDeckTF::DeckInfo* slot = deck ? deck->GetDeck(deckIndex) : nullptr) {
        if (slot->status == DeckStatus::None) deck->ChangeDeckStatus(deckIndex, DeckStatus::Bench);
        if (const ActorRef actor = DeckActor(); actor && slot->status == DeckStatus::Bench) {
            const MASkillBase::SkillPtr active = actor->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0);
            hpGaugeEffect->SetFillAmount(Hud::Share(slot->targetHealValue, actor->stateBase()->status.maxHp));
            skillGaugeEffect->SetFillAmount(active ? Hud::Share(slot->targetSkillHealValue, active->rawCoolTime)
                                                   : 0.0f);
        }
    }
    if (showChangeEffect == CardHUD::ChangeEffect::Yes) changeEffect->ShowEffect(true);
}

void Medal::UpdateStatus() {
    ChangePortrait();
    UpdateGauges();
}

bool Medal::ChangePortrait() {
    const Ref<BattleDeckTF> deck = Deck();
    const BattleDeckTF::DeckInfo* slot = deck ? deck->GetDeck(m_currentDeckIndex) : nullptr;
    const THCharList* character = slot ? Parts::RowOf<THCharList>(slot->charListTableID) : nullptr;
    if (!character) return false;
    frameAndPortrait.Set(slot->actorUniqueID);
    Hud::ShowUnitType(unitTypeRoot, character->type);
    return true;
}

// Each frame

void Medal::OnFrame() {
    UpdateGauges();
    if (m_doDragging)
        UpdateDrag();
    else
        UpdateBench();
}

void Medal::UpdateGauges() {
    const ActorRef actor = DeckActor();
    if (!actor) return;
    const BattleDeckTF::DeckInfo& slot = *Deck()->GetDeck(m_currentDeckIndex);
    hpGaugeEffect->SetFillAmount(Hud::Share(slot.targetHealValue, actor->stateBase()->status.maxHp));
    hpGauge->SetFillAmount(Hud::HpRatio(*actor));

    hpGaugeHealEffect->ShowEffect(slot.healDelta.isActive());
    if (slot.healDelta.isActive()) {
        engine::CanvasRect& marker = engine::CanvasRect::Of(hpGaugeHealEffect->Owner());
        marker.SetAnchoredPosition({hpGauge->Place().Width() * hpGauge->FillAmount(), marker.AnchoredPosition().y});
    }

    const MASkillBase::SkillPtr active = actor->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0);
    if (!active) return;
    const float charge = active->coolTime.ratio();
    if (skillGauge->FillAmount() != charge) skillEffect->ShowEffect(charge >= 1.0f);
    skillGauge->SetFillAmount(charge);
    if (skillEffect->show()) skillEffect->objInst()->SetLocalPosition({});
}

void Medal::UpdateBench() {
    const Ref<BattleDeckTF> deck = Deck();
    const BattleDeckTF::DeckInfo* slot = deck ? deck->GetDeck(m_currentDeckIndex) : nullptr;
    if (slot && slot->status == DeckStatus::Bench) {
        healEffect->ShowEffect(slot->healDelta.isActive());
        for (size_t child = 0; child < healEffect->Owner().ChildCount(); ++child)
            healEffect->Owner().Child(child)->SetLocalPosition({});
    }
    const std::int32_t fullSegments = m_parentHUD->tagGaugeUI.count;
    if (std::exchange(m_tagCnt, fullSegments) != fullSegments) m_parentHUD->MedalChangeChargeAnimation(true);
}

// Its motions

void Medal::SetChargeAnimation(bool isPlay) {
    m_chargeCoroutine.Stop();
    if (m_parentHUD && isPlay && m_tagCnt > 0) {
        if (Owner().IsActive()) m_chargeCoroutine = StartRoutine(PlayCharge());
        return;
    }
    for (const std::string& clip : m_chargeAniName) {
        chargeAnimation->Play(clip);
        chargeAnimation->Rewind(clip);
        chargeAnimation->Sample();
        chargeAnimation->Stop(clip);
    }
}

engine::Routine Medal::PlayCharge() {
    co_await engine::WaitSeconds(m_waitTime);
    if (const std::int32_t count = m_parentHUD->tagGaugeUI.count; count > 0)
        Hud::PlayClip(chargeAnimation, m_chargeAniName, static_cast<size_t>(count - 1));
}

void Medal::PlayReservedMedal(bool show) {
    m_reservedCoroutine.Stop();
    if (!m_isGoingOff)
        m_reservedCoroutine = StartRoutine(PlayReserved(show));
    else
        Parts::Show(reservedAniRoot, false);
}

engine::Routine Medal::PlayReserved(bool show) {
    const auto play = [this](size_t clip) {
        return engine::WaitRealSeconds(Hud::PlayClip(reservedAniRoot, m_reservePortraitAniName, clip));
    };
    reservedAniRoot->SetClock(engine::ClipClock::Real);
    if (show) {
        Parts::Show(reservedAniRoot, true);
        co_await play(0);
        co_await play(1);
    } else {
        co_await play(2);
        Parts::Show(reservedAniRoot, false);
    }
}

} // namespace game
