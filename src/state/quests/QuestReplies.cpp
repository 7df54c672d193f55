// The quest holder's requests, and how the server's replies are merged into its lists.
#include "state/quests/QuestTF.h"

#include "logs/MarketingLogManager.h"
#include "logs/ZTLogManager.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/QuestPackets.h"
#include "records/items/ItemData.h"
#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/game/Plugins.h"
#include "state/inventory/InvenTF.h"
#include "state/quests/QuestExtension.h"
#include "tables/GTableMng.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

// clang-format off
CLASS_TABLE(QuestTF,
            METHOD(OnReceiveQuestsWhenLogin), PROTOCOL_METHOD("Login", Last),
            METHOD(OnRecvFriendLobbyLikeIt), PROTOCOL_METHOD("FriendLobbyLikeIt", First),
            METHOD(OnReceiveQuestsWhenGetQuestList), PROTOCOL_METHOD("GetQuestList", First),
            METHOD(OnReceiveQuestsWhenCompleteQuest), PROTOCOL_METHOD("CompleteQuest", First),
            METHOD(OnReceiveQuestsWhenStartOrFinishStage), PROTOCOL_METHOD("FinishStage", Third),
                PROTOCOL_METHOD("StartStage", First), PROTOCOL_METHOD("NonSyncPVPStart", First),
                PROTOCOL_METHOD("NonSyncPVPFinish", First), PROTOCOL_METHOD("NonSyncPVPRewardReset", First),
                PROTOCOL_METHOD("SyncPVPFinish", First), PROTOCOL_METHOD("SyncPVPRewardReset", First),
                PROTOCOL_METHOD("MurrowTrainStart", First), PROTOCOL_METHOD("MurrowTrainFinish", First),
                PROTOCOL_METHOD("FinishStageForNewMedal", First),
            METHOD(OnReceiveQuestsWhenGetQuestReward), PROTOCOL_METHOD("GetQuestReward", Second),
                PROTOCOL_METHOD("RankUpFennik", First), PROTOCOL_METHOD("ExpUpFennikByItem", First),
                PROTOCOL_METHOD("FriendList", First), PROTOCOL_METHOD("AcceptFriend", First),
                PROTOCOL_METHOD("SendFriendshipPoint", First), PROTOCOL_METHOD("SkillUpFennik", First),
                PROTOCOL_METHOD("SkillUpFennikByItem", First), PROTOCOL_METHOD("ExchangeWantedItem", First),
                PROTOCOL_METHOD("EnchantItem", First), PROTOCOL_METHOD("AcquireMailItem", First),
                PROTOCOL_METHOD("BuyGoods", First), PROTOCOL_METHOD("NonSyncPVPEnterLobby", First),
                PROTOCOL_METHOD("FennikLevelup", First), PROTOCOL_METHOD("ChargeEnergyByItem", First),
                PROTOCOL_METHOD("FusionFennik", First), PROTOCOL_METHOD("ChangeUserCharacter", First),
                PROTOCOL_METHOD("ChangeUserNick", First), PROTOCOL_METHOD("ExpandInventory", First),
                PROTOCOL_METHOD("NonSyncPVPRefreshMatchList", First), PROTOCOL_METHOD("ReviveStage", First),
                PROTOCOL_METHOD("UnlockUserCharParts", First), PROTOCOL_METHOD("UnlockUserLobbyPart", First),
                PROTOCOL_METHOD("SellMedal", First), PROTOCOL_METHOD("SellItem", First),
                PROTOCOL_METHOD("EquipItem", First), PROTOCOL_METHOD("CompleteGeneralPage", First),
                PROTOCOL_METHOD("CompleteLegendPage", First), PROTOCOL_METHOD("AcquireFriendshipPoint", First),
                PROTOCOL_METHOD("AbilityActivateByItem", First), PROTOCOL_METHOD("RandomPickByItem", First),
                PROTOCOL_METHOD("ChoiceItem", First), PROTOCOL_METHOD("GetSeasonPassReward", First),
                PROTOCOL_METHOD("ExchangeSeasonPoint", First), PROTOCOL_METHOD("ReadNotice", First),
                PROTOCOL_METHOD("ReviveAndHealByItem", First))
