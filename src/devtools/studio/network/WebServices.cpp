#include "devtools/studio/network/WebServices.h"

#include "core/config/Config.h"
#include "core/text/TextFunctions.h"
#include "devtools/ToolSettings.h"
#include "devtools/studio/Global.h"
#include "devtools/studio/network/NetworkManager.h"
#include "engine/content/json/JsonValue.h"

namespace game::Vantor {

using SundriesFunc::GetCustomEscapedText;

void BugTracking::Report(std::string_view accessToken, std::string_view gameCode, std::string_view bundleVersion,
                         int type, std::string_view pid, std::string_view context) {
    const std::string address = ToolSettings::Load().bugTrackingURL;
    if (!ToolSettings::AreSet("The bug tracker", {address, accessToken})) return;

    engine::JsonValue report;
    report["gamecode"] = gameCode;
    report["bundleVer"] = bundleVersion;
    report["platform"] = Config::isDevice_IOS() ? "IPhonePlayer" : "Android";
    report["pid"] = pid;
    report["type"] = type;
    report["context"] = context;

    NetworkRequest request;
    request.methods = engine::HttpMethod::Post;
    request.uri = address + "/BugTracking/Bug/BugInsert?AccessToken=" + GetCustomEscapedText(accessToken);
    request.SetJson(report.ToText());
    Global::System().Network().Send(std::move(request));
}

void BugTracking::Test() {
    const ToolSettings settings = ToolSettings::Load();
    Report(settings.bugTestAccessToken, settings.bugTestGameCode, "1.2.0", 0, "test", "testtesttest");
}

void GoogleTranslationAPI::Translate(std::string_view text, std::string_view sourceLanguage,
                                     std::string_view targetLanguage, OnTranslated onTranslated) {
    const std::string address = ToolSettings::Load().translationURL;
    if (!ToolSettings::AreSet("The translation", {address})) return;

    NetworkRequest request;
    request.uri = engine::Format("{0}/translate_a/single?client=gtx&sl={1}&tl={2}&dt=t&q={3}", address,
                                 GetCustomEscapedText(sourceLanguage), GetCustomEscapedText(targetLanguage),
                                 GetCustomEscapedText(text));
    request.OnSuccess = [onTranslated = std::move(onTranslated)](const NetworkRequest&, const std::string& result) {
        if (onTranslated) onTranslated(Parse(result));
    };
    Global::System().Network().Send(std::move(request));
}

std::string GoogleTranslationAPI::Parse(std::string_view result) {
    constexpr std::size_t ReplyItems = 3;
    constexpr std::size_t SentenceItems = 5;
    const std::optional<engine::JsonValue> reply = engine::JsonValue::Parse(result);
    if (!reply || reply->GetItems().size() != ReplyItems) return {};

    std::string translated;
    for (const engine::JsonValue& sentence : reply->GetItems().front().GetItems()) {
        const engine::JsonValue::Items& items = sentence.GetItems();
        if (items.size() == SentenceItems && items.front().IsText()) translated += *items.front().AsText();
    }
    return translated;
}

void GoogleTranslationAPI::Test() {
    Translate("Good morning. Welcome to the garden.", "en", "ko", nullptr);
}

} // namespace game::Vantor
