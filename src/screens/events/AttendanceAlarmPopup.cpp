#include "screens/events/AttendanceAlarmPopup.h"

#include "core/text/TextFunctions.h"
#include "engine/objects/Instantiate.h"
#include "screens/mail/PostUI.h"
#include "state/Holder.h"
#include "tables/localize/StringMng.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/PageIndicator.h"
#include "ui/parts/families/AttendanceParts.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(AttendanceAlarmPopup, FIELD(contentsTemplates), NEEDED_FIELD(contentsRoot), NEEDED_FIELD(openPostButton),
            METHOD(OnClickClose), METHOD(OnClickOpenPost), READ_ONLY_PROPERTY(CheckOpen), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByTrigger, SetOpenByTrigger), TRIGGER_ACCESS,
            PROPERTY(WaitForClose, SetWaitForClose), TRIGGER_ACCESS)
CLASS_TABLE(AttendanceAlarmItem, FIELD(itemParts), FIELD(rewardGradeSelect), FIELD(nextRewardDayRoot),
            FIELD(otherRewardDayRoot))
CLASS_TABLE(AttendanceAlarmList, NEEDED_FIELD(indicator), FIELD(displayCount), METHOD(OnChangePage))
CLASS_TABLE(AttendanceAlarmContents, FIELD(titleText), FIELD(periodText), FIELD(todayRewardItem), FIELD(lastRewardItem),
            FIELD(bonusRewardItem), FIELD(rewardListUI), FIELD(attendance))

// The chain

bool AttendanceAlarmPopup::CheckOpen() {
    const engine::Ref<AttendanceTF> boards = FindHolder<AttendanceTF>();
    return boards && boards->NeedTodayAttendanceAlarm();
}

engine::Routine AttendanceAlarmPopup::Show(Boards boards, std::int32_t index) {
    const CurrentScene scene;
    const engine::Ref<AttendanceAlarmPopup> popup = co_await CreateUIViewAsyncOperation<AttendanceAlarmPopup>::Start();
    if (!popup && !scene.IsOver()) EndChain();
    if (!popup) co_return;
    popup->Set(std::move(boards), index);
    popup->Open();
}

void AttendanceAlarmPopup::Show(Tween tween, Action mainViewCallback, Action callback) {
    if (std::exchange(openByTrigger, false)) {
        MessageAlarmUI::HideAlarm(true); // the tour's last words would lie over the title
        Set(Holder<AttendanceTF>().GetTodayRewardedAttendanceList(), 0);
        SetWaitForClose(false);
    }
    Base::Show(tween, std::move(mainViewCallback), std::move(callback));
}

void AttendanceAlarmPopup::Set(Boards boards, std::int32_t index) {
    attendanceList = std::move(boards);
    curIndex = index;
}

void AttendanceAlarmPopup::OnClickClose() {
    if (!IsShown()) return;
    if (isLast())
        EndChain();
    else
        engine::AsyncStepExecutor::Start(Show(attendanceList, curIndex + 1));
    Close();
}

void AttendanceAlarmPopup::OnClickOpenPost() {
    if (!IsShown()) return;
    AttendanceTF::SaveAlarmTime(); // all boards have been seen, wherever the letters lead
    engine::AsyncStepExecutor::Start(PostUI::OpenMine([] { EndChain(); }));
    Close();
}

void AttendanceAlarmPopup::SetWaitForClose(bool hasEnded) {
    s_hasEnded = hasEnded;
    s_scene = {};
}

void AttendanceAlarmPopup::EndChain() {
    AttendanceTF::SaveAlarmTime();
    s_hasEnded = true;
}

// The panel

void AttendanceAlarmPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const AttendanceTF::BoardRef board = SundriesFunc::SafeGet(attendanceList, curIndex);
    if (const auto prefab = board ? AttendanceTemplate::For(*board, contentsTemplates) : nullptr) {
        const auto panel = engine::Instantiate(prefab, contentsRoot)->GetComponent<AttendanceAlarmContents>();
        panel->Show(Tween::Yes);
        panel->Set(board);
    }
    openPostButton->SetActive(isLast());
}

void AttendanceAlarmPopup::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    DestroyPanels();
}

void AttendanceAlarmPopup::DestroyPanels() {
    const auto panels = contentsRoot->GetComponentsInChildren<AttendanceAlarmContents>(engine::Search::WithInactive);
    for (const engine::Ref<AttendanceAlarmContents>& panel : panels) {
        panel->Hide(Tween::No);
        engine::DestroyNow(&panel->Owner());
    }
}

void AttendanceAlarmContents::Set(const AttendanceTF::BoardRef& board) {
    const AttendanceTF& boards = Holder<AttendanceTF>();
    Parts::SetText(titleText, board->attendanceTitle.Get());
    if (periodText) periodText->Set(*board);
    ShowAttendanceReward(todayRewardItem, boards.CreateTodayRewardData(board->attendanceId));
    ShowAttendanceReward(lastRewardItem, boards.CreateLastDailyRewardData(board->rewardId));
    ShowAttendanceReward(bonusRewardItem, boards.CreateBonusRewardData(board->attendanceId));
    if (rewardListUI) rewardListUI->Set(*board);
    if (attendance) attendance->Set(board);
}

// What is to come

void AttendanceAlarmList::Set(const AttendanceInfo& board) {
    const AttendanceTF& boards = Holder<AttendanceTF>();
    const AttendanceTF::DailyRewards* days = boards.GetDailyRewardList(board.rewardId);
    if (!days) return;
    const std::int32_t attendCount = boards.GetAttendCount(board.attendanceId);

    dic.assign(1, {});
    for (const auto& day : *days) {
        if (day->day <= attendCount) continue;
        if (!dic.back().empty() && std::ssize(dic.back()) >= displayCount) dic.emplace_back();
        AttendanceAlarmViewData& coming = *dic.back().emplace_back(std::make_shared<AttendanceAlarmViewData>());
        coming.rewardItem = RewardOfDay(*day);
        coming.rewardGrade = static_cast<AttendanceRewardGrade>(day->specialDay);
        coming.rewardRemainDay = day->day - attendCount;
    }
    indicator->Initialize(static_cast<int>(dic.size()), 0);
    OnChangePage(0);
}

void AttendanceAlarmList::OnChangePage(int index) {
    SetItems(SundriesFunc::SafeGet(dic, index), ShowItems::Now, Tween::Yes);
}

bool AttendanceAlarmItem::Set() {
    const std::shared_ptr<ViewData> coming = Data();
    if (!coming) return false;
    ShowAttendanceReward(itemParts, coming->rewardItem);
    rewardGradeSelect.Set(coming->rewardGrade);

    const bool isTomorrow = coming->rewardRemainDay == 1;
    Parts::Show(nextRewardDayRoot, isTomorrow);
    Parts::Show(otherRewardDayRoot, !isTomorrow);
    if (const auto* look = rewardGradeSelect.GetCurrentData(); look && !isTomorrow)
        Parts::SetText(look->text,
                       SundriesFunc::SafeStringFormat(StringMng::Get("LOGIN_TAG_DAYS"), coming->rewardRemainDay));
    return true;
}

} // namespace game
