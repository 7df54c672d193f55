/// Everything that the player sees as a unit: screens, popups, parts of a HUD, cells of lists. It appears and
/// disappears in fixed steps, of which a view fills in those that it needs:
///
///     class CoinPanel : public View {
///         ENGINE_CLASS(CoinPanel, View)
///     protected:
///         void OnViewWillAppear(bool first) override {
///             Base::OnViewWillAppear(first);
///             m_amount->SetText(...);
///         }
///     };
///
/// Appearing: will appear, its animation, sub-views will appear, its tabs and lists, did appear. Disappearing: will
/// disappear, its lists, sub-views did disappear, its animation, did disappear; then its object is switched off.
/// Components beside it hear of the same steps (ui/components/lifecycle/ViewHooks.h).
#pragma once

#include "core/ComponentEx.h"
#include "core/util/Action.h"
#include "ui/framework/Tween.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Button;
class Canvas;
} // namespace engine

namespace game {

class AbstractList;
class AbstractTweenPlayer;
class SubTabViews;
class SubTabViewsByPrefabParts;

enum class ShowState : std::int32_t {
    Ready = 0, ///< Not shown yet.
    Showing = 1,
    Shown = 2,
    Hiding = 3,
    Hidden = 4,
};
ENGINE_ENUM(ShowState)

struct HideOptions {
    bool last = false;           ///< It is being closed, not just covered.
    bool callLifeCycle = true;   ///< Off for a view that never appeared: its steps don't run.
    bool generateHide = false;   ///< It was just made, and isn't switched on for its disappearing.
    Action subViewCallback = {}; ///< When its lists are hidden, before its own animation.
    Action callback = {};        ///< When it is hidden.
};

class View : public ComponentEx {
    ENGINE_CLASS(View, ComponentEx)

public:
    // Showing and hiding. Without a tween, or an animation to play, all is done when the call returns.

    /// Whatever the state, all steps run. `mainViewCallback` is called before its tabs and lists are shown, `callback`
    /// at the very end. A view that is hidden or destroyed meanwhile calls neither.
    virtual void Show(Tween tween = Tween::Yes, Action mainViewCallback = {}, Action callback = {});
    /// A view that is still disappearing owes the callbacks of that call too. One that is shown meanwhile calls none.
    virtual void Hide(Tween tween = Tween::Yes, HideOptions options = {});
    /// Shows the view unless it is shown already.
    virtual bool ShowWhenHide(Tween tween = Tween::Yes, Action mainViewCallback = {}, Action callback = {});
    /// Hides the view if it is shown.
    virtual bool HideWhenShow(Tween tween = Tween::Yes, Action callback = {});

    ShowState showState() const { return m_showState; }
    bool IsVisible() const { return IsShowingOrShown() || IsHiding(); }
    bool IsShowing() const { return m_showState == ShowState::Showing; }
    bool IsShowingOrShown() const { return IsShowing() || IsShown(); }
    bool IsShown() const { return m_showState == ShowState::Shown; }
    bool IsHiding() const { return m_showState == ShowState::Hiding; }
    /// Whether the view is on its way out for good.
    bool IsClosing() const { return IsHiding() && m_hiding.last; }
    bool IsHidden() const { return m_showState == ShowState::Hidden; }

    /// Ends it: back into its pool, or destroyed if `DestroyWhenClose` says so.
    virtual void Destroy();
    /// Gives it back to its pool.
    virtual void DestroyManually();
    bool DestroyWhenClose() const { return m_destroyWhenClose; }
    void SetDestroyWhenClose(bool destroys) { m_destroyWhenClose = destroys; }

    /// The name in the view table that it was made under; triggers know it by that.
    const std::string& viewName() const { return m_viewName; }
    void SetViewName(std::string name) { m_viewName = std::move(name); }

    /// Puts it there with its own local place. False if it is there already.
    bool SetParent(const engine::Ref<engine::GameObject>& parent);

    /// Whether things on the view that play when they are switched on may do so: some views move only once.
    bool IsPossibleTween() const { return !tweenFirstOnly || m_tweenFirst; }
    /// Plays its appearing and disappearing; absent for a view that doesn't move.
    engine::Ref<AbstractTweenPlayer> Animations() const;
    bool HasTween() const { return static_cast<bool>(Animations()); }
    /// The canvas on its own object, if it has one.
    engine::Ref<engine::Canvas> viewCanvas() const;

