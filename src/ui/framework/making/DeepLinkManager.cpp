#include "ui/framework/making/DeepLinkManager.h"

#include "core/text/StringExtension.h"
#include "engine/base/Log.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/ViewControllerMaker.h"

namespace game {

using engine::Ref;

CLASS_TABLE(DeepLinkManager, METHOD(OnEventIntentDeeplink))

namespace {

/// What triggers know an opening of the client by a link as.
constexpr std::int32_t ON_NEWINTENT_RECEIVE = 6602;

PushPlace PlaceOf(const DeepLinkParts& link) {
    return link.isFirst ? PushPlace::First : PushPlace::OnTop;
}

ViewControllerDataList DataOf(const DeepLinkParts& link) {
    ViewControllerDataList data;
    for (const std::string& viewName : link.viewNames)
        data.push_back(std::make_shared<ViewControllerDataWithName>(viewName));
    return data;
}

} // namespace

std::optional<ViewParameters> DeepLinkManager::GetParameters(std::string_view text) {
    ViewParameters parameters;
    for (const std::string_view entry : StringExtension::Split(text, '&')) {
        const std::vector<std::string_view> pieces = StringExtension::Split(entry, '=');
        const bool isNew = parameters.try_emplace(std::string(pieces[0]), pieces.size() > 1 ? pieces[1] : "").second;
        if (!isNew) return std::nullopt;
    }
    return parameters;
}

std::optional<DeepLinkParts> DeepLinkManager::Parse(std::string_view deepLink) {
    const std::vector<std::string_view> parts = StringExtension::Split(deepLink, '?');
    DeepLinkParts link;
    link.isFirst = deepLink.starts_with('/');
    for (const std::string_view name : StringExtension::Split(parts[0], '/'))
        if (!name.empty()) link.viewNames.emplace_back(name);
    if (parts.size() > 1) {
        std::optional<ViewParameters> parameters = GetParameters(parts[1]);
        if (!parameters) {
            engine::Log::Error("the link to \"" + std::string(parts[0]) + "\" has a parameter twice");
            return std::nullopt;
        }
        link.parameters = std::move(*parameters);
    }
    return link;
}

void DeepLinkManager::MoveWithDeepLink(std::string_view deepLink, Tween tween) {
    const std::optional<DeepLinkParts> link = Parse(deepLink);
    const Ref<ViewControllerMaker> maker = ViewControllerMaker::Instance();
    if (link && maker) maker->CreateUIViews(DataOf(*link), link->parameters, tween, PlaceOf(*link));
}

void DeepLinkManager::MoveWithDeepLinkAsync(std::string deepLink, Tween tween) {
    if (const Ref<DeepLinkManager> manager = Instance())
        manager->StartRoutine(MoveWithDeepLinkByCoroutine(std::move(deepLink), tween));
}

engine::Routine DeepLinkManager::MoveWithDeepLinkByCoroutine(std::string deepLink, Tween tween) {
    const std::optional<DeepLinkParts> link = Parse(deepLink);
    const Ref<ViewControllerMaker> maker = ViewControllerMaker::Instance();
    if (!link || !maker) co_return;
    co_await maker->StartRoutine(maker->CreateUIViewsAsync(DataOf(*link), link->parameters, tween, PlaceOf(*link),
                                                           LoadingManager::Object::Indicator));
}

void DeepLinkManager::OnEventIntentDeeplink(const std::string&) {
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnRecvEvent, {ON_NEWINTENT_RECEIVE});
}

} // namespace game
