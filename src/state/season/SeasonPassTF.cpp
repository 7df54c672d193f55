#include "state/season/SeasonPassTF.h"

#include "core/util/GameConfig.h"
#include "core/util/RaisedFlag.h"
#include "net/http/HttpRequest.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/MailPackets.h"
#include "net/packets/ShopPackets.h"
#include "records/items/ItemData.h"
#include "screens/webtoon/WebToonUI.h"
#include "state/inventory/InvenTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/RewardRows.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game {

// clang-format off
CLASS_TABLE(SeasonPassTF,
    METHOD(OnReceiveSeason), PROTOCOL_METHOD("Login", Last),
    METHOD(OnReceiveSeasonData), PROTOCOL_METHOD("AccessReward", Tenth),
    METHOD(OnReceiveSeasonInfo), PROTOCOL_METHOD("AcquireMailItem", First),
        PROTOCOL_METHOD("GetSeasonPassReward", First), PROTOCOL_METHOD("ExchangeSeasonPoint", First),
    METHOD(OnReceiveBuyGoodsSeasonInfo), PROTOCOL_METHOD("GetQuestReward", Ninth), PROTOCOL_METHOD("BuyGoods", First),
    METHOD(OnReceiveSeasonLobby), PROTOCOL_METHOD("SeasonPassLobby", Last),
    METHOD(OnReceiveGetSeasonPassReward), PROTOCOL_METHOD("GetSeasonPassReward", Last))
// clang-format on

namespace {

using Grades = SeasonPassTF::Grades;
using Track = SeasonPassTF::Track;

constexpr Track Tracks[] = {Track::Normal, Track::Premium};
/// The shown grade is the one below that in progress, and never below 1: it first changes here.
constexpr std::int32_t FirstCelebratedGrade = 3;

const THRewardList* RewardOfGroup(std::int32_t groupKey) {
    const auto* group = groupKey >= 1 ? GTableMng::Instance().Key2Item<THRewardGroup>(groupKey) : nullptr;
    return group ? GTableMng::Instance().Key2Item<THRewardList>(group->rewardListID) : nullptr;
}

Grades GradesOf(std::int32_t seasonGroup) {
    Grades grades;
    for (const THPassGrade* row : GTableMng::Instance().Value2Items<THPassGrade>("seasonGroup", seasonGroup))
        (grades[row->grade] = std::make_shared<SeasonPassTF::GradeData>())->SetTableData(*row);
    return grades;
}

std::int32_t LastGradeOf(const Grades& grades) {
    std::int32_t last = 0;
    for (const auto& [number, grade] : grades)
        last = std::max(last, number);
    return last;
}

/// 0 for a key that none of them has.
std::int32_t GradeWithKey(const Grades& grades, std::int32_t key) {
    for (const auto& [number, grade] : grades)
        if (grade->passGradeItem->key == key) return number;
    return 0;
}

std::int32_t GradeInProgress(const Grades& grades, const SeasonPassInfo& user) {
    return user.comYN > 0 ? LastGradeOf(grades) + 1 : GradeWithKey(grades, user.lastGrd);
}

void SetStates(const Grades& grades, std::int32_t userGrade, const SeasonPassInfo& user) {
    for (const auto& [number, grade] : grades) {
        grade->SetUserGrade(userGrade, user.buyYN > 0);
        const std::int32_t key = grade->passGradeItem->key;
        if (std::ranges::count(user.rw, key) > 0) grade->state[0] = SeasonPassTF::ClearState::Rewarded;
        if (std::ranges::count(user.prw, key) > 0) grade->state[1] = SeasonPassTF::ClearState::Rewarded;
    }
}

bool HasRoomFor(const THRewardList& reward, bool showPopup) {
    return InvenTF::CheckInventoryToGetItem(reward.itemType, reward.itemValue, reward.itemQtyMin, showPopup);
}

GetSeasonPassRewardRequest RewardRequest(std::int32_t seasonNo, const SeasonPassTF::GradeData& grade, Track track) {
    return {seasonNo, grade.passGradeItem->key, static_cast<std::int32_t>(track)};
}

/// What the taking of all rewards has brought.
struct Harvest {
    RecordList<RewardInfo> collected;
    std::vector<const THRewardList*> refused; ///< for lack of room
};

/// The grades are a copy, since a reply may bring another season meanwhile.
engine::Routine TakeWaitingRewards(std::int32_t seasonNo, Grades grades, std::shared_ptr<Harvest> harvest) {
    const auto collect = [harvest](bool succeeded, const GetSeasonPassRewardResponse& response) {
        if (succeeded) std::ranges::copy(response.rewards, std::back_inserter(harvest->collected));
    };
    for (const auto& [number, grade] : grades) {
        for (const Track track : Tracks) {
            if (!grade->IsWaiting(track)) continue;
            if (!HasRoomFor(*grade->RewardOf(track), false)) {
                harvest->refused.push_back(grade->RewardOf(track));
                continue;
            }
            const std::optional<bool> succeeded =
                co_await SessionManager::Instance().RequestHttpPostAsync<GetSeasonPassRewardResponse>(
                    RewardRequest(seasonNo, *grade, track), collect);
            if (!succeeded.value_or(false)) co_return;
        }
    }
}

} // namespace

