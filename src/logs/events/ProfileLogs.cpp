// The logs of the avatar, the lobby and the profile.
#include "logs/GameLogs.h"
#include "logs/ZTLogManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ProfilePackets.h"
#include "records/server/ListForms.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/QZItem.h"

namespace game {

// The avatar

void ZTLogManager::OnRecvCreateUserCharacter(const CreateUserCharacterResponse& reply) {
    if (reply.IsFail()) return;
    // Stays at its default values when the reply has no character, so the log is still sent.
    UserPartsData parts;
    // The values are assigned by position, so their order here has to follow that of
    // UserPartsData.
    if (const auto& made = reply.userCharacterInfo)
        parts = {made->charID, made->hair, made->eye, made->top, made->bottom, made->shoes, made->cap, made->glasses};
    Send(GameLogs::CreateCharacter, [&](ZTLogBuilder& log) { log.AddMyCharacterInfo(parts); });
}

// Compares the worn parts with the new ones place by place and sends one log per difference. If
// the lists begin 1, 5, 7 and 1, 6, 8, place 0 is skipped, and places 1 and 2 each get a log, 5 to
// 6 and 7 to 8. No difference means no log.
void ZTLogManager::OnRecvChangeUserCharacter(const ChangeUserCharacterResponse& reply) {
    if (reply.IsFail()) return;
    // The list of default parts stands in for an empty character on either side, so that a first
    // choice or a cleared character can still be compared by place.
    const std::vector<std::int32_t> nothing = UserPartsData().ToList(true);
    // The old parts are read from the holder, so this has to run before the new character is
    // stored there; afterwards the two lists would match and nothing would be sent.
    const UserPartsData& worn = Holder<UserInfoTF>().userPartsData();
    const auto before = worn.IsEmpty() ? nothing : worn.ToList(true);
    const auto after = reply.characterInfo.empty() ? nothing : ListForms::ReadDottedNumbers(reply.characterInfo);
    // The new list is read from a text and may differ in length, so the loop ends with the shorter
    // one. The index itself is logged as CharacterPartsType, which ties the log to the order of
    // ToList.
    for (std::size_t place = 0; place < std::min(before.size(), after.size()); ++place) {
        if (before[place] == after[place]) continue;
        // Each carries the cost of the whole change.
        Send(GameLogs::ChangeCharacter, [&](ZTLogBuilder& log) {
            log.AddToMap("CharacterPartsType", static_cast<std::int32_t>(place))
                .AddToMap("BeforeCharacterPartsID", before[place])
                .AddToMap("AfterCharacterPartsID", after[place]);
            log.AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo).AddUseGold(reply.gold);
        });
    }
}

void ZTLogManager::OnRecvUnlockUserCharParts(const UnlockUserCharPartsResponse& reply) {
    // An unlocked item that is no character part gets no log, as GetPartsType below needs an item
    // type that stands for a place on the character.
    if (reply.IsFail() || !reply.item || !QZItem::IsPartsItem(reply.item->itemType())) return;
    Send(GameLogs::CharacterPartsUnlock, [&](ZTLogBuilder& log) {
        // The item type decides the place, and the part now worn in that place is logged as the
        // one before. An unlocked cap, for example, is set against the cap the avatar has on.
        const TableEnum::Parts place = UserPartsData::GetPartsType(reply.item->itemType());
        log.AddToMap("CharParts_ID", reply.item->itemID)
            .AddToMap("BeforeCharParts_ID", Holder<UserInfoTF>().userPartsData().GetPartsID(place));
        log.AddUseGold(reply.gold)
            .AddUseCash(reply.cInfo)
            .AddUseCashPay(reply.cInfo)
            .AddUseFriendshipPoint(reply.fsPnt);
    });
}

// The lobby

