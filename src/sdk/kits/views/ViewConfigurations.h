/// How the SDK's web views present themselves. A new configuration holds its view's defaults: the native side's, or the
/// built-in ones where that has none.
#pragma once

#include "engine/base/NullableText.h"

#include <cstdint>
#include <memory>

namespace engine {
class JsonValue;
}

namespace game::ZanthorS {

class CallbackMessage;
struct ViewConfigurationKind;

class ViewConfiguration {
public:
    /// The buttons of the controller bar.
    struct ControllerBarConfiguration {
        engine::JsonValue ToDictionary() const;
        std::string ToString() const;

        bool useBack = true;
        bool useForward = true;
        bool useRefresh = true;
        bool useBrowser = true;
        bool useShare = true;
    };

    /// Whether the view hides the system's bars.
    enum class ImmersiveMode : std::int32_t { None, Use, NotUse };

    /// The options that the view has, under the names of their fields.
    engine::JsonValue ToDictionary() const;
    std::string ToJsonString() const;
    std::string ToString() const;

    bool UseRotation() const { return useRotation; }
    /// Only the review's view heeds it, and that of the channel connection unless the native side has locked it.
    void SetUseRotation(bool use) {
        if (!m_isRotationLocked) useRotation = use;
    }

    bool useTitleBar = false;
    bool useDetailTitleBar = false;
    engine::NullableText strokeColor; ///< of the frame, as "#FFCC00"
    bool useDim = false;
    bool useFloatingBackButton = false;
    bool useControllerBar = false;
    /// Later changes of the bar show in the next text. No bar is written as null.
    std::shared_ptr<ControllerBarConfiguration> controllerBarConfiguration =
        std::make_shared<ControllerBarConfiguration>();
    bool useProgressBar = true;
    bool useNotShowToday = false;
    bool useLocalData = false;
    ImmersiveMode useImmersiveSticky = ImmersiveMode::None;

protected:
    explicit ViewConfiguration(const ViewConfigurationKind& kind);

private:
    engine::NullableText AskNativeSide();
    void Read(const CallbackMessage& defaults);
    /// Calls `visit(key, field)` for each option that the view has, in the order of the text.
    static void VisitOptions(auto& configuration, const auto& visit);

    const ViewConfigurationKind* m_kind;
    bool useRotation = false;
    bool m_isRotationLocked = false;
};

class CouponViewConfiguration : public ViewConfiguration {
public:
    CouponViewConfiguration();

private:
    using ViewConfiguration::useDetailTitleBar;
};

class CustomerSupportViewConfiguration : public ViewConfiguration {
public:
    CustomerSupportViewConfiguration();
};

class GameGuideViewConfiguration : public ViewConfiguration {
public:
    GameGuideViewConfiguration();
};

class ChannelConnectViewConfiguration : public ViewConfiguration {
public:
    ChannelConnectViewConfiguration();
};

class CommonWebViewConfiguration : public ViewConfiguration {
public:
    CommonWebViewConfiguration();
};

class NoticeViewConfiguration : public ViewConfiguration {
public:
    NoticeViewConfiguration();
};

class PromotionViewConfiguration : public ViewConfiguration {
public:
    PromotionViewConfiguration();
};

class ReviewViewConfiguration : public ViewConfiguration {
public:
    ReviewViewConfiguration();

private:
    using ViewConfiguration::useFloatingBackButton;
};

} // namespace game::ZanthorS
