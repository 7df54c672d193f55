// The logs of quests, mail, attendance, the season pass and the collection book.
#include "logs/GameLogs.h"
#include "logs/ZTLogManager.h"
#include "net/packets/EventPackets.h"
#include "net/packets/MailPackets.h"
#include "net/packets/QuestPackets.h"
#include "state/Holder.h"
#include "state/mail/PostTF.h"
#include "state/quests/QuestTF.h"
#include "state/shop/ShopTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/RewardRows.h"

namespace game {

namespace {

ZTLogBuilder& AddGainedThings(ZTLogBuilder& log, const auto& reply) {
    // The one item list goes to both the equipment and the consumables; telling the two kinds
    // apart is left to those methods.
    return log.AddArrGetMedal(reply.medals).AddArrGetEquip(reply.items).AddArrGetConsume(reply.items);
}

ZTLogBuilder& AddGainedMoneyAndThings(ZTLogBuilder& log, const auto& reply) {
    // These are templates over the reply, so a reply without one of the fields used here does not
    // compile. That is why OnRecvCompleteGeneralPage, which logs no friendship points or PVP
    // coins, adds its money itself and calls AddGainedThings.
    log.AddGetGold(reply.gold).AddGetCash(reply.cInfo).AddGetCashPay(reply.cInfo);
    return AddGainedThings(log.AddGetFriendshipPoint(reply.fsPnt).AddGetPVPCoin(reply.pvpCoin), reply);
}

ZTLogBuilder& AddPassGains(ZTLogBuilder& log, const auto& reply) {
    // Adds the two kinds of energy before the shared gains and closes with the season pass, for
    // claiming a pass reward as well as for exchanging points.
    log.AddGetEnergy(reply.eInfo).AddGetPVPEnergy(reply.pbInfo);
    return AddGainedMoneyAndThings(log, reply).AddSeasonPassInfo(reply.spInfo);
}

} // namespace

// Unpacking

void ZTLogManager::Rewards::Add(TableEnum::ItemType itemType, std::int32_t itemID, std::int32_t amount) {
    // For Goods the item id is the kind of wealth, and amounts of the same kind are summed: lines
    // of 100 and 50 of one kind leave a single 150. Other rewards keep one entry per line, even
    // when an id repeats.
    if (itemType == TableEnum::ItemType::Goods)
        goodsRewards[static_cast<WealthType>(itemID)] += amount;
    else
        unpackedRewards.push_back({itemType, itemID, amount});
}

// Turns what is attached to a mail into the rewards it really holds. A package is replaced by its
// lines, a Shop_Bonus by its two goods, and anything else is kept as it is. An unknown package
// gives empty rewards.
ZTLogManager::Rewards ZTLogManager::GetMailRewards(TableEnum::ItemType itemType, std::int32_t itemID,
                                                   std::int32_t get) {
    using ItemType = TableEnum::ItemType;
    const ShopTF& shop = Holder<ShopTF>();
    Rewards rewards;
    const auto add = [&](ItemType type, std::int32_t id, std::int32_t amount) {
        // A bonus id names a shop row with its own values and quantities, so the amount passed in
        // is not used for it. One bonus becomes two Goods entries, the item and its extra, and an
        // id without a row adds nothing.
        if (type != ItemType::Shop_Bonus) return rewards.Add(type, id, amount);
        if (const auto bonus = shop.GetBonusItem(id)) {
            rewards.Add(ItemType::Goods, bonus->itemValue, bonus->itemQty);
            rewards.Add(ItemType::Goods, bonus->bonusValue, bonus->bonusQty);
        }
    };
    if (itemType != ItemType::Package) {
        add(itemType, itemID, get);
    } else if (const ShopTF::Package* package = shop.GetShopPackageList(itemID)) {
        // Lines go through the same lambda, so a bonus inside a package is opened too. A package
        // inside a package is not; it would be listed as a single reward.
        for (const auto& line : *package)
            add(static_cast<ItemType>(line->itemType), line->itemValue, line->itemQty);
    }
    return rewards;
}

// Works out the rewards of one quest from the tables, since a reply can cover several quests at
// once. Groups sharing the contents id but of another reward type are passed over, as are groups
// whose reward row is not found.
ZTLogManager::Rewards ZTLogManager::GetQuestRewards(const QuestData& questData) {
    const GTableMng& tables = GTableMng::Instance();
    Rewards rewards;
    for (const THRewardGroup* group : tables.Value2Items<THRewardGroup>("contentsID", questData.questID)) {
        if (group->rewardType != TableEnum::rewardType::REWARD_QUEST) continue;
        // The amount logged is the lower bound of the row's quantity.
        if (const THRewardList* reward = tables.Value2Item<THRewardList>("rewardListID", group->rewardListID))
            rewards.Add(reward->itemType, reward->itemValue, reward->itemQtyMin);
    }
    return rewards;
}

// Quests

void ZTLogManager::TutorialStart(std::int32_t qID, bool isSkip) {
    Send(GameLogs::TutorialStart, [&](ZTLogBuilder& log) { log.AddToMap("QuestID", qID).AddToMap("Skip", isSkip); });
}

void ZTLogManager::QuestComplete(const std::vector<std::int32_t>& qID) {
    Send(GameLogs::QuestComplete, [&](ZTLogBuilder& log) { log.AddArrQuestInfo(qID); });
}

void ZTLogManager::OnRecvCompleteQuest(const CompleteQuestResponse& reply) {
    if (reply.IsFail()) return;
    // Without a quest in the reply no TutorialComplete is sent, but the level-up step at the end
    // still runs.
    if (reply.quest) {
        Send(GameLogs::TutorialComplete, [&](ZTLogBuilder& log) {
            // A reply may name several quests; the first stands for them here, and an empty list
            // gives 0. The Skip field below looks at the whole list.
            log.AddToMap("QuestID", reply.qID.empty() ? 0 : reply.qID.front());
            AddGainedMoneyAndThings(log.AddAccountLevelInfo(reply.lvInfo).AddGetEnergy(reply.eInfo), reply);
            log.AddToMap("Skip", Holder<QuestTF>().IsSkipQuests(reply.qID));
        });
    }
    UserLevelUp(reply.lvInfo, reply.eInfo);
}

void ZTLogManager::OnReceiveGetQuestReward(const GetQuestRewardResponse& reply) {
    if (reply.IsFail()) return;
    QuestTF& quests = Holder<QuestTF>();
    // Comes before the logs because AddTopQuest reads the last main quest from this same holder;
    // logs built after this line see the new value.
    quests.UpdateLastMainQuestID(reply.qID);
    // One log is sent per quest. A reply without a quest gives an empty list, so no QuestReward
    // goes out, while the frames and the level-up below are still handled.
    for (const QuestRef& quest : reply.quest ? quests.GetQuestDataList(reply.qID) : Quests()) {
        Send(GameLogs::QuestReward, [&](ZTLogBuilder& log) {
            // The tables say what this quest gave, while the balances, medals and items passed
            // below belong to the whole reply and are the same for each quest in the loop.
            const Rewards rewards = GetQuestRewards(*quest);
            log.AddQuestInfo(quest->questID).AddAccountLevelInfo(reply.lvInfo);
            log.AddGoodsRewards(rewards.goodsRewards, reply.gold, reply.eInfo, reply.cInfo, reply.fsPnt, reply.pvpCoin,
                                reply.spInfo, nullptr);
            log.AddUnpackgedRewards(quest->questID, rewards.unpackedRewards, reply.medals, reply.items, reply.rewards);
            log.AddSeasonPassInfo(reply.spInfo).AddBeforeSeasonRank().AddGetLuckyPoint(reply.spInfo);
        });
    }
    // Frames among the rewards also get their own unlock log, with the gold and cash records of
    // this reply.
    for (const auto& item : reply.items)
        if (item->itemType() == TableEnum::ItemType::User_Frame) UserFrameUnlock(item->itemID, reply.gold, reply.cInfo);
    UserLevelUp(reply.lvInfo, reply.eInfo);
}

// Mail

template <class Reply>
void ZTLogManager::MailReward(std::int32_t seq, const PostData& mail, const Reply& reply) {
    // A mail with nothing attached gets no log. The template's body is in this source file, so its
    // callers need to be here as well, unless it is instantiated explicitly for them.
    const std::shared_ptr<PostReward> item = mail.item();
    if (!item) return;
    Send(GameLogs::MailReward, [&](ZTLogBuilder& log) {
        const Rewards rewards = GetMailRewards(static_cast<TableEnum::ItemType>(item->aType),
                                               static_cast<std::int32_t>(item->aID), item->aQty);
        log.AddToMap("Seq", seq).AddToMap("MailType", mail.type);
        log.AddUnpackgedRewards(mail.no, rewards.unpackedRewards, reply.medals, reply.items, reply.rewards);
        log.AddGoodsRewards(rewards.goodsRewards, reply.gold, reply.eInfo, reply.cInfo, reply.fsPnt, reply.pvpCoin,
                            reply.spInfo, reply.pbInfo);
        log.AddSeasonPassInfo(reply.spInfo).AddBeforeSeasonRank();
        // The mail type is also set on the builder itself, besides the MailType field above.
        log.getUseDetailType = static_cast<std::int32_t>(mail.type);
    });
}

void ZTLogManager::OnRecvReceivePost(const AcquireMailItemResponse& reply) {
    if (reply.IsFail()) return;
    std::int32_t seq = 0;
    // The mails are looked up in PostTF, so they must still be there when the reply is logged. A
    // mail without an attachment uses up its number all the same: if the second of three has none,
    // the logs carry Seq 0 and 2.
    for (const auto& mail : Holder<PostTF>().GetPostInfoList(reply.mailNos))
        MailReward(seq++, *mail, reply);
}

void ZTLogManager::OnRecvReceiveNoticePost(const ReadNoticeResponse& reply) {
    if (reply.IsFail()) return;
    // Notices are looked up under their own tab, and one that is not found is left unlogged. A
    // single notice is always Seq 0.
    const auto notice = Holder<PostTF>().GetPostData(reply.noticeNo, PostTF::PostTab::MAIL_TYPE_NOTICE);
    if (notice) MailReward(0, *notice, reply);
}

// Attendance and the season pass

void ZTLogManager::OnRecvGetAttendanceInfo(const GetAttendanceInfoResponse& reply) {
    // A failed reply and a reply without attendance for today both end as an empty optional, so
    // one check covers them.
    const auto attended = reply.IsSuccess() ? reply.GetTodayAttendanceState() : std::nullopt;
    if (!attended) return;
    // Each board attended today gets its own LoginBonus log with its own count.
    for (const auto& [board, count] : *attended) {
        Send(GameLogs::LoginBonus, [&](ZTLogBuilder& log) {
            log.AddToMap("EventType", board->category)
                .AddToMap("EventId", board->attendanceId)
                .AddToMap("EventCount", count);
        });
    }
}

void ZTLogManager::OnRecvGetSeasonPassReward(const GetSeasonPassRewardResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::GetSeasonPassReward, [&](ZTLogBuilder& log) {
        AddPassGains(log, reply).AddRewardSeasonRank(reply.grdKey).AddRewardPremiumYN(reply.ty);
    });
}

void ZTLogManager::OnRecvExchangeSeasonPoint(const ExchangeSeasonPointResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::ExchangeSeasonPoint,
         [&](ZTLogBuilder& log) { AddPassGains(log, reply).AddUseLuckyPoint(reply.spInfo); });
}

// The collection book

void ZTLogManager::OnRecvCompleteGeneralPage(const CompleteGeneralPageResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::GeneralPage, [&](ZTLogBuilder& log) {
        log.AddToMap("GeneralPageId", reply.pgID);
        AddGainedThings(log.AddGetGold(reply.gold).AddGetCash(reply.cInfo).AddGetCashPay(reply.cInfo), reply);
    });
}

void ZTLogManager::OnRecvCompleteLegendaryPage(const CompleteLegendPageResponse& reply) {
    if (reply.IsFail()) return;
    // A legendary page is logged with its single medal and no money or items.
    Send(GameLogs::LegendaryPage,
         [&](ZTLogBuilder& log) { log.AddToMap("LegendaryPageId", reply.pgID).AddGetMedal(reply.medal); });
}

} // namespace game
