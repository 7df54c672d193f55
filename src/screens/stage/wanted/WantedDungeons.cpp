#include "screens/stage/wanted/WantedDungeons.h"

#include "engine/objects/Instantiate.h"
#include "screens/quest/QuestItem.h"
#include "state/Holder.h"
#include "state/stages/WantedDungeonTF.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/notices/ToastManager.h"

namespace game {

CLASS_TABLE(WantedDungeonsByFriend, FIELD(checkHeight), FIELD(refreshActiveViewsTerm), OVERLOAD(SetItems, void))
CLASS_TABLE(WantedDungeonsNewMarkPrefabParts)
CLASS_TABLE(CheckRefreshWantedDungeon, FIELD(onRefresh))

namespace {

/// A cell that stands out of sight on the list's canvas, and goes when the measuring ends or is stopped.
struct MeasuringWantedCell {
    MeasuringWantedCell() = default;
    MeasuringWantedCell(const MeasuringWantedCell&) = delete;
    ~MeasuringWantedCell() {
        if (cell) engine::Destroy(&cell->Owner());
    }

    engine::Ref<QuestItem_Wanted> cell;
    float baseHeight = 0.0f; ///< of the template's own texts
};

} // namespace

void WantedDungeonsByFriend::OnEnable() {
    Base::OnEnable();
    m_refreshing = StartRoutine(KeepCellsFresh());
}

void WantedDungeonsByFriend::OnDisable() {
    m_refreshing.Stop();
    Base::OnDisable();
}

engine::Routine WantedDungeonsByFriend::KeepCellsFresh() {
    for (;;) {
        RefreshActiveViews();
        co_await engine::WaitRealSeconds(refreshActiveViewsTerm);
    }
}

void WantedDungeonsByFriend::SetItems() {
    lastCoroutineOfSetItems.Stop();
    lastCoroutineOfSetItems = StartRoutine(Fill(Holder<WantedDungeonTF>().wantedDungeons()));
    if (const engine::Ref<ToastManager> toasts = ToastManager::Instance()) toasts->ClearNewToastList();
}

engine::Routine WantedDungeonsByFriend::Fill(ItemList dungeons) {
    if (checkHeight) co_await MeasureHeights(dungeons);
    SetItems(std::move(dungeons), ShowItems::Now, ItemCount() > 0 ? Tween::No : Tween::Yes);
}

engine::Routine WantedDungeonsByFriend::MeasureHeights(ItemList dungeons) {
    constexpr engine::Vector2 OutOfSight{10'000.0f, 0.0f};

    LoadingIndicatorHold indicator("WANTED_DUNGEONS");
    indicator.Begin();
    std::map<std::int32_t, MeasuringWantedCell> cellsByViewType;
    for (const Item& dungeon : dungeons) {
        MeasuringWantedCell& measuring = cellsByViewType[dungeon->viewType];
        if (!measuring.cell) {
            const engine::Ref<engine::GameObject> copy =
                engine::Instantiate(GetBaseObject(dungeon->viewType), &Owner());
            engine::CanvasRect::Of(*copy).SetAnchoredPosition(OutOfSight);
            measuring.cell = copy->GetComponent<QuestItem_Wanted>();
            measuring.cell->SetViewWidth(GetWidthOfBaseObject());
            co_await engine::EndOfFrame();
            measuring.baseHeight = measuring.cell->GetHeightOfText();
        }
        measuring.cell->Set(dungeon);
        co_await engine::EndOfFrame();
        dungeon->rect.height = measuring.cell->firstHeight() + measuring.cell->GetHeightOfText() - measuring.baseHeight;
    }
}

void WantedDungeonsNewMarkPrefabParts::SetOldButShowNew() {
    Base::SetOldButShowNew();
    if (const auto wanted = FindHolder<WantedDungeonTF>()) wanted->SaveCurrentWantedDungeonList();
}

std::vector<std::shared_ptr<WantedDungeonData>> WantedDungeonsNewMarkPrefabParts::items() {
    const auto wanted = FindHolder<WantedDungeonTF>();
    return wanted ? wanted->wantedDungeons() : WantedDungeonTF::Dungeons();
}

engine::Callback<> CheckRefreshWantedDungeon::RefreshCallback() {
    return engine::Callback<>::To<&Self::OnRefreshWantedDungeons>(this);
}

void CheckRefreshWantedDungeon::OnEnable() {
    if (const auto wanted = FindHolder<WantedDungeonTF>()) wanted->AddRefreshCallback(RefreshCallback());
}

void CheckRefreshWantedDungeon::OnDisable() {
    if (const auto wanted = FindHolder<WantedDungeonTF>()) wanted->RemoveRefreshCallback(RefreshCallback());
}

} // namespace game
