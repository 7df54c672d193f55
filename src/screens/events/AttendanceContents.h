/// The panel of one attendance board: what it is, how long it runs, and its calendar.
#pragma once

#include "records/items/AttendanceRewardViewData.h"
#include "state/season/AttendanceTF.h"
#include "ui/components/lists/ListWithItemParents.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/components/misc/ObjectSelectors.h"
#include "ui/framework/views/View.h"
#include "ui/parts/Pieces.h"

namespace game {

class MyItemSimplePrefabParts;
class SetToAllAttendanceComponents;
class TweenPosition;
namespace Parts::Characters {
class ModelPrefabParts;
} // namespace Parts::Characters

/// From when to when a board runs; hidden for one that always does.
class AttendancePeriodText : public engine::Component {
    ENGINE_CLASS(AttendancePeriodText, engine::Component)

public:
    void Set(const AttendanceInfo& board) { Write(periodText, board); }
    static void Write(const Parts::TextRef& text, const AttendanceInfo& board);

private:
    Parts::TextRef periodText;
};

// The calendar

class AttendanceRewardItem : public SetToAllComponentItemDataComponentsWithType<AttendanceRewardViewData> {
    ENGINE_CLASS(AttendanceRewardItem, SetToAllComponentItemDataComponentsWithType)

public:
    using ViewData = AttendanceRewardViewData;

    void SetParameters(const ViewParameters& parameters) override;

protected:
    bool Set() override;

private:
    Parts::TextRef dayText;
    engine::Ref<MyItemSimplePrefabParts> itemParts;
    Parts::ObjectRef nextRewardMark;
    Parts::ObjectRef getMark;
    AttendanceRewardGradeSelect rewardGradeSelect;
    bool showNextRewardMark = true;
};

/// Also has what the whole board brings.
class AttendanceRewardWithBonusItem : public AttendanceRewardItem {
    ENGINE_CLASS(AttendanceRewardWithBonusItem, AttendanceRewardItem)

protected:
    bool Set() override;

private:
    engine::Ref<MyItemSimplePrefabParts> bonusItemParts;
    Parts::ObjectRef plusObject;
};

class AttendanceRewardList : public ListWithItemParents<AttendanceRewardViewData> {
    ENGINE_CLASS(AttendanceRewardList, ListWithItemParents<AttendanceRewardViewData>)

public:
    void Set(const AttendanceTF::BoardRef& board);
    /// Absent when all days are rewarded.
    engine::Ref<engine::CanvasRect> GetNextRewardRectTransform() const;
};

// The panels

class AttendanceContents : public View {
    ENGINE_CLASS(AttendanceContents, View)

public:
    virtual void Set(const AttendanceTF::BoardRef& board);
    /// For the clip with which it appears: brings the next day into sight.
    void OnAnimationEvent_StartScroll();

protected:
    void OnViewDestroy() override;

private:
    void SetPeriodText();
    engine::Routine TickPeriodText();

    Parts::TextRef titleText;
    Parts::TextRef descText;
    Parts::TextRef periodText;
    engine::Ref<AttendanceRewardList> rewardListUI;
    bool scrollToNextReward = false;
    engine::Ref<TweenPosition> tweenPosition;
    engine::Ref<SetToAllAttendanceComponents> attendance;
    engine::RoutineHandle m_ticking;
    AttendanceTF::BoardRef info;
};

class MonthlyAttendanceContents : public AttendanceContents {
    ENGINE_CLASS(MonthlyAttendanceContents, AttendanceContents)

public:
    void Set(const AttendanceTF::BoardRef& board) override;

private:
    engine::Ref<MyItemSimplePrefabParts> lastRewardItem;
};

/// Shows the event's picture, or else its character.
class EventAttendanceContents : public AttendanceContents {
    ENGINE_CLASS(EventAttendanceContents, AttendanceContents)

public:
    void Set(const AttendanceTF::BoardRef& board) override;

private:
    engine::Ref<LoadSpriteInSpriteAtlasImage> image;
    engine::Ref<Parts::Characters::ModelPrefabParts> modelPrefabParts;
};

/// Passes over a missing icon, and hides one that has nothing to show.
void ShowAttendanceReward(const engine::Ref<MyItemSimplePrefabParts>& icon,
                          const std::shared_ptr<BaseItemData>& reward);
std::shared_ptr<BaseItemData> RewardOfDay(const AttendanceDailyRewardInfo& day);

} // namespace game
