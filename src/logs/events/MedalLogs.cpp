// The logs of raising, making and selling medals.
#include "logs/GameLogs.h"
#include "logs/ZTLogManager.h"
#include "net/packets/MedalPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "records/RecordLists.h"

namespace game {

namespace {

/// The medals that a reply has taken away, and what they wore.
ZTLogBuilder& AddSpentMedals(ZTLogBuilder& log, const auto& reply) {
    // The ids are rebuilt from the plain numbers in the reply. A reply passed here must have both
    // delMedals and delEquipItems. OnRecvSkillUpFennik handles a single delMedal, so it fills
    // these fields itself.
    return log.AddArrUseMedal(unique::id::Create(reply.delMedals))
        .AddArrUseEquip(unique::id::Create(reply.delEquipItems));
}

} // namespace

// One log covers the whole sale, however many medals went. The lambda captures the reply by
// reference, so Send has to run it before returning; the same holds for the other handlers that
// fill a log this way.
void ZTLogManager::OnRecvSellMedal(const SellMedalResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::SellMedal, [&](ZTLogBuilder& log) { AddSpentMedals(log, reply).AddGetGold(reply.gold); });
}

void ZTLogManager::OnRecvExchangeWantedItem(const ExchangeWantedItemResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::CreateMedal,
         [&](ZTLogBuilder& log) { log.AddArrGetMedal(reply.medals).AddArrUseConsume(reply.item); });
}

void ZTLogManager::OnRecvFusionFennik(const FusionResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::FusionMedal, [&](ZTLogBuilder& log) {
        // The base medal is listed as a material too, of type Char and with a remaining count of
        // 0, beside the material whose type and count come from the reply.
        const MaterialItem base{TableEnum::ItemType::Char, unique::id::Create(reply.baseMedalNo), 0};
        const MaterialItem material{static_cast<TableEnum::ItemType>(reply.materialType),
                                    unique::id::Create(reply.materialNo), reply.materialRemainCnt};
        log.AddGetMedal(reply.medal)
            .AddUseMaterialInfo({base, material})
            .AddArrUseEquip(unique::id::Create(reply.delItems));
    });
}

void ZTLogManager::OnRecvExpUpFennikByItem(const ExpUpFennikByItemResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::MedalLevelUp, [&](ZTLogBuilder& log) {
        log.AddBeforeAfterMedal(reply.medal).AddArrUseConsume(reply.items);
        // OnRecvFennikLevelUp sends the same MedalLevelUp log but spends medals and equipment.
        // Here items are spent, so those two lists go in as empty texts, and the gold fields are
        // filled from the builder's own beforeCoin and a 0, not from the reply.
        log.AddToMap("ArrUseMedal", "").AddToMap("ArrUseEquip", "").AddUseGold(log.beforeCoin(), 0);
    });
}

void ZTLogManager::OnRecvFennikLevelUp(const FennikLevelUpResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::MedalLevelUp, [&](ZTLogBuilder& log) {
        log.AddBeforeAfterMedal(reply.medal).AddToMap("ArrUseConsume", "");
        AddSpentMedals(log, reply).AddUseGold(reply.gold);
    });
}

void ZTLogManager::OnRecvRankUpFennik(const RankUpResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::MedalRankUp, [&](ZTLogBuilder& log) {
        log.AddBeforeAfterMedal(reply.medal);
        AddSpentMedals(log, reply).AddArrUseConsume(reply.items).AddUseGold(reply.gold);
    });
}

void ZTLogManager::OnRecvSkillUpFennikByItem(const SkillUpFennikByItemResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::MedalSkillLevelUp, [&](ZTLogBuilder& log) {
        // Items pay for this skill level, so the spent medal and the equipment list are filled in
        // as empty, while OnRecvSkillUpFennik leaves the consumables empty instead.
        log.AddMedalSkillLevelUpInfo(reply.medal).AddEmptyMedal("UseMedal");
        log.AddToMap("ArrUseEquip", "").AddArrUseConsume(reply.items).AddUseGold(reply.gold);
    });
}

void ZTLogManager::OnRecvSkillUpFennik(const SkillUpFennikResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::MedalSkillLevelUp, [&](ZTLogBuilder& log) {
        log.AddMedalSkillLevelUpInfo(reply.medal).AddUseMedal(reply.delMedal);
        log.AddArrUseEquip(unique::id::Create(reply.delEquipItems))
            .AddToMap("ArrUseConsume", "")
            .AddUseGold(reply.gold);
    });
}

void ZTLogManager::OnRecvChangeMedalName(const ChangeMedalNameResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::MedalChangeNick, [&](ZTLogBuilder& log) {
        log.AddMedal("Medal", reply.medal).AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo);
    });
}

void ZTLogManager::CollectNewMedal(const MedalInfoResponseBundle& bundle) {
    // A lookup by number can find nothing, and a bundle may carry no medal, so a null record is
    // dropped here instead of at each call.
    const auto send = [this](Record<MedalInfo> medal) {
        if (!medal) return;
        Send(GameLogs::CollectNewMedal, [&](ZTLogBuilder& log) { log.AddMedal("Medal", medal).AddCollection(medal); });
    };
    // With a medal list in the bundle, a new reward is matched by number: a reward with isn 7
    // sends the record whose medalNo is 7. Without the list, the bundle's single medal is sent.
    for (const auto& reward : bundle.rewards)
        if (reward->IsNewMedal())
            send(bundle.medals.IsPresent() ? FindRecord(bundle.medals, reward->isn, &MedalInfo::medalNo)
                                           : bundle.medal);
    // A bundle can also hold one reward outside the list; it is checked separately and goes with
    // the single medal.
    if (bundle.reward && bundle.reward->IsNewMedal()) send(bundle.medal);
}

} // namespace game
