/// Tells the maker's log service what happens in the game: `GameLogs.h` lists the logs, and `events/` fills them.
///
/// Most come from the servers' replies, which it hears before the holders do. What was gained or spent follows as logs
/// of its own, and so does a step of FunnelLog.csv; marketing events are rows of EventLog.csv. A log that can't be
/// built is an error in the client's own log, and the caller goes on.
#pragma once

#include "assets/patch/PatchState.h"
#include "core/CustomEventManager.h"
#include "core/Singleton.h"
#include "logs/ZTLogBuilder.h"
#include "net/http/MessageListener.h"

#include <functional>

namespace game {

class GTable;
class QuestData;
struct GameLog;
struct THFunnelLog;
struct AbilityActivateByItemResponse;
struct AcceptFriendResponse;
struct AcquireFriendshipPointResponse;
struct AcquireMailItemResponse;
struct BuyGoodsResponse;
struct ChangeMedalNameResponse;
struct ChangeUserCharacterResponse;
struct ChangeUserFrameResponse;
struct ChangeUserIntroMessageResponse;
struct ChangeUserNickResponse;
struct ChargeEnergyByItemResponse;
struct ChoiceItemResponse;
struct CompleteGeneralPageResponse;
struct CompleteLegendPageResponse;
struct CompleteQuestResponse;
struct CreateUserCharacterResponse;
struct CustomUserLobbyResponse;
struct DeleteFriendResponse;
struct EnchantItemResponse;
struct EquipItemResponse;
struct ExchangeSeasonPointResponse;
struct ExchangeWantedItemResponse;
struct ExpUpFennikByItemResponse;
struct ExpandInventoryResponse;
struct FennikLevelUpResponse;
struct FinishStageForNewMedalResponse;
struct FinishStageResponse;
struct FriendLobbyLikeItResponse;
struct FusionResponse;
struct GetAttendanceInfoResponse;
struct GetQuestRewardResponse;
struct GetSeasonPassRewardResponse;
struct LoginResponse;
struct MedalInfoResponseBundle;
struct MurrowTrainFinishResponse;
struct NonSyncPVPFinishResponse;
struct NonSyncPVPGetReplayDataResponse;
struct NonSyncPVPRefreshMatchListResponse;
struct NonSyncPVPRewardResetResponse;
struct NonSyncPVPStartResponse;
struct PostData;
struct PreLoginResponse;
struct RandomPickByItemResponse;
struct RankUpResponse;
struct ReadNoticeResponse;
struct ResStartGame;
struct ReviveAndHealByItemResponse;
struct ReviveStageResponse;
struct SellItemResponse;
struct SellMedalResponse;
struct SendFriendShipPointResponse;
struct SkillUpFennikByItemResponse;
struct SkillUpFennikResponse;
struct StartStageForNewMedalResponse;
struct StartStageResponse;
struct SyncPVPFinishResponse;
struct SyncPVPRewardResetResponse;
struct UnlockUserCharPartsResponse;
struct UnlockUserFramePartsResponse;
struct UnlockUserLobbyPartResponse;
struct WantedStageInfo;

class ZTLogManager : public Singleton<ZTLogManager>, public IMessageListener, public IEventListener {
    ENGINE_RECORD(ZTLogManager)

public:
    using PatchState = game::PatchState;
    using MaterialItem = ZTLogBuilder::MaterialItem;
    using UnpackedReward = ZTLogBuilder::UnpackedReward;

    // Stored for the device: the version at the last patch's start, and the files that were patched with it.
    static constexpr std::string_view SavedAppVersionKey = "SAVED_APP_VERSION";
    static constexpr std::string_view SavedPatchCountKey = "SAVED_PATCH_COUNT";

    void Initialization() override;
    void Finalization() override;

    /// Once in a process.
    void AppOpen();
    void AppRestart();
    /// Logs the new day that began within a session.
    void RefreshLogin();
    void PatchStart(PatchState patchType);
    void PatchContinue(PatchState patchType, std::string_view fileName);
    void PatchEnd(PatchState patchType);
    void FailedPatch(std::string_view fileName);
    void ChannelConnect();
    void ChannelDisconnect();
    void DeleteUserSlot(std::int64_t userNo, std::int32_t targetSlot, std::int32_t remainSlot);
    void GameSettings(int setBgm, int setSe, int setKeepScreen, int setGraphic, int setFrame, int setResolution,
                      int setEffect, int setPushNotice, int setPushGame);

