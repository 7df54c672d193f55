#include "screens/battle/results/StageClearResultUI.h"

#include "assets/loader/AssetLoads.h"
#include "battle/flow/BattleRuleTF.h"
#include "core/time/TimeUtility.h"
#include "core/util/GameConfig.h"
#include "engine/animation/Animator.h"
#include "screens/battle/results/StageClearResultMyMedalItems.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/rows/SkillRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/tutorial/CheckPlayingAnimation.h"
#include "ui/parts/common/BuffIcons.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(StageClearResultUI, NEEDED_FIELD(clearTimeText), NEEDED_FIELD(myMedalItems), NEEDED_FIELD(stage),
            NEEDED_FIELD(fever), FIELD(rewardItemRoots), NEEDED_FIELD(rewardWarningText),
            NEEDED_FIELD(periodSkillIconRoot), NEEDED_FIELD(overload), NEEDED_FIELD(ingameBottomButtonRoot),
            NEEDED_FIELD(nextPhaseButtonRoot), NEEDED_FIELD(extraBuffInfoObject), FIELD(animatorBase),
            WRITE_ONLY_PROPERTY(completeNextPhaseEvent, SetCompleteNextPhaseEvent), TRIGGER_ACCESS,
            METHOD(CompleteNextPhaseEvent), METHOD(ShowItemRewards), METHOD(ShowExtraExpInfo))
CLASS_TABLE(RewardsFromClearStage)

namespace {

/// Null when the server has given none.
std::shared_ptr<StageClearResultInfo> StageResult() {
    const Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>();
    return rules ? rules->resultInfo() : nullptr;
}

PeriodAccountEffectTF::Skills AccountEffectsOnStages() {
    return Holder<PeriodAccountEffectTF>().GetValidSkillInfoList(TableEnum::StageType::AllPve);
}

bool GivesExperience(const std::shared_ptr<PeriodSkillInfo>& effect) {
    const THFixedTermAbility* term = Parts::RowOf<THFixedTermAbility>(effect->id);
    const THSkillAbility* ability = term ? Parts::RowOf<THSkillAbility>(term->skillAbilityID) : nullptr;
    return ability && ability->abilityID == TableEnum::AbilityID::STAGE_BUFF_EXP;
}

} // namespace

void StageClearResultUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) return;
    const std::shared_ptr<StageClearResultInfo> result = StageResult();
    if (const Ref<engine::Animator> animator = animatorBase ? animatorBase->GetAnimator() : nullptr)
        animator->Play(result && !result->listRewardItem.empty() ? "StageClearResultUI"
                                                                 : "StageClearResultUI_NotReward");
    if (!result) {
        TellOfMissingResult("FinishStage", [] { ReturnToStoredViews(); });
        return Close(Tween::No);
    }
    myMedalItems->SetCreate();
    const auto card = std::make_shared<StageData>();
    card->Set(StageTF::CurrentStage(), 0);
    stage->Set(card);
    ShowNextPhaseButton(HasNextPhaseEvent(*result));
}

void StageClearResultUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    const std::shared_ptr<StageClearResultInfo> result = StageResult();
    if (!result) return;
    clearTimeText->SetText(TimeUtility::GetTimeString(result->clearTime));
    rewardWarningText->SetActive(result->isStandAlone);
}

void StageClearResultUI::OnBackPressed(bool pressed) {
    if (!animatorBase || !animatorBase->IsPlaying(0)) OnClickRetryButton();
}

bool StageClearResultUI::HasNextPhaseEvent(const StageClearResultInfo& result) {
    const QuestTF& quests = Holder<QuestTF>();
    return Holder<WantedDungeonTF>().HasMineNew() || quests.GetClearedCountOfStory() > 0 ||
           quests.GetClearedCountOfMission() > 0 || std::ranges::any_of(result.listRewardItem, [](const auto& reward) {
               return reward && reward->itemType == TableEnum::ItemType::Char;
           });
}

void StageClearResultUI::SetCompleteNextPhaseEvent(bool isComplete) {
    if (isComplete) CompleteNextPhaseEvent();
}

void StageClearResultUI::ShowNextPhaseButton(bool shows) {
    nextPhaseButtonRoot->SetActive(shows);
    ingameBottomButtonRoot->SetActive(!shows);
}

void StageClearResultUI::ShowItemRewards() {
    const std::shared_ptr<StageClearResultInfo> result = StageResult();
    if (!result) return;
    fever->SetSimpleFeverEvents(result->feverEvents);
    overload->SetActive(result->useOverload);
    ShowBuffIcons(*result);
    ShowRewardCells(*result, rewardItemRoots);
}

void StageClearResultUI::ShowBuffIcons(const StageClearResultInfo& result) {
    const std::vector<Ref<GameObject>> former = periodSkillIconRoot->Children();
    for (auto icon = former.rbegin(); icon != former.rend(); ++icon)
        SundriesFunc::DestroyImmediate(*icon);

    if (const Ref<GameObject> icon = result.isFriendCallUp ? AddBuffIcon("OneTimeStageBuffIcon", 1) : nullptr) {
        const float ratio = static_cast<float>(SundriesFunc::GetGameConfigInt("COMMU_FRND_MEDAL_BONUS_EXP")) * 0.0001f;
        icon->GetComponent<Parts::OneTimeStageBuffIcon>()->SetData(
            static_cast<std::int32_t>(TableEnum::AbilityID::STAGE_BUFF_EXP), ratio, TableEnum::BuffTitle::Friend);
    }
    for (const std::shared_ptr<PeriodSkillInfo>& effect : AccountEffectsOnStages()) {
        const auto data = PeriodAccountEffectTF::GenerateAccountSkillData(*effect);
        if (const Ref<GameObject> icon = data ? AddBuffIcon("PeriodSkillIcon", 3) : nullptr)
            icon->GetComponent<Parts::PeriodSkillIcon>()->Set(*data, effect->expireTime, effect->rewardCount);
    }
}

Ref<GameObject> StageClearResultUI::AddBuffIcon(std::string_view templateName, int poolSize) {
    const std::string path = SundriesFunc::GetAssetPath("UI/OutGame/Common/Views", templateName, ".prefab");
    const Ref<GameObject> icon =
        SundriesFunc::Instantiate(SundriesFunc::LoadAsset<GameObject>(path), UsePool::Yes, poolSize);
    if (!icon) return nullptr;
    icon->SetParent(periodSkillIconRoot, engine::KeepPlace::Local);
    icon->SetLocalPosition({});
    icon->SetLocalRotation({});
    icon->SetLocalScale(engine::Vector3::One());
    return icon;
}

void StageClearResultUI::ShowExtraExpInfo() {
    if (const std::shared_ptr<StageClearResultInfo> result = StageResult())
        extraBuffInfoObject->SetActive(result->isFriendCallUp ||
                                       std::ranges::any_of(AccountEffectsOnStages(), GivesExperience));
}

const ItemListOf<BaseItemData>& RewardsFromClearStage::GetItems() {
    items.clear();
    for (const std::int32_t characterID : Holder<StageTF>().expectanceRewardMedalCharTableID()) {
        const auto character = std::make_shared<CharacterData>();
        character->SetCharacterID(characterID);
        items.push_back(character);
    }
    return items;
}

} // namespace game
