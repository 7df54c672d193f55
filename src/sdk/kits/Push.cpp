#include "sdk/kits/Push.h"

#include "sdk/core/Kit.h"

namespace game::ZanthorS {

ENUM_TABLE(AllowPushNotification, MEMBER(None), MEMBER(On), MEMBER(Off))

namespace {

using Consent = AllowPushNotification;

struct IPush : KitImplementation {
    virtual void SendPushNotification(const NativeText& message, const Push::Players& players,
                                      Push::SendPushNotificationDelegate callback) {}
    virtual void SendPushNotification(const NativeText& message, std::int32_t notificationId,
                                      const Push::Players& players, Push::SendPushNotificationDelegate callback) {}
    virtual void SetUseLocalPushNotification(bool use, std::int32_t notificationId,
                                             Push::SetUsePushNotificationDelegate callback) {}
    virtual void GetUseLocalPushNotificationList(Push::GetUsePushNotificationDelegate callback) {}
    virtual std::int32_t SetLocalNotification(std::int32_t sec, const NativeText& message, std::int32_t notificationId,
                                              const NativeText& soundFileName, const engine::JsonValue& extras) {
        return 0;
    }
    virtual bool CancelLocalNotification(std::int32_t localPushId) { return false; }
    virtual void DeleteAllNotification() {}
    virtual void SetAllowPushNotification(Consent notice, Consent game, Consent nightNotice,
                                          Push::SetAllowPushNotificationDelegate callback) {}
    virtual void GetAllowPushNotification(Push::GetAllowPushNotificationDelegate callback) {}
    virtual void SetWorldsAllowPushNotification(const Push::Worlds& worlds,
                                                Push::SetWorldsAllowPushNotificationDelegate callback) {}
    virtual void GetWorldsAllowPushNotification(Push::GetWorldsAllowPushNotificationDelegate callback) {}
};

struct PushPlatform final : IPush {};

struct PushAndroid final : AndroidKit<IPush> {
    PushAndroid() : AndroidKit("Push") {}

    void SendPushNotification(const NativeText& message, const Push::Players& players,
                              Push::SendPushNotificationDelegate callback) override {
        Call("ztg_push_sendPushNotification", message, Utils::ToJson(players),
             Handler("SendPushNotification", callback));
    }
    void SendPushNotification(const NativeText& message, std::int32_t notificationId, const Push::Players& players,
                              Push::SendPushNotificationDelegate callback) override {
        Call("ztg_push_sendPushNotificationWithNotificationId", message, notificationId, Utils::ToJson(players),
             Handler("SendPushNotification", callback));
    }
    void SetUseLocalPushNotification(bool use, std::int32_t notificationId,
                                     Push::SetUsePushNotificationDelegate callback) override {
        Call("ztg_push_setUseLocalPushNotification", use, notificationId, Handler("SetUsePushNotification", callback));
    }
    void GetUseLocalPushNotificationList(Push::GetUsePushNotificationDelegate callback) override {
        Call("ztg_push_getUseLocalPushNotificationList",
             Handler("GetUsePushNotification", callback, ReplyKey::Bool("use")));
    }
    std::int32_t SetLocalNotification(std::int32_t sec, const NativeText& message, std::int32_t notificationId,
                                      const NativeText& soundFileName, const engine::JsonValue& extras) override {
        return Call<std::int32_t>("ztg_push_setLocalNotification", sec, message, notificationId, soundFileName,
                                  Utils::ToJson(extras));
    }
    bool CancelLocalNotification(std::int32_t localPushId) override {
        return Call<bool>("ztg_push_cancelLocalNotification", localPushId);
    }
    void DeleteAllNotification() override { Call("ztg_push_deleteAllNotification"); }
    void SetAllowPushNotification(Consent notice, Consent game, Consent nightNotice,
                                  Push::SetAllowPushNotificationDelegate callback) override {
        Call("ztg_push_setAllowPushNotification", notice, game, nightNotice,
             Handler("SetAllowPushNotification", callback));
    }
    void GetAllowPushNotification(Push::GetAllowPushNotificationDelegate callback) override {
        const auto consent = [](const char* key) {
            return [key](const CallbackMessage& reply) { return ReadConsent(reply.messageDic(), key); };
        };
        Call("ztg_push_getAllowPushNotification",
             Handler("GetAllowPushNotification", callback, consent("notice"), consent("game"), consent("nightNotice")));
    }
    void SetWorldsAllowPushNotification(const Push::Worlds& worlds,
                                        Push::SetWorldsAllowPushNotificationDelegate callback) override {
        Call("ztg_push_setWorldsAllowPushNotification", WriteWorlds(worlds),
             Handler("SetWorldsAllowPushNotification", callback));
    }
    void GetWorldsAllowPushNotification(Push::GetWorldsAllowPushNotificationDelegate callback) override {
        Call("ztg_push_getWorldsAllowPushNotification",
             Handler("GetWorldsAllowPushNotification", callback,
                     ReplyKey::List("worldAllowPushNotificationList", &ReadWorld)));
    }

private:
    static std::int32_t Handler(const std::string& kind, const auto& callback, auto... readers) {
        return AddResultHandler("[PushCallback] " + kind + "Callback", callback, readers...);
    }

