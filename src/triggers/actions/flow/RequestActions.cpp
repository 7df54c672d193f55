// A script asks the server or the platform, and waits for the answer, whatever that says.
#include "core/time/TimeManager.h"
#include "net/http/HttpRequest.h"
#include "net/http/SessionManager.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/plugins/NativeUtility.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

namespace {

/// Sends a request of that class with the values that its constructor gives it. No other class can be made this way.
struct TriggerAction_RequestPacketAndWait : TriggerAction {
    PARAMETERS((std::string, Request), (bool, Forcibly), (bool, Wait))
    ReplyWait reply;

    bool Doing() override {
        if (reply.request()) return reply.Poll();
        const engine::ClassTable* packetClass = engine::Classes::Find(data().Request);
        if (!packetClass) return true;
        if (!packetClass->Is(HttpRequestPacket::Class()) || !packetClass->make)
            throw engine::Error(data().Request + " is no request that can be sent");
        // Without it nothing is sent, and nobody would call back.
        if (!HttpRequest::IsCreated()) return true;

        const std::unique_ptr<void, void (*)(void*)> packet(packetClass->make(), packetClass->destroy);
        SessionManager::Instance().RequestHttpPostWithCooltime(
            data().Forcibly, *static_cast<const HttpRequestPacket*>(packet.get()),
            data().Wait ? reply.Begin() : SessionManager::RawCallback());
        return !data().Wait || reply.Poll();
    }
};

struct TriggerAction_RequestRefreshTime : TriggerAction {
    ReplyWait reply;
    bool Doing() override {
        if (!reply.request()) TimeManager::Instance()->RefreshTime(TimeManager::Renewal::IfNeeded, reply.Begin());
        return reply.Poll();
    }
};

/// A view of the platform that scripts show once while the client runs.
template <auto Show, bool QZZanthorS::* Seen>
struct ShowPlatformViewOnce : TriggerAction {
    ReplyWait reply;
    bool Doing() override {
        QZZanthorS& platform = Plugins::zanthorS();
        if (platform.*Seen) return true;
        if (!reply.request()) (platform.*Show)(reply.Begin());
        return platform.*Seen = reply.Poll();
    }
};

struct TriggerAction_ShowIntroNoticeView
    : ShowPlatformViewOnce<&QZZanthorS::ShowNoticeView_Intro, &QZZanthorS::seenIntroNoticeView> {};
struct TriggerAction_ShowPromotionView
    : ShowPlatformViewOnce<&QZZanthorS::ShowPromotionView, &QZZanthorS::seenPromotionView> {};

struct TriggerAction_ShowReviewView : TriggerAction {
    ReplyWait reply;
    bool Doing() override {
        if (!reply.request()) Plugins::utility().ShowReview(reply.Begin());
        return reply.Poll();
    }
};

} // namespace

void RegisterRequestActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_RequestPacketAndWait, TriggerAction_RequestRefreshTime,
                 TriggerAction_ShowIntroNoticeView, TriggerAction_ShowPromotionView, TriggerAction_ShowReviewView>();
}

} // namespace game
