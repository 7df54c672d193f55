#include "screens/season/SeasonGradeItems.h"

#include "engine/canvas/CanvasRect.h"
#include "records/items/ItemData.h"
#include "state/Holder.h"

namespace game {

CLASS_TABLE_NAMED("SeasonGradeItems.SubContents", SeasonGradeItems::SubContents, FIELD(root), FIELD(hight))
CLASS_TABLE(SeasonGradeItems, FIELD(subContents), LIST_EVENTS, OVERLOAD(SetItems, void), METHOD(ClearNew))
CLASS_TABLE(SeasonGradeItem)
CLASS_TABLE(SeasonGradeItemsView)
CLASS_TABLE(TowerPremiumRewardListNow, FIELD(descText), OVERLOAD(SetItems, void))
CLASS_TABLE(TowerPremiumRewardListNotyet, OVERLOAD(SetItems, void))

// The tower

void SeasonGradeItems::SetItems() {
    constexpr std::size_t Backgrounds = 4;

    SeasonPassTF& season = Holder<SeasonPassTF>();
    ItemList items;
    for (const auto& [number, grade] : season.seasonGradeItemDic()) {
        const auto background = static_cast<std::int32_t>(items.size() % Backgrounds);
        items.emplace_back(std::make_shared<SeasonGradeData>())->SetData(grade, background);
    }
    std::ranges::sort(items, std::greater(), &SeasonGradeData::grade);
    SetItems(std::move(items), ShowItems::Now, Tween::Yes);

    MoveToGrade(season.userSeasonGrade());
    Redraw();
    season.AddRefreshCallback(engine::Callback<>::To<&SeasonGradeItems::Redraw>(this));
}

void SeasonGradeItems::MoveToGrade(std::int32_t grade) {
    constexpr int CellsAbove = 2;

    const int index = FindRecordIndex(Items(), [&](const Item& item) { return item->grade() == std::max(grade, 1); });
    if (index < 0) return;
    if (grade < 1)
        MoveToSelectedPosition(index);
    else if (index <= CellsAbove)
        MoveToFirstPosition();
    else
        MoveToSelectedPosition(index - CellsAbove);
}

void SeasonGradeItems::ClearNew() {
    for (const Item& item : Items())
        item->SetIsNew(false);
}

void SeasonGradeItems::OnFrame() {
    Base::OnFrame();
    if (!parent || lastViewSize().y == 0.0f) return;
    ratio = parent->AnchoredPosition().y / lastViewSize().y;
    for (const SubContents& layer : subContents) {
        if (!layer.root) continue;
        engine::Vector3 position = layer.root->LocalPosition();
        position.y = ratio * layer.hight;
        layer.root->SetLocalPosition(position);
    }
}

void SeasonGradeItems::OnDestroy() {
    if (Owner().IsActiveSelf()) ClearNew();
    if (const engine::Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>())
        season->RemoveRefreshCallback(engine::Callback<>::To<&SeasonGradeItems::Redraw>(this));
    Base::OnDestroy();
}

// What the premium pass brings

void TowerPremiumRewardListNow::SetItems() {
    const SeasonPassTF& season = Holder<SeasonPassTF>();
    ItemList items;
    for (const auto& [number, grade] : season.seasonGradeItemDic())
        if (number < season.userSeasonGrade() && grade->pRewardItem)
            items.push_back(BaseItemData::GetRewardData(grade->pRewardItem));
    SetItems(std::move(items));
    Parts::SetTextKey(descText, "SPASS_BUY_POPUP_DESC", {season.userSeasonGrade() - 1});
}

void TowerPremiumRewardListNotyet::SetItems() {
    ItemList items;
    const SeasonPassTF::Grades& grades = Holder<SeasonPassTF>().seasonGradeItemDic();
    for (auto grade = grades.end(); grade != grades.begin();) {
        const THRewardList* row = (--grade)->second->pRewardItem;
        if (!row) continue;
        Item reward = BaseItemData::GetRewardData(row);
        const auto listed = std::ranges::find(items, reward->ItemID(), &BaseItemData::ItemID);
        if (listed == items.end())
            items.push_back(std::move(reward));
        else
            (*listed)->SetUseCustomQuantity((*listed)->Quantity() + reward->Quantity());
    }
    SetItems(std::move(items));
}

} // namespace game
