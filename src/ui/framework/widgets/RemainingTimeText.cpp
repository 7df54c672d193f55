/*
 * Counts down to a target time and writes the result into a set of texts. SetTargetTime stores the
 * target and restarts a routine that checks about once per real second. The check compares the
 * seconds left with m_lastDeltaSeconds, and only a change rewrites the texts and calls the
 * listeners.
 */
#include "ui/framework/widgets/RemainingTimeText.h"

#include "core/scene/SceneObjects.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(RemainingTimeText, FIELD(root), FIELD(texts), FIELD(showMinus), FIELD(stringKey),
            FIELD(onUpdateRemainingTime), METHOD(SetTargetTime))
CLASS_TABLE(RemainTimeMarkPrefabParts)

const std::vector<engine::Ref<LocalizeText>>& RemainingTimeText::Texts() {
    if (texts.empty()) texts = Owner().GetComponentsInChildren<LocalizeText>(engine::Search::WithInactive);
    return texts;
}

void RemainingTimeText::SetTargetTime(std::int64_t targetTime) {
    m_targetTime = targetTime;
    StartUpdateTime();
}

std::int64_t RemainingTimeText::DeltaSeconds() const {
    return m_targetTime - TimeManager::Instance()->now();
}

bool RemainingTimeText::StartUpdateTime() {
    // Ends the old routine even when the target is 0, so two never write to the same texts.
    StopUpdateTime();
    if (m_targetTime == 0) return false;
    m_updateTime = engine::AsyncStepExecutor::Start(UpdateTime());
    return true;
}

void RemainingTimeText::StopUpdateTime() {
    m_updateTime.Stop();
}

engine::Routine RemainingTimeText::UpdateTime() {
    // The executor runs the routine apart from the component, so the loop asks this reference
    // after each wait, before it reads a member.
    const engine::Ref<RemainingTimeText> self = this;
    // With showMinus the loop ends once a negative value such as -1 was handled. Without it the
    // loop goes on while the texts stay at 0. An endless target leaves no last value, which counts
    // as 0.
    do {
        CheckAndSetRemainingTimeText();
        co_await engine::WaitRealSeconds(1.0f);
    } while (self && (!showMinus || m_lastDeltaSeconds.value_or(0) >= 0));
}

bool RemainingTimeText::CheckAndSetRemainingTimeText() {
    if (TimeManager::IsInifinity(m_targetTime)) {
        // An empty value equals no number, so the next finite target is sure to replace this text.
        m_lastDeltaSeconds.reset();
        for (const engine::Ref<LocalizeText>& text : Texts())
            if (text) text->SetTextByTableID("MAIL_TIME_INFINITE");
        return false;
    }
    const std::int64_t delta = DeltaSeconds();
    if (delta == m_lastDeltaSeconds) return false;
    m_lastDeltaSeconds = delta;
    SetRemainingTimeText(delta);
    // Listeners get the true difference: at -3 without showMinus the texts show 0, but -3 is
    // passed on.
    onUpdateRemainingTime.Call(delta);
    return true;
}

bool RemainingTimeText::SetRemainingTimeText(std::int64_t deltaSeconds) {
    const std::int64_t shown = showMinus ? deltaSeconds : std::max<std::int64_t>(deltaSeconds, 0);
    const std::string time = TimeUtility::GetShortTimeString(shown, TimeUtility::Digits::Two);
    for (const engine::Ref<LocalizeText>& text : Texts()) {
        if (!text) continue;
        if (stringKey.empty())
            text->SetText(time);
        else
            text->SetTextByTableID(stringKey, {time});
    }
    return !texts.empty();
}

void RemainingTimeText::SetActive(bool active) {
    SundriesFunc::SetActive(root ? root : engine::Ref<engine::GameObject>(&Owner()), active);
}

bool RemainingTimeText::active() const {
    return root ? root->IsActiveSelf() : Owner().IsActiveSelf();
}

} // namespace game
