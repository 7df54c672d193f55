/// The base of screens and popups: views that live on a stack, which hides what they cover and brings it back. A screen
/// chooses its stack by the class that it derives from:
///
///     class ShopUI : public ViewControllerInMain {
///         ENGINE_CLASS(ShopUI, ViewControllerInMain)
///
/// A deep link or a button with an OpenViewController opens it by its name in the view table. A routine does it so:
///
///     if (const engine::Ref<ShopUI> shop = co_await CreateUIViewAsyncOperation<ShopUI>::Start()) shop->Open();
#pragma once

#include "ui/framework/views/View.h"
#include "ui/framework/views/ViewParameters.h"
#include "ui/framework/views/ViewStackType.h"

namespace game {

/// Whether an opened view appears now, or its owner shows it later.
enum class ShowNow { No, Yes };

class ViewController : public View {
    ENGINE_CLASS(ViewController, View)

public:
    /// The stack of the view's class. Absent while there is no UI manager; then nothing below does anything.
    virtual engine::Ref<ViewControllerStack> ViewStack() const = 0;
    /// The stack that it stands on, if that is another: a link puts its whole path on the stack of the first view.
    engine::Ref<ViewControllerStack> CurrentStack();

    virtual void Open(Tween tween = Tween::Yes, ShowNow show = ShowNow::Yes);
    /// Opens the view as the only one of its stack.
    void OpenAsFirst();
    /// Ends the view, whatever its state.
    virtual void Close(Tween tween = Tween::Yes);
    /// Ends it if it is shown. Doesn't call the close callback.
    bool CloseIfPossible(Tween tween = Tween::Yes);
    bool IsPossibleToClose() const { return IsShown(); }
    /// Called after each `Close`; replaces the one before.
    void SetCloseCallback(Action callback) { m_onCloseView = std::move(callback); }

    /// What the back key does: closes the view once it is shown. `pressed` is false for a close button.
    virtual void OnBackPressed(bool pressed);
    bool blockBackPressed() const { return m_blockBackPressed; }
    void SetBlockBackPressed(bool blocks) { m_blockBackPressed = blocks; }
    /// Called in each frame in which the view gets the keys and the back key wasn't pressed.
    virtual void OnKeyPressed() {}

    /// Takes what a deep link or its opener passes. Overrides call the base's.
    virtual void SetParameters(const ViewParameters& parameters);
    /// A deep link goes on with this name: whether the view shows that as a part of itself.
    virtual bool MoveToSubContent(std::string_view name) { return false; }
    /// Whether it can be made again by its name alone, after a battle for instance. False for a view that only its
    /// opener can fill.
    virtual bool CanComeBack() const { return true; }
    /// Whether each tap counts as soon as the view is up, since there is nothing to decide. Elsewhere a finger that
    /// taps on waits until the player has seen what came up under it. False for a view with a choice, and for one whose
    /// closing spends, sends or loses something.
    virtual bool TakesEachTap() const { return false; }
    /// Whether it ends with the scene in which it was asked for, also before it is opened. Message boxes and notices
    /// come in the next one too.
    bool GoesWithScene() const;
    /// A transparent view was opened over it.
    virtual void OnViewOverlayed() {}

    /// Whether the views below stay visible.
    bool IsTransparent() const { return transparent; }
    void SetTransparent(bool isTransparent) { transparent = isTransparent; }
    /// Whether a transparent view keeps touches from what lies below.
    bool BlocksBackground() const { return blockBackground; }
    /// Its place on a stack that sorts its views.
    int SiblingIndex() const { return siblingIndex; }

protected:
    void EnableAllInteractable(bool enable);
    void OnCreate() override;
    void OnCloseAbandoned() override;

private:
    bool transparent = false;
    bool blockBackground = false;
    std::int32_t siblingIndex = -1;

    Action m_onCloseView;
    std::vector<engine::Ref<engine::Button>> m_listActiveButtons;
    bool m_blockBackPressed = false;
};

/// The template chooses the stack.
class ViewControllerIn : public ViewController {
    ENGINE_CLASS(ViewControllerIn, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;

private:
    ViewStackType viewStackType = ViewStackType::Main;
};

/// Screens.
class ViewControllerInMain : public ViewController {
    ENGINE_CLASS(ViewControllerInMain, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
};

/// What belongs to things in a battle: gauges, damage texts.
class ViewControllerInGame : public ViewController {
    ENGINE_CLASS(ViewControllerInGame, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
};

/// What stands over a battle: time, phase, a boss's name.
class ViewControllerInCommon : public ViewController {
    ENGINE_CLASS(ViewControllerInCommon, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
};

/// Popups and dialogs.
class ViewControllerInModal : public ViewController {
    ENGINE_CLASS(ViewControllerInModal, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
};

class ViewControllerInSplash : public ViewController {
    ENGINE_CLASS(ViewControllerInSplash, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
};

/// Notices that go by themselves.
class ViewControllerInAutoHide : public ViewController {
    ENGINE_CLASS(ViewControllerInAutoHide, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
};

/// Tooltips and the like. They stand on the top stack; the alert stack is for message boxes.
class ViewControllerInAlert : public ViewController {
    ENGINE_CLASS(ViewControllerInAlert, ViewController)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;
};

} // namespace game