    /// Fills each field that refers to an object or component with the one below the view that has the field's name.
    virtual void MatchUI();

protected:
    // The steps. Those of this class call the hooks and tell the triggers. Every override calls its base's step: before
    // its own work, or after it where hooks and triggers must find that work done.

    virtual void OnViewCreate();
    virtual void OnViewWillAppear(bool first);
    virtual void OnSubViewsWillAppear(bool first) {}
    virtual void OnViewDidAppear(bool first);
    virtual void OnViewWillDisappear(bool last);
    virtual void OnSubViewsDidDisappear(bool last) {}
    virtual void OnViewDidDisappear(bool last);
    virtual void OnViewDestroy() {}

    /// Takes a closing back: the view's own step closed it as it appeared, but it stays all the same.
    virtual void OnCloseAbandoned();

    /// Out of sight, it goes through its steps as ever, but isn't drawn. Only its canvas is switched, if it has one:
    /// that is cheaper than switching its object.
    void SetOutOfSight(bool isOutOfSight);

    /// Shows its lists; `All` takes in those that don't play by themselves.
    enum class ListChoice { Automatic, All };
    engine::Routine ShowSubViews(Tween tween, ListChoice choice);
    engine::Routine HideSubViews(ListChoice choice);

    // The lists and tabs on its object and below it, inactive ones too, as they were at the first question.

    const std::vector<engine::Ref<AbstractList>>& Lists();
    const std::vector<engine::Ref<SubTabViews>>& ChildSubTabViews();
    const std::vector<engine::Ref<SubTabViewsByPrefabParts>>& ChildSubTabViewsByPrefabParts();

    void OnCreate() override;
    void OnDestroy() override;

private:
    enum class Did { No, Yes };
    using Turn = uint32_t;

    void TellTriggers(bool show, Did did, bool firstOrLast);
    /// Runs a step of the view's class or a call-back. An error in it must not leave the view half-way.
    template <class Step>
    void Run(const char* name, Step&& step);

    /// Each show and hide is a turn, and ends the one before: what is left of that doesn't run.
    Turn BeginTurn();
    void RunTurn(engine::Routine routine);
    bool BeginAppearing(Turn& turn);
    void FinishAppearing(const Action& callback);
    engine::Routine ShowAtOnce(Turn turn, Action mainViewCallback, Action callback);
    engine::Routine ShowWithTween(Turn turn, Tween tween, Action mainViewCallback, Action callback);
    void NoteHiding(HideOptions options);
    engine::Routine HideWithTween(Turn turn);
    void FinishHidingSubViews();
    void FinishHiding(Turn turn);
    void SetActive(bool active);
    void EnableButtons(bool enable);

    bool playSubAnimationsSequentially = false; // lists come and go one after another
    bool playHideAnimationReverse = false;      // the first list goes first
    bool tweenFirstOnly = false;                // things on it move only until it first disappears
    bool autoEnableButtons = false;             // its buttons work only while it is up

    std::string m_viewName;
    ShowState m_showState = ShowState::Ready;
    bool m_destroyWhenClose = true;
    bool m_appearedFirst = true;
    bool m_tweenFirst = true;
    bool m_blockViewLifecycleEvent = false;
    bool m_blockViewTriggerEvent = false;
    bool m_isOutOfSight = false;
    bool m_isUnseen = false; // it waits for what holds it back, and has nothing to fade out yet
    HideOptions m_hiding;    // with the callbacks that are still owed
    Turn m_turn = 0;
    engine::RoutineHandle m_moving; // the present turn, while it waits

    // Found at the first use.
    mutable engine::Ref<AbstractTweenPlayer> m_tweenPlayer;
    mutable std::optional<engine::Ref<engine::Canvas>> m_viewCanvas;
    std::optional<std::vector<engine::Ref<AbstractList>>> m_lists;
    std::optional<std::vector<engine::Ref<SubTabViews>>> m_childSubTabViews;
    std::optional<std::vector<engine::Ref<SubTabViewsByPrefabParts>>> m_childSubTabViewsByPrefabParts;
    std::optional<std::vector<engine::Ref<engine::Button>>> m_listEnableButtons;
};

} // namespace game