void SeasonPassTF::GradeData::SetTableData(const THPassGrade& row) {
    passGradeItem = &row;
    nRewardItem = RewardOfGroup(row.nRewardGroup);
    pRewardItem = RewardOfGroup(row.pRewardGroup);
}

void SeasonPassTF::GradeData::SetUserGrade(std::int32_t userGrade, bool buyPremium) {
    if (userGrade == passGradeItem->grade)
        state[0] = ClearState::Playing;
    else
        state[0] = userGrade < passGradeItem->grade ? ClearState::Lock : ClearState::Cleared;
    state[1] = buyPremium ? state[0] : ClearState::Lock;
}

void SeasonPassTF::OnDestroy() {
    m_playAnimationCallback.RemoveAll();
    ListeningComponent::OnDestroy();
}

void SeasonPassTF::AddRefreshCallback(const Hook& callback, const Hook& playAnimation) {
    RemoveRefreshCallback(callback, playAnimation);
    m_onRefreshCallbacks.Add(callback);
    if (playAnimation) m_playAnimationCallback.Add(playAnimation);
}

void SeasonPassTF::RemoveRefreshCallback(const Hook& callback, const Hook& playAnimation) {
    m_onRefreshCallbacks.Remove(callback);
    m_playAnimationCallback.Remove(playAnimation);
}

// What the server tells

void SeasonPassTF::SetSeasonData(const std::shared_ptr<SeasonPassData>& sp) {
    if (!sp) return;
    m_isOver = false;
    const bool hadSeason = std::exchange(m_hasSeason, true);
    const bool isSame = hadSeason && sp->spNo == m_season.spNo && sp->spGrp == m_season.spGrp;
    m_season = *sp;
    m_fullRankPoint = SundriesFunc::GetGameConfigInt("SPASS_FULLRANK_POINT", m_fullRankPoint);
    if (isSame) return;

    m_grades = GradesOf(sp->spGrp);
    m_lastIndex = LastGradeOf(m_grades);
    if (!hadSeason) return;
    if (m_user.spNo != sp->spNo) {
        m_user.spPnt = m_user.buyYN = m_user.comYN = m_user.lastGrd = 0;
        m_user.rw = m_user.prw = {};
    }
    BeginAtOwnGrade();
    UpdateProgress();
}

void SeasonPassTF::BeginAtOwnGrade() {
    m_userGrade = std::max(1, GradeInProgress(m_grades, m_user));
    m_userPrevGrade = -1;
    WealthTF::changeFullRankPointIcon = seasonComplete();
}

void SeasonPassTF::SetSeasonPassInfo(const std::shared_ptr<SeasonPassInfo>& spInfo, bool showPopup,
                                     bool callBackPopup) {
    if (!spInfo) return;
    m_isShowUpgrade = false;
    const SeasonPassInfo before = std::exchange(m_user, *spInfo);
    if (before.spNo == m_user.spNo) {
        if (!m_user.rw.IsPresent()) m_user.rw = before.rw;
        if (!m_user.prw.IsPresent()) m_user.prw = before.prw;
    }
    if (m_grades.empty()) return;
    if (before.spNo != 0 && before.spNo != m_user.spNo) {
        BeginAtOwnGrade();
        if (showPopup || callBackPopup) m_userGrade = 1; // what the first points have brought is a rise, too
    }

    const std::int32_t target = GradeInProgress(m_grades, m_user);
    const bool hasRisen = m_userGrade < target;
    if (hasRisen) {
        m_userPrevGrade = std::exchange(m_userGrade, target);
        m_isShowUpgrade = target >= FirstCelebratedGrade && (showPopup || callBackPopup);
    }
    UpdateProgress();
    if (hasRisen && showPopup) OpenUpgradeUI();
}