// clang-format on

namespace {

// A mission whose time has come is moved this far past the server's clock, so at 1000 its next
// time becomes 1008 and it isn't due again before then.
constexpr std::int64_t SecondsUntilNextAsk = 8;

// The reply carries the state as a plain number. The cast checks no range, so a number without a
// named state simply compares unequal to the named ones.
QuestClearState StateOf(const QuestInfo& info) {
    return static_cast<QuestClearState>(info.qst);
}

// Null counts as not moved, so the result of a lookup can be passed in unchecked. A change of
// either the count or the state is enough.
bool HasMoved(const QuestRef& quest, const QuestInfo& info) {
    return quest && (quest->current() != info.qcnt || quest->clearState() != StateOf(info));
}

// Gathers the quests into a list of their own, so callers may change or remove them without
// disturbing the walk. A next time equal to `now` is already past, and `Never` marks a quest
// without one, which must not be compared as a time.
Quests QuestsPastTheirTime(std::span<QuestListForData* const> lists, std::int64_t now) {
    Quests found;
    for (const QuestList* list : lists)
        for (const QuestRef& quest : *list)
            if (quest->nextTime() != QuestData::Never && quest->nextTime() <= now) found.push_back(quest);
    return found;
}

void PostRewardRequest(const QuestTF::QuestIDs& ids, QuestTF::RewardCallback callback) {
    SessionManager::Instance().RequestHttpPost<GetQuestRewardResponse>(GetQuestRewardRequest(ids), std::move(callback));
}

} // namespace

// Stops at the first reward that doesn't fit. A quest without rewards passes, as there is nothing
// to find room for.
bool QuestTF::IsPossibleToGetReward(const QuestData& quest) {
    const auto rewards =
        BaseItemData::GetRewardData(TableEnum::rewardType::REWARD_QUEST, quest.questID, quest.rewardUserXp());
    return std::ranges::all_of(rewards, [](const std::shared_ptr<BaseItemData>& reward) {
        return InvenTF::CheckInventoryToGetItem(reward->ItemType(), reward->ItemID(), reward->Quantity(), true);
    });
}

// False means that nothing was sent and the callback won't be called. True means just that the
// request is on its way: whether it succeeded is told to the callback.
bool QuestTF::GetReward(const QuestData& quest, RewardCallback callback) {
    if (!IsPossibleToGetReward(quest)) return false;
    PostRewardRequest({quest.questID}, std::move(callback));
    return true;
}

// All or nothing: one quest whose reward doesn't fit stops the request for the others too.
// `doNotCheckInventory` waives the medal check alone, not the check of each quest's rewards.
bool QuestTF::GetRewards(const Quests& quests, RewardCallback callback, bool doNotCheckInventory) {
    QuestIDs ids;
    for (const QuestRef& quest : quests) {
        if (!IsPossibleToGetReward(*quest)) return false;
        ids.push_back(quest->questID);
    }
    // An empty list ends here before the medal inventory is asked, so having nothing to collect
    // doesn't run that check.
    if (ids.empty() || (!doNotCheckInventory && !MedalInven::CheckInvenToGet(true, 1))) return false;
    PostRewardRequest(ids, std::move(callback));
    return true;
}

// `quests` is filled before the inventory is looked at, so the caller has the list even when the
// answer is false and nothing was sent.
bool QuestTF::GetAchievementRewards(TableEnum::AchvCategory category, Quests& quests, RewardCallback callback) {
    // The text names a search whose result is remembered. The condition depends on the category,
    // so the category has to be part of the name, or one category would get another's
    // achievements.
    quests = playingOrWaitingAchievements.FindAll(
        "clearedAchievements:" + std::string(engine::EnumText(category)),
        [category](const QuestData& quest) {
            return quest.isNewAchievement() && quest.achievementCategory() == category;
        },
        true);
    return GetRewards(quests, std::move(callback));
}

