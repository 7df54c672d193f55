#include "net/http/HttpRequest.h"

#include "engine/content/RecordJson.h"

namespace game {

CLASS_TABLE(HttpRequest)

engine::JsonValue HttpRequest::ValueOfText(const std::string& text) {
    std::optional<engine::JsonValue> number = engine::JsonValue::Parse(text);
    return number && !text.empty() && number->NumberText() == text ? std::move(*number) : engine::JsonValue(text);
}

void HttpRequest::Post(const std::string& url, const HttpRequestPacket& packet, Callback callback) {
    engine::JsonValue json =
        engine::ToJson(packet.PacketClass(), &packet, {.absentText = engine::JsonAbsentText::Empty});
    if (OnPreProcessRequestNecessaryKey) OnPreProcessRequestNecessaryKey(json);
    m_packetQueue.push_back({url, packet.command, std::move(json), std::move(callback), packet.hideIndicator,
                             packet.doNotRetry, m_keyOfRequestRoutine++});
    // TODO: send what is queued.
}

void HttpRequest::Receive(const HttpRequestData& request, std::string_view replyText) {
    engine::JsonValue json = engine::JsonValue::Parse(replyText).value();
    json["command"] = request.command;
    const bool isValid = !OnPreProcessResponseValid || OnPreProcessResponseValid(json);
    const HttpRequestResult result{isValid, HttpReply(std::move(json))};
    if (OnHttpRequest) OnHttpRequest(result.response);
    if (request.callback) request.callback(result);
}

} // namespace game
