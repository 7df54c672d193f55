#include "devtools/studio/network/NetworkManager.h"

#include "core/text/TextFunctions.h"

namespace game::Vantor {

void NetworkRequest::SetJson(std::string json) {
    data = std::move(json);
    headers["Content-Type"] = "application/json; charset=UTF-8";
    headers["Content-Length"] = engine::ToText(data.size());
}

CLASS_TABLE(NetworkManager)

engine::Routine NetworkManager::SendRoutine(NetworkRequest requestData) {
    const auto request = engine::HttpRequest::Create(requestData.methods, requestData.uri);
    for (const auto& [name, value] : requestData.headers)
        request->SetHeader(name, value);
    request->SetBody(requestData.data);
    request->Send();
    while (!request->IsDone())
        co_await engine::NextFrame();

    const engine::HttpResponse* reply = request->Response();
    if (!reply && requestData.OnFail) requestData.OnFail(requestData);
    if (reply && requestData.OnSuccess)
        requestData.OnSuccess(requestData, SundriesFunc::ConvertByteArrayToUTF8String(reply->body));
}

} // namespace game::Vantor
