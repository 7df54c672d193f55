#include "screens/battle/stage/StageStatus.h"

#include "battle/flow/BattleRuleTF.h"
#include "state/Holder.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

CLASS_TABLE(PhaseNumbers, NEEDED_FIELD(numberSprite), NEEDED_FIELD(currentPhase), NEEDED_FIELD(maxPhase))
CLASS_TABLE(StagePhaseHUD)
CLASS_TABLE(PhaseAlarmUI, FIELD(closeTime), WRITE_ONLY_PROPERTY(phaseCount, SetPhaseCount), TRIGGER_ACCESS)
CLASS_TABLE(BattleTimeHUD, NEEDED_FIELD(timeText), WRITE_ONLY_PROPERTY(remainTime, SetRemainTime), TRIGGER_ACCESS)
CLASS_TABLE(MurrowGonvaleTimeHUD)

void PhaseNumbers::DrawPhase(const BattleRuleTF& rules, ImageSize size) {
    const auto draw = [&](const Ref<engine::Image>& image, std::int32_t number) {
        const bool isDrawn = Parts::SetSprite(image, Parts::SafeGet(numberSprite, number - 1));
        if (isDrawn && size == ImageSize::OfSprite) image->SetNativeSize();
    };
    draw(currentPhase, rules.currentPhase());
    draw(maxPhase, rules.maxPhase());
}

void StagePhaseHUD::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    m_lastUpdatePhase = -1;
}

void StagePhaseHUD::OnFrame() {
    const Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>();
    if (!rules || rules->currentPhase() == m_lastUpdatePhase) return;
    m_lastUpdatePhase = rules->currentPhase();
    DrawPhase(*rules, ImageSize::OfSprite);
}

void PhaseAlarmUI::Refresh() {
    if (const Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>()) DrawPhase(*rules, ImageSize::Kept);
}

void PhaseAlarmUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    Refresh();
}

void PhaseAlarmUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    StartRoutine(CloseInTime());
}

engine::Routine PhaseAlarmUI::CloseInTime() {
    co_await engine::WaitRealSeconds(closeTime);
    Close();
}

void BattleTimeHUD::SetRemainTime(std::int32_t seconds) {
    timeText->SetTextByFormat({seconds / 60, seconds % 60});
}

} // namespace game
