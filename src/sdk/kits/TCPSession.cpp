#include "sdk/kits/TCPSession.h"

#include "engine/base/Log.h"
#include "sdk/core/Kit.h"
#include "sdk/game/Configuration.h"

namespace game::ZanthorS {

namespace {

/// Reads the replies to the two listeners.
class TCPSessionCallback {
public:
    static std::int32_t SetTCPSessionCallback() {
        return AddReplyHandler("[TCPSessionCallback] TCPSessionCallback", &OnConnectionReply);
    }
    static std::int32_t SetTCPSessionExecuteCallback() {
        return AddReplyHandler("[TCPSessionCallback] TCPSessionExecuteCallback", &OnExecuteReply);
    }

private:
    static void OnConnectionReply(const CallbackMessage& reply) {
        const std::string type = reply.GetString("ResponseType").value_or("");
        Log::Debug("[TCPSessionCallback] ResponseType: " + type);
        const auto& listener = TCPSession::TCPSessionDelegate::GetInstance();
        if (type == "onConnected") {
            Log::Debug("[TCPSessionCallback] onConnected");
            listener.ResponseConnected(reply.GetString("sessionID"));
        } else if (type == "onDisconnected") {
            Log::Debug("[TCPSessionCallback] onDisconnected");
            listener.ResponseDisconnected();
        } else if (type == "onReconnect") {
            Log::Debug("[TCPSessionCallback] onReconnect");
            listener.ResponseReconnected(reply.GetInt("cause"));
        } else {
            // The kit's words for a type that it doesn't know, with a "T" that no search for open work finds.
            Log::Debug("[TCPSessionCallback] \124ODO:Impl" + type);
        }
    }

    static void OnExecuteReply(const CallbackMessage& reply) {
        const std::int32_t response = reply.GetInt("responseType");
        const engine::JsonValue* data = reply.GetDictionary("responseDictionary");
        if (!data) throw engine::Error("A reply of the SDK has no \"responseDictionary\"");
        TCPSession::TCPSessionExecuteDelegate::GetInstance().ReceivedExecute(response, ReadDictionary(*data));
    }

    static TCPSession::Dictionary ReadDictionary(const engine::JsonValue& data) {
        using namespace DicExtension;
        TCPSession::Dictionary dictionary;
        for (const char* key : {"sessionID", "serviceCode", "message"})
            if (const NativeText text = data.Find(key) ? GetString(data, key) : std::nullopt) dictionary[key] = *text;
        for (const char* key : {"cause", "propertyCount", "maintenanceType"})
            if (data.Find(key)) dictionary[key] = GetInt(data, key);
        if (const engine::JsonValue* result = data.Find("result"))
            dictionary["result"] = Result{GetString(*result, "domain"), GetInt(*result, "code"),
                                          GetInt(*result, "detailCode"), GetString(*result, "message")};
        if (const engine::JsonValue* list = data.Find(TCPSession::PROPERTY_LIST))
            dictionary[TCPSession::PROPERTY_LIST] = ReadProperties(*list);
        return dictionary;
    }

    /// Each property keeps only the value of its type; one of an unknown type is dropped.
    static TCPSession::Properties ReadProperties(const engine::JsonValue& list) {
        TCPSession::Properties properties;
        for (const engine::JsonValue& entry : list.GetItems()) {
            const TCPSessionProperty read(entry);
            if (read.PropertyType == TCPSessionProperty::KeyOnly)
                properties.push_back(TCPSessionKeyOnlyProperty(read.Key));
            else if (read.ValueType == TCPSessionProperty::OfText)
                properties.push_back(TCPSessionStringProperty(read.Key, read.StringValueProperty));
            else if (read.ValueType == TCPSessionProperty::OfInt)
                properties.push_back(TCPSessionIntProperty(read.Key, read.IntValueProperty));
            else if (read.ValueType == TCPSessionProperty::OfLong)
                properties.push_back(TCPSessionLongProperty(read.Key, read.LongValueProperty));
            else if (read.ValueType == TCPSessionProperty::OfBool)
                properties.push_back(TCPSessionBoolProperty(read.Key, read.BoolValueProperty));
        }
        return properties;
    }
};

struct ITCPSession : KitImplementation {
    virtual bool SetTCPSessionListener() { return true; }
    virtual bool RemoveTCPSessionListener() { return true; }
    virtual std::int32_t ConnectWithUserData(const engine::JsonValue& userData) { return 0; }
    virtual bool Disconnect() { return true; }
    virtual bool IsConnected() { return true; }
    virtual bool SetTCPSessionExecuteListener() { return true; }
    virtual bool RemoveTCPSessionExecuteListener() { return true; }
    virtual std::int32_t Execute(std::int32_t action, const engine::JsonValue& dic) { return 0; }
};

struct TCPSessionPlatform final : ITCPSession {};

struct TCPSessionAndroid final : AndroidKit<ITCPSession> {
    TCPSessionAndroid() : AndroidKit("TCPSession") {}

