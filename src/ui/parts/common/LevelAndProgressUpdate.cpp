#include "ui/parts/common/LevelAndProgressUpdate.h"

#include "core/sound/SoundMng.h"
#include "engine/objects/Clock.h"
#include "engine/sound/AudioClip.h"
#include "state/inventory/QZMedal.h"

namespace game::Parts {

CLASS_TABLE(LevelAndProgressUpdate, FIELD(curLevelProgress), FIELD(previewLevelProgress), NEEDED_FIELD(level),
            FIELD(originalLevel), FIELD(maxLevel), NEEDED_FIELD(levelValue), FIELD(levelUpEffect),
            FIELD(showProgressTime), FIELD(effectTerm), FIELD(isLevelValue), FIELD(showPreviewGauge),
            FIELD(showLevelUpEffect), FIELD(updatExpAudioClip), FIELD(levelUpAudioClip), FIELD(maxLevelImage))

void LevelAndProgressUpdate::Initialize(std::int32_t characterID, std::int32_t rank, std::int32_t level,
                                        std::int32_t exp, bool isShowLevelUp) {
    m_characterID = characterID;
    m_rank = rank;
    m_originalLv = level;
    m_originalExp = exp;
    m_limitExp = LevelSpan(characterID, rank, QZMedal::GetMaxLevel(rank)).start;
    Restart(isShowLevelUp);
}

void LevelAndProgressUpdate::ResetGauge() {
    Restart(false);
}

void LevelAndProgressUpdate::Restart(bool isShowLevelUp) {
    StopTween();
    m_curLv = m_originalLv;
    m_curExp = m_targetExp = m_originalExp;
    SetFill(curLevelProgress, 0.0f);
    SetFill(previewLevelProgress, 0.0f);
    SetLevels(isShowLevelUp);
    SetProgress(m_characterID, m_rank, m_originalLv, m_originalExp);
}

void LevelAndProgressUpdate::UpdateExp(std::int32_t targetExp, bool isShowLevelUp) {
    m_targetExp = std::min(m_limitExp, targetExp);
    StopTween();
    if (m_targetExp != m_curExp) m_tween = StartRoutine(TweenGauge(isShowLevelUp));
}

void LevelAndProgressUpdate::StopTween() {
    m_tween.Stop();
    m_updateExpSource.Stop();
}

std::int32_t LevelAndProgressUpdate::GetTargetLevel() {
    LevelSpan span(m_characterID, m_rank, m_originalLv);
    while (!span.IsMaxLevel() && m_targetExp >= span.end)
        span = span.Next();
    m_targetLv = std::min(span.level, QZMedal::GetMaxLevel(m_rank));
    return m_targetLv;
}

std::shared_ptr<MedalData> LevelAndProgressUpdate::GetAffterMedarData() const {
    const auto medal = std::make_shared<QZMedalData>();
    medal->charListTableID = m_characterID;
    medal->curRank = m_rank;
    medal->level = m_curLv;
    medal->maxLevel = QZMedal::GetMaxLevel(m_rank);
    medal->exp = m_targetExp;
    const auto record = std::make_shared<MedalData>();
    record->Set(medal);
    return record;
}

void LevelAndProgressUpdate::SetLevels(bool isShowLevelUp) {
    if (isShowLevelUp)
        SetLevel(m_curLv, m_targetLv, m_rank);
    else
        SetLevel(m_originalLv, m_curLv, m_rank);
}

void LevelAndProgressUpdate::SetLevel(std::int32_t curLevel, std::int32_t nextlevel, std::int32_t rank) {
    SetOriginalLevel(curLevel, nextlevel, rank);
    level->SetText(std::to_string(std::min(nextlevel, QZMedal::GetMaxLevel(rank))));
}

void LevelAndProgressUpdate::SetTweenLevel(std::int32_t reached, std::int32_t rank) {
    SetOriginalLevel(std::min(reached, QZMedal::GetMaxLevel(rank)), reached, rank);
}

void LevelAndProgressUpdate::SetOriginalLevel(std::int32_t shown, std::int32_t reached, std::int32_t rank) {
    const std::int32_t top = QZMedal::GetMaxLevel(rank);
    if (isLevelValue)
        SetText(originalLevel, std::to_string(shown));
    else
        SetTextKey(originalLevel, "LEVEL_MARK", {shown});
    SetText(maxLevel, engine::Format("/{0}", top));
    Enable(maxLevelImage, reached >= top);
}

bool LevelAndProgressUpdate::SetProgress(std::int32_t characterID, std::int32_t rank, std::int32_t level,
                                         std::int32_t exp) {
    if (exp != LevelAndProgress::NoExp) return SetProgress({characterID, rank, level}, exp, Direction::Forward);
    levelValue->SetText({});
    return false;
}

const ImageRef& LevelAndProgressUpdate::MovingBar(const LevelSpan& span) {
    if (!previewLevelProgress || !showPreviewGauge) {
        SetFill(previewLevelProgress, 0.0f);
        return curLevelProgress;
    }
    float fixedFill = 0.0f;
    if (span.level == m_originalLv) {
        fixedFill = span.IsMaxLevel() ? 1.0f : span.Ratio(m_originalExp);
        Enable(maxLevelImage, span.IsMaxLevel());
    }
    SetFill(curLevelProgress, fixedFill);
    return previewLevelProgress;
}

bool LevelAndProgressUpdate::SetProgress(const LevelSpan& span, std::int32_t exp, Direction direction) {
    const ImageRef& bar = MovingBar(span);
    if (direction == Direction::Forward && span.IsMaxLevel()) {
        SetFill(bar, 1.0f);
        levelValue->SetText({});
        return false;
    }
    if (span.Size() > 0) {
        SetFill(bar, span.Ratio(exp));
        levelValue->SetText(engine::Format("{0}/{1}", std::max(exp - span.start, 0), span.Size()));
    }
    return direction == Direction::Forward ? engine::Approximately(span.Ratio(exp), 1.0f) : exp < span.start;
}

void LevelAndProgressUpdate::ShowLevelUpAnimation() {
    if (!showLevelUpEffect) return;
    Show(levelUpEffect, false);
    Show(levelUpEffect, true);
}

engine::Routine LevelAndProgressUpdate::TweenGauge(bool isShowLevelUp) {
    const std::int32_t first = m_curExp;
    const Direction direction = m_targetExp >= m_curExp ? Direction::Forward : Direction::Backward;
    LevelSpan span(m_characterID, m_rank, m_curLv);
    std::optional<double> nextEffectTime;
    m_updateExpSource.Loop(updatExpAudioClip);

    for (float time = 0.0f;; co_await engine::NextFrame()) {
        time += showProgressTime > 0.0f ? engine::Clock::Delta() / showProgressTime : 1.0f;
        m_curExp = LerpExp(first, m_targetExp, time);
        while (direction == Direction::Forward && !span.IsMaxLevel() && m_curExp >= span.end) {
            span = span.Next();
            if (nextEffectTime < engine::Clock::Now()) {
                nextEffectTime = engine::Clock::Now() + effectTerm;
                ShowLevelUpAnimation();
            }
            if (!showPreviewGauge && levelUpAudioClip) SoundMng::Instance().PlaySound(levelUpAudioClip);
        }
        while (direction == Direction::Backward && span.level > 1 && m_curExp < span.start)
            span = span.Previous();
        m_curLv = span.level;
        SetLevels(isShowLevelUp);
        SetProgress(span, m_curExp, direction);
        if (time >= 1.0f) break;
    }
    m_updateExpSource.Stop();
}

} // namespace game::Parts
