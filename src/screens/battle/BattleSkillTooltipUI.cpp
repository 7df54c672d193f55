#include "screens/battle/BattleSkillTooltipUI.h"

#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/skills/MASkillBase.h"
#include "state/Holder.h"
#include "tables/rows/SkillRows.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/families/CharacterParts.h"
#include "ui/parts/families/SkillParts.h"

namespace game {

using engine::Ref;

CLASS_TABLE(BattleSkillTooltipUI, NEEDED_FIELD(topAnchor), NEEDED_FIELD(bottomAnchor), NEEDED_FIELD(messageBox),
            NEEDED_FIELD(background), FIELD(InvisibleBackAlpha), NEEDED_FIELD(medalParts), NEEDED_FIELD(skillIcon),
            NEEDED_FIELD(skillName), NEEDED_FIELD(skillDescription))

engine::Routine BattleSkillTooltipUI::Open(TooltipPosition tipPos, Ref<QZActor> attachActor, std::int32_t skillTableID,
                                           Opened callback) {
    const Held<QZActor> actor = attachActor;
    co_await engine::WaitSeconds(GetLongPressDuration(tipPos));
    const Ref<BattleSkillTooltipUI> view = actor ? CreateUIView<BattleSkillTooltipUI>() : nullptr;
    if (view) {
        view->SetPosition(tipPos);
        view->SetInfo(actor, skillTableID);
        view->Open();
    }
    if (callback) callback(view);
}

float BattleSkillTooltipUI::GetLongPressDuration(TooltipPosition tipPos) {
    const Ref<GlobalResourceTF> shared = GlobalResourceTF::Instance();
    if (!shared) return 0.0f;
    return tipPos == TooltipPosition::Top ? shared->inGameActiveSkillTooltipDelay()
                                          : shared->inGameTagSkillTooltipDelay();
}

void BattleSkillTooltipUI::SetPosition(TooltipPosition tipPos) {
    messageBox->SetParent(tipPos == TooltipPosition::Top ? topAnchor : bottomAnchor, engine::KeepPlace::Local);
    messageBox->SetLocalPosition({});
}

void BattleSkillTooltipUI::SetInfo(const Ref<QZActor>& attachActor, std::int32_t skillTableID) {
    m_attachActor = attachActor;
    if (!m_characterPortrait) {
        medalParts->GenerateParts();
        m_characterPortrait = medalParts->Owner().GetComponentInChildren<Parts::Characters::CharacterPortrait>(
            engine::Search::WithInactive);
    }
    if (const THCharList* character = Parts::RowOf<THCharList>(attachActor->charListTableID()))
        m_characterPortrait->SetPortrait(*character);

    if (const THCharSkill* skill = Parts::RowOf<THCharSkill>(skillTableID)) {
        skillIcon->Set(skill);
        Parts::SetTextKey(skillName, skill->name);
        skillDescription->SetText(MASkillBase::SkillInfo::GetSkillDescription(*skill));
    } else {
        skillIcon->Clear();
        skillName->SetText({});
        skillDescription->SetText({});
    }
    background->CrossFadeAlpha(1.0f, 0.0f);
    m_isBackgroundFading = false;
    m_destroySelf = false;
}

void BattleSkillTooltipUI::DoBackgroundInvisible() {
    if (!std::exchange(m_isBackgroundFading, true)) background->CrossFadeAlpha(InvisibleBackAlpha, 0.5f);
}

bool BattleSkillTooltipUI::HasReasonToStay() const {
    if (!m_attachActor) return false;
    if (m_attachActor->usingType() == UsingType::Battle)
        return m_attachActor->stateBase()->enableMetabolism && !m_attachActor->IsDie();
    const Ref<BattleDeckTF> deck = FindHolder<BattleDeckTF>();
    return m_attachActor->usingType() != UsingType::None || (deck && deck->enableTag);
}

void BattleSkillTooltipUI::OnFrame() {
    if (m_destroySelf || IsClosing() || HasReasonToStay()) return;
    m_destroySelf = true;
    Close();
}

} // namespace game
