#include "screens/battle/results/StageClearResultMyMedalItems.h"

#include "battle/flow/BattleRuleTF.h"
#include "core/util/GameConfig.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/MedalInven.h"

namespace game {

using engine::Ref;

CLASS_TABLE(StageClearResultMyMedalItems, NEEDED_FIELD(medalPositionRoot), FIELD(onSelected), METHOD(SetCreate))

void StageClearResultMyMedalItems::OnEnable() {
    using enum StageClearResultInfo::ResultType;
    if (!m_created || std::exchange(m_isInstantiated, true)) return;
    const Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>();
    const std::shared_ptr<StageClearResultInfo> result = rules ? rules->resultInfo() : nullptr;
    if (!result) return;
    if (result->resultType == TrainFail)
        SetResultFailMedalData(result->stageType, result->medalList, result->dicPrevInfo);
    else if (result->resultType == Success)
        SetResultData(result->stageType, result->medalList, result->dicPrevInfo, result->stageBaseExp);
}

void StageClearResultMyMedalItems::SetResultData(TableEnum::StageType stageType, const Medals& medals,
                                                 const LastMedalInfos& previous, std::int32_t baseExp) {
    Fill(stageType, medals, previous, baseExp);
}

void StageClearResultMyMedalItems::SetResultFailMedalData(TableEnum::StageType stageType, const Medals& medals,
                                                          const LastMedalInfos& previous) {
    Fill(stageType, medals, previous, std::nullopt);
}

void StageClearResultMyMedalItems::Fill(TableEnum::StageType stageType, const Medals& medals,
                                        const LastMedalInfos& previous, std::optional<std::int32_t> baseExp) {
    m_items.clear();
    for (const std::shared_ptr<MedalInfo>& info : medals) {
        const Ref<QZMedal> medal = Holder<InvenTF>().medalInven()->Search(unique::id::Create(info->medalNo));
        if (!medal || m_items.size() == medalPositionRoot.size()) continue;
        const auto found = previous.find(info->medalNo);
        const auto before = found == previous.end() ? std::nullopt : std::optional(found->second);
        const auto item = std::make_shared<MyMedalDataWithExtra>();
        item->remainHpRatio = medal->remainHpRatio;
        item->oriRemainHP = before ? before->oriRemainHp : medal->remainHpRatio;
        item->extraHpRatio = baseExp ? SundriesFunc::GetGameConfigInt("TRAIN_MEDAL_PLUS_HP") : 0;
        item->UsingStageType = stageType;
        if (baseExp)
            item->Set(medal, before, *baseExp);
        else
            item->Set(medal);
        m_items.push_back(item);
    }
    RemoveViews();
    StartRoutine(CreateViews());
}

engine::Routine StageClearResultMyMedalItems::CreateViews() {
    co_await AbstractList::CreateViews();
    co_await ShowViewsWithTween();
}

void StageClearResultMyMedalItems::SetViewBase(int index, const Cell& view, const ComponentItemDataRef& item) {
    view->SetParent(medalPositionRoot.at(static_cast<size_t>(index)));
    AbstractList::SetViewBase(index, view, item);
}

} // namespace game
