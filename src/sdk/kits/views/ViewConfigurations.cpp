/*
 * Fills a web view's options with defaults and turns them into JSON or debug text. Each
 * configuration class passes its constant kind to the base constructor, which sets the built-in
 * values, asks the native class for an answer and reads that over them option by option. Reading,
 * JSON and text all go through VisitOptions, which holds the one list of options and leaves out
 * what the kind lacks; overloads by field type do the rest. A missing native side or an unreadable
 * answer leaves the built-in values standing.
 */
#include "sdk/kits/views/ViewConfigurations.h"

#include "engine/base/Log.h"
#include "sdk/core/Kit.h"

namespace game::ZanthorS {

/// The built-in defaults that differ from view to view.
struct BuiltInViewOptions {
    bool useTitleBar = false;
    bool useDetailTitleBar = false;
    const char* strokeColor = "#FFCC00";
    bool useDim = false;
    bool useFloatingBackButton = false;
    bool useRotation = false;
};

/// All in which the configurations differ.
struct ViewConfigurationKind {
    // Fixed makes SetUseRotation do nothing and Free lets it work. LockedByNativeSide starts
    // unlocked, until AskNativeSide gets the native answer.
    enum class Rotation { Fixed, Free, LockedByNativeSide };

    const char* kit;
    const char* defaultCall;
    const char* logTag;
    const char* answerLabel = "DefaultValuie";
    const char* textTag;
    // The key of an option that this view doesn't have. VisitOptions skips it, so it is neither
    // read from the defaults nor written to the JSON or the text, though its field still exists in
    // the base.
    std::string_view lacks = {};
    Rotation rotation = Rotation::Fixed;
    BuiltInViewOptions builtIn = {};
};

namespace {

using ControllerBar = ViewConfiguration::ControllerBarConfiguration;

constexpr ViewConfigurationKind CouponKind{
    .kit = "Coupon",
    .defaultCall = "ztg_coupon_getDefaultValue",
    .logTag = "CouponViewConfiguration",
    .textTag = "CouponViewConfiguration",
    .lacks = "useDetailTitleBar",
    .builtIn = {.useTitleBar = true, .useFloatingBackButton = true},
};
constexpr ViewConfigurationKind CustomerSupportKind{
    .kit = "CustomerSupport",
    .defaultCall = "ztg_cs_getDefaultValue",
    .logTag = "CustomerSupportViewConfiguration",
    .textTag = "CustomerSupportViewConfiguration",
    .builtIn = {.useTitleBar = true, .useDetailTitleBar = true, .useFloatingBackButton = true},
};
constexpr ViewConfigurationKind GameGuideKind{
    .kit = "GameGuide",
    .defaultCall = "ztg_gameGuide_getDefaultValue",
    .logTag = "GameGuideViewConfiguration",
    .textTag = "GameGuideViewConfiguration",
};
constexpr ViewConfigurationKind ChannelConnectKind{
    .kit = "ChannelConnect",
    .defaultCall = "ztg_channel_connect_getDefaultValue",
    .logTag = "ChannelConnectViewConfiguration",
    .textTag = "ChannelConnectViewConfiguration",
    .rotation = ViewConfigurationKind::Rotation::LockedByNativeSide,
    .builtIn = {.strokeColor = "#5D5DC8", .useDim = true, .useRotation = true},
};
constexpr ViewConfigurationKind CommonWebViewKind{
    .kit = "CommonWebView",
    .defaultCall = "ztg_commonWebView_getDefaultValue",
    .logTag = "CommonWebView",
    .answerLabel = "GetDefaultValue",
    .textTag = "CommonWebViewConfiguration",
    .builtIn = {.useTitleBar = true, .useDetailTitleBar = true},
};
constexpr ViewConfigurationKind NoticeKind{
    .kit = "Notice",
    .defaultCall = "ztg_notice_getDefaultValue",
    .logTag = "Notice",
    .textTag = "NoticeConfiguration",
    .builtIn = {.useDetailTitleBar = true, .useDim = true, .useFloatingBackButton = true},
};
constexpr ViewConfigurationKind PromotionKind{
    .kit = "Promotion",
    .defaultCall = "ztg_promotion_getDefaultValue",
    .logTag = "Promotion",
    .answerLabel = "GetDefaultValue",
    .textTag = "PromotionViewConfiguration",
    .builtIn = {.useDim = true},
};
constexpr ViewConfigurationKind ReviewKind{
    .kit = "Review",
    .defaultCall = "ztg_review_getDefaultValue",
    .logTag = "ReviewViewConfiguration",
    .textTag = "ReviewViewConfiguration",
    .lacks = "useFloatingBackButton",
    .rotation = ViewConfigurationKind::Rotation::Free,
    .builtIn = {.useTitleBar = true, .useDetailTitleBar = true, .useRotation = true},
};

// Pairs each JSON name with its field, so that reading and writing the bar share one list. The
// bar's ToString spells the five out by itself, so a new button has to be added there too.
constexpr std::pair<const char*, bool ControllerBar::*> BarButtons[] = {
    {"useBack", &ControllerBar::useBack},       {"useForward", &ControllerBar::useForward},
    {"useRefresh", &ControllerBar::useRefresh}, {"useBrowser", &ControllerBar::useBrowser},
    {"useShare", &ControllerBar::useShare},
};

// Each type of option: how it is read, written as JSON, and shown in the debug text.

void ReadOption(const CallbackMessage& defaults, const char* key, bool& flag) {
    flag = defaults.GetBool(key);
}
void ReadOption(const CallbackMessage& defaults, const char* key, engine::NullableText& text) {
    text = defaults.GetString(key);
}
void ReadOption(const CallbackMessage& defaults, const char* key, ViewConfiguration::ImmersiveMode& mode) {
    mode = static_cast<ViewConfiguration::ImmersiveMode>(defaults.GetInt(key));
}
// Writes into the bar object that the field already holds, so the pointer mustn't be null. During
// construction the member initializer has just made one.
void ReadOption(const CallbackMessage& defaults, const char* key, std::shared_ptr<ControllerBar>& bar) {
    const engine::JsonValue* buttons = defaults.GetDictionary(key);
    // Read into a local bar first: an answer without "useShare" throws before `*bar` is touched,
    // so the other four buttons keep their built-in values too.
    ControllerBar read;
    for (const auto& [name, button] : BarButtons) {
        // An answer with no dictionary under the key is caught here as well, and reported as
        // lacking the first button, "useBack".
        if (!buttons || !buttons->Find(name)) throw engine::Error(engine::Format("\"{0}\" lacks \"{1}\"", key, name));
        read.*button = DicExtension::GetBool(*buttons, name);
    }
    *bar = read;
}

// Serves the options that a JsonValue can be made from directly. For the enum and the bar the
// plain functions below are chosen, because a non-template wins over an equally good template.
engine::JsonValue OptionAsJson(const auto& value) {
    return value;
}
engine::JsonValue OptionAsJson(ViewConfiguration::ImmersiveMode mode) {
    return static_cast<std::int32_t>(mode);
}
engine::JsonValue OptionAsJson(const std::shared_ptr<ControllerBar>& bar) {
    return bar ? bar->ToDictionary() : nullptr;
}

std::string OptionAsText(const char* key, const auto& value) {
    return engine::Format("{0}({1})", key, value);
}
// The empty text makes ToString leave this option out, so the immersive mode shows in the JSON but
// not in the debug text.
std::string OptionAsText(const char*, ViewConfiguration::ImmersiveMode) {
    return {};
}
std::string OptionAsText(const char*, const std::shared_ptr<ControllerBar>& bar) {
    return "ControllerBarConfiguration(" + (bar ? bar->ToString() : "") + ")";
}

} // namespace

CouponViewConfiguration::CouponViewConfiguration() : ViewConfiguration(CouponKind) {}
CustomerSupportViewConfiguration::CustomerSupportViewConfiguration() : ViewConfiguration(CustomerSupportKind) {}
GameGuideViewConfiguration::GameGuideViewConfiguration() : ViewConfiguration(GameGuideKind) {}
ChannelConnectViewConfiguration::ChannelConnectViewConfiguration() : ViewConfiguration(ChannelConnectKind) {}
CommonWebViewConfiguration::CommonWebViewConfiguration() : ViewConfiguration(CommonWebViewKind) {}
NoticeViewConfiguration::NoticeViewConfiguration() : ViewConfiguration(NoticeKind) {}
PromotionViewConfiguration::PromotionViewConfiguration() : ViewConfiguration(PromotionKind) {}
ReviewViewConfiguration::ReviewViewConfiguration() : ViewConfiguration(ReviewKind) {}

// Reading passes a mutable configuration and writing a const one, so the type is deduced. An
// option added here is read, written and shown at once, provided that ReadOption, OptionAsJson and
// OptionAsText can take its type.
void ViewConfiguration::VisitOptions(auto& configuration, const auto& visit) {
    const auto option = [&](const char* key, auto& field) {
        // Compares the characters, since `lacks` is a string_view. For CouponKind
        // "useDetailTitleBar" is dropped, and "strokeColor" comes right after "useTitleBar".
        if (key != configuration.m_kind->lacks) visit(key, field);
    };
    option("useTitleBar", configuration.useTitleBar);
    option("useDetailTitleBar", configuration.useDetailTitleBar);
    option("strokeColor", configuration.strokeColor);
    option("useDim", configuration.useDim);
    option("useFloatingBackButton", configuration.useFloatingBackButton);
    option("useControllerBar", configuration.useControllerBar);
    option("controllerBarConfiguration", configuration.controllerBarConfiguration);
    option("useRotation", configuration.useRotation);
    option("useProgressBar", configuration.useProgressBar);
    option("useNotShowToday", configuration.useNotShowToday);
    option("useLocalData", configuration.useLocalData);
    option("useImmersiveSticky", configuration.useImmersiveSticky);
}

// The built-in values go in first, so that an early return or a caught error still leaves a
// complete configuration.
ViewConfiguration::ViewConfiguration(const ViewConfigurationKind& kind)
    : useTitleBar(kind.builtIn.useTitleBar),
      useDetailTitleBar(kind.builtIn.useDetailTitleBar),
      strokeColor(kind.builtIn.strokeColor),
      useDim(kind.builtIn.useDim),
      useFloatingBackButton(kind.builtIn.useFloatingBackButton),
      m_kind(&kind),
      useRotation(kind.builtIn.useRotation),
      m_isRotationLocked(kind.rotation == ViewConfigurationKind::Rotation::Fixed) {
    Log::Debug(engine::Format("[{0}] GetDefaultValue", kind.logTag));
    // Has to run even if the answer turns out empty, since it may also set the rotation lock.
    const engine::NullableText defaults = AskNativeSide();
    Log::Debug(engine::Format("[{0}] {1} : {2}", kind.logTag, kind.answerLabel, defaults));
    if (engine::IsNoneOrEmpty(defaults)) return;
    try {
        // Read catches the errors of single options itself, so the handler below is for an answer
        // that can't be taken as a message at all.
        Read(CallbackMessage(*defaults));
    } catch (const engine::Error& error) {
        engine::Log::Warning(engine::Format("[{0}] The built-in defaults hold: {1}", kind.logTag, error.what()));
    }
}

// Gives no text when there is no native side or the kit's class isn't there; the channel
// connection's rotation then stays unlocked. HasNativeSide is tested first, so the runtime is
// asked for only where there is one.
engine::NullableText ViewConfiguration::AskNativeSide() {
    const std::string className = NativeNames::Kit(m_kind->kit);
    if (!ClassLoader::HasNativeSide() || !NativeRuntime::Current().HasClass(className)) return {};
    const NativeClass kit(className);
    const NativeText defaults = kit.Call<NativeText>(m_kind->defaultCall);
    if (m_kind->rotation == ViewConfigurationKind::Rotation::LockedByNativeSide)
        m_isRotationLocked = kit.Call<bool>("ztg_channel_connect_getPortal2Rotation");
    return defaults;
}

// Each option has its own `try`, so a bad "useDim" keeps its built-in value while the options
// after it are still read. This writes useRotation directly, past the lock in SetUseRotation: a
// locked view still takes the native default.
void ViewConfiguration::Read(const CallbackMessage& defaults) {
    VisitOptions(*this, [&](const char* key, auto& field) {
        try {
            ReadOption(defaults, key, field);
        } catch (const engine::Error& error) {
            engine::Log::Warning(
                engine::Format("[{0}] {1} keeps its built-in value: {2}", m_kind->logTag, key, error.what()));
        }
    });
}

engine::JsonValue ViewConfiguration::ToDictionary() const {
    engine::JsonValue options;
    VisitOptions(*this, [&](const char* key, const auto& field) { options[key] = OptionAsJson(field); });
    return options;
}

std::string ViewConfiguration::ToJsonString() const {
    return ToDictionary().ToText();
}

std::string ViewConfiguration::ToString() const {
    std::string options;
    VisitOptions(*this, [&](const char* key, const auto& field) {
        // The separator goes in only once something has been written, and empty options are passed
        // over, so no comma is doubled or left at the front.
        if (const std::string option = OptionAsText(key, field); !option.empty())
            options += (options.empty() ? "" : ", ") + option;
    });
    return engine::Format("[{0}] {1}", m_kind->textTag, options);
}

engine::JsonValue ViewConfiguration::ControllerBarConfiguration::ToDictionary() const {
    engine::JsonValue buttons;
    for (const auto& [name, button] : BarButtons)
        buttons[name] = this->*button;
    return buttons;
}

std::string ViewConfiguration::ControllerBarConfiguration::ToString() const {
    return engine::Format(
        "[ControllerBarConfiguration] UseBack({0}), useForward({1}), useRefresh({2}), useBrowser({3}), useShare({4})",
        useBack, useForward, useRefresh, useBrowser, useShare);
}

} // namespace game::ZanthorS
