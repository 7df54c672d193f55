#include "net/http/ReserveListener.h"

#include "engine/base/Error.h"
#include "net/http/SessionManager.h"

#include <algorithm>
#include <functional>

namespace game {

/// Records the calls of handlers instead of making them.
class ReserveListenerImp final : public MessageListener {
public:
    struct ReserveData {
        std::vector<Link> heardBy;
        std::function<void(MessageListener&)> replay;
    };

    using MessageListener::MessageListener;

    void HttpInvoke(const MethodForm& form, const std::shared_ptr<HttpResponsePacket>& header,
                    const HttpReply& data) override {
        Record([&form, header, data](MessageListener& target) {
            // Without this, the next record would be handed the objects that were made of this one.
            SessionManager::Instance().ClearCachedHttpInvokeParam();
            target.HttpInvoke(form, header, data);
            SessionManager::Instance().ClearCachedHttpInvokeParam();
        });
    }

    void Invoke(const MethodForm& form, const std::shared_ptr<const ProtoBufPacket>& packet,
                ParameterAttributes listAttributes) override {
        Record(
            [&form, packet, listAttributes](MessageListener& target) { target.Invoke(form, packet, listAttributes); });
    }

    std::vector<ReserveData> listReserveData;

private:
    void Record(std::function<void(MessageListener&)> replay) {
        listReserveData.push_back({SessionManager::Instance().GetCollectAdvanceListener(), std::move(replay)});
    }
};

ReserveListener::ReserveListener(const engine::ClassTable& listenerType)
    : m_listenerType(listenerType), m_listenerImp(std::make_unique<ReserveListenerImp>(*this, listenerType)) {
    SessionManager::Instance().AddReserveListener();
}

ReserveListener::~ReserveListener() {
    Dispose();
}

MessageListener* ReserveListener::Listener() {
    return m_listenerImp.get();
}

void ReserveListener::Flush(IMessageListener& target) {
    if (!target.GetClass().Is(m_listenerType))
        throw engine::Error(std::string(target.GetClass().name) + " is no " + m_listenerType.name);
    if (!target.Listener()) return;

    // A handler may destroy its own listener, or this object.
    const MessageListener::Link listener = target.Listener()->GetLink();
    const std::vector<ReserveListenerImp::ReserveData> records = m_listenerImp->listReserveData;
    for (const auto& record : records)
        if (*listener && std::ranges::find(record.heardBy, listener) == record.heardBy.end()) record.replay(**listener);
}

void ReserveListener::Dispose() {
    if (std::exchange(m_disposed, true)) return;
    SessionManager::Instance().RemoveReserveListener();
    m_listenerImp->Finalization();
}

} // namespace game
