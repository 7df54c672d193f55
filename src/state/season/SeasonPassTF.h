/// The running season and the player's way through its grades. Points complete one grade after the other; each has a
/// normal and a premium reward. After the last, points count towards lucky boxes.
#pragma once

#include "core/ITFBase.h"
#include "engine/base/OrderedMap.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "records/server/SeasonPassRecords.h"

#include <functional>

namespace game {

class BaseItemData;
struct AccessRewardResponse;
struct BuyGoodsResponse;
struct ExchangeSeasonPointResponse;
struct GetSeasonPassRewardResponse;
struct LoginResponse;
struct SeasonPassLobbyResponse;
struct THPassGrade;
struct THRewardList;

class SeasonPassTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(SeasonPassTF, ListeningComponent)

public:
    enum class ClearState : std::int32_t { Lock = -1, Playing = 0, Cleared = 1, Rewarded = 2 };
    /// Numbered as they travel.
    enum class Track : std::int32_t { Normal = 1, Premium = 2 };

    struct GradeData {
        const THPassGrade* passGradeItem = nullptr;
        const THRewardList* nRewardItem = nullptr; ///< Null for no reward, as the next.
        const THRewardList* pRewardItem = nullptr;
        std::array<ClearState, 2> state{}; ///< Normal, then premium.

        void SetTableData(const THPassGrade& row);
        void SetUserGrade(std::int32_t userGrade, bool buyPremium);
        const THRewardList* RewardOf(Track track) const { return track == Track::Normal ? nRewardItem : pRewardItem; }
        /// Whether the track has a reward that is earned and not taken yet.
        bool IsWaiting(Track track) const {
            return RewardOf(track) && state[track == Track::Premium] == ClearState::Cleared;
        }
    };
    /// By their numbers, in the order of the table.
    using Grades = engine::OrderedMap<std::int32_t, std::shared_ptr<GradeData>>;
    using Hook = engine::Callback<>;
    template <class Response>
    using ResponseCallback = std::function<void(bool succeeded, const Response& response)>;

    // The season. Its number is below 1 before the first one, and stays when a season ends without another.

    std::int32_t currentSeasonNo() const { return m_season.spNo; }
    bool IsSeasonRunning() const { return currentSeasonNo() > 0 && !m_isOver; }
    std::int32_t currentSeasonGroup() const { return m_season.spGrp; }
    const std::string& title() const { return m_season.title.Get(); }
    std::int64_t startTime() const { return m_season.sTime; }
    std::int64_t endTime() const { return m_season.eTime; }
    const std::shared_ptr<PostReward>& exchangeRewardInfo() const { return m_season.rReward; }
    const std::shared_ptr<SeasonPassData::Path>& resPath() const { return m_season.resPath; }
    const Grades& seasonGradeItemDic() const { return m_grades; }
    /// The number of the last grade.
    std::int32_t lastIndex() const { return m_lastIndex; }
    /// The exchange points that a lucky box costs.
    std::int32_t SPASS_FULLRANK_POINT() const { return m_fullRankPoint; }

    // The player in it.

    std::int32_t userPlaySeasonNo() const { return m_user.nowSpNo; }
    std::int32_t userSeasonNo() const { return m_user.spNo; }
    std::int32_t userSeasonPoint() const { return m_user.spPnt; }
    std::int32_t userExchangePoint() const { return m_user.exchgPnt; }
    bool seasonComplete() const { return m_user.comYN > 0; }
    bool buyPremiumPass() const { return m_user.buyYN > 0; }
    /// The keys of the grades whose reward is taken, as the next.
    const std::vector<std::int32_t>& reward() const { return m_user.rw; }
    const std::vector<std::int32_t>& premiumReward() const { return m_user.prw; }
    /// The grade in progress; one past the last in a complete season.
    std::int32_t userSeasonGrade() const { return m_userGrade; }
    /// The grade that the player had before the last rise.
    std::int32_t userSeasonPrevGrade() const { return m_userPrevGrade; }
    /// The highest complete grade, and at least 1.
    std::int32_t userSeasonGradeView() const { return std::max(1, std::min(m_userGrade - 1, m_lastIndex)); }
    /// The gauge of the grade in progress stands at `currentPoint` of `nextPoint`.
    std::int32_t currentPoint() const { return m_currentPoint; }
    std::int32_t nextPoint() const { return m_nextPoint; }
    /// A new season has begun since the season's screen was last opened.
    bool isFirst() const { return m_isFirst; }
    /// The view of a risen grade is due.
    bool isShowUpgrade() const { return m_isShowUpgrade; }
    /// All rewards are being taken.
    bool isReceived() const { return m_isReceived; }
    /// What was left of the last season, until it has been shown.
    const std::vector<std::shared_ptr<BaseItemData>>& prevRewards() const { return m_prevRewards; }