    void LobbyScreenshot();
    void LobbyDialog(const engine::Ref<QZMedal>& medal);
    /// Once for each player.
    void ShopFirstOpen();
    void TutorialStart(std::int32_t qID, bool isSkip);
    void QuestComplete(const std::vector<std::int32_t>& qID);
    void CollectNewMedal(const MedalInfoResponseBundle& bundle);
    void ReplayDialog(std::int32_t dialogLibraryID);
    void FriendVisit(std::int64_t targetFriend);
    void FriendScreenshot(std::int64_t targetFriend);
    void SendInvitation();

    /// Without it nothing is sent. What is stored or counted changes all the same.
    static bool EnableZTLog();
    /// The player's number; empty for nobody.
    static std::string GetPcSeq();
    /// Sends it, then a log for each thing that was gained or spent, then the step of the funnel that it reaches.
    void SendGameLog(std::int32_t logId, std::int32_t detailId, const std::string& pcSeq,
                     const ZTLogBuilder& logBuilder);

    /// What a mail or a quest promises, with its packages and bonuses opened.
    struct Rewards {
        /// Amounts of one kind of wealth add up.
        void Add(TableEnum::ItemType itemType, std::int32_t itemID, std::int32_t amount);

        std::vector<UnpackedReward> unpackedRewards;
        ZTLogBuilder::GoodsRewards goodsRewards;
    };
    static Rewards GetMailRewards(TableEnum::ItemType itemType, std::int32_t itemID, std::int32_t get);
    static Rewards GetQuestRewards(const QuestData& questData);

    const engine::ClassTable& GetClass() const override { return Class(); }
    MessageListener* Listener() override { return m_listener.get(); }

private:
    friend Singleton;
    template <class T>
    using Record = ZTLogBuilder::Record<T>;
    using Fill = std::function<void(ZTLogBuilder& log)>;
    struct Start;
    struct End;

    static constexpr const char* funnelLogTablePath = "Table/FunnelLog";

    ZTLogManager() = default;

    /// Opens the log, has it filled and sends it; nothing of that while logs are off.
    void Send(const GameLog& kind, const Fill& fill = nullptr, const std::string& pcSeq = GetPcSeq());
    void SendGetUseLog(std::int32_t logId, std::int32_t detailId, const std::string& pcSeq,
                       const ZTLogBuilder& logBuilder);
    bool LoadFunnelLogTable();
    void SendFunnelLog(std::int32_t logId, std::int32_t detailId, const std::string& pcSeq,
                       const ZTLogBuilder::Map& map);
    static bool FindFunnelLog(const THFunnelLog& row, std::int32_t logId, std::int32_t detailId,
                              const ZTLogBuilder::Map& map);

    // The account
    void OnRecvPreLogin(const PreLoginResponse& reply);
    void OnRecvLogin(const LoginResponse& reply);
    void OnFirstLobbyEnterEvent() { Login(); }
    void Login();
    void MyInfo();
    void UserLevelUp(Record<AccountLevelInfo> levelInfo, Record<EnergyInfo> energyInfo);

    // The avatar, the lobby and the profile
    void OnRecvCreateUserCharacter(const CreateUserCharacterResponse& reply);
    void OnRecvChangeUserCharacter(const ChangeUserCharacterResponse& reply);
    void OnRecvUnlockUserCharParts(const UnlockUserCharPartsResponse& reply);
    void OnRecvCustomUserLobby(const CustomUserLobbyResponse& reply);
    void OnRecvUnlockUserLobbyPart(const UnlockUserLobbyPartResponse& reply);
    void OnRecvChangeLobbyDeck(const HttpResponsePacket& reply);
    void OnRecvChangeNickName(const ChangeUserNickResponse& reply);
    void OnRecvChangeUserFrame(const ChangeUserFrameResponse& reply);
    void OnRecvUnlockUserFrame(const UnlockUserFramePartsResponse& reply);
    void OnRecvChangeIntroMessage(const ChangeUserIntroMessageResponse& reply);
    void UserFrameUnlock(std::int32_t frameID, std::int64_t gold, Record<CashInfo> cInfo);