std::optional<std::int32_t> SeasonPassTF::NeedPoint(std::int32_t grade) const {
    const auto found = m_grades.find(grade);
    return found == m_grades.end() ? std::nullopt : std::optional(found->second->passGradeItem->needPoint);
}

void SeasonPassTF::UpdateProgress() {
    m_currentPoint = m_nextPoint = 1; // a full gauge beyond the last grade
    if (const std::optional<std::int32_t> end = NeedPoint(m_userGrade)) {
        const std::int32_t start = NeedPoint(m_userGrade - 1).value_or(0);
        m_nextPoint = *end - start;
        m_currentPoint = static_cast<std::int32_t>(std::int64_t{userSeasonPoint()} - start);
    }
    SetStates(m_grades, m_userGrade, m_user);
}

void SeasonPassTF::PrevSeasonPassRewards(const SeasonPassInfo& lastSp, std::int32_t lastSeasonGroup) {
    const Grades grades = GradesOf(lastSeasonGroup);
    SetStates(grades, GradeInProgress(grades, lastSp), lastSp);
    ClearPrevRewards();
    for (const auto& [number, grade] : grades)
        for (const Track track : Tracks)
            if (grade->IsWaiting(track)) m_prevRewards.push_back(BaseItemData::GetRewardData(grade->RewardOf(track)));
}

// Requests

bool SeasonPassTF::IsPossibleToGetReward(const THRewardList* rewardInfo) {
    return rewardInfo && HasRoomFor(*rewardInfo, true);
}

bool SeasonPassTF::GetSeasonPassReward(const GradeData& gradeData, Track type,
                                       ResponseCallback<GetSeasonPassRewardResponse> callback) {
    if (!IsPossibleToGetReward(gradeData.RewardOf(type))) return false;
    SessionManager::Instance().RequestHttpPost<GetSeasonPassRewardResponse>(
        RewardRequest(currentSeasonNo(), gradeData, type), std::move(callback));
    return true;
}

bool SeasonPassTF::GetSeasonPassRewardAll() {
    if (!m_isReceived) StartRoutine(GetRewardAll());
    return true;
}

engine::Routine SeasonPassTF::GetRewardAll() {
    const CurrentScene scene;
    const auto harvest = std::make_shared<Harvest>();
    {
        const RaisedFlag receiving(m_isReceived);
        LoadingIndicatorHold indicator("GetRewardAll");
        indicator.Begin();
        co_await TakeWaitingRewards(currentSeasonNo(), m_grades, harvest);
    }
    if (scene.IsOver()) co_return;
    const auto takesRoom = [](const THRewardList* reward) { return !QZItem::IsWealthItemType(reward->itemType); };
    if (!harvest->collected.empty())
        ShowRewards(harvest->collected, !harvest->refused.empty());
    else if (std::ranges::any_of(harvest->refused, takesRoom))
        HasRoomFor(*harvest->refused.front(), true);
}

void SeasonPassTF::RequestExchangeSeasonPoint(std::int32_t makeCnt,
                                              ResponseCallback<ExchangeSeasonPointResponse> callback) {
    SessionManager::Instance().RequestHttpPost<ExchangeSeasonPointResponse>(
        ExchangeSeasonPointRequest(userSeasonNo(), makeCnt), std::move(callback));
}

void SeasonPassTF::RequestSeasonPassLobby(ResponseCallback<SeasonPassLobbyResponse> callback) {
    SessionManager::Instance().RequestHttpPost<SeasonPassLobbyResponse>(SeasonPassLobbyRequest(), std::move(callback));
}

// Checks

bool SeasonPassTF::CheckNeedPoint(std::int32_t point, bool shopItem) const {
    if (seasonComplete()) return !shopItem;
    const std::optional<std::int32_t> end = NeedPoint(m_lastIndex);
    return !end || std::int64_t{userSeasonPoint()} + point <= *end;
}

bool SeasonPassTF::CheckRewardAllNeedPoint(std::int32_t point) const {
    const std::optional<std::int32_t> end = NeedPoint(m_lastIndex);
    return seasonComplete() || !end || std::int64_t{userSeasonPoint()} + point < *end;
}

bool SeasonPassTF::CheckReceiveReward() const {
    return std::ranges::any_of(m_grades, [](const auto& entry) {
        return entry.second->IsWaiting(Track::Normal) || entry.second->state[1] == ClearState::Cleared;
    });
}

