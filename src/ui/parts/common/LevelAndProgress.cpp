#include "ui/parts/common/LevelAndProgress.h"

#include "assets/loader/AssetLoads.h"
#include "battle/actors/QZActorFormula.h"
#include "core/scene/SceneObjects.h"
#include "core/sound/SoundMng.h"
#include "effects/objects/EffectHolders.h"
#include "engine/base/Saturate.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/objects/Clock.h"
#include "engine/sound/AudioClip.h"
#include "state/inventory/QZMedal.h"
#include "ui/framework/views/ViewController.h"

namespace game::Parts {

CLASS_TABLE(LevelAndProgress, FIELD(levelProgress), FIELD(level), FIELD(levelValue), FIELD(levelPercent),
            FIELD(levelProgressRoot), FIELD(levelUpAnimationRoot), FIELD(showProgressTime), FIELD(isLevelValue),
            FIELD(updatExpAudioClip), FIELD(levelUpAudioClip), FIELD(maxLevelImage), FIELD(extraProgress),
            FIELD(extraBorderEffect))
CLASS_TABLE(LevelAndProgressWithExtra)

namespace {

constexpr const char* LevelUpTemplatePath = "Assets/Resources/UI/InGame/Views/StageClearLevelUpUI.prefab";
constexpr engine::WaitSeconds PauseBeforeGain(0.1f);

} // namespace

LevelSpan::LevelSpan(std::int32_t characterID, std::int32_t rank, std::int32_t level)
    : characterID(characterID),
      rank(rank),
      level(level),
      start(QZActorFormula::GetAccumulatedEXP(characterID, rank, level - 1)),
      end(QZActorFormula::GetAccumulatedEXP(characterID, rank, level)) {}

float LevelSpan::Ratio(std::int32_t exp) const {
    return Size() > 0 ? std::min(static_cast<float>(exp - start) / static_cast<float>(Size()), 1.0f) : 0.0f;
}

bool LevelSpan::IsMaxLevel() const {
    return level >= QZMedal::GetMaxLevel(rank);
}

std::int32_t LerpExp(std::int32_t from, std::int32_t to, float progress) {
    if (progress >= 1.0f) return to; // a float doesn't hold every large amount
    return engine::ToInt32(
        engine::RoundHalfToEven(engine::Lerp(static_cast<float>(from), static_cast<float>(to), progress)));
}

void LevelAndProgress::SetLevelAndProgress(std::int32_t characterID, std::int32_t level, std::int32_t rank,
                                           std::int32_t exp) {
    ClearExtraExp();
    SetLevel(level, rank);
    SetProgress(characterID, level, rank, exp);
}

void LevelAndProgress::SetLevelAndProgress(const QZMedalData& medalData) {
    SetLevelAndProgress(medalData.charListTableID, medalData.level, medalData.curRank, medalData.exp);
}

void LevelAndProgress::SetLevel(std::int32_t reached, std::int32_t rank) {
    const std::int32_t maxLevel = QZMedal::GetMaxLevel(rank);
    const std::int32_t shown = std::min(reached, maxLevel);
    Enable(maxLevelImage, shown == maxLevel);
    if (isLevelValue)
        SetText(level, std::to_string(shown));
    else
        SetTextKey(level, "LEVEL_MARK", {shown});
}

bool LevelAndProgress::SetProgress(std::int32_t characterID, std::int32_t level, std::int32_t rank, std::int32_t exp) {
    if (exp != NoExp) return SetProgress(levelProgress, {characterID, rank, level}, exp);
    SetText(levelValue, {});
    SetText(levelPercent, {});
    return false;
}

bool LevelAndProgress::SetProgress(const ImageRef& bar, const LevelSpan& span, std::int32_t exp) {
    const bool isMaxLevel = span.IsMaxLevel();
    m_currentRatio = isMaxLevel ? 1.0f : span.Ratio(exp);
    if (!isMaxLevel && span.Size() <= 0) return false;
    if (!isMaxLevel && exp >= span.end) {
        SetProgress(bar, span.Next(), span.end);
        return true;
    }
    SetFill(bar, m_currentRatio);
    SetText(levelValue, isMaxLevel ? "" : engine::Format("{0}/{1}", exp - span.start, span.Size()));
    SetText(levelPercent, engine::Format("{0:0}%", m_currentRatio * 100.0f));
    return !isMaxLevel && engine::Approximately(m_currentRatio, 1.0f);
}

void LevelAndProgress::Clear() {
    ClearExtraExp();
    for (const TextRef& text : {level, levelValue, levelPercent})
        SetText(text, {});
    SetFill(levelProgress, 0.0f);
    Enable(maxLevelImage, false);
}

void LevelAndProgress::SetUpdateExp(std::optional<UpdateExpData> data) {
    m_updateExpData = data;
    if (!data) StopGain();
}

void LevelAndProgress::SetLevelUp() {
    ShowLevelUpAnimation();
    if (levelUpAudioClip) SoundMng::Instance().PlaySound(levelUpAudioClip);
}

bool LevelAndProgress::ShowLevelUpAnimation() {
    const ObjectRef animation = SundriesFunc::Instantiate(m_levelUpTemplate);
    if (!animation) return false;
    animation->SetParent(levelUpAnimationRoot ? levelUpAnimationRoot : ObjectRef(&Owner()), engine::KeepPlace::Local);
    return true;
}

void LevelAndProgress::OnEnable() {
    const auto view = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (!m_updateExpData || (view && !view->IsPossibleTween())) return;
    m_animation.Stop();
    m_animation = StartRoutine(UpdateExpRoutine(*m_updateExpData));
}

void LevelAndProgress::StopGain() {
    m_animation.Stop();
    m_updateExpSource.Stop();
}

float LevelAndProgress::FrameProgress() const {
    return showProgressTime > 0.0f ? engine::Clock::Delta() / showProgressTime : 1.0f;
}

bool LevelAndProgress::ShowGain(const ImageRef& bar, UpdateExpData& data, float progress) {
    const std::int32_t exp = LerpExp(data.prevExp, data.expWithExtra, progress);
    if (!SetProgress(bar, {data.characterID, data.rank, data.prevLevel}, exp)) return false;
    SetLevel(++data.prevLevel, data.rank);
    SetLevelUp();
    return true;
}

engine::Routine LevelAndProgress::UpdateExpRoutine(UpdateExpData data) {
    m_levelUpTemplate = co_await LoadAssetAsyncOperation<engine::GameObject>::Start(LevelUpTemplatePath);

    const auto total = static_cast<float>(data.expWithExtra - data.prevExp);
    const float bonus = total - static_cast<float>(data.exp - data.prevExp);
    const bool hasBonus = bonus > 0.0f;
    const float baseRatio = hasBonus ? 1.0f - bonus / total : 1.0f;

    SetLevelAndProgress(data.characterID, data.prevLevel, data.rank, data.prevExp);
    co_await PauseBeforeGain;
    if (data.prevExp != data.expWithExtra) m_updateExpSource.Loop(updatExpAudioClip);

    for (float progress = FrameProgress();; progress += FrameProgress()) {
        ShowGain(levelProgress, data, std::min(progress, baseRatio));
        if (progress >= baseRatio) break;
        co_await engine::EndOfFrame();
    }
    const bool isMaxLevel = data.prevLevel >= QZMedal::GetMaxLevel(data.rank);
    ShowGain(levelProgress, data, baseRatio);

    if (hasBonus && !isMaxLevel)
        co_await UpdateExtraExpRoutine(data, baseRatio);
    else
        SetLevelAndProgress(data.characterID, data.level, data.rank, data.expWithExtra);
    m_updateExpSource.Stop();
}

// The bonus

void LevelAndProgress::ShowBorder() {
    engine::CanvasRect* border = extraBorderEffect ? engine::CanvasRect::Find(extraBorderEffect->Owner()) : nullptr;
    if (!border || !extraProgress || m_currentRatio <= 0.0f) return;
    border->SetAnchoredPosition({extraProgress->Place().SizeDelta().x * m_currentRatio, border->AnchoredPosition().y});
    extraBorderEffect->ShowEffect(true);
}

void LevelAndProgress::HideBorder() {
    if (extraBorderEffect && extraBorderEffect->show()) extraBorderEffect->ShowEffect(false);
}

void LevelAndProgress::ClearExtraExp() {
    if (!std::exchange(m_showsExtraExp, false)) return;
    SetFill(extraProgress, 0.0f);
    HideBorder();
    Show(levelProgress, true);
}

engine::Routine LevelAndProgress::UpdateExtraExpRoutine(UpdateExpData data, float progress) {
    m_showsExtraExp = static_cast<bool>(extraProgress);
    ShowBorder();
    const auto show = [&] {
        if (!ShowGain(extraProgress ? extraProgress : levelProgress, data, progress)) return false;
        if (!extraProgress || data.prevLevel >= QZMedal::GetMaxLevel(data.rank)) return true;
        // All of a new level is bonus.
        HideBorder();
        Show(levelProgress, false);
        return true;
    };
    for (;;) {
        progress += FrameProgress();
        show();
        if (progress >= 1.0f) break;
        co_await engine::EndOfFrame();
    }
    // After slow frames some levels are still to be passed.
    while (show())
        co_await engine::EndOfFrame();
}

} // namespace game::Parts