void ZTLogManager::OnRecvCustomUserLobby(const CustomUserLobbyResponse& reply) {
    if (reply.IsFail()) return;
    // One log carries the whole change and its cost, unlike OnRecvChangeUserCharacter, which sends
    // one for each changed part.
    Send(GameLogs::ChangeLobby, [&](ZTLogBuilder& log) {
        log.AddChangeLobbyPartsID(reply.lobbyData);
        log.AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo);
        log.AddUseFriendshipPoint(reply.fsPnt).AddUsePVPCoin(reply.pvpCoin);
    });
}

void ZTLogManager::OnRecvUnlockUserLobbyPart(const UnlockUserLobbyPartResponse& reply) {
    if (reply.IsFail() || !reply.item) return;
    Send(GameLogs::LobbyPartsUnlock, [&](ZTLogBuilder& log) {
        log.AddToMap("LobbyParts_ID", reply.item->itemID);
        log.AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo).AddBeforeLobbyPartsID(reply);
    });
}

void ZTLogManager::OnRecvChangeLobbyDeck(const HttpResponsePacket& reply) {
    // The builder's method is passed directly as the filling step. Nothing but the success of the
    // reply is used, so the deck's details have to come from what the builder can reach itself.
    if (reply.IsSuccess()) Send(GameLogs::ChangeLobbyDeck, &ZTLogBuilder::AddLobbyDeckInfo);
}

void ZTLogManager::LobbyScreenshot() {
    Send(GameLogs::LobbyScreenshot);
}

void ZTLogManager::LobbyDialog(const engine::Ref<QZMedal>& medal) {
    Send(GameLogs::LobbyDialog, [&](ZTLogBuilder& log) { log.AddMedal("Medal", medal); });
}

void ZTLogManager::ReplayDialog(std::int32_t dialogLibraryID) {
    Send(GameLogs::ReplayDialog, [&](ZTLogBuilder& log) { log.AddToMap("DialogLibraryID", dialogLibraryID); });
}

// The profile

void ZTLogManager::OnRecvChangeNickName(const ChangeUserNickResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::ChangeNick, [&](ZTLogBuilder& log) {
        // The old nickname comes from the holder and the new one from the reply, so the log must
        // be built before the holder takes the new name, or both fields would be equal.
        log.AddToMap("BeforeNick", Holder<UserInfoTF>().userName()).AddToMap("AfterNick", reply.newNick.Get());
        log.AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo);
    });
}

void ZTLogManager::OnRecvChangeUserFrame(const ChangeUserFrameResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::ChangeUserFrame, [&](ZTLogBuilder& log) {
        // The same order applies to the frame: the holder must still have the old frame when this
        // runs.
        log.AddToMap("BeforeUserFrame_ID", Holder<UserInfoTF>().userThumbnailFrameID())
            .AddToMap("MyUserFrame_ID", reply.frameID);
        log.AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo);
    });
}

void ZTLogManager::OnRecvUnlockUserFrame(const UnlockUserFramePartsResponse& reply) {
    // The log is built in UserFrameUnlock because a frame can also arrive as a quest reward, where
    // OnReceiveGetQuestReward calls the same method.
    if (reply.IsSuccess() && reply.item) UserFrameUnlock(reply.item->itemID, reply.gold, reply.cInfo);
}

void ZTLogManager::UserFrameUnlock(std::int32_t frameID, std::int64_t gold, Record<CashInfo> cInfo) {
    Send(GameLogs::UserFrameUnlock, [&](ZTLogBuilder& log) {
        // The one cash record feeds both the cash and the cash pay fields.
        log.AddToMap("UserFrame_ID", frameID).AddUseGold(gold).AddUseCash(cInfo).AddUseCashPay(cInfo);
    });
}

void ZTLogManager::OnRecvChangeIntroMessage(const ChangeUserIntroMessageResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::ChangeIntroMessage, [&](ZTLogBuilder& log) {
        // The message before is the one in the holder, so this too has to come before the holder
        // is updated. No cost is logged for this change.
        log.AddToMap("BeforeIntroMessage", Holder<UserInfoTF>().introMessage())
            .AddToMap("AfterIntroMessage", reply.newIntroMessage.Get());
    });
}

} // namespace game
