/// The season's tower: its grades from the highest down, with their rewards.
#pragma once

#include "ui/components/lists/GridList.h"
#include "ui/framework/views/View.h"
#include "ui/parts/families/SeasonParts.h"

namespace game {

class BaseItemData;

class SeasonGradeItems : public GridList<SeasonGradeData> {
    ENGINE_CLASS(SeasonGradeItems, GridList<SeasonGradeData>)

public:
    /// A layer behind the tower, which moves at a pace of its own.
    struct SubContents {
        ENGINE_RECORD(SubContents)
        engine::Ref<engine::GameObject> root;
        float hight = 0.0f; ///< How far it goes while the list scrolls by its whole height.
    };

    using GridList::SetItems;
    /// Shows the list with the grade in progress in sight.
    void SetItems();
    void ClearNew();

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    void MoveToGrade(std::int32_t grade);
    void Redraw() { RefreshAllViews(); }

    std::vector<SubContents> subContents;
    float ratio = 0.0f;
};

NAMED_CLASS(SeasonGradeItem, SetToAllSeasonComponents)
NAMED_CLASS(SeasonGradeItemsView, View)

/// The premium rewards that the pass would bring at once.
class TowerPremiumRewardListNow : public GridList<BaseItemData> {
    ENGINE_CLASS(TowerPremiumRewardListNow, GridList<BaseItemData>)

public:
    using GridList::SetItems;
    void SetItems();

private:
    engine::Ref<LocalizeText> descText;
};

/// The premium rewards of the whole season, from the last grade down, with those of one kind added up.
class TowerPremiumRewardListNotyet : public GridList<BaseItemData> {
    ENGINE_CLASS(TowerPremiumRewardListNotyet, GridList<BaseItemData>)

public:
    using GridList::SetItems;
    void SetItems();
};

} // namespace game