// A skipped quest is noted when the request goes out, so whatever runs on the reply already finds
// it through `IsSkipQuests`.
void QuestTF::CompleteQuest(std::int32_t questID, bool isSkip, std::function<void(bool)> action) {
    if (isSkip) m_skipQuests.push_back(questID);
    CompleteQuestRequest request;
    request.qID = questID;
    SessionManager::Instance().RequestHttpPost(request, std::move(action));
}

// The callback just hears of the reply. Merging it into the lists is the work of the handler that
// the class table ties to "GetQuestList".
void QuestTF::GetList(std::int32_t type, std::int32_t questID, std::int64_t delta,
                      std::function<void(bool, const GetQuestListResponse&)> callback) {
    SessionManager::Instance().RequestHttpPost<GetQuestListResponse>(
        GetQuestListRequest(type, questID, 0, delta, ServerNow()), std::move(callback));
}

// Takes the week's counts and reset time, and leaves the quests themselves to `SetQuestArray`. A
// reset time of 0 means the reply has none, and the known one stays.
void QuestTF::SetQuest(const Quest& quest) {
    // A list that is present replaces all counts, even if it is empty; an absent one keeps them.
    // With daily 4 and weekly 1 known, a reply with just weekly 2 leaves weekly 2 and no daily
    // count.
    if (quest.weekcc.IsPresent()) m_clearedCountsByType.clear();
    for (const auto& cleared : quest.weekcc)
        m_clearedCountsByType[static_cast<QuestType>(cleared->id)] = cleared->cc;
    if (quest.weekResetTime != 0) m_resetTime = quest.weekResetTime;
}

// The one way by which replies reach the lists. True means that the reply had a quest list, not
// that something changed; without one, the rewarded ids aren't recorded either.
bool QuestTF::SetQuestArray(const QuestIDs& rewardedIDs, const RecordList<QuestInfo>& questInfo, bool isNew) {
    if (!questInfo.IsPresent()) return false;
    for (const std::int32_t id : rewardedIDs)
        AddRewardedQuest(id);
    // Rewarded quests are told in two ways, by id and by an entry's state. Both must be recorded
    // before the steps below, which ask `IsRewarded` to decide what leaves the lists and which
    // table rows may enter.
    for (const auto& info : questInfo)
        if (StateOf(*info) == ClearState::Rewarded) AddRewardedQuest(info->qID);

    // Counted before anything is changed, since the table may add achievements even when the reply
    // itself is empty, and the screens must hear of that.
    const std::int32_t achievementCount = playingOrWaitingAchievements.Count();
    RemoveRewardedQuestsOrAchievementsInPlaying();
    AddOrSetQuestsOrAchievementsFromQuestInfo(questInfo, isNew);
    // Comes after the server's entries because it skips ids that are listed. An achievement the
    // server told of thus enters with its real count, and the table fills in the rest from their
    // beginning.
    AddAchievementsFromTable();
    // Must run before `RemoveEventQuests`, which looks at the season lists too. At 1000, a season
    // quest due at 990 is moved to 1008 here and so survives the next step; the other way round it
    // would be removed at once.
    const bool hasPostponed = AddNextTimeInMissionQuests();
    const bool hasExpired = RemoveEventQuests();

    // Both results were stored first because `||` stops at the first true: calls placed in this
    // condition would sometimes not run.
    if (!questInfo.empty() || !rewardedIDs.empty() || hasPostponed || hasExpired ||
        playingOrWaitingAchievements.Count() != achievementCount)
        OnRefreshCallback();
    return true;
}

