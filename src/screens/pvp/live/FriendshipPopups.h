/// The popups of an invitation to a friendly match: the inviter waits in one, the invited player answers in the other.
#pragma once

#include "core/util/DeltaImp.h"
#include "net/http/MessageListener.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

class LocalizeText;
class UserAvatarThumbnailPrefabParts;
struct ChatResCancelFriendlyMatch;

/// Shows the other player, and how long the invitation still holds.
class PVPFriendshipPopup : public ViewControllerInModal {
    ENGINE_CLASS(PVPFriendshipPopup, ViewControllerInModal)

public:
    void OnBackPressed(bool pressed) override { GiveUp(); }

protected:
    /// Shows the player, with the whole wait ahead.
    void ShowPlayer(const std::string& nick, const std::string& avatarInfo, std::int32_t thumbnailFrameID);
    /// The player leaves without a match.
    virtual void GiveUp() = 0;
    virtual void OnWaitRunOut() = 0;

    void OnFrame() override;
    void OnPause(bool paused) override;

    DeltaImp waitDelta = DeltaImp::zero();

private:
    engine::Ref<LocalizeText> waitMessage; // its text takes the nick
    engine::Ref<UserAvatarThumbnailPrefabParts> thumbnailPrefab;
    engine::Ref<engine::Image> progressImage;
};

class PVPFriendshipMatchingPopup : public PVPFriendshipPopup {
    ENGINE_CLASS(PVPFriendshipMatchingPopup, PVPFriendshipPopup)

public:
    /// The callback runs once it is open.
    static engine::Routine OpenMine(std::string nick, std::string avatarInfo, std::int32_t thumbnailFrameID,
                                    Action callback);
    void SetData(const std::string& nick, const std::string& avatarInfo, std::int32_t thumbnailFrameID);

    void OnClickCancel();

protected:
    void GiveUp() override { OnClickCancel(); }
    void OnWaitRunOut() override;
    void OnPause(bool paused) override;

private:
    void WithdrawInvitation();

    bool requestCancel = false;
};

class PVPFriendshipPushPopup : public PVPFriendshipPopup, public IMessageListener {
    ENGINE_CLASS(PVPFriendshipPushPopup, PVPFriendshipPopup)

public:
    /// `invitationReceiveTime` is when the invitation came, by the server's clock.
    static engine::Routine OpenMine(std::int64_t targetUserNo, std::string nick, std::string avatarInfo,
                                    std::int32_t thumbnailFrameID, std::int64_t invitationReceiveTime);
    void SetData(std::int64_t inviter, const std::string& nick, const std::string& avatarInfo,
                 std::int32_t thumbnailFrameID, std::int64_t invitationReceiveTime);

    void OnClickAccept();
    void OnClickDeny();

    MessageListener* Listener() override { return m_listener.get(); }

protected:
    void GiveUp() override { OnClickDeny(); }
    void OnWaitRunOut() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;

private:
    void OnRecvCancelFriendlyMatch(const ChatResCancelFriendlyMatch& message);

    std::unique_ptr<MessageListener> m_listener;
    std::int64_t targetUserNo = 0; // of the inviter
    bool requestDeny = false;
};

/// Keeps the player waiting: the back key doesn't close it.
class PvPStartWaitUI : public ViewControllerInModal {
    ENGINE_CLASS(PvPStartWaitUI, ViewControllerInModal)

protected:
    void OnViewCreate() override;
};

/// Whether a medal and an item of a match's reward would fit. The inventory that is full says so.
bool HasRoomForMatchRewards();

} // namespace game
