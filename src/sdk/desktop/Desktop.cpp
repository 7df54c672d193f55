#include "sdk/desktop/Desktop.h"

#include "sdk/desktop/StandIns.h"

#include <random>

namespace game {

NativeRuntime& NativeRuntime::Current() {
    return Desktop::Natives();
}

} // namespace game

namespace game::Desktop {

namespace {

std::string g_replyReceiver;

void AddStandIns(NativeRegistry& natives) {
    // The core
    natives.Class(NativeNames::Player).Static("containsKit", [&natives](const std::string& className) {
        // Looked up at the time of the call, so classes added further down count too.
        return natives.HasClass(className);
    });
    AddCipher(natives);
    AddConfiguration(natives);
    AddGameLog(natives);
    AddMarketing(natives);
    AddOneTimeCodes(natives);
    AddSession(natives);

    // Channels and views
    AddGameService(natives);
    AddProfile(natives);
    AddSocialKits(natives);
    AddViews(natives);

    // Further kits and the plug-ins
    AddAppEvents(natives);
    AddBatteryAndNetwork(natives);
    AddCommonLog(natives);
    AddCommonPlugin(natives);
    AddCrashLibrary(natives);
    AddDownloader(natives);
    AddPermissionPlugin(natives);
    AddPush(natives);
    AddTCPSession(natives);
}

} // namespace

// Never destroyed: the crash reporter may call while the program's statics go.
NativeRegistry& Natives() {
    // Filled inside the static's initializer, so it happens once and nobody gets a half-filled
    // registry. The Add functions must therefore not call Natives(), which would enter the
    // initializer again.
    static NativeRegistry& natives = *[] {
        auto* made = new NativeRegistry;
        AddStandIns(*made);
        return made;
    }();
    return natives;
}

ZanthorS::Result Success() {
    return {ZanthorS::Result::ZANTHORS_DOMAIN, ZanthorS::Result::SUCCESS, "Success"};
}

ZanthorS::Result Failure(std::int32_t code, std::string message, std::int32_t detailCode) {
    return {ZanthorS::Result::ZANTHORS_DOMAIN, code, detailCode, std::move(message)};
}

void Reply(std::int32_t handlerNum, const ZanthorS::Result& result, engine::JsonValue keys) {
    if (handlerNum == 0 || g_replyReceiver.empty()) return;
    // The number and the result are set after the caller's members and replace any of the same
    // name.
    keys["handlerNum"] = handlerNum;
    keys["result"] = Keys({{"domain", result.Domain()},
                           {"code", result.Code()},
                           {"detailCode", result.DetailCode()},
                           {"message", result.Message()}});
    PostEngineMessage(g_replyReceiver, "Callback", keys.ToText());
}

void SetReplyReceiver(std::string objectName) {
    g_replyReceiver = std::move(objectName);
}

engine::JsonValue Keys(std::initializer_list<std::pair<std::string_view, engine::JsonValue>> members) {
    engine::JsonValue object = engine::JsonValue::Object();
    for (const auto& [key, value] : members)
        object[key] = value;
    return object;
}

std::string RandomText(size_t length, std::string_view digits) {
    std::random_device source;
    // Both bounds are included, hence the - 1; digits must not be empty. With 16 digits, a length
    // of 32 gives 128 random bits.
    std::uniform_int_distribution<size_t> anyDigit(0, digits.size() - 1);
    std::string text(length, ' ');
    std::ranges::generate(text, [&] { return digits[anyDigit(source)]; });
    return text;
}

} // namespace game::Desktop