// Searches first and removes afterwards, as removing changes the lists that are searched. Replayed
// quests are left out: they may have been rewarded long ago, yet must stay listed until the replay
// ends.
void QuestTF::RemoveRewardedQuestsOrAchievementsInPlaying() {
    const auto isRewarded = [this](const QuestData& quest) { return !quest.isDummy && IsRewarded(quest.questID); };
    Quests rewarded = playingOrWaitingQuests.FindAll(isRewarded, false);
    std::ranges::copy(playingOrWaitingAchievements.FindAll(isRewarded, false), std::back_inserter(rewarded));

    for (const QuestRef& quest : rewarded) {
        // Some types stay visible after their reward. They are marked instead of removed, and keep
        // their trigger; removing them would also erase the rewarded mark.
        if (QuestExtension::IsRemainingThoughRewarded(quest->questType())) {
            SetRewarded(*quest);
            continue;
        }
        RemoveQuestOrAchievement(quest);
        if (quest->hasTrigger()) QZQuestTriggerManager::Instance().RemoveQuestTrigger(quest->questID, true, false);
    }
}

// Brings the lists in line with the reply, entry by entry. A quest that moved is replaced by a new
// record, while an achievement keeps its record and is updated in place. Entries that didn't move
// change nothing.
void QuestTF::AddOrSetQuestsOrAchievementsFromQuestInfo(const RecordList<QuestInfo>& questInfo, bool isNew) {
    for (const auto& info : questInfo) {
        // Of a series of repeating quests, only the latest is listed.
        if (const std::int32_t series = info->questRepeat; series != 0)
            RemoveQuests(playingOrWaitingQuests.FindAll(
                "questRepeat" + std::to_string(series),
                [series](const QuestData& quest) { return quest.questRepeat() == series; }, false));

        // Just a cleared entry can be new, and just when the caller allows it. A quest that was
        // already listed and has moved loses the flag below.
        bool isNewQuest = isNew && StateOf(*info) == ClearState::Cleared;
        // With 2 listed and 3 in the reply, the old record goes and a new one is added at the end
        // of the loop. With equal numbers it stays, and the add below is refused because the id is
        // listed.
        if (const QuestRef quest = playingOrWaitingQuests.TryGetByQuestID(info->qID); HasMoved(quest, *info)) {
            RemoveQuest(quest);
            isNewQuest = false;
        } else if (const QuestRef achievement = playingOrWaitingAchievements.TryGetByQuestID(info->qID);
                   HasMoved(achievement, *info)) {
            achievement->Set(info, false);
            // The list can't see a change inside a record, so its remembered searches have to be
            // dropped by hand.
            playingOrWaitingAchievements.SetDirty();
            isNewQuest = false;
        }
        AddQuestOrAchievementFromQuestInfo(info, isNewQuest);
    }
}

bool QuestTF::AddNextTimeInMissionQuests() {
    const std::array lists{&playingOrWaitingMissionQuests, &seasonLimitedQuests, &seasonWeeklyQuests,
                           &seasonDailyQuests};
    const std::int64_t now = ServerNow();
    const Quests due = QuestsPastTheirTime(lists, now);
    if (due.empty()) return false;
    // The clock is capped before the addition, so the sum can't exceed `Never`. At 1000 the result
    // is 1008.
    for (const QuestRef& quest : due)
        quest->SetNextTime(std::min(now, QuestData::Never - SecondsUntilNextAsk) + SecondsUntilNextAsk);
    // The records were changed in place, so each list must forget what it remembered. Lists
    // without a due quest are marked too, which costs no more than a new search.
    for (QuestList* list : lists)
        list->SetDirty();
    return true;
}

bool QuestTF::RemoveEventQuests() {
    const std::array lists{&playingOrWaitingEventQuests, &seasonLimitedQuests, &seasonWeeklyQuests, &seasonDailyQuests};
    const Quests expired = QuestsPastTheirTime(lists, ServerNow());
    // The call takes its own copy, so `expired` can still be asked for the answer afterwards.
    RemoveQuests(expired);
    return !expired.empty();
}