    /// Screens refresh after each change of the points, and play their animation once the last season is dealt with.
    void AddRefreshCallback(const Hook& callback, const Hook& playAnimation = {});
    void RemoveRefreshCallback(const Hook& callback, const Hook& playAnimation = {});
    void InvokeCallback() const { m_onRefreshCallbacks.Call(); }

    // What the server tells. Null changes nothing.

    /// Another season than the held one starts from its first grade.
    void SetSeasonData(const std::shared_ptr<SeasonPassData>& sp);
    /// A rise to grade 3 or more opens its view with `showPopup`; with `callBackPopup` it waits for `OpenUpgradeUI`.
    void SetSeasonPassInfo(const std::shared_ptr<SeasonPassInfo>& spInfo, bool showPopup, bool callBackPopup);
    void PrevSeasonPassRewards(const SeasonPassInfo& lastSp, std::int32_t lastSeasonGroup);

    // Requests.

    /// Whether there is room for it. If there isn't, the player is told.
    static bool IsPossibleToGetReward(const THRewardList* rewardInfo);
    /// False, and nothing is sent, without room.
    bool GetSeasonPassReward(const GradeData& gradeData, Track type,
                             ResponseCallback<GetSeasonPassRewardResponse> callback = nullptr);
    /// Takes all that wait and have room, one after the other, and shows them in one popup.
    bool GetSeasonPassRewardAll();
    void RequestExchangeSeasonPoint(std::int32_t makeCnt,
                                    ResponseCallback<ExchangeSeasonPointResponse> callback = nullptr);
    void RequestSeasonPassLobby(ResponseCallback<SeasonPassLobbyResponse> callback = nullptr);

    // Checks. Without a season any points pass.

    /// Whether that many more don't pass the last grade. In a complete season only the shop's are refused.
    bool CheckNeedPoint(std::int32_t point, bool shopItem) const;
    /// Whether the last grade is still out of reach with these points, or the season is complete.
    bool CheckRewardAllNeedPoint(std::int32_t point) const;
    bool CheckLuckyBoxExchange() const { return userExchangePoint() >= m_fullRankPoint; }
    bool CheckReceiveReward() const;
    bool CheckLobbyNewMark() const { return m_isFirst || (currentSeasonNo() > 0 && userSeasonPoint() == 0); }
    /// The number of the grade with that key, or with `isCurRank` of the one before it. 0 for none.
    std::int32_t GetSeasonGradeForLog(std::int32_t gradeKey, bool isCurRank) const;

    // Views.

    /// Shows the risen grade, if that is due.
    void OpenUpgradeUI();
    engine::Routine OpenGradeUpUI(std::function<void()> closeViewCallback);
    /// The season's comic, and then what was left of the last season.
    void PlayWebtoon();
    void OpenPrevRewardsPopup();
    /// The last season is dealt with.
    void OpenTreasurePassAdUI();
    void ClearPrevRewards() { m_prevRewards.clear(); }

protected:
    void OnDestroy() override;

private:
    /// The points at which a grade is complete; none where there is no such grade.
    std::optional<std::int32_t> NeedPoint(std::int32_t grade) const;
    /// Another season doesn't go on from the last one's grade.
    void BeginAtOwnGrade();
    void UpdateProgress();
    void TakeSeasonInfo(const BuyGoodsResponse& response, bool showPopup);
    engine::Routine GetRewardAll();
    void ShowRewards(const RecordList<RewardInfo>& rewards, bool showNotice) const;

    void OnReceiveSeason(const LoginResponse& response);
    void OnReceiveSeasonData(const AccessRewardResponse& response);
    void OnReceiveSeasonInfo(const BuyGoodsResponse& response) { TakeSeasonInfo(response, true); }
    void OnReceiveBuyGoodsSeasonInfo(const BuyGoodsResponse& response) { TakeSeasonInfo(response, false); }
    void OnReceiveSeasonLobby(const SeasonPassLobbyResponse& response);
    void OnReceiveGetSeasonPassReward(const GetSeasonPassRewardResponse& response);

    SeasonPassData m_season;
    bool m_hasSeason = false;
    bool m_isOver = false;
    Grades m_grades;
    std::int32_t m_lastIndex = 0;
    std::int32_t m_fullRankPoint = 99;

    SeasonPassInfo m_user;
    std::int32_t m_userGrade = 1;
    std::int32_t m_userPrevGrade = -1;
    std::int32_t m_currentPoint = 0;
    std::int32_t m_nextPoint = 0;
    bool m_isFirst = false;
    bool m_isShowUpgrade = false;
    bool m_isReceived = false;
    std::vector<std::shared_ptr<BaseItemData>> m_prevRewards;
    std::int32_t m_prevSeasonNo = -1; // of which the server has told what was left
    engine::RoutineHandle m_showingPrevRewards;

    engine::BoundEvent<> m_onRefreshCallbacks;
    engine::BoundEvent<> m_playAnimationCallback;
};

} // namespace game
