/// Tells what today's visit has brought: one popup for each board, one after the other. A trigger opens the first.
#pragma once

#include "core/scene/CurrentScene.h"
#include "screens/events/AttendanceContents.h"
#include "screens/events/AttendanceUI.h"
#include "ui/components/lists/FreeList.h"

namespace game {

class PageIndicatorWithButton;

class AttendanceAlarmPopup : public ViewControllerInModal {
    ENGINE_CLASS(AttendanceAlarmPopup, ViewControllerInModal)

public:
    using Boards = std::vector<AttendanceTF::BoardRef>;

    static engine::Routine Show(Boards boards, std::int32_t index);
    void Show(Tween tween = Tween::Yes, Action mainViewCallback = {}, Action callback = {}) override;
    void Set(Boards boards, std::int32_t index);
    bool isLast() const { return curIndex + 1 >= std::ssize(attendanceList); }

    /// Gives way to the next one, or ends the chain.
    void OnClickClose();
    /// The chain ends when the mail box closes.
    void OnClickOpenPost();
    void OnBackPressed(bool pressed) override { OnClickClose(); }
    /// The last one has a choice: it also leads to the letters.
    bool TakesEachTap() const override { return !isLast(); }

    // For triggers.
    static bool CheckOpen();
    /// A popup that a trigger opens finds today's boards by itself.
    void SetOpenByTrigger(bool isOpener) { openByTrigger = isOpener; }
    /// True once the chain has ended, if only with its scene.
    static bool WaitForClose() { return s_hasEnded || s_scene.IsOver(); }
    static void SetWaitForClose(bool hasEnded);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;

private:
    static void EndChain();
    void DestroyPanels();

    static inline bool s_hasEnded = false;
    static inline CurrentScene s_scene; // in which the chain began

    std::vector<AttendanceTemplate> contentsTemplates;
    Parts::ObjectRef contentsRoot;
    Parts::ObjectRef openPostButton;
    Boards attendanceList;
    std::int32_t curIndex = 0;
    bool openByTrigger = false;
};

struct AttendanceAlarmViewData : ComponentItemData {
    std::string_view prefix() const override { return "AttendanceAlarmItem"; }

    std::shared_ptr<BaseItemData> rewardItem;
    AttendanceRewardGrade rewardGrade = AttendanceRewardGrade::Normal;
    std::int32_t rewardRemainDay = 0;
};

/// A reward that is still to come.
class AttendanceAlarmItem : public SetToAllComponentItemDataComponentsWithType<AttendanceAlarmViewData> {
    ENGINE_CLASS(AttendanceAlarmItem, SetToAllComponentItemDataComponentsWithType)

public:
    using ViewData = AttendanceAlarmViewData;

protected:
    bool Set() override;

private:
    engine::Ref<MyItemSimplePrefabParts> itemParts;
    AttendanceRewardGradeSelect rewardGradeSelect;
    Parts::ObjectRef nextRewardDayRoot; // "Tomorrow"
    Parts::ObjectRef otherRewardDayRoot;
};

/// The rewards that are still to come, a page at a time. The layout of its object places the cells.
class AttendanceAlarmList : public FreeListWithType<AttendanceAlarmViewData> {
    ENGINE_CLASS(AttendanceAlarmList, FreeListWithType<AttendanceAlarmViewData>)

public:
    void Set(const AttendanceInfo& board);
    /// For the indicator's event.
    void OnChangePage(int index);

private:
    engine::Ref<PageIndicatorWithButton> indicator;
    std::int32_t displayCount = 4; // on a page
    std::vector<ItemList> dic;     // the pages
};

class AttendanceAlarmContents : public View {
    ENGINE_CLASS(AttendanceAlarmContents, View)

public:
    void Set(const AttendanceTF::BoardRef& board);

private:
    Parts::TextRef titleText;
    engine::Ref<AttendancePeriodText> periodText;
    engine::Ref<MyItemSimplePrefabParts> todayRewardItem;
    engine::Ref<MyItemSimplePrefabParts> lastRewardItem;
    engine::Ref<MyItemSimplePrefabParts> bonusRewardItem;
    engine::Ref<AttendanceAlarmList> rewardListUI;
    engine::Ref<SetToAllAttendanceComponents> attendance;
};

} // namespace game
