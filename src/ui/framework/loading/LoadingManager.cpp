#include "ui/framework/loading/LoadingManager.h"

#include "engine/canvas/Canvas.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/loading/LoadingScreen.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/Fade.h"

namespace game {

using engine::GameObject;
using engine::KeepPlace;
using engine::Ref;
using engine::Routine;

ENUM_TABLE(LoadingManager::Object, MEMBER(None), MEMBER(Indicator), MEMBER(UIIndicator), MEMBER(Screen))
CLASS_TABLE(LoadingManager, FIELD(m_Fade), FIELD(m_LoadingIndicator), FIELD(m_UILoadingIndicator))

void LoadingManager::OnCreate() {
    ComponentEx::OnCreate();
    if (m_LoadingIndicator) m_LoadingIndicator->Hide(Tween::No);
    if (m_UILoadingIndicator) m_UILoadingIndicator->Hide(Tween::No);
}

// Indicators

namespace {

/// Puts an indicator that is about to appear back to its own place.
void ResetPlace(const Ref<AbstractLoadingIndicator>& indicator) {
    if (indicator->loadingCount() == 0) indicator->Owner().SetLocalPosition({});
}

/// The two may be on canvases that have nothing in common but the screen.
void PlaceOver(const GameObject& target, GameObject& indicator) {
    engine::Canvas* const canvas = engine::Canvas::Around(target);
    if (!canvas || !indicator.Parent()) return;
    const engine::Vector2 pixel = canvas->WorldToScreen(target.Position());
    if (const auto place = engine::Canvas::ScreenToLocal(*indicator.Parent(), pixel))
        indicator.SetLocalPosition({place->x, place->y, 0.0f});
}

} // namespace

bool LoadingManager::ShowLoadingIndicatorOrScreen(Object objectType, std::string_view name, Action onViewDidAppear) {
    switch (objectType) {
    case Object::Indicator:
        return ShowLoadingIndicator(name, std::move(onViewDidAppear));
    case Object::UIIndicator:
        return ShowUILoadingIndicator(name, std::move(onViewDidAppear));
    case Object::Screen:
        ShowLoadingScreen(name, std::move(onViewDidAppear));
        return true;
    case Object::None:
        break;
    }
    onViewDidAppear();
    return true;
}

bool LoadingManager::HideLoadingIndicatorOrScreen(Object objectType, std::string_view name, Action onViewDidDisappear) {
    switch (objectType) {
    case Object::Indicator:
        return HideLoadingIndicator(name, std::move(onViewDidDisappear));
    case Object::UIIndicator:
        return HideUILoadingIndicator(name, std::move(onViewDidDisappear));
    case Object::Screen:
        HideLoadingScreen(Tween::Yes, std::move(onViewDidDisappear));
        return true;
    case Object::None:
        break;
    }
    onViewDidDisappear();
    return true;
}

bool LoadingManager::ShowLoadingIndicator(std::string_view name, Action onViewDidAppear) {
    if (!m_LoadingIndicator) {
        onViewDidAppear();
        return true;
    }
    ResetPlace(m_LoadingIndicator);
    return m_LoadingIndicator->Show(name, std::move(onViewDidAppear));
}

bool LoadingManager::ShowLoadingIndicator(std::string_view name, const Ref<GameObject>& target,
                                          Action onViewDidAppear) {
    if (!m_LoadingIndicator || !target) return ShowLoadingIndicator(name, std::move(onViewDidAppear));
    ResetPlace(m_LoadingIndicator);
    if (m_LoadingIndicator->loadingCount() == 0) PlaceOver(*target, m_LoadingIndicator->Owner());
    return m_LoadingIndicator->Show(name, std::move(onViewDidAppear));
}

bool LoadingManager::HideLoadingIndicator(std::string_view name, Action onViewDidDisappear) {
    if (m_LoadingIndicator) return m_LoadingIndicator->Hide(name, std::move(onViewDidDisappear));
    onViewDidDisappear();
    return true;
}

bool LoadingManager::ShowUILoadingIndicator(std::string_view name, Action onViewDidAppear) {
    if (!m_UILoadingIndicator) {
        onViewDidAppear();
        return true;
    }
    ResetPlace(m_UILoadingIndicator);
    return m_UILoadingIndicator->Show(name, std::move(onViewDidAppear));
}

bool LoadingManager::HideUILoadingIndicator(std::string_view name, Action onViewDidDisappear) {
    if (m_UILoadingIndicator) return m_UILoadingIndicator->Hide(name, std::move(onViewDidDisappear));
    onViewDidDisappear();
    return true;
}

bool LoadingManager::AddInvisibleLoadingIndicator(std::string_view name) {
    return m_LoadingIndicator && m_LoadingIndicator->AddInvisible(name);
}

bool LoadingManager::RemoveInvisibleLoadingIndicator(std::string_view name) {
    return m_LoadingIndicator && m_LoadingIndicator->RemoveInvisible(name);
}

void LoadingManager::ResetLoadingIndicator() {
    if (m_LoadingIndicator) m_LoadingIndicator->ResetView();
    if (m_UILoadingIndicator) m_UILoadingIndicator->ResetView();
}

// The loading screen

void LoadingManager::Take(const Ref<LoadingScreen>& screen) {
    m_loadingScreen = screen;
    if (screen) screen->Owner().SetParent(&Owner(), KeepPlace::Local);
}

void LoadingManager::ShowLoadingScreen(std::string_view loadingSceneName, Action onViewDidAppear) {
    if (!m_loadingScreen) Take(CreateUIView<LoadingScreen>());
    if (m_loadingScreen)
        m_loadingScreen->Open(loadingSceneName, std::move(onViewDidAppear));
    else
        onViewDidAppear();
}

Routine LoadingManager::ShowLoadingScreenAsync(std::string loadingSceneName, Action onViewDidAppear) {
    if (!m_loadingScreen) {
        const Ref<LoadingScreen> made = co_await CreateUIViewAsyncOperation<LoadingScreen>::Start();
        if (!m_loadingScreen)
            Take(made);
        else if (made)
            engine::Destroy(&made->Owner()); // somebody else was faster
    }
    if (m_loadingScreen)
        m_loadingScreen->Open(loadingSceneName, std::move(onViewDidAppear));
    else
        onViewDidAppear();
}

void LoadingManager::HideLoadingScreen(Tween tween, Action onViewDidDisappear) {
    if (m_loadingScreen)
        m_loadingScreen->Hide(tween, {.callback = std::move(onViewDidDisappear)});
    else
        onViewDidDisappear();
}

Routine LoadingManager::HideLoadingScreenAsync() {
    HideLoadingScreen();
    while (m_loadingScreen && m_loadingScreen->IsHiding())
        co_await engine::EndOfFrame();
    if (m_loadingScreen && m_loadingScreen->IsHidden()) DestroyLoadingScreen();
    co_await engine::EndOfFrame();
}

void LoadingManager::DestroyLoadingScreen() {
    if (!m_loadingScreen) return;
    engine::DestroyNow(&m_loadingScreen->Owner());
    UI::Manager::UnloadUnusedAssets();
    ResetLoadingIndicator();
}

void LoadingManager::AddHideListener(const ActionWith<bool>& listener, bool will) {
    if (m_loadingScreen) m_loadingScreen->Disappears(will).Add(listener);
}

void LoadingManager::RemoveHideListener(const ActionWith<bool>& listener, bool will) {
    if (m_loadingScreen) m_loadingScreen->Disappears(will).Remove(listener);
}

// The fade

void LoadingManager::FadeOut(float duration, Action onViewDidAppear, const engine::Color& color) {
    if (m_Fade)
        m_Fade->Show(duration, std::move(onViewDidAppear), color);
    else
        onViewDidAppear();
}

void LoadingManager::FadeIn(float duration, Action onViewDidDisappear, const engine::Color& color) {
    if (m_Fade)
        m_Fade->Hide(duration, std::move(onViewDidDisappear), color);
    else
        onViewDidDisappear();
}

} // namespace game
