#include "screens/medal/upgrade/SkillLevelupUI.h"

#include "engine/animation/ClipPlayer.h"
#include "screens/medal/upgrade/ResultSteps.h"
#include "state/inventory/QZMedal.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;
using engine::Search;

CLASS_TABLE(SkillLevelupUI, NEEDED_FIELD(titleText), NEEDED_FIELD(skillPrefab), NEEDED_FIELD(treeView),
            NEEDED_FIELD(resultClip), NEEDED_FIELD(randomEffects), NEEDED_FIELD(resultEffects),
            METHOD(RefreshMedalInfo))
CLASS_TABLE(OpenSkillTree)

// Opening

engine::Routine SkillLevelupUI::OpenFor(std::shared_ptr<MedalData> medal, std::string titleKey,
                                        Ref<SkillLevelupUI>* opened) {
    if (!BaseItemData::Has(medal)) co_return;
    const Ref<SkillLevelupUI> screen = co_await CreateUIViewAsyncOperation<SkillLevelupUI>::Start();
    if (!screen) co_return;
    screen->InitMedal(medal);
    screen->SetTitle(titleKey);
    screen->Open();
    if (opened) *opened = screen;
}

engine::Routine SkillLevelupUI::Open(std::shared_ptr<MedalData> selectMedal, std::string titleName) {
    return OpenFor(std::move(selectMedal), std::move(titleName), nullptr);
}

engine::Routine SkillLevelupUI::OpenPlayLevelUpEffect(std::shared_ptr<MedalData> beforeData,
                                                      std::shared_ptr<MyMedalData> curData) {
    const TouchBlock touchBlock;
    Ref<SkillLevelupUI> screen;
    co_await OpenFor(beforeData, "CHAR_SKILL_LVUP_SCENE", &screen);
    while (screen && screen->IsShowing())
        co_await engine::NextFrame();
    if (screen) co_await screen->StartRoutine(screen->PlaySkillLevelupEvents(curData));
}

void OpenSkillTree::Do(RecordRef medal) {
    engine::AsyncStepExecutor::Start(SkillLevelupUI::Open(medal, "INVEN_SKILL_DETAIL_BTN"));
}

// The medal

void SkillLevelupUI::OnViewCreate() {
    Base::OnViewCreate();
    skillPrefab->GenerateParts();
    for (const Ref<PrefabParts>& holder : randomEffects->GetComponentsInChildren<PrefabParts>(Search::WithInactive))
        holder->GenerateParts();
}

void SkillLevelupUI::InitMedal(std::shared_ptr<MedalData> medal) {
    curMedal = std::move(medal);
    RefreshMedalInfo();
}

void SkillLevelupUI::RefreshMedalInfo() {
    if (!BaseItemData::Has(curMedal)) return;
    const engine::GameObject& piece = skillPrefab->Owner();
    if (!selectMedalItem) selectMedalItem = piece.GetComponentInChildren<MyItemSimplePrefabParts>(Search::WithInactive);
    if (!detailSkill) detailSkill = piece.GetComponentInChildren<Parts::Characters::Skills>(Search::WithInactive);
    selectMedalItem->Set(curMedal);
    detailSkill->Set(curMedal);
    treeView->Set(*curMedal);
}

void SkillLevelupUI::SetTitle(std::string titleKey) {
    titleText->SetTextByTableID(std::move(titleKey));
}

// The result

engine::Routine SkillLevelupUI::PlaySkillLevelupEvents(std::shared_ptr<MyMedalData> medal) {
    if (!BaseItemData::Has(medal)) co_return;
    const SkillType raised = GetLevelUpSKillType(*medal);
    randomEffects->SetActive(false);
    resultEffects->SetActive(false);
    for (const SkillType type : SkillTreeViewControl::listPossibleLevelupSkillType)
        SetSkillLevelUpEffect(type, raised);

    const BackKeyBlock backKeyBlock(this);
    const engine::WaitSeconds clip = PlayResultClip(GetComponent<engine::ClipPlayer>(), resultClip);
    curMedal = medal;
    co_await clip;
}

TableEnum::SkillType SkillLevelupUI::GetLevelUpSKillType(const MyMedalData& medal) const {
    for (std::int32_t type = 0; const std::int32_t level : medal.MyMedal()->GetSkillLevelArray()) {
        if (level != SundriesFunc::SafeGet(treeView->curSkillLevels(), type)) return static_cast<SkillType>(type);
        ++type;
    }
    return SkillType::Normal;
}

void SkillLevelupUI::SetSkillLevelUpEffect(SkillType skillType, SkillType resultSkillType) {
    const auto index = static_cast<std::int32_t>(skillType);
    const std::int32_t level = SundriesFunc::SafeGet(treeView->curSkillLevels(), index);
    const std::int32_t maxLevel = SundriesFunc::SafeGet(treeView->maxSkillLevels(), index);
    const Ref<engine::GameObject> randomEffect = randomEffects->Child(static_cast<std::size_t>(index));
    const Ref<engine::GameObject> resultEffect = resultEffects->Child(static_cast<std::size_t>(index));
    randomEffect->SetActive(level < maxLevel);
    resultEffect->SetActive(skillType == resultSkillType);

    const Ref<SkillTreeItem> next = level < maxLevel ? treeView->GetSkillTreeItem(skillType, level + 1) : nullptr;
    if (!next) return;
    randomEffect->SetPosition(next->Owner().Position());
    randomEffect->GetComponentInChildren<SkillTreeItem>(Search::WithInactive)
        ->Set(next->charSkillItem(), maxLevel, level + 1, SkillTreeItem::Extras::Hidden);
    resultEffect->SetPosition(next->Owner().Position());
}

} // namespace game
