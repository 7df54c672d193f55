/*
 * Turns reward rows into item records and shows them as cells. Rewards keeps a pool of cells: it
 * fills them from the front, creates one when the pool runs out and hides those left over. It also
 * remembers its source, so that setting the same one again does nothing. StageRewards gathers the
 * records of a stage and leaves the cells to its list base, while SpecialReward fills a single
 * cell with a picture.
 */
#include "ui/parts/common/Rewards.h"

#include "effects/objects/EffectHolders.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/Instantiate.h"
#include "records/medals/MedalData.h"
#include "state/stages/StageTF.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/StageRows.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game::Parts {

CLASS_TABLE(Rewards, NEEDED_FIELD(baseObject), FIELD(visibleLimit), FIELD(showEffect))
CLASS_TABLE(StageRewards, FIELD(title), FIELD(itemTypes), OVERLOAD(SetItems, bool))
CLASS_TABLE(SpecialReward, FIELD(m_LoadSpriteInAtlasAsyncImage))
CLASS_TABLE(SpecialRewards)

namespace {

std::shared_ptr<BaseItemData> ObtainedThing(const THObtain& row) {
    // A character needs a record of its own type; all other things share RewardItemData.
    if (row.itemType == TableEnum::ItemType::Char) {
        const auto character = std::make_shared<CharacterData>();
        character->SetCharacterID(row.itemID);
        return character;
    }
    const auto item = std::make_shared<RewardItemData>();
    item->Set(row.itemID, 0, 1);
    return item;
}

} // namespace

bool Rewards::Set(TableEnum::rewardType rewardType, std::int32_t contentID, std::int32_t exp) {
    // The exchange stores the new source and gives back the old one for the comparison, so the
    // next call is measured against this one.
    if (const Source source{rewardType, contentID}; std::exchange(m_shown, source) == source) return false;
    SetItems(BaseItemData::GetRewardData(rewardType, contentID, exp));
    return true;
}

bool Rewards::Set(const THRewardList* row) {
    // A missing row counts as key 0. The absent reward type keeps a single row apart from a whole
    // content with the same number.
    if (const Source source{std::nullopt, row ? row->key : 0}; std::exchange(m_shown, source) == source) return false;
    SetItems({BaseItemData::GetRewardData(row)});
    return true;
}

void Rewards::SetItems(Records records) {
    m_items = std::move(records);
    // Five records with a limit of 3 fill three cells, with -1 all five. itemCount() still says 5,
    // as the records beyond the limit are kept.
    const auto count = static_cast<size_t>(visibleLimit < 0 ? itemCount() : std::min(itemCount(), visibleLimit));
    for (size_t index = 0; index < count; ++index)
        InstantiateOrSet(index, m_items[index]);
    for (size_t index = count; index < m_views.size(); ++index)
        ShowView(m_views[index], false);
}

void Rewards::InstantiateOrSet(size_t index, const std::shared_ptr<BaseItemData>& data) {
    // SetItems counts up from 0, so the index is at most one past the last cell, and the new cell
    // lands exactly at it.
    if (index == m_views.size()) m_views.push_back(GetInstantiated());
    const RewardView& view = m_views[index];
    ShowView(view, true);
    view.view->SetData(data);
    // Called with false too, since a cell used again may still carry the effect of its former
    // record.
    ShowEffect(view, showEffect && data->HasItem());
}

Rewards::RewardView Rewards::GetInstantiated() {
    const ObjectRef cell = engine::Instantiate(baseObject, &Owner());
    return {cell->GetComponent<MyItemSimple>(), cell->GetComponent<engine::Canvas>(),
            cell->GetComponentsInChildren<MUEffect>()};
}

/// A cell with a canvas of its own keeps its place in the row while it is hidden.
void Rewards::ShowView(const RewardView& view, bool isShown) {
    if (!Enable(view.canvas, isShown)) Show(view.view, isShown);
    // Hiding also ends the effects, but showing doesn't start them: that depends on the record,
    // which InstantiateOrSet knows.
    if (!isShown) ShowEffect(view, false);
}

void Rewards::ShowEffect(const RewardView& view, bool show) {
    for (const Ref<MUEffect>& effect : view.effects) {
        if (!effect) continue;
        if (show)
            effect->CreateEffect();
        else
            effect->DestroyEffect();
    }
}

bool StageRewards::SetItems() {
    const THStageList* stage = StageTF::CurrentStage();
    return SetItems(stage ? stage->key : 0);
}

bool StageRewards::SetItems(std::int32_t stageID) {
    Rewards::Records records;
    // The stage's number is only matched against obtainValue, so rows of other obtain types can
    // share it and are sorted out here.
    for (const THObtain* row : GTableMng::Instance().Value2Items<THObtain>("obtainValue", stageID))
        if (row->obtainType == TableEnum::ObtainType::Stage &&
            (itemTypes.empty() || Contains(itemTypes, row->itemType)))
            records.push_back(ObtainedThing(*row));
    // Must come before the records are moved into the list, after which their emptiness says
    // nothing.
    Parts::Show(title, !records.empty());
    SetItems(std::move(records), ShowItems::Now, Tween::Yes);
    return true;
}

bool SpecialReward::Set() {
    // The picture is set only once the base has accepted the record, whose path is read here.
    return Base::Set() && SetPicture(m_LoadSpriteInAtlasAsyncImage, Data()->spritePath);
}

} // namespace game::Parts
