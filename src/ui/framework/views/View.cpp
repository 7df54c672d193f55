/*
 * Takes a view through appearing and disappearing, at once or with animations, and tells hooks,
 * triggers and callbacks on the way. Every show, hide or destruction begins a new turn, which
 * stops the routine under way. Hooks and callbacks may themselves show or close the view, so the
 * code compares its turn with `m_turn` after such calls and after waits, and leaves when another
 * has begun. Lists, tabs and buttons below the view are looked up once and kept.
 */
#include "ui/framework/views/View.h"

#include "core/scene/SceneObjects.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/Button.h"
#include "sdk/crash/ZTCrash.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/components/lists/AbstractList.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/components/pool/ViewPoolName.h"
#include "ui/framework/manager/UIMng.h"
#include "ui/framework/motion/AbstractTweenPlayer.h"
#include "ui/framework/views/SubTabViews.h"
#include "ui/framework/views/SubTabViewsByPrefabParts.h"

#include <ranges>

namespace game {

using engine::AsyncStepExecutor;
using engine::Ref;
using engine::Routine;
using engine::RoutineHandle;

ENUM_TABLE(Tween, MEMBER(No), MEMBER(Yes))
ENUM_TABLE(ShowState, MEMBER(Ready), MEMBER(Showing), MEMBER(Shown), MEMBER(Hiding), MEMBER(Hidden))
CLASS_TABLE(View, FIELD(playSubAnimationsSequentially), FIELD(playHideAnimationReverse), FIELD(tweenFirstOnly),
            FIELD(autoEnableButtons))

namespace {

// Each hook has its own `try`: one that fails is logged, and those after it are still called.
template <class Hook, class... Arguments>
void CallHooks(const View& view, const Arguments&... arguments) {
    for (const Ref<Hook>& hook : view.Owner().GetComponents<Hook>()) {
        try {
            hook->Call(arguments...);
        } catch (...) {
            engine::Log::CurrentException(std::string(Hook::Class().name) + " of \"" + view.Name() + "\"");
        }
    }
}

/// Starts the work of those that hold the view back. An error in it ends that work alone.
template <class Hook>
std::vector<RoutineHandle> StartWaiting(const View& view, bool first) {
    // The work is started for all hooks before the caller awaits the first, so it runs side by
    // side.
    std::vector<RoutineHandle> waits;
    for (const Ref<Hook>& hook : view.Owner().GetComponents<Hook>())
        if (hook) waits.push_back(AsyncStepExecutor::Start(hook->Wait(first)));
    return waits;
}

} // namespace

// Keeps an error in a step or callback from ending the turn: it is logged under the given name,
// and the caller goes on to its next state.
template <class Step>
void View::Run(const char* name, Step&& step) {
    try {
        step();
    } catch (...) {
        engine::Log::CurrentException(std::string(GetClass().name) + "." + name);
    }
}

// Made and destroyed

void View::OnCreate() {
    ComponentEx::OnCreate();
    OnViewCreate();
}

void View::OnDestroy() {
    BeginTurn();
    m_showState = ShowState::Hidden;
    // Callbacks that a hide still owed are dropped here, not called.
    m_hiding = {};
    OnViewDestroy();
    ComponentEx::OnDestroy();
}

void View::Destroy() {
    BeginTurn();
    SundriesFunc::SetActive(&Owner(), false);
    // Such a view isn't destroyed but goes back to the pool.
    if (!m_destroyWhenClose) {
        DestroyManually();
        return;
    }
    // The pool has to let go of the view before its object is destroyed.
    if (const Ref<ViewPool> pool = ViewPool::Instance()) pool->Remove(ViewPoolName::GetViewPoolName(Owner()), this);
    engine::Destroy(&Owner());
}

void View::DestroyManually() {
    BeginTurn();
    m_showState = ShowState::Hidden;
    // The next showing counts as a first one again, with the hooks for it.
    m_appearedFirst = true;
    if (const Ref<ViewPool> pool = ViewPool::Instance()) pool->RollBack(ViewPoolName::GetViewPoolName(Owner()), this);
}

// Appearing

void View::Show(Tween tween, Action mainViewCallback, Action callback) {
    SetActive(true);
    // Below a parent that is switched off the call ends here: no turn begins, and neither callback
    // is called.
    if (!Owner().IsActive()) return;
    // Tabs need the longer way even without a tween, since only that one calls their `ShowStart`.
    const bool hasTabs = !ChildSubTabViews().empty() || !ChildSubTabViewsByPrefabParts().empty();
    const Turn turn = BeginTurn();
    if (hasTabs || (tween == Tween::Yes && HasTween()))
        RunTurn(ShowWithTween(turn, tween, std::move(mainViewCallback), std::move(callback)));
    else
        RunTurn(ShowAtOnce(turn, std::move(mainViewCallback), std::move(callback)));
}

bool View::ShowWhenHide(Tween tween, Action mainViewCallback, Action callback) {
    if (IsShown()) return false;
    Show(tween, std::move(mainViewCallback), std::move(callback));
    return true;
}

View::Turn View::BeginTurn() {
    // The number is what ends older work that isn't stopped: a routine that holds 4 finds 5 after
    // its next wait and leaves.
    std::exchange(m_moving, {}).Stop();
    return ++m_turn;
}

void View::RunTurn(Routine routine) {
    RoutineHandle moving = AsyncStepExecutor::Start(std::move(routine));
    // In that case `m_moving` already holds the newer routine and must not be overwritten by this
    // older one.
    if (!m_moving.IsRunning()) m_moving = std::move(moving); // its first part may have begun another turn
}

/// False when the view's own step has closed it. A view that is still closing opens again.
bool View::BeginAppearing(Turn& turn) {
    m_isUnseen = false;
    m_showState = ShowState::Ready;
    if (const Ref<AbstractTweenPlayer> player = Animations()) {
        // The animation is put at its start before the hooks run, so that the view doesn't begin
        // in its final place.
        player->Initialize();
        player->SetPlayedReverse();
    }
    m_showState = ShowState::Showing;
    Run("OnViewWillAppear", [this] { OnViewWillAppear(m_appearedFirst); });
    // `OnViewWillAppear` ran foreign hooks; an unchanged number means that none of them showed or
    // closed the view.
    if (turn == m_turn) return true;
    if (!IsHiding()) return false;
    // The caller's number is changed too, or it would leave at its next check. If this showing had
    // 7 and the hide took 8, both go on with 9.
    turn = BeginTurn();
    OnCloseAbandoned();
    SetActive(true);
    m_showState = ShowState::Showing;
    return true;
}

void View::OnCloseAbandoned() {
    // The hide has switched the buttons off, and `OnViewWillAppear` isn't run a second time to
    // bring them back.
    if (autoEnableButtons) EnableButtons(true);
}

Routine View::ShowAtOnce(Turn turn, Action mainViewCallback, Action callback) {
    if (!BeginAppearing(turn)) co_return;
    // While this is set, a hide doesn't play the way out: the view hasn't come in yet.
    m_isUnseen = true;
    for (const RoutineHandle& wait : StartWaiting<AbstractWaitViewTweenPlay>(*this, m_appearedFirst))
        co_await wait;
    if (turn != m_turn) co_return;
    m_isUnseen = false;
    // No tween on this way: the animation is put straight at its end.
    if (const Ref<AbstractTweenPlayer> player = Animations()) player->SetPlayedForward();
    for (const RoutineHandle& wait : StartWaiting<AbstractWaitViewAppear>(*this, m_appearedFirst))
        co_await wait;
    if (turn != m_turn) co_return;
    Run("mainViewCallback", mainViewCallback);
    if (turn != m_turn) co_return;
    Run("OnSubViewsWillAppear", [this] { OnSubViewsWillAppear(m_appearedFirst); });
    if (turn != m_turn) co_return;
    FinishAppearing(callback);
}

Routine View::ShowWithTween(Turn turn, Tween tween, Action mainViewCallback, Action callback) {
    if (!BeginAppearing(turn)) co_return;
    if (const Ref<AbstractTweenPlayer> player = Animations()) {
        m_isUnseen = true;
        // Here the hooks wait one after another, unlike in `ShowAtOnce`.
        for (const Ref<AbstractWaitViewTweenPlay>& hook : Owner().GetComponents<AbstractWaitViewTweenPlay>())
            if (hook) co_await AsyncStepExecutor::Start(hook->Wait(m_appearedFirst));
        // The player may have been destroyed during the waits.
        if (turn != m_turn || !player) co_return;
        m_isUnseen = false;
        RoutineHandle forward;
        if (tween == Tween::Yes)
            forward = AsyncStepExecutor::Start(player->PlayForwardByCoroutine());
        else
            player->SetPlayedForward();
        for (const Ref<AbstractWaitViewAppear>& hook : Owner().GetComponents<AbstractWaitViewAppear>())
            if (hook) co_await AsyncStepExecutor::Start(hook->Wait(m_appearedFirst));
        co_await forward;
        if (turn != m_turn) co_return;
        // What is switched off stops moving where it is. It must not be seen half-way when it is switched on again.
        if (player && !Owner().IsActive()) player->SetPlayedForward();
    }
    Run("mainViewCallback", mainViewCallback);
    if (turn != m_turn) co_return;
    Run("OnSubViewsWillAppear", [this] { OnSubViewsWillAppear(m_appearedFirst); });
    // A copy is walked, so that nothing `ShowStart` leads to can disturb the loop.
    for (const Ref<SubTabViews>& tabs : std::vector(ChildSubTabViews()))
        if (tabs) Run("ShowStart", [&] { tabs->ShowStart(); });
    for (const Ref<SubTabViewsByPrefabParts>& tabs : std::vector(ChildSubTabViewsByPrefabParts()))
        if (tabs) Run("ShowStart", [&] { tabs->ShowStart(); });
    if (turn != m_turn) co_return;
    // The view counts as shown only after its automatic lists have come in.
    co_await ShowSubViews(tween, ListChoice::Automatic);
    if (turn != m_turn) co_return;
    FinishAppearing(callback);
}

void View::FinishAppearing(const Action& callback) {
    SetActive(true);
    m_showState = ShowState::Shown;
    // The flag is cleared here and not earlier: a first showing that was broken off leaves the
    // next one to be the first. It is already false while the step runs.
    Run("OnViewDidAppear", [this] { OnViewDidAppear(std::exchange(m_appearedFirst, false)); });
    Run("callback", callback);
}

Routine View::ShowSubViews(Tween tween, ListChoice choice) {
    std::vector<RoutineHandle> lists;
    for (const Ref<AbstractList>& list : std::vector(Lists())) {
        // Lists on inactive objects are passed over.
        if (!list || !list->Owner().IsActive() || !(choice == ListChoice::All || list->PlayAutomatically())) continue;
        lists.push_back(AsyncStepExecutor::Start(list->CreateAndShowViews(tween)));
        // Three lists of 0.3 seconds take 0.9 in sequence, and 0.3 when they are started together
        // and awaited below.
        if (playSubAnimationsSequentially) co_await lists.back();
    }
    for (const RoutineHandle& list : lists)
        co_await list;
}

// Disappearing

void View::Hide(Tween tween, HideOptions options) {
    if (!options.generateHide && (tween == Tween::Yes || Owner().IsActiveSelf()))
        SetActive(true); // its canvas may be off
    const Turn turn = BeginTurn();
    // Must come before the state changes, as it asks whether an earlier hide is still under way.
    NoteHiding(std::move(options));
    m_showState = ShowState::Hiding;
    if (m_hiding.callLifeCycle) Run("OnViewWillDisappear", [this] { OnViewWillDisappear(m_hiding.last); });
    // `OnViewWillDisappear` may have shown the view again, which then wins.
    if (turn != m_turn) return;
    if (tween == Tween::Yes && HasTween()) {
        RunTurn(HideWithTween(turn));
        return;
    }
    // Without a tween the lists aren't asked to hide; they go with the object.
    FinishHidingSubViews();
    FinishHiding(turn);
}

/// A hide takes over the one that is under way: whoever closed the view still hears when it is gone.
void View::NoteHiding(HideOptions options) {
    if (IsHiding()) {
        // Calls the older callback first. It is wrapped in `Run`, so its error can't keep the
        // newer one from being called. A third hide wraps the pair again, and the order stays
        // first, second, third.
        const auto both = [this](const Action& owed, const Action& next) -> Action {
            return [this, owed, next] {
                Run("callback", owed);
                next();
            };
        };
        // Once one of the hides was the last, the joined one is too.
        options.last |= m_hiding.last;
        options.subViewCallback = both(m_hiding.subViewCallback, options.subViewCallback);
        options.callback = both(m_hiding.callback, options.callback);
    }
    m_hiding = std::move(options);
}

bool View::HideWhenShow(Tween tween, Action callback) {
    if (!IsShown()) return false;
    Hide(tween, {.callback = std::move(callback)});
    return true;
}

Routine View::HideWithTween(Turn turn) {
    // Lists go out before the view itself, also those that don't play automatically.
    co_await HideSubViews(ListChoice::All);
    if (turn != m_turn) co_return;
    FinishHidingSubViews();
    if (turn != m_turn) co_return;
    if (const Ref<AbstractTweenPlayer> player = Animations()) {
        player->Initialize();
        if (!m_isUnseen) co_await AsyncStepExecutor::Start(player->PlayReverseByCoroutine());
    } else {
        // The player has gone since the hide began. That is reported, and the view is closed
        // without its animation.
        ZTCrash::ReportCustomLog("NullReferenceException!",
                                 "View - HideWithTween() : tweenPlayer is null!" + m_viewName);
    }
    FinishHiding(turn);
}

void View::FinishHidingSubViews() {
    if (m_hiding.callLifeCycle) Run("OnSubViewsDidDisappear", [this] { OnSubViewsDidDisappear(m_hiding.last); });
    // The step above may have opened the view again, hence the question. The callback is taken out
    // before the call, so it can't be called twice.
    if (IsHiding()) Run("subViewCallback", std::exchange(m_hiding.subViewCallback, {}));
}

void View::FinishHiding(Turn turn) {
    if (turn != m_turn) return;
    if (m_hiding.callLifeCycle) Run("OnViewDidDisappear", [this] { OnViewDidDisappear(m_hiding.last); });
    if (turn != m_turn) return;
    // Set before the callback, which may ask for the state or show the view again.
    m_showState = ShowState::Hidden;
    Run("callback", std::exchange(m_hiding.callback, {}));
    // If the callback has begun another turn, the object must stay as that turn left it.
    if (turn == m_turn) SetActive(false);
}

Routine View::HideSubViews(ListChoice choice) {
    std::vector<Ref<AbstractList>> lists = Lists();
    // Without the flag the last list goes first. `lists` is a copy, so the kept order doesn't
    // change.
    if (!playHideAnimationReverse) std::ranges::reverse(lists);
    std::vector<RoutineHandle> hiding;
    for (const Ref<AbstractList>& list : lists) {
        if (!list || !(choice == ListChoice::All || list->PlayAutomatically())) continue;
        hiding.push_back(AsyncStepExecutor::Start(list->HideViews()));
        if (playSubAnimationsSequentially) co_await hiding.back();
    }
    for (const RoutineHandle& list : hiding)
        co_await list;
}

// The steps

void View::OnViewCreate() {
    m_tweenFirst = true;
    // Both marks are read once: adding such a component later has no effect.
    m_blockViewLifecycleEvent = static_cast<bool>(GetComponent<BlockViewLifecycleEvent>());
    m_blockViewTriggerEvent = static_cast<bool>(GetComponent<BlockViewTriggerEvent>());
}

void View::OnViewWillAppear(bool first) {
    // The mark silences the hooks alone; buttons and triggers are still served.
    if (!m_blockViewLifecycleEvent) {
        if (first) CallHooks<AbstractOnViewWillAppearFirst>(*this);
        CallHooks<AbstractOnViewWillAppear>(*this, first);
    }
    if (autoEnableButtons) EnableButtons(true);
    TellTriggers(true, Did::No, first);
}

void View::OnViewDidAppear(bool first) {
    if (!m_blockViewLifecycleEvent) {
        if (first) CallHooks<AbstractOnViewDidAppearFirst>(*this);
        CallHooks<AbstractOnViewDidAppear>(*this, first);
    }
    TellTriggers(true, Did::Yes, first);
}

void View::OnViewWillDisappear(bool last) {
    if (!m_blockViewLifecycleEvent) CallHooks<AbstractOnViewWillDisappear>(*this, last);
    // Nothing is searched for here: only buttons that an earlier call has gathered are switched
    // off.
    if (autoEnableButtons && m_listEnableButtons) EnableButtons(false);
    TellTriggers(false, Did::No, last);
    m_tweenFirst = false;
}

void View::OnViewDidDisappear(bool last) {
    if (!m_blockViewLifecycleEvent) CallHooks<AbstractOnViewDidDisappear>(*this, last);
    TellTriggers(false, Did::Yes, last);
}

void View::TellTriggers(bool show, Did did, bool firstOrLast) {
    if (m_blockViewTriggerEvent) return;
    // The pool has a say in closing only; an opening is told even without a pool.
    if (!show) {
        const Ref<ViewPool> pool = ViewPool::Instance();
        if (!pool || pool->blockTriggerEvent()) return;
    }
    Run("TellTriggers", [&] {
        TellStageAndQuests(TriggerEvent::EventType::QuestOnOpenCloseUI,
                           {Ref<View>(this), show, did == Did::Yes, firstOrLast, true});
    });
}

void View::EnableButtons(bool enable) {
    // Gathered at the first call; buttons that are added later aren't switched.
    if (!m_listEnableButtons) m_listEnableButtons = SundriesFunc::GetComponentsInChildren<engine::Button>(Owner());
    for (const Ref<engine::Button>& button : std::vector(*m_listEnableButtons))
        if (button) button->SetEnabled(enable);
}

// What it is made of

bool View::SetParent(const Ref<engine::GameObject>& parent) {
    // False also when the view already lies there, so true means that it was moved.
    if (!parent || Owner().Parent() == parent) return false;
    Owner().SetParent(parent, engine::KeepPlace::Local);
    return true;
}

void View::SetActive(bool active) {
    SundriesFunc::SetActive(&Owner(), active);
    // A view out of sight can be shown, but its canvas stays off until `SetOutOfSight(false)`.
    if (const Ref<engine::Canvas> canvas = viewCanvas()) canvas->SetEnabled(active && !m_isOutOfSight);
}

void View::SetOutOfSight(bool isOutOfSight) {
    m_isOutOfSight = isOutOfSight;
    if (const Ref<engine::Canvas> canvas = viewCanvas()) canvas->SetEnabled(!isOutOfSight);
}

Ref<engine::Canvas> View::viewCanvas() const {
    // That there is no canvas is remembered as well, so the search is made once.
    if (!m_viewCanvas) m_viewCanvas = GetComponent<engine::Canvas>();
    return *m_viewCanvas;
}

Ref<AbstractTweenPlayer> View::Animations() const {
    // Unlike the canvas, a missing player is searched for again, so one that is added later is
    // found.
    if (!m_tweenPlayer) m_tweenPlayer = GetComponent<AbstractTweenPlayer>();
    return m_tweenPlayer;
}

void View::MatchUI() {
    // Goes by the class table: a field that isn't listed there isn't matched.
    for (const engine::Member* field : GetClass().Fields())
        UIMng::MatchingUIComponent(*this, field->name);
}

const std::vector<Ref<AbstractList>>& View::Lists() {
    // Lists on inactive objects are included, since they may be switched on later and this search
    // isn't repeated.
    if (!m_lists) m_lists = Owner().GetComponentsInChildren<AbstractList>(engine::Search::WithInactive);
    return *m_lists;
}

const std::vector<Ref<SubTabViews>>& View::ChildSubTabViews() {
    if (!m_childSubTabViews)
        m_childSubTabViews = Owner().GetComponentsInChildren<SubTabViews>(engine::Search::WithInactive);
    return *m_childSubTabViews;
}

const std::vector<Ref<SubTabViewsByPrefabParts>>& View::ChildSubTabViewsByPrefabParts() {
    if (!m_childSubTabViewsByPrefabParts)
        m_childSubTabViewsByPrefabParts =
            Owner().GetComponentsInChildren<SubTabViewsByPrefabParts>(engine::Search::WithInactive);
    return *m_childSubTabViewsByPrefabParts;
}

} // namespace game
