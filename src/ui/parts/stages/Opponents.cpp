/*
 * Turns a stage's table rows into opponent cards, lays them out on fixed places and switches the
 * detail panel to suit the stage type. The list is filled from `GetItems`, which needs the
 * selection beside it to know how many places there are. For each card the selection picks a place
 * by sibling index and hands it over with the selected state; OpponentItemSelect passes both on to
 * OpponentItem, which changes the look. The detail panel works in two steps: `Set` notes the stage
 * type, and `Show` acts on it.
 */
#include "ui/parts/stages/Opponents.h"

#include "engine/canvas/CanvasGroup.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "tables/rows/StageRows.h"
#include "tables/rows/StageRuleRows.h"

namespace game {

CLASS_TABLE(Opponents, FIELD(onClickView), FIELD(onSetView), FIELD(detail), OVERLOAD(SetItems, void),
            METHOD(SetItemsByStageID), METHOD(OnClickItem))
CLASS_TABLE(OpponentItem, FIELD(backgroundSprites), FIELD(frameSprites), FIELD(movePositions), FIELD(backgrounds),
            FIELD(canvasGroup), FIELD(frame), FIELD(rotates), FIELD(moves), FIELD(reverseX), FIELD(selected),
            FIELD(alphaWhenDeselected))
CLASS_TABLE(OpponentItemSelect)
CLASS_TABLE(OpponentsSelect, LIST_SELECT_MEMBERS, FIELD(positions), FIELD(onSelectIfEmpty), METHOD(SelectIfEmpty))
CLASS_TABLE_NAMED("OpponentDetail.Pair", OpponentDetail::Pair, FIELD(type), FIELD(objects))
CLASS_TABLE(OpponentDetail, FIELD(showOrHideObjects), METHOD(Show))

namespace {

/// The list begins again after its end; an empty one gives a default value.
template <class T>
T InTurn(const std::vector<T>& list, std::size_t index) {
    // With three entries, index 4 gives entry 1.
    return list.empty() ? T() : list[index % list.size()];
}

} // namespace

// The list

Opponents::ItemList Opponents::GetItems(std::int32_t stageID) const {
    const engine::Ref<OpponentsSelect> selection = GetComponent<OpponentsSelect>();
    // Without a selection there are no places, so the list stays empty.
    const std::size_t most = selection ? selection->countOfPositions() : 0;
    const auto mobs = GTableMng::Instance().Value2Items<THStageBalance>("stageID", stageID);
    ItemList opponents;
    bool hasLastBoss = false;
    for (const THStageInfo* info : GTableMng::Instance().Value2Items<THStageInfo>("stageID", stageID)) {
        if (opponents.size() >= most) break;
        // An opponent needs a row in both tables with the same character and type; one without its
        // balance row is skipped and takes up no place.
        const auto mob = std::ranges::find_if(
            mobs, [=](const THStageBalance* row) { return row->charID == info->charID && row->type == info->type; });
        if (mob == mobs.end()) continue;
        // `&&` lets only last bosses reach the exchange. The first finds false and stays, leaving
        // true behind, so each later one is skipped.
        if (info->type == TableEnum::mobType::lastBoss && std::exchange(hasLastBoss, true)) continue;
        if (const auto opponent = std::make_shared<OpponentData>(); opponent->Set(*mob)) opponents.push_back(opponent);
    }
    return opponents;
}

void Opponents::SetItems() {
    SetItemsByStageID(Holder<StageTF>().StageID());
}

void Opponents::SetItemsByStageID(std::int32_t stageID) {
    SetItems(GetItems(stageID), ShowItems::Now, Tween::Yes);
}

void Opponents::OnClickItem(std::shared_ptr<CharacterData> data) {
    if (detail) detail->Set(data);
}

bool OpponentsSelect::SetSelected(const Marker& view, const Item& data) {
    if (!view) return false;
    // Cards beyond the last place begin again at the first.
    view->Set(InTurn(positions, view->Owner().SiblingIndex()), IsSelected(data));
    return true;
}

void OpponentsSelect::SelectIfEmpty(std::int32_t defaultIndex) {
    if (!BaseItemData::Has(lastSelectedData())) onSelectIfEmpty.Call(defaultIndex);
}

// A card

bool OpponentItemSelect::Set(const engine::Ref<engine::CanvasRect>& rect, bool isSelected) {
    const engine::Ref<OpponentItem> card = GetComponent<OpponentItem>();
    if (!card) return false;
    // The index goes first, as it picks the sprites and shifts by place; selection and rectangle
    // don't depend on it.
    card->SetIndex(Owner().SiblingIndex());
    card->SetSelected(isSelected);
    if (rect) card->SetRectTransform(*rect);
    return true;
}

void OpponentItem::SetIndex(std::size_t index) {
    for (const Parts::ImageRef& background : backgrounds)
        Parts::SetSprite(background, InTurn(backgroundSprites, index));
    Parts::SetSprite(frame, InTurn(frameSprites, index));
    SetMoves(index);
}

bool OpponentItem::SetMoves(std::size_t index) {
    if (movePositions.empty() || moves.empty() || reverseX.empty()) return false;
    const engine::Vector2 shift = InTurn(movePositions, index);
    // Only a shift to the right mirrors the object: x = 30 gives the scale -1, while x = -30 or 0
    // gives 1.
    for (const Parts::ObjectRef& object : reverseX)
        object->SetLocalScale({shift.x > 0.0f ? -1.0f : 1.0f, object->LocalScale().y, object->LocalScale().z});
    // Has to follow the mirroring, because an object may be in both lists and its new scale
    // decides the direction. With a shift of 30 and a scale of -1 it moves to -30.
    for (const Parts::ObjectRef& object : moves)
        engine::CanvasRect::Of(*object).SetAnchoredPosition({shift.x * object->LocalScale().x, shift.y});
    return true;
}

void OpponentItem::SetSelected(bool isSelected) {
    for (const Parts::ObjectRef& object : selected)
        Parts::Show(object, isSelected);
    if (canvasGroup) canvasGroup->SetAlpha(isSelected ? 1.0f : alphaWhenDeselected);
}

void OpponentItem::SetRectTransform(const engine::CanvasRect& rect) {
    engine::CanvasRect& own = engine::CanvasRect::Of(Owner());
    own.SetPivot(rect.Pivot());
    own.SetAnchoredPosition(rect.AnchoredPosition());
    for (const Parts::ObjectRef& object : rotates)
        object->SetLocalRotation(rect.Owner().LocalRotation());
}

// The panel

void OpponentDetail::OnCreate() {
    Base::OnCreate();
    Show(false);
}

void OpponentDetail::Set(RecordRef data) {
    // Only notes the type; the objects change at the next `Show`. A missing record or row gives
    // `None`, which then falls back to the `All` pair if there is one.
    targetStageType =
        data && data->stageListTableItem ? data->stageListTableItem->stageType : TableEnum::StageType::None;
}

const OpponentDetail::Pair* OpponentDetail::FindPair(TableEnum::StageType type) const {
    const auto found = std::ranges::find(showOrHideObjects, type, &Pair::type);
    return found == showOrHideObjects.end() ? nullptr : &*found;
}

void OpponentDetail::Show(bool show) {
    const Pair* chosen = show ? FindPair(targetStageType) : nullptr;
    if (show && !chosen) chosen = FindPair(TableEnum::StageType::All);
    // Hides the other pairs before showing the chosen one, so an object that belongs to both ends
    // up visible.
    for (const Pair& pair : showOrHideObjects)
        if (&pair != chosen)
            for (const Parts::ObjectRef& object : pair.objects)
                Parts::Show(object, false);
    if (chosen)
        for (const Parts::ObjectRef& object : chosen->objects)
            Parts::Show(object, true);
    // Hiding leaves the panel's own object as it is, so the call from `OnCreate` doesn't switch it
    // off and on while it is being created.
    if (!show) return;
    // Its clips and effects begin anew.
    Owner().SetActive(false);
    Owner().SetActive(true);
}

} // namespace game
