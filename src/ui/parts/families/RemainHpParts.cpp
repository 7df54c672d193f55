/*
 * Shows how many hit points a medal has left, as a bar with numbers or as a round gauge of what is
 * missing, and hides either for stage types that aren't listed. The gauge can also run from the
 * percentage before a stage to the one after it. Such a run has one or two stretches, and on each
 * frame the current percentage goes to the MyMedalRemainHP on the same object, which draws it. A
 * bonus gets an image of its own.
 */
#include "ui/parts/families/RemainHpParts.h"

#include "core/util/GameConfig.h"
#include "core/util/MathEx.h"
#include "core/util/SafeGet.h"
#include "engine/sound/AudioClip.h"
#include "state/inventory/InvenTF.h"
#include "ui/parts/families/MedalParts.h"

namespace game::Parts::Medals {

CLASS_TABLE(MedalHPGauge, FIELD(gauge), FIELD(text), FIELD(showTypes))
CLASS_TABLE(MedalHPGaugePrefabParts, FIELD(showTypes))
CLASS_TABLE(MyMedalRemainHP, FIELD(showTypes), FIELD(toggles), FIELD(gaugeImages), FIELD(gaugeStates), FIELD(gaugeText))
CLASS_TABLE(MyMedalRemainHPProgress, FIELD(duration), FIELD(updatHpAudioClip), FIELD(updateExtraHpAudioClip))

namespace {

constexpr std::int32_t FullHp = CommonConst::MedalRemainHPMax;

/// Shows or hides the part, and tells which.
bool ShowForStage(const engine::Component* part, const std::shared_ptr<MyMedalData>& data,
                  const std::vector<TableEnum::StageType>& types) {
    // Has is asked first, so the stage type is read only from a record that passes it. Any other
    // record hides the part.
    const bool isShown = BaseItemData::Has(data) && Contains(types, data->UsingStageType);
    Show(part, isShown);
    return isShown;
}

void TurnTo(const ObjectRef& object, float ratio) {
    if (object) object->SetLocalEulerAngles({0.0f, 0.0f, ratio * 360.0f});
}

} // namespace

void MedalHPGauge::Set(RecordRef data) {
    if (!ShowForStage(this, data, showTypes)) return;
    std::int32_t maxHp = BaseStats(data).hp;
    if (const Ref<QZItem> item = QZItem::Search(data->MyMedal()->equipIsn))
        maxHp += BonusOf(maxHp, item->allStateBase.maxHp);
    const float fill = static_cast<float>(data->remainHpRatio) * 0.01f;
    SetFill(gauge, fill);
    SetText(text, engine::Format("{0:N0}/{1:N0}", static_cast<float>(maxHp) * fill, maxHp));
}

bool MedalHPGaugePrefabParts::OnCreateParts() {
    // The created part goes by its own list, so the one set here counts only once it is copied
    // over.
    PartsComponent()->showTypes = showTypes;
    return true;
}

void MyMedalRemainHP::Set(RecordRef data) {
    if (!ShowForStage(this, data, showTypes)) return;
    SetFill(SafeGet(gaugeImages, +Extra), 0.0f); // the bonus was an earlier record's
    SetProgress(static_cast<float>(data->remainHpRatio), true);
}

void MyMedalRemainHP::SetProgress(float percent, bool isInit) {
    const bool isFull = percent >= static_cast<float>(FullHp);
    if (isFull) {
        if (isInit) Show(SafeGet(toggles, +Able), false);
        Show(SafeGet(toggles, +Unable), false);
    } else {
        SetToggle(percent > 0.0f);
    }
    // At 0 only the toggles change. The text, the images and the hands keep what they last showed.
    if (percent <= 0.0f) return;

    const bool warns = !isFull && percent < static_cast<float>(SundriesFunc::GetGameConfigInt("TRAIN_MEDAL_WARN_HP"));
    // The images fill by what is gone: 30 percent left gives 0.7, and the hand turns to 252
    // degrees. A full gauge has no fill, and its hands are left alone.
    const float missing = isFull ? 0.0f : 1.0f - percent * 0.01f;
    SetTextKey(gaugeText, "MURROW_HEAL_HP", {isFull ? FullHp : MathEx::RoundToInt(percent)});
    for (const int state : {Normal, Warning}) {
        const bool isShown = warns == (state == Warning);
        SetFill(SafeGet(gaugeImages, state), missing);
        Show(SafeGet(gaugeImages, state), isShown);
        if (isFull) continue;
        TurnTo(SafeGet(gaugeStates, state), missing);
        Show(SafeGet(gaugeStates, state), isShown);
    }
}

void MyMedalRemainHP::SetToggle(bool able) {
    Show(SafeGet(toggles, +Able), able);
    Show(SafeGet(toggles, +Unable), !able);
}

void MyMedalRemainHP::SetExtraProgress(float percent) {
    // An empty normal image stands for a full gauge, so its hand is hidden. At the end of a run
    // OnFrame calls SetProgress before this, so that the fill read here is the final one.
    if (const ImageRef normal = SafeGet(gaugeImages, +Normal); normal && normal->FillAmount() <= 0.0f) {
        Show(SafeGet(toggles, +Able), true);
        Show(SafeGet(gaugeStates, +Normal), false);
    }
    SetFill(SafeGet(gaugeImages, +Extra), percent * 0.01f);
}

void MyMedalRemainHP::InitExtra(float ratio) {
    const ImageRef extra = SafeGet(gaugeImages, +Extra);
    if (Show(extra, true)) TurnTo(&extra->Owner(), ratio);
}

void MyMedalRemainHPProgress::Set(RecordRef data) {
    m_run.reset();
    m_sound.Stop();
    const auto* result = data->HasItem() ? dynamic_cast<const MyMedalDataWithExtra*>(data.get()) : nullptr;
    if (result && result->UsingStageType == TableEnum::StageType::Train)
        Set(result->oriRemainHP, result->MyMedal()->remainHpRatio, result->extraHpRatio);
}

void MyMedalRemainHPProgress::Set(std::int32_t from, std::int32_t to, std::int32_t extra) {
    const auto gauge = GetComponent<MyMedalRemainHP>();
    if (!gauge) return;
    gauge->SetActiveProgressText(true);
    m_run.reset();
    m_bonusRun.reset();
    m_sound.Stop();
    if (from == FullHp && to == FullHp) return gauge->SetProgress(FullHp, true);

    Run run{from, to, to == 0 ? 0 : extra};
    const std::int32_t withoutBonus = std::max(0, to - extra);
    // Three cases with a bonus of 20. From 80 to 70 is a net loss, so the gauge falls to 50 and a
    // second run lifts it to 70. From 50 to 60 the gain is smaller than the bonus, so the run
    // starts at 40 and is all bonus. From 50 to 90 one run covers both.
    if (run.extra >= 1 && to - from < 1) {
        run = {from, withoutBonus, 0};
        m_bonusRun = Run{withoutBonus, std::min(FullHp, to), extra};
    } else if (run.extra >= 1 && to - from < extra) {
        run.from = withoutBonus;
    }
    if (run.to != run.from) m_sound.Play(updatHpAudioClip);
    Play(run);
}

void MyMedalRemainHPProgress::Play(const Run& run) {
    const auto way = static_cast<float>(std::abs(run.from - run.to));
    m_run = run;
    m_extraInit = false;
    m_extraStartValue.reset();
    // The bonus takes the last part of the run. From 50 to 90 with a bonus of 20 the way is 40, so
    // it starts halfway, at 70.
    if (run.extra > 0)
        m_extraStartValue = engine::Lerp(static_cast<float>(run.from), static_cast<float>(run.to),
                                         way > 0.0f ? 1.0f - static_cast<float>(run.extra) / way : 1.0f);
    m_timer.Reset(duration * way * 0.01f, VariationType::Increase, false);
}

void MyMedalRemainHPProgress::OnFrame() {
    const auto gauge = m_run ? GetComponent<MyMedalRemainHP>() : nullptr;
    if (!gauge) return;
    const auto to = static_cast<float>(m_run->to);
    if (m_timer.Update(1.0f))
        return ShowRun(*gauge, MathEx::Round(engine::Lerp(static_cast<float>(m_run->from), to, m_timer.ratio())));

    m_sound.Stop();
    m_run.reset();
    gauge->SetProgress(to, false);
    if (m_extraInit) gauge->SetExtraProgress(to - *m_extraStartValue);
    if (!m_bonusRun) return;
    m_sound.Play(updateExtraHpAudioClip);
    // The bonus run leaves its field before it starts, or its own end would start it again.
    Play(*std::exchange(m_bonusRun, std::nullopt));
}

void MyMedalRemainHPProgress::ShowRun(MyMedalRemainHP& gauge, float percent) {
    if (m_extraStartValue && *m_extraStartValue <= percent) {
        if (!std::exchange(m_extraInit, true)) gauge.InitExtra(*m_extraStartValue * 0.01f);
        gauge.SetExtraProgress(percent - *m_extraStartValue);
    }
    gauge.SetProgress(percent, false);
}

} // namespace game::Parts::Medals
