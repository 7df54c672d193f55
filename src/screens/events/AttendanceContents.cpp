#include "screens/events/AttendanceContents.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "engine/canvas/CanvasRect.h"
#include "records/items/ItemData.h"
#include "records/medals/MedalData.h"
#include "state/Holder.h"
#include "ui/framework/motion/TweenPosition.h"
#include "ui/parts/families/AttendanceParts.h"
#include "ui/parts/families/CharacterModel.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(AttendancePeriodText, NEEDED_FIELD(periodText))
CLASS_TABLE(AttendanceRewardItem, FIELD(dayText), FIELD(itemParts), FIELD(nextRewardMark), FIELD(getMark),
            FIELD(rewardGradeSelect), FIELD(showNextRewardMark))
CLASS_TABLE(AttendanceRewardWithBonusItem, FIELD(bonusItemParts), FIELD(plusObject))
CLASS_TABLE(AttendanceRewardList)
CLASS_TABLE(AttendanceContents, FIELD(titleText), FIELD(descText), FIELD(periodText), NEEDED_FIELD(rewardListUI),
            FIELD(scrollToNextReward), FIELD(tweenPosition), FIELD(attendance), METHOD(OnAnimationEvent_StartScroll))
CLASS_TABLE(MonthlyAttendanceContents, FIELD(lastRewardItem))
CLASS_TABLE(EventAttendanceContents, FIELD(image), FIELD(modelPrefabParts))

void ShowAttendanceReward(const engine::Ref<MyItemSimplePrefabParts>& icon,
                          const std::shared_ptr<BaseItemData>& reward) {
    if (Parts::Show(icon, BaseItemData::Has(reward))) icon->Set(reward);
}

std::shared_ptr<BaseItemData> RewardOfDay(const AttendanceDailyRewardInfo& day) {
    return BaseItemData::GetRewardData(static_cast<TableEnum::ItemType>(day.itemType), day.itemValue, day.itemQty);
}

void AttendancePeriodText::Write(const Parts::TextRef& text, const AttendanceInfo& board) {
    const bool hasPeriod = board.startDate != 0 || board.endDate != 0;
    Parts::Show(text, hasPeriod);
    if (!hasPeriod) return;
    const auto date = [](std::int64_t time) { return TimeUtility::GetYearDayMonthString(time, "{0}.{1}.{2}"); };
    Parts::SetTextKey(
        text, "CALENDAR_LIMIT_DAY",
        {date(board.startDate), date(board.endDate), TimeManager::Instance()->GetRemainingTimeString(board.endDate)});
}

// The calendar

void AttendanceRewardItem::SetParameters(const ViewParameters& parameters) {
    showNextRewardMark = GetBoolParameter(parameters, "showNextRewardMark").value_or(showNextRewardMark);
}

bool AttendanceRewardItem::Set() {
    const std::shared_ptr<ViewData> day = Data();
    if (!day) return false;
    Parts::SetText(dayText, std::to_string(day->day()));
    ShowAttendanceReward(itemParts, RewardOfDay(*day->rewardInfo));
    Parts::Show(nextRewardMark, day->isNextReward() && showNextRewardMark);
    Parts::Show(getMark, day->isRewarded());
    rewardGradeSelect.Set(day->rewardGrade());
    return true;
}

bool AttendanceRewardWithBonusItem::Set() {
    if (!Base::Set()) return false;
    const AttendanceTF& boards = Holder<AttendanceTF>();
    const AttendanceTF::BoardRef board = boards.GetAttendanceInfo(Data()->attendanceID);
    ShowAttendanceReward(bonusItemParts, boards.CreateBonusRewardData(Data()->attendanceID));
    Parts::Show(plusObject, board && board->rewardValue != 0);
    return true;
}

void AttendanceRewardList::Set(const AttendanceTF::BoardRef& board) {
    const auto days = Holder<AttendanceTF>().CreateRewardItemViewDataList(board);
    SetDatas(ItemList(days.begin(), days.end()));
}

engine::Ref<engine::CanvasRect> AttendanceRewardList::GetNextRewardRectTransform() const {
    for (const Cell& cell : ItemViews()) {
        const auto day = cell ? std::dynamic_pointer_cast<AttendanceRewardViewData>(cell->Data()) : nullptr;
        if (day && day->isNextReward()) return &cell->cellRect();
    }
    return nullptr;
}

// The panels

void AttendanceContents::Set(const AttendanceTF::BoardRef& board) {
    info = board;
    Parts::SetText(titleText, board->attendanceTitle.Get());
    Parts::SetText(descText, board->attendanceNote.Get());
    SetPeriodText();
    rewardListUI->Set(board);
    if (attendance) attendance->Set(board);
    m_ticking.Stop();
    m_ticking = engine::AsyncStepExecutor::Start(TickPeriodText());
}

void AttendanceContents::OnViewDestroy() {
    m_ticking.Stop();
    Base::OnViewDestroy();
}

void AttendanceContents::SetPeriodText() {
    AttendancePeriodText::Write(periodText, *info);
    if (info->prefabType == static_cast<std::int32_t>(AttendanceTF::AttendancePrefabType::ReturnUser))
        Parts::SetTextKey(periodText, "LOGIN_CDT_REMAIN_DAY",
                          {(std::max(info->endDate, ServerNow()) - ServerNow()) / TimeManager::DaySecond});
}

engine::Routine AttendanceContents::TickPeriodText() {
    const engine::Ref<AttendanceContents> self = this;
    while (true) {
        co_await engine::WaitSeconds{1.0f};
        if (!self) co_return;
        SetPeriodText();
    }
}

void AttendanceContents::OnAnimationEvent_StartScroll() {
    if (!scrollToNextReward || !tweenPosition) return;
    tweenPosition->SetEnabled(false);
    const engine::CanvasRect& panel = engine::CanvasRect::Of(Owner());
    const engine::CanvasRect* frame = panel.ParentRect();
    const engine::Ref<engine::CanvasRect> target = rewardListUI->GetNextRewardRectTransform();
    if (!target || !frame) return;

    // In the frame's units, as the panel's place is: pixels would fit only one size of screen.
    const float hidden = frame->Rectangle().y - target->RectangleIn(frame->Owner()).y;
    if (hidden <= 0.0f) return;
    tweenPosition->to = {0.0f, panel.AnchoredPosition().y + hidden};
    tweenPosition->ResetToBeginning();
    tweenPosition->PlayForward();
}

void MonthlyAttendanceContents::Set(const AttendanceTF::BoardRef& board) {
    Base::Set(board);
    ShowAttendanceReward(lastRewardItem, Holder<AttendanceTF>().CreateLastDailyRewardData(board->rewardId));
}

void EventAttendanceContents::Set(const AttendanceTF::BoardRef& board) {
    Base::Set(board);
    if (const std::string& picture = board->mainImgPath.Get(); !picture.empty()) {
        Parts::Show(modelPrefabParts, false);
        Parts::Show(image, true);
        Parts::SetPicture(image, picture);
    } else if (board->fennikId != 0) {
        Parts::Show(image, false);
        if (!Parts::Show(modelPrefabParts, true)) return;
        const auto character = std::make_shared<CharacterData>();
        character->SetCharacterID(board->fennikId);
        modelPrefabParts->PartsComponent()->Set(character);
    }
}

} // namespace game
