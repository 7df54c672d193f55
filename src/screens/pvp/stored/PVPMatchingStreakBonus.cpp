#include "screens/pvp/stored/PVPMatchingStreakBonus.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "assets/loader/AssetLoads.h"
#include "battle/abilities/QZAbility.h"
#include "state/Holder.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/parts/common/BuffIcons.h"

namespace game {

CLASS_TABLE(PVPMatchingStreakBonus, FIELD(icons), NEEDED_FIELD(periodGroup), METHOD(OnSelected), METHOD(OnDeselected))

namespace {

std::string GreyIconOf(const QZAbility& ability) {
    const std::string& icon = ability.iconName();
    return SundriesFunc::GetAssetPath(icon.substr(0, icon.find('.')) + "_disabled", ".png");
}

} // namespace

void PVPMatchingStreakBonus::Refresh() {
    periodGroup->Clear();
    SetIcons();
}

void PVPMatchingStreakBonus::SetIcons() {
    listAbility.clear();
    const std::vector<std::int32_t> stepIDs = PeriodAccountEffectTF::AsyncStreakBonusIDs();
    for (std::size_t step = 0; step < stepIDs.size(); ++step) {
        const std::shared_ptr<QZAbility> ability = PeriodAccountEffectTF::GenerateAccountAbility(stepIDs[step]);
        if (!ability) continue;
        listAbility.push_back(ability);
        if (const auto icon = Parts::SafeGet(icons, step)) icon->LoadAndSetPortrait(GreyIconOf(*ability));
    }

    auto earned = Holder<PeriodAccountEffectTF>().GetValidSkillInfoList(TableEnum::StageType::AsyncPvp);
    std::erase_if(earned, [&](const auto& skill) { return !Parts::Contains(stepIDs, skill->id); });
    isApplyBuff = !earned.empty();
    periodGroup->Set(std::move(earned));
}

void PVPMatchingStreakBonus::Explain(const engine::Ref<engine::GameObject>& button) {
    ToolTip::Show(button ? engine::CanvasRect::Find(*button) : nullptr, "",
                  StringMng::Get("PVP_WIN_FIXEDTERM_ABILITY_INFO"), engine::Vector2{0.5f, 0.0f});
}

void PVPMatchingStreakBonus::OnSelected(engine::Ref<engine::GameObject> button) {
    if (!isApplyBuff) Explain(button);
}

void PVPMatchingStreakBonus::OnDeselected() {
    ToolTip::CloseToolTip();
}

} // namespace game