std::int32_t SeasonPassTF::GetSeasonGradeForLog(std::int32_t gradeKey, bool isCurRank) const {
    const std::int32_t grade = GradeWithKey(m_grades, gradeKey);
    if (!isCurRank) return grade;
    return seasonComplete() ? m_lastIndex : std::max(0, grade - 1);
}

// Views

void SeasonPassTF::OpenUpgradeUI() {
    if (m_isShowUpgrade && !HttpRequest::SceneOfReply().IsOver()) StartRoutine(OpenGradeUpUI(nullptr));
    WealthTF::changeFullRankPointIcon = seasonComplete();
}

engine::Routine SeasonPassTF::OpenGradeUpUI(std::function<void()> closeViewCallback) {
    const CurrentScene scene;
    const engine::Ref<ViewController> view =
        co_await CreateUIViewAsyncOperation<ViewController>::Start("SeasonUpgradeUI");
    if (!view) co_return;
    view->Open();
    co_await UntilClosed(view, scene);
    if (scene.IsOver()) co_return; // the rise stays due until the server tells of the season again
    if (closeViewCallback) closeViewCallback();
    m_isShowUpgrade = false;
}

void SeasonPassTF::PlayWebtoon() {
    engine::AsyncStepExecutor::Start(WebToonUI::OpenSeasonComic({}, {}, {this, [this] { OpenPrevRewardsPopup(); }}));
}

void SeasonPassTF::OpenPrevRewardsPopup() {
    if (m_showingPrevRewards.IsRunning()) return; // the pass asks the server twice as it opens
    if (m_prevRewards.empty()) return OpenTreasurePassAdUI();
    m_showingPrevRewards = engine::AsyncStepExecutor::Start(
        RewardPopup::ShowRewardsCoroutine(StringMng::Get("POPUP_TITLE_REWARD"), "", m_prevRewards,
                                          {this, [this] { OpenTreasurePassAdUI(); }}, {}, RewardPopup::Notice::No));
    MessageAlarmUI::ShowAlarm("SPASS_PAST_REWARD_ALT");
}

void SeasonPassTF::OpenTreasurePassAdUI() {
    ClearPrevRewards();
    m_playAnimationCallback.Call();
    m_isFirst = false;
}

void SeasonPassTF::ShowRewards(const RecordList<RewardInfo>& rewards, bool showNotice) const {
    RewardPopup::ShowRewards(StringMng::Get("POPUP_TITLE_REWARD"), "", rewards,
                             [hooks = m_onRefreshCallbacks] { hooks.Call(); },
                             {.showNewMedalPopup = true, .showDialog = true, .showNotice = showNotice});
}

// Replies

void SeasonPassTF::OnReceiveSeason(const LoginResponse& response) {
    if (response.IsFail()) return;
    SetSeasonData(response.sp);
    SetSeasonPassInfo(response.spInfo, false, false);
    WealthTF::changeFullRankPointIcon = seasonComplete();
}

void SeasonPassTF::OnReceiveSeasonData(const AccessRewardResponse& response) {
    if (response.IsFail()) return;
    SetSeasonData(response.sp);
    m_isOver = !response.sp;
}

void SeasonPassTF::TakeSeasonInfo(const BuyGoodsResponse& response, bool showPopup) {
    if (response.IsFail() || !response.spInfo) return;
    if (response.spInfo->nowSpNo != userPlaySeasonNo()) m_isFirst = true;
    SetSeasonPassInfo(response.spInfo, showPopup, !showPopup);
    InvokeCallback();
}

void SeasonPassTF::OnReceiveSeasonLobby(const SeasonPassLobbyResponse& response) {
    if (response.IsFail() || !response.spInfo) return;
    if (response.spInfo->nowSpNo != userPlaySeasonNo()) m_isFirst = true;
    if (response.lastSp && response.lastSpInfo &&
        std::exchange(m_prevSeasonNo, response.lastSp->spNo) != response.lastSp->spNo)
        PrevSeasonPassRewards(*response.lastSpInfo, response.lastSp->spGrp);
    if (!HttpRequest::SceneOfReply().IsOver()) OpenPrevRewardsPopup();
    SetSeasonData(response.sp);
    SetSeasonPassInfo(response.spInfo, false, false);
    WealthTF::changeFullRankPointIcon = seasonComplete();
}

void SeasonPassTF::OnReceiveGetSeasonPassReward(const GetSeasonPassRewardResponse& response) {
    if (response.IsSuccess() && !m_isReceived && !HttpRequest::SceneOfReply().IsOver())
        ShowRewards(response.rewards, false);
}

} // namespace game