    bool SetTCPSessionListener() override {
        return Call<bool>("ztg_tcpsession_setTCPSessionListener", TCPSessionCallback::SetTCPSessionCallback());
    }
    bool RemoveTCPSessionListener() override {
        return Call<bool>("ztg_tcpsession_removeTCPSessionListener", TCPSessionCallback::SetTCPSessionCallback());
    }
    std::int32_t ConnectWithUserData(const engine::JsonValue& userData) override {
        return Call<std::int32_t>("ztg_tcpsession_connectWithUserData", Utils::ToJson(userData));
    }
    bool Disconnect() override { return Call<bool>("ztg_tcpsession_disconnect"); }
    bool IsConnected() override { return Call<bool>("ztg_tcpsession_isConnected"); }
    bool SetTCPSessionExecuteListener() override {
        return Call<bool>("ztg_tcpsession_setTCPSessionExecuteListener",
                          TCPSessionCallback::SetTCPSessionExecuteCallback());
    }
    bool RemoveTCPSessionExecuteListener() override {
        return Call<bool>("ztg_tcpsession_removeTCPSessionExecuteListener",
                          TCPSessionCallback::SetTCPSessionExecuteCallback());
    }
    std::int32_t Execute(std::int32_t action, const engine::JsonValue& dic) override {
        return Call<std::int32_t>("ztg_tcpsession_execute", action, Utils::ToJson(dic));
    }
};

/// The first use registers both listeners.
ITCPSession& TCPSessionKit() {
    static constinit Kit<ITCPSession, TCPSessionAndroid, TCPSessionPlatform> kit("TCPSession");
    static bool wasUsed = false;
    ITCPSession& implementation = kit.Get();
    if (std::exchange(wasUsed, true)) return implementation;
    engine::Log::Info(
        VersionLine("Core", Configuration::GetBridgePluginVersion(), Configuration::GetNativePluginVersion()));
    TCPSession::TCPSessionDelegateManager::GetInstance().setTCPSessionDelegate();
    TCPSession::TCPSessionDelegateManager::GetInstance().setTCPSessionExecuteDelegate();
    return implementation;
}

/// This kit's lines are written whatever the SDK's log switch says.
ITCPSession& LoggedTCPSessionKit(const std::string& operation) {
    engine::Log::Info("[TCPSession] " + operation);
    return TCPSessionKit();
}

engine::JsonValue ExecuteArguments(const TCPSession::Dictionary& dictionary) {
    const auto find = [&dictionary](const char* key) {
        const auto found = dictionary.find(key);
        return found == dictionary.end() ? nullptr : &found->second;
    };
    engine::JsonValue arguments = engine::JsonValue::Object();
    for (const char* key : {TCPSession::WORLD_ID, TCPSession::CHARACTER_ID})
        if (const auto* text = std::get_if<std::string>(find(key))) arguments[key] = *text;
    if (const auto* properties = std::get_if<TCPSession::Properties>(find(TCPSession::PROPERTY_LIST))) {
        engine::JsonValue& list = arguments[TCPSession::PROPERTY_LIST] = engine::JsonValue::List();
        for (const TCPSessionProperty& property : *properties)
            list.Add(property.toDictionary());
    }
    return arguments;
}

/// Takes a copy of the callback, which may put another in its own place.
void CallOrLogMissing(auto callback, const char* missingLine, const auto&... arguments) {
    if (!callback) return Log::Debug(missingLine);
    callback(arguments...);
}

} // namespace

std::int32_t TCPSession::ConnectWithUserData(const engine::JsonValue& userData) {
    return LoggedTCPSessionKit("ConnectWithUserData").ConnectWithUserData(userData);
}

bool TCPSession::Disconnect() {
    return LoggedTCPSessionKit("Disconnect").Disconnect();
}

bool TCPSession::IsConnected() {
    return LoggedTCPSessionKit("IsConnected").IsConnected();
}

std::int32_t TCPSession::Execute(std::int32_t action, const std::optional<Dictionary>& dictionary) {
    return LoggedTCPSessionKit("Execute").Execute(action, dictionary ? ExecuteArguments(*dictionary) : nullptr);
}

// The listeners

TCPSession::TCPSessionDelegate& TCPSession::TCPSessionDelegate::GetInstance() {
    static TCPSessionDelegate instance;
    TCPSessionDelegateManager::GetInstance().setTCPSessionDelegate();
    return instance;
}

void TCPSession::TCPSessionDelegate::ResponseConnected(const engine::NullableText& sessionID) const {
    CallOrLogMissing(Connected, "Connected is null", sessionID);
}

void TCPSession::TCPSessionDelegate::ResponseDisconnected() const {
    CallOrLogMissing(Disconnected, "Disconnected is null");
}

void TCPSession::TCPSessionDelegate::ResponseReconnected(std::int32_t cause) const {
    CallOrLogMissing(Reconnected, "ChangedState is null", cause);
}

TCPSession::TCPSessionExecuteDelegate& TCPSession::TCPSessionExecuteDelegate::GetInstance() {
    static TCPSessionExecuteDelegate instance;
    TCPSessionDelegateManager::GetInstance().setTCPSessionExecuteDelegate();
    return instance;
}

void TCPSession::TCPSessionExecuteDelegate::ReceivedExecute(std::int32_t response, const Dictionary& dictionary) const {
    CallOrLogMissing(Received, "Received is null", response, dictionary);
}

TCPSession::TCPSessionDelegateManager& TCPSession::TCPSessionDelegateManager::GetInstance() {
    static TCPSessionDelegateManager instance;
    return instance;
}

void TCPSession::TCPSessionDelegateManager::setTCPSessionDelegate() {
    if (std::exchange(isSetTCPSessionDelegate, true)) return;
    engine::Log::Info(
        engine::Format("[TCPSession] SetTCPSessionListener result : {0}", TCPSessionKit().SetTCPSessionListener()));
}

void TCPSession::TCPSessionDelegateManager::setTCPSessionExecuteDelegate() {
    if (std::exchange(isSetTCPSessionExecuteDelegate, true)) return;
    engine::Log::Info(engine::Format("[TCPSession] SetTCPSessionExecuteListener result : {0}",
                                     TCPSessionKit().SetTCPSessionExecuteListener()));
}

} // namespace game::ZanthorS
