#include "screens/social/ranking/RankingCategory.h"

#include "engine/objects/Instantiate.h"
#include "records/stages/StageData.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(RankingCategoryButton, FIELD(buttonText), FIELD(stageNames), NEEDED_FIELD(buttonRoot),
            NEEDED_FIELD(selectButtonRoot), FIELD(categoryID))
CLASS_TABLE(RankingCategory, NEEDED_FIELD(mainButtonText), NEEDED_FIELD(blockBackground),
            NEEDED_FIELD(categoryListPopup), NEEDED_FIELD(buttonPrefab), METHOD(OnClickToggle), METHOD(OnClickButton))
CLASS_TABLE(RankingCategoryPrefabParts, FIELD(onClickCategory))

void ShowStageName(const engine::Ref<Parts::Stages::StageName>& part, std::int32_t stageID) {
    const auto stage = std::make_shared<StageData>();
    stage->SetStageID(stageID);
    part->Set(stage);
}

// A button

void RankingCategoryButton::Set(const RankingCategoryData& category) {
    if (category.categoryName.empty())
        for (const auto& name : stageNames)
            ShowStageName(name, category.categoryID);
    else
        for (const engine::Ref<LocalizeText>& label : buttonText)
            label->SetTextByTableID(category.categoryName);
}

void RankingCategoryButton::ShowHighlightUI(bool show) {
    selectButtonRoot->SetActive(show);
    buttonRoot->SetActive(!show);
}

std::string RankingCategoryButton::text() const {
    return buttonText.empty() ? std::string() : buttonText.front()->text();
}

// The drop-down

engine::Ref<RankingCategoryButton> RankingCategory::ButtonAt(std::int32_t index) const {
    if (index < 0 || std::cmp_greater_equal(index, categoryListPopup->ChildCount())) return nullptr;
    return categoryListPopup->Child(static_cast<std::size_t>(index))->GetComponent<RankingCategoryButton>();
}

void RankingCategory::ShowPopup(bool show) {
    categoryListPopup->SetActive(show);
    blockBackground->SetActive(show);
}

void RankingCategory::SetData(const std::vector<RankingCategoryData>& categories, std::int32_t selectCategory) {
    while (categoryListPopup->ChildCount() < categories.size())
        engine::Instantiate(buttonPrefab, categoryListPopup);
    engine::Ref<RankingCategoryButton> chosen = categories.empty() ? nullptr : ButtonAt(0);
    std::int32_t index = 0;
    for (const RankingCategoryData& category : categories) {
        const engine::Ref<RankingCategoryButton> button = ButtonAt(index++);
        button->Set(category);
        button->ShowHighlightUI(false);
        if (category.categoryID == selectCategory) chosen = button;
    }
    OnClickButton(chosen);
}

void RankingCategory::OnClickButton(engine::Ref<RankingCategoryButton> button) {
    ShowPopup(false);
    if (!button) return;
    const std::int32_t index = button->Owner().SiblingIndex();
    if (const auto last = ButtonAt(std::exchange(m_lastSelectButtonIndex, index))) last->ShowHighlightUI(false);
    mainButtonText->SetText(button->text());
    button->ShowHighlightUI(true);
    onclickEvent(index);
}

// The drop-down's holder

bool RankingCategoryPrefabParts::OnCreateParts() {
    PartsComponent()->onclickEvent = {this, [this](std::int32_t index) { onClickCategory.Call(index); }};
    return true;
}

void RankingCategoryPrefabParts::Fill(const RankingPopup& popup) {
    if (const engine::Ref<RankingCategory> dropDown = PartsComponent())
        dropDown->SetData(popup.categoryList(), popup.selectCategory());
}

} // namespace game