    static Consent ReadConsent(const engine::JsonValue& data, const char* key) {
        return static_cast<Consent>(DicExtension::GetInt(data, key));
    }

    // The native side spells a world's members one way in its replies, and wants them another way.

    static WorldAllowPushNotification ReadWorld(const engine::JsonValue& world) {
        return {DicExtension::GetString(world, "worldId"), ReadConsent(world, "notice"), ReadConsent(world, "game"),
                ReadConsent(world, "nightNotice")};
    }

    static NativeText WriteWorlds(const Push::Worlds& worlds) {
        if (!worlds.IsPresent()) return std::nullopt;
        engine::JsonValue list = engine::JsonValue::List();
        for (const WorldAllowPushNotification& world : worlds) {
            engine::JsonValue entry;
            entry["WorldID"] = world.WorldID;
            entry["Notice"] = static_cast<std::int32_t>(world.Notice);
            entry["Game"] = static_cast<std::int32_t>(world.Game);
            entry["NightNotice"] = static_cast<std::int32_t>(world.NightNotice);
            list.Add(std::move(entry));
        }
        return list.ToText();
    }
};

constinit Kit<IPush, PushAndroid, PushPlatform> pushKit("Push");

} // namespace

std::string WorldAllowPushNotification::ToString() const {
    return engine::Format("[WorldAllowPushNotification] worldId({0}), notice({1}), game({2}), nightNotice({3})",
                          WorldID, engine::EnumText(Notice), engine::EnumText(Game), engine::EnumText(NightNotice));
}

std::string UsePush::ToString() const {
    return engine::Format("[UsePush] notificationId({0}), isUse({1})", NotificationID, IsUse);
}

void Push::SendPushNotification(const NativeText& message, const Players& playerIdList,
                                SendPushNotificationDelegate callback) {
    pushKit.Logged("SendPushNotification message:{0}", message)
        .SendPushNotification(message, playerIdList, std::move(callback));
}

void Push::SendPushNotification(const NativeText& message, std::int32_t notificationId, const Players& playerIdList,
                                SendPushNotificationDelegate callback) {
    pushKit.Logged("SendPushNotification message:{0} , notificationId : {1}", message, notificationId)
        .SendPushNotification(message, notificationId, playerIdList, std::move(callback));
}

void Push::SetUseLocalPushNotification(bool use, std::int32_t notificationId, SetUsePushNotificationDelegate callback) {
    pushKit.Logged("SetUseLocalPushNotification use:{0} , notificationId : {1}", use, notificationId)
        .SetUseLocalPushNotification(use, notificationId, std::move(callback));
}

void Push::GetUseLocalPushNotificationList(GetUsePushNotificationDelegate callback) {
    pushKit.Logged("GetUseLocalPushNotificationList").GetUseLocalPushNotificationList(std::move(callback));
}

std::int32_t Push::SetLocalNotification(std::int32_t sec, const NativeText& message, std::int32_t notificationId,
                                        const NativeText& soundFileName, const engine::JsonValue& extras) {
    return pushKit.Logged("SetLocalNotification")
        .SetLocalNotification(sec, message, notificationId, soundFileName, extras);
}

bool Push::CancelLocalNotification(std::int32_t localPushId) {
    return pushKit.Logged("CancelLocalNotification").CancelLocalNotification(localPushId);
}

void Push::DeleteAllNotification() {
    pushKit.Logged("DeleteAllNotification").DeleteAllNotification();
}

void Push::SetAllowPushNotification(Consent notice, Consent game, Consent nightNotice,
                                    SetAllowPushNotificationDelegate callback) {
    pushKit
        .Logged("SetAllowPushNotification  notice : {0} game : {1} nightNotice : {2}", engine::EnumText(notice),
                engine::EnumText(game), engine::EnumText(nightNotice))
        .SetAllowPushNotification(notice, game, nightNotice, std::move(callback));
}

void Push::GetAllowPushNotification(GetAllowPushNotificationDelegate callback) {
    pushKit.Logged("GetAllowPushNotification").GetAllowPushNotification(std::move(callback));
}

void Push::SetWorldsAllowPushNotification(const Worlds& worldAllowPushNotificationList,
                                          SetWorldsAllowPushNotificationDelegate callback) {
    pushKit.Logged("setWorldsAllowPushNotification")
        .SetWorldsAllowPushNotification(worldAllowPushNotificationList, std::move(callback));
}

void Push::GetWorldsAllowPushNotification(GetWorldsAllowPushNotificationDelegate callback) {
    pushKit.Logged("getWorldsAllowPushNotification").GetWorldsAllowPushNotification(std::move(callback));
}

} // namespace game::ZanthorS
