/// The drop-down that chooses the stage whose ranking is shown.
#pragma once

#include "screens/social/ranking/RankingPopup.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

namespace Parts::Stages {
class StageName;
}

class RankingCategoryButton : public engine::Component {
    ENGINE_CLASS(RankingCategoryButton, engine::Component)

public:
    void Set(const RankingCategoryData& category);
    void ShowHighlightUI(bool show);
    /// What its first label shows.
    std::string text() const;

    std::int32_t categoryID = 0;

private:
    std::vector<engine::Ref<LocalizeText>> buttonText;
    std::vector<engine::Ref<Parts::Stages::StageName>> stageNames;
    engine::Ref<engine::GameObject> buttonRoot;
    engine::Ref<engine::GameObject> selectButtonRoot;
};

class RankingCategory : public engine::Component {
    ENGINE_CLASS(RankingCategory, engine::Component)

public:
    /// Makes the buttons, and clicks that of `selectCategory`, or else the first.
    void SetData(const std::vector<RankingCategoryData>& categories, std::int32_t selectCategory);
    void ShowPopup(bool show);

    void OnClickToggle() { ShowPopup(!categoryListPopup->IsActive()); }
    void OnClickButton(engine::Ref<RankingCategoryButton> button);

    engine::Callback<std::int32_t> onclickEvent; ///< Gets the button's index.

protected:
    void OnCreate() override { ShowPopup(false); }

private:
    /// Absent outside the list.
    engine::Ref<RankingCategoryButton> ButtonAt(std::int32_t index) const;

    engine::Ref<LocalizeText> mainButtonText;
    engine::Ref<engine::GameObject> blockBackground;
    engine::Ref<engine::GameObject> categoryListPopup; // holds the buttons, in the template the first
    engine::Ref<engine::GameObject> buttonPrefab;

    std::int32_t m_lastSelectButtonIndex = 0;
};

class RankingCategoryPrefabParts : public PrefabPartsWithType<RankingCategory> {
    ENGINE_CLASS(RankingCategoryPrefabParts, PrefabPartsWithType<RankingCategory>)

public:
    /// Lists the popup's categories.
    void Fill(const RankingPopup& popup);

protected:
    bool OnCreateParts() override;

private:
    engine::BoundEvent<std::int32_t> onClickCategory;
};

/// Has the part show the name of that stage.
void ShowStageName(const engine::Ref<Parts::Stages::StageName>& part, std::int32_t stageID);

} // namespace game