// Ids without a table row, or whose row has an empty `boardAOS`, are passed over, so the reply's
// mixed list can be handed in as it is.
void QuestTF::ReportAchievement(const QuestIDs& comIDs) {
    for (const std::int32_t id : comIDs) {
        const THQuestList* row = GTableMng::Instance().Key2Item<THQuestList>(id);
        if (row && !row->boardAOS.empty()) Plugins::gameCenter().ReportAchievement(row->boardAOS, 100);
    }
}

// The shared path of most replies. A failed reply changes nothing and raises nothing, while a
// successful one without quests still raises `onGetRewards`.
void QuestTF::OnReceiveQuests(const GetQuestRewardResponse& response) {
    if (!response.IsSuccess()) return;
    if (const std::shared_ptr<Quest>& quest = response.quest) {
        if (const QuestIDs cleared = GetCompleteQuest(quest); !cleared.empty()) {
            ZTLogManager::Instance().QuestComplete(cleared);
            MarketingLogManager::Instance().CheckEvent(TableEnum::goalValueType::QuestID, cleared);
        }
        // The counts go first because `SetQuestArray` calls the refresh callbacks, which should
        // find the new counts already in place.
        SetQuest(*quest);
        SetQuestArray(quest->comIDs, quest->qInfo, true);
        ReportAchievement(quest->comIDs);
    }
    onGetRewards.Call();
}

// Passes false for `isNew`, so quests cleared in an earlier session aren't announced as new.
void QuestTF::OnReceiveQuestsWhenLogin(const LoginResponse& response) {
    if (!response.IsSuccess()) return;
    if (response.accountInfo) m_lastMainQuestID = response.accountInfo->lastMainQuestID;
    if (response.quest) {
        SetQuest(*response.quest);
        SetQuestArray(response.quest->comIDs, response.quest->qInfo, false);
    }
    // Counted after the lists are filled, and also when the reply brought no quests.
    CheckAndAddQuests_CountLogIn(1);
}

// Merges like `OnReceiveQuests`, but marks nothing as new, logs nothing and doesn't raise
// `onGetRewards`.
void QuestTF::OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& response) {
    if (!response.IsSuccess() || !response.quest) return;
    SetQuest(*response.quest);
    SetQuestArray(response.quest->comIDs, response.quest->qInfo, false);
    ReportAchievement(response.quest->comIDs);
}

// The client's own counts are dropped before the merge, so the refresh callbacks see the server's
// numbers. After a failed reply they are kept.
void QuestTF::OnReceiveQuestsWhenStartOrFinishStage(const GetQuestRewardResponse& response) {
    if (response.IsSuccess()) ResetCurrentInClient();
    OnReceiveQuests(response);
}

void QuestTF::OnReceiveQuestsWhenCompleteQuest(const CompleteQuestResponse& response) {
    if (!response.IsSuccess() || !response.quest) return;
    SetQuest(*response.quest);

    // A copy, because the reply is const and an entry may have to be added.
    RecordList<QuestInfo> entries = response.quest->qInfo;
    // Without a list `SetQuestArray` would return at once and the completed quest would stay. So
    // an entry that says "rewarded" is made up for it.
    if (!entries.IsPresent()) {
        QuestInfo completed{.qID = response.qID.empty() ? QuestData::NO_ID : response.qID.front(),
                            .qst = static_cast<std::int32_t>(ClearState::Rewarded)};
        // Carries the known counts over, so that the made entry differs in its state alone. A
        // quest known at 3 is told as 3 and rewarded, not as 0.
        if (const QuestRef known = FindQuestOrAchievement(completed.qID)) {
            completed.qcnt = known->current();
            completed.rcnt = known->repeatCount();
        }
        entries.push_back(std::make_shared<QuestInfo>(completed));
    }
    SetQuestArray(response.quest->comIDs, entries, true);
    ReportAchievement(response.quest->comIDs);
}

} // namespace game