    // The shop and items
    void OnRecvBuyGoods(const BuyGoodsResponse& reply);
    void OnRecvChargeEnergyByItem(const ChargeEnergyByItemResponse& reply);
    void OnRecvRandomPickByItem(const RandomPickByItemResponse& reply);
    void OnRecvChoiceItem(const ChoiceItemResponse& reply);
    void OnRecvExpandInventory(const ExpandInventoryResponse& reply);
    void OnRecvSellItem(const SellItemResponse& reply);
    void OnRecvAbilityActivateByItem(const AbilityActivateByItemResponse& reply);
    void OnRecvReviveAndHealByItem(const ReviveAndHealByItemResponse& reply);
    void OnRecvEnchantItem(const EnchantItemResponse& reply);
    void OnRecvEquipItem(const EquipItemResponse& reply);
    void EquipOrUnequipItem(Record<MedalInfo> medalInfo, std::int64_t gold);

    // Battles
    void OnRecvStartStage(const StartStageResponse& reply);
    void OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& reply);
    void OnRecvStartGame(const ResStartGame& packet);
    void OnRecvFinishStage(const FinishStageResponse& reply);
    void OnRecvMurrowTrainFinish(const MurrowTrainFinishResponse& reply);
    void OnRecvFinishNonSyncPvP(const NonSyncPVPFinishResponse& reply);
    void OnRecvFinishPvP(const SyncPVPFinishResponse& reply);
    void OnRecvAsyncPvPRelay(const NonSyncPVPGetReplayDataResponse& reply);
    void OnRecvNonSyncPVPRefreshMatchList(const NonSyncPVPRefreshMatchListResponse& reply);
    void OnRecvReviveStage(const ReviveStageResponse& reply);
    void OnRecvSyncPVPRewardReset(const SyncPVPRewardResetResponse& reply);
    void OnRecvNonSyncPVPRewardReset(const NonSyncPVPRewardResetResponse& reply);
    void OnRecvStartStageForNewMedal(const StartStageForNewMedalResponse& reply);
    void OnRecvFinishStageForNewMedal(const FinishStageForNewMedalResponse& reply);
    void GameStart(const Start& start);
    void GameEnd(const End& end);
    void GameEnd_Stage(const FinishStageResponse& reply, std::string_view myDeckHpInfo);
    void StageMedalLevelUp(const RecordList<MedalInfo>& medals);
    void WantedOpen(Record<WantedStageInfo> wantedStageInfo);

    // Medals
    void OnRecvSellMedal(const SellMedalResponse& reply);
    void OnRecvExchangeWantedItem(const ExchangeWantedItemResponse& reply);
    void OnRecvFusionFennik(const FusionResponse& reply);
    void OnRecvExpUpFennikByItem(const ExpUpFennikByItemResponse& reply);
    void OnRecvFennikLevelUp(const FennikLevelUpResponse& reply);
    void OnRecvRankUpFennik(const RankUpResponse& reply);
    void OnRecvSkillUpFennikByItem(const SkillUpFennikByItemResponse& reply);
    void OnRecvSkillUpFennik(const SkillUpFennikResponse& reply);
    void OnRecvChangeMedalName(const ChangeMedalNameResponse& reply);

    // Rewards
    void OnRecvCompleteQuest(const CompleteQuestResponse& reply);
    void OnReceiveGetQuestReward(const GetQuestRewardResponse& reply);
    void OnRecvReceivePost(const AcquireMailItemResponse& reply);
    void OnRecvReceiveNoticePost(const ReadNoticeResponse& reply);
    void OnRecvGetAttendanceInfo(const GetAttendanceInfoResponse& reply);
    void OnRecvGetSeasonPassReward(const GetSeasonPassRewardResponse& reply);
    void OnRecvExchangeSeasonPoint(const ExchangeSeasonPointResponse& reply);
    void OnRecvCompleteGeneralPage(const CompleteGeneralPageResponse& reply);
    void OnRecvCompleteLegendaryPage(const CompleteLegendPageResponse& reply);
    template <class Reply>
    void MailReward(std::int32_t seq, const PostData& mail, const Reply& reply);

    // Friends
    void OnRecvAcquireFriendshipPoint(const AcquireFriendshipPointResponse& reply);
    void OnRecvAcceptFriend(const AcceptFriendResponse& reply);
    void OnRecvDeleteFriend(const DeleteFriendResponse& reply);
    void OnRecvFriendshipPoint(const SendFriendShipPointResponse& reply);
    void OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& reply);
    void SendBuddyLog(const GameLog& kind, std::int64_t userNo);

    std::unique_ptr<MessageListener> m_listener;
    std::shared_ptr<GTable> m_funnelLogTable;
    // These two outlast a reset.
    bool m_sendAppOpenLog = false;
    float m_patchStartTime = 0.0f;
};

} // namespace game
