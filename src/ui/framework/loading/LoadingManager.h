/// Tells the player that the client is busy, on behalf of many who name themselves: with a small indicator, with the
/// loading screen, or by fading the whole screen to a colour.
///
/// Each show wants a hide of the same name. LoadingIndicatorHold keeps that promise by itself.
#pragma once

#include "core/ComponentEx.h"
#include "core/util/Action.h"
#include "engine/math/Color.h"
#include "ui/framework/Tween.h"

#include <string_view>

namespace game {

class Fade;
class LoadingIndicator;
class LoadingScreen;
class UILoadingIndicator;

class LoadingManager : public ComponentEx {
    ENGINE_CLASS(LoadingManager, ComponentEx)

public:
    /// What shows that the client is busy.
    enum class Object : std::int32_t {
        None = 0,
        Indicator = 1,   ///< Over everything; no touches meanwhile.
        UIIndicator = 2, ///< On the stack of the view that is being made.
        Screen = 3,      ///< The loading screen.
    };

    /// For the screen, the name is that of the scene or view whose tips it shows. True when this show made the
    /// indicator needed. The callback is always called, at once if there is nothing to wait for.
    bool ShowLoadingIndicatorOrScreen(Object objectType, std::string_view name, Action onViewDidAppear = {});
    /// True when nobody needs the indicator any more.
    bool HideLoadingIndicatorOrScreen(Object objectType, std::string_view name, Action onViewDidDisappear = {});

    bool ShowLoadingIndicator(std::string_view name, Action onViewDidAppear = {});
    /// Shows it at a thing's place in the world, if it isn't shown yet.
    bool ShowLoadingIndicator(std::string_view name, const engine::Ref<engine::GameObject>& target,
                              Action onViewDidAppear = {});
    bool HideLoadingIndicator(std::string_view name, Action onViewDidDisappear = {});

    bool ShowUILoadingIndicator(std::string_view name, Action onViewDidAppear = {});
    bool HideUILoadingIndicator(std::string_view name, Action onViewDidDisappear = {});

    /// The indicator is out of sight while anybody asks for that: for views that stay usable while the client is busy.
    bool AddInvisibleLoadingIndicator(std::string_view name);
    bool RemoveInvisibleLoadingIndicator(std::string_view name);
    /// Forgets everybody who is busy.
    void ResetLoadingIndicator();

    void ShowLoadingScreen(std::string_view loadingSceneName, Action onViewDidAppear = {});
    /// Ends when the screen is made and begins to appear.
    engine::Routine ShowLoadingScreenAsync(std::string loadingSceneName, Action onViewDidAppear = {});
    void HideLoadingScreen(Tween tween = Tween::Yes, Action onViewDidDisappear = {});
    /// Ends when it has disappeared and is destroyed.
    engine::Routine HideLoadingScreenAsync();
    void DestroyLoadingScreen();
    /// Hears when the loading screen disappears: when it begins to with `will`, else when it is gone.
    void AddHideListener(const ActionWith<bool>& listener, bool will);
    void RemoveHideListener(const ActionWith<bool>& listener, bool will);

    /// The screen turns to the colour.
    void FadeOut(float duration, Action onViewDidAppear = {}, const engine::Color& color = engine::Color::Black());
    /// The screen clears again.
    void FadeIn(float duration, Action onViewDidDisappear = {}, const engine::Color& color = engine::Color::Black());

    engine::Ref<Fade> fade() const { return m_Fade; }
    engine::Ref<LoadingIndicator> loadingIndicator() const { return m_LoadingIndicator; }
    engine::Ref<UILoadingIndicator> uiloadingIndicator() const { return m_UILoadingIndicator; }
    /// Absent while no scene is being loaded.
    engine::Ref<LoadingScreen> loadingScreen() const { return m_loadingScreen; }

protected:
    void OnCreate() override;

private:
    void Take(const engine::Ref<LoadingScreen>& screen);

    engine::Ref<Fade> m_Fade;
    engine::Ref<LoadingIndicator> m_LoadingIndicator;
    engine::Ref<UILoadingIndicator> m_UILoadingIndicator;

    engine::Ref<LoadingScreen> m_loadingScreen;
};
ENGINE_ENUM(LoadingManager::Object)

} // namespace game
