/// One layer of the interface: its open views, bottom first. Views put themselves on it (ViewController::Open) and take
/// themselves off; everything here follows from that.
#pragma once

#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/framework/views/ViewController.h"
#include "ui/framework/views/ViewControllerData.h"

namespace game {

/// Where views go on a stack.
enum class PushPlace {
    OnTop,
    First, ///< In place of all that are there.
};

/// Which views a question is about.
enum class ViewSearch { OnTop, AlsoBehind };

class ViewControllerStack : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ViewControllerStack, BindFiendsByViewTableEditor)

public:
    using ViewRef = engine::Ref<ViewController>;

    // What is on it.

    ViewRef CurrentView() const { return m_currentView; }
    /// The topmost; absent for an empty stack.
    ViewRef GetLastView() const;
    /// The topmost that isn't on its way out.
    ViewRef GetLastViewExceptPopView() const;
    bool HasViewsInStack() const { return !Views().empty(); }
    /// Whether a view would be left if one were closed.
    bool HasViewsInStackExceptPopView() const { return Views().size() > 1; }
    /// Whether the back key may close one: some stacks keep their first view.
    bool HasViewsPossibieToPopFromStack() const { return Views().size() > (m_NeedsToHaveFirstView ? 1U : 0U); }
    bool HasViewInStack(const ViewRef& view) const;
    /// Whether a view has a component of that class on its object.
    bool ExistsViewInStack(const engine::ClassTable& componentClass) const;
    /// Whether the topmost view, or any, is of exactly that class.
    bool IsPlaying(const engine::ClassTable& viewClass, ViewSearch search = ViewSearch::OnTop) const;
    bool IsPlayingHash(const engine::ClassTable& viewClass) const {
        return IsPlaying(viewClass, ViewSearch::AlsoBehind);
    }
    /// The lowest view of exactly that class.
    ViewRef GetPlaying(const engine::ClassTable& viewClass) const;
    /// The topmost view of exactly that class, unless another covers it.
    ViewRef FindUncovered(const engine::ClassTable& viewClass) const;
    /// All of them where the stack shows several views at once, else the lowest.
    std::vector<ViewRef> GetAllPlaying(const engine::ClassTable& viewClass) const;
    /// "/LobbyUI/ShopUI"
    std::string GetDeepLink() const;
    /// What its views can be made again from. Those that can't come back are left out.
    ViewControllerDataList GetViewControllerData() const;
    /// What the views could be made again from when `RemoveAllViews` was last called.
    const ViewControllerDataList& lastViewControllerDataBeforeRemoveAll() const { return m_lastViewControllerData; }

    // Changes.

    void PushView(const ViewRef& view, Tween tween, ShowNow show);
    bool PopView(const ViewRef& view, Tween tween);
    bool PopLastView();
    /// Puts a whole path of views on it and shows the last. `data` has an entry for each view.
    virtual void PushViews(std::vector<ViewRef> views, const ViewControllerDataList& data,
                           const ViewParameters& parameters, Tween tween, PushPlace place, Action end = {});
    void SetViewInViewStackFirst(const ViewRef& view);
    /// Puts the view in place of the topmost.
    bool SetViewInViewStackCurrent(const ViewRef& view);
    /// Ends all views without their steps of disappearing.
    void ClearViewStack();
    /// Ends views like `ClearViewStack`, from the top down to a view of exactly that class, which stays.
    void PopViewStackWithoutTarget(const engine::ClassTable& viewClass);
    /// Destroys all views, and remembers what they can be made again from.
    virtual void RemoveAllViews();
    /// Forgets its views and leaves them to the caller.
    void PopAllManually();

    /// Hands the frame's keys to the topmost view. False while a view is being opened.
    bool OnKeyPressed();

    bool needsToHaveFirstView() const { return m_NeedsToHaveFirstView; }
    void SetNeedsToHaveFirstView(bool needs) { m_NeedsToHaveFirstView = needs; }

    /// How many of its views hide the 3D lobby. The stage's cameras are off meanwhile.
    size_t invisibleCount() const;
    /// Counts the view as one that hides the lobby now.
    void AddInvisible(const ViewRef& view);

    /// What shown views stand below.
    virtual engine::Ref<engine::GameObject> Root() const { return &Owner(); }
    /// What a view stands below while it is being opened.
    virtual engine::Ref<engine::GameObject> RootWhenTween() const { return &Owner(); }

protected:
    void OnCreate() override;
    void OnFrame() override;

    /// A view is on its way in.
    bool IsPushing() const;

private:
    void ShowView(const ViewRef& view, Tween tween, Action mainViewCallback = {});
    void HideView(const ViewRef& view, Tween tween, HideOptions options = {});
    void RemoveInvisible(const ViewRef& view);

    /// The view's own part has appeared.
    void FinishPush(const ViewRef& view);
    /// For a view that others have overtaken on their way in: it stays below them. False if there are none.
    bool FinishBelowOthers(const ViewRef& view);
    /// The view is leaving: shows what it covered.
    void ShowBelow(const ViewRef& popped);
    void FinishPop(const ViewRef& view);
    void Add(const ViewRef& view);
    void Remove(const ViewRef& view);
    void HideViewsExceptView(const ViewRef& view);
    void ShowOrHideRelatedTransparentViews(const ViewRef& view);
    void ShowOrHideBlockBackgroundView(const ViewRef& view);
    void SetCurrentView(const ViewRef& view, bool isPushView);
    void SortViews();
    /// From that view down to the bottom, without those that are on their way out.
    std::vector<ViewRef> StayingFrom(const ViewRef& view) const;
    /// The topmost that is shown above that view; absent for none, and where several views show at once.
    ViewRef FindShownAbove(const ViewRef& view) const;
    /// The views that still exist.
    std::vector<ViewRef>& Views() const;

    bool m_NeedsToHaveFirstView = false;
    bool useMultipleViews = false; // several are shown at once
    bool useSiblingSort = false;   // they stand in the order of their sibling indexes
    engine::Ref<engine::GameObject> blockBackgroundObject;

    mutable std::vector<ViewRef> m_viewStack;
    ViewRef m_currentView;
    ViewRef m_pushedView;   // until it has appeared
    ViewRef m_blockingView; // whom the blocker was last placed for
    std::vector<ViewRef> m_invisibleViews;
    bool m_needRefreshSibling = false;
    ViewControllerDataList m_lastViewControllerData;
};

} // namespace game
