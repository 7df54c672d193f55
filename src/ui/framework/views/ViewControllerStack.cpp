#include "ui/framework/views/ViewControllerStack.h"

#include "battle/stage/QZStage.h"
#include "core/scene/SceneObjects.h"
#include "engine/base/StableSort.h"
#include "engine/input/Input.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/notices/ToastManager.h"
#include "ui/framework/notices/ToastUI.h"
#include "ui/framework/views/SetInvisibleLobby.h"

#include <limits>

namespace game {

using engine::GameObject;
using engine::Ref;

CLASS_TABLE(ViewControllerStack, FIELD(m_NeedsToHaveFirstView), FIELD(useMultipleViews), FIELD(useSiblingSort),
            FIELD(blockBackgroundObject))

namespace {

void TellTriggersOfCurrentView(const Ref<ViewController>& view, bool isPushView) {
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnUIViewStackCurrent, {Ref<View>(view), isPushView});
}

} // namespace

void ViewControllerStack::OnCreate() {
    SundriesFunc::SetActive(blockBackgroundObject, false);
}

// What is on it

std::vector<ViewControllerStack::ViewRef>& ViewControllerStack::Views() const {
    std::erase_if(m_viewStack, [](const ViewRef& view) { return !view; });
    return m_viewStack;
}

ViewControllerStack::ViewRef ViewControllerStack::GetLastView() const {
    return Views().empty() ? nullptr : m_viewStack.back();
}

ViewControllerStack::ViewRef ViewControllerStack::GetLastViewExceptPopView() const {
    const std::vector<ViewRef> staying = StayingFrom(GetLastView());
    return staying.empty() ? nullptr : staying.front();
}

std::vector<ViewControllerStack::ViewRef> ViewControllerStack::StayingFrom(const ViewRef& view) const {
    const std::vector<ViewRef>& views = Views();
    std::vector<ViewRef> staying(std::find(views.rbegin(), views.rend(), view), views.rend());
    std::erase_if(staying, [](const ViewRef& other) { return other->IsClosing(); });
    return staying;
}

ViewControllerStack::ViewRef ViewControllerStack::FindShownAbove(const ViewRef& view) const {
    if (useMultipleViews || !HasViewInStack(view)) return nullptr;
    const std::vector<ViewRef>& views = Views();
    const auto above = std::find(views.rbegin(), views.rend(), view);
    const auto shown = std::find_if(views.rbegin(), above, [](const ViewRef& other) { return other->IsShown(); });
    return shown == above ? nullptr : *shown;
}

bool ViewControllerStack::HasViewInStack(const ViewRef& view) const {
    return view && std::ranges::find(m_viewStack, view) != m_viewStack.end();
}

bool ViewControllerStack::ExistsViewInStack(const engine::ClassTable& componentClass) const {
    return std::ranges::any_of(Views(),
                               [&](const ViewRef& view) { return view->Owner().FindComponent(componentClass); });
}

bool ViewControllerStack::IsPlaying(const engine::ClassTable& viewClass, ViewSearch search) const {
    if (search == ViewSearch::AlsoBehind || useMultipleViews) return static_cast<bool>(GetPlaying(viewClass));
    const ViewRef last = GetLastView();
    return last && &last->GetClass() == &viewClass;
}

ViewControllerStack::ViewRef ViewControllerStack::GetPlaying(const engine::ClassTable& viewClass) const {
    const std::vector<ViewRef>& views = Views();
    const auto found =
        std::ranges::find_if(views, [&](const ViewRef& view) { return &view->GetClass() == &viewClass; });
    return found == views.end() ? nullptr : *found;
}

ViewControllerStack::ViewRef ViewControllerStack::FindUncovered(const engine::ClassTable& viewClass) const {
    for (const ViewRef& view : StayingFrom(GetLastView())) {
        if (&view->GetClass() == &viewClass) return view;
        if (!useMultipleViews && !view->IsTransparent()) return nullptr;
    }
    return nullptr;
}

std::vector<ViewControllerStack::ViewRef>
ViewControllerStack::GetAllPlaying(const engine::ClassTable& viewClass) const {
    std::vector<ViewRef> playing = Views();
    std::erase_if(playing, [&](const ViewRef& view) { return &view->GetClass() != &viewClass; });
    if (!useMultipleViews && playing.size() > 1) playing.resize(1);
    return playing;
}

std::string ViewControllerStack::GetDeepLink() const {
    std::string link;
    for (const ViewRef& view : Views())
        link += "/" + view->Name();
    return link;
}

ViewControllerDataList ViewControllerStack::GetViewControllerData() const {
    ViewControllerDataList list;
    for (const ViewRef& view : Views()) {
        if (!view->CanComeBack()) continue;
        const auto* withData = dynamic_cast<const IViewControllerWithData*>(view.Get());
        const auto data = withData ? withData->data() : nullptr;
        if (data && data->has())
            list.push_back(data->viewName().empty() ? nullptr : data);
        else
            list.push_back(std::make_shared<ViewControllerDataWithName>(view->viewName().empty() ? view->GetClass().name
                                                                                                 : view->viewName()));
    }
    return list;
}

// Showing and hiding

void ViewControllerStack::ShowView(const ViewRef& view, Tween tween, Action mainViewCallback) {
    GameObject& object = view->Owner();
    object.SetLocalPosition({object.LocalPosition().x, object.LocalPosition().y, 0.0f});
    if (const Ref<SetInvisibleLobby> lobby = view->GetComponent<SetInvisibleLobby>()) {
        if (lobby->invisibleOffsetImage) {
            lobby->StartInvisibleImageCoroutine();
        } else {
            if (!lobby->invisibleCompleteShown) AddInvisible(view);
            // Again in the former case: the view may have closed itself as it appeared, and stay all the same.
            mainViewCallback = {this, [this, view, then = std::move(mainViewCallback)] {
                                    AddInvisible(view);
                                    then();
                                }};
        }
    }
    view->Show(tween, std::move(mainViewCallback));
}

void ViewControllerStack::HideView(const ViewRef& view, Tween tween, HideOptions options) {
    const Ref<SetInvisibleLobby> lobby = view->GetComponent<SetInvisibleLobby>();
    if (lobby && lobby->invisibleCompleteShown)
        options.subViewCallback = {this, [this, view, then = std::move(options.subViewCallback)] {
                                       RemoveInvisible(view);
                                       then();
                                   }};
    else
        RemoveInvisible(view);
    view->Hide(tween, std::move(options));
}

size_t ViewControllerStack::invisibleCount() const {
    return m_invisibleViews.size() - std::ranges::count(m_invisibleViews, ViewRef());
}

void ViewControllerStack::AddInvisible(const ViewRef& view) {
    if (!HasViewInStack(view) || std::ranges::find(m_invisibleViews, view) != m_invisibleViews.end()) return;
    std::erase_if(m_invisibleViews, [](const ViewRef& other) { return !other; });
    m_invisibleViews.push_back(view);
    if (m_invisibleViews.size() != 1) return;
    if (const auto stage = QZStage::currentStage()) stage->SetActiveCamera(CameraIndex::All, false);
}

void ViewControllerStack::RemoveInvisible(const ViewRef& view) {
    if (std::erase(m_invisibleViews, view) == 0 || invisibleCount() > 0) return;
    if (const auto stage = QZStage::currentStage()) stage->SetActiveCamera(CameraIndex::All, true);
}

// Opening

void ViewControllerStack::Add(const ViewRef& view) {
    std::erase(m_viewStack, view);
    m_viewStack.push_back(view);
    m_needRefreshSibling = true;
}

void ViewControllerStack::Remove(const ViewRef& view) {
    if (std::erase(m_viewStack, view) > 0) m_needRefreshSibling = true;
    RemoveInvisible(view);
    if (Views().empty()) SundriesFunc::SetActive(blockBackgroundObject, false);
}

bool ViewControllerStack::IsPushing() const {
    return m_pushedView && m_pushedView->IsShowing();
}

void ViewControllerStack::PushView(const ViewRef& view, Tween tween, ShowNow show) {
    if (!view) return;
    if (show == ShowNow::Yes) {
        view->SetParent(RootWhenTween());
        view->Owner().SetSiblingIndex(std::numeric_limits<int>::max());
        Add(view);
        m_pushedView = view;
        ShowView(view, tween, {this, [this, view] { FinishPush(view); }});
    } else {
        FinishPush(view);
    }
    ShowOrHideBlockBackgroundView(GetLastViewExceptPopView()); // it may have opened another as it appeared
}

void ViewControllerStack::FinishPush(const ViewRef& view) {
    if (m_pushedView == view) m_pushedView = nullptr;
    view->SetParent(Root());
    if (FinishBelowOthers(view)) return;
    if (view->IsTransparent()) {
        ShowOrHideRelatedTransparentViews(view);
        for (const ViewRef& other : std::vector(Views()))
            if (other && other != view && other->IsShown()) other->OnViewOverlayed();
    } else {
        HideViewsExceptView(view);
    }
    SetCurrentView(view, true);
}

bool ViewControllerStack::FinishBelowOthers(const ViewRef& view) {
    const ViewRef shown = FindShownAbove(view);
    if (!shown) return false;
    // Its new parent has put it in front of them.
    for (auto above = std::ranges::find(m_viewStack, view) + 1; above != m_viewStack.end(); ++above)
        (*above)->Owner().SetSiblingIndex(std::numeric_limits<int>::max());
    const std::vector<ViewRef> staying = StayingFrom(shown);
    const bool isCovered = std::any_of(staying.begin(), std::ranges::find(staying, view),
                                       [](const ViewRef& above) { return !above->IsTransparent(); });
    if (isCovered) HideView(view, Tween::No);
    ShowOrHideRelatedTransparentViews(shown);
    ShowOrHideBlockBackgroundView(GetLastViewExceptPopView());
    TellTriggersOfCurrentView(view, true); // scripts wait for the end of each opening
    return true;
}

void ViewControllerStack::PushViews(std::vector<ViewRef> views, const ViewControllerDataList& data,
                                    const ViewParameters& parameters, Tween tween, PushPlace place, Action end) {
    if (place == PushPlace::First) {
        // The lowest first: so none of them comes back when those above it go.
        for (const ViewRef& view : std::vector(Views()))
            PopView(view, Tween::No);
        RemoveAllViews();
    }
    std::erase_if(views, [](const ViewRef& view) { return !view; });
    for (size_t i = 0; i < views.size(); ++i) {
        const ViewRef& view = views[i];
        if (auto* withData = dynamic_cast<IViewControllerWithData*>(view.Get()); withData && i < data.size())
            withData->SetData(data[i]);
        view->SetParameters(parameters);
        if (i + 1 == views.size()) break;
        HideView(view, Tween::No);
        view->SetParent(Root());
    }
    std::erase_if(views, [](const ViewRef& view) { return !view; });
    if (views.empty()) {
        end();
        return;
    }
    for (const ViewRef& view : views)
        Add(view);
    const ViewRef last = views.back();
    last->SetParent(RootWhenTween());
    m_pushedView = last;
    ShowView(last, tween, {this, [this, last, end = std::move(end)] {
                               if (m_pushedView == last) m_pushedView = nullptr;
                               last->SetParent(Root());
                               if (!FinishBelowOthers(last)) {
                                   SetCurrentView(last, true);
                                   ShowOrHideRelatedTransparentViews(last);
                               }
                               end();
                           }});
    ShowOrHideBlockBackgroundView(GetLastViewExceptPopView());
}

void ViewControllerStack::SetViewInViewStackFirst(const ViewRef& view) {
    if (!view) return;
    Remove(view); // or it would be ended with the others
    view->SetParent(Root());
    ShowView(view, Tween::Yes, {this, [this, view] {
                                    ClearViewStack();
                                    Add(view);
                                    SetCurrentView(view, true);
                                }});
}

bool ViewControllerStack::SetViewInViewStackCurrent(const ViewRef& view) {
    const ViewRef old = GetLastView();
    if (!old || !view || old == view) return false;
    Remove(old);
    PushView(view, Tween::No, ShowNow::Yes);
    if (old) HideView(old, Tween::No); // a script that heard of the new one may have ended it
    if (old) old->Destroy();
    return true;
}

// Closing

bool ViewControllerStack::PopView(const ViewRef& view, Tween tween) {
    if (!HasViewInStack(view)) return false;
    if (view->IsClosing()) {
        if (tween == Tween::No) view->Hide(Tween::No); // ends the pop that is under way
        return true;
    }
    const Action showBelow = {this, [this, view] { ShowBelow(view); }};
    const Action finish = {this, [this, view] { FinishPop(view); }};
    HideView(view, tween, {.last = true, .subViewCallback = showBelow, .callback = finish});
    return true;
}

void ViewControllerStack::FinishPop(const ViewRef& view) {
    Remove(view);
    view->Destroy();
    ShowOrHideBlockBackgroundView(GetLastViewExceptPopView());
}

bool ViewControllerStack::PopLastView() {
    return PopView(GetLastView(), Tween::Yes);
}

void ViewControllerStack::ShowBelow(const ViewRef& popped) {
    if (useMultipleViews) return;
    if (const ViewRef shown = FindShownAbove(popped)) {
        ShowOrHideRelatedTransparentViews(shown);
        ShowOrHideBlockBackgroundView(GetLastViewExceptPopView());
        return;
    }
    const ViewRef below = GetLastViewExceptPopView();
    const std::vector<ViewRef> covered = StayingFrom(popped);
    if (covered.empty() || covered.front() != below) return; // a view above it is still coming
    // Of several views that leave together, the first to get here brings back what is below them all.
    if (m_currentView != below) {
        SetCurrentView(below, false);
        // A view that is still coming goes on by itself.
        if (below && !popped->IsTransparent() && !below->IsShowing()) ShowView(below, Tween::No);
    }
    ShowOrHideRelatedTransparentViews(below);
    ShowOrHideBlockBackgroundView(below);
}

void ViewControllerStack::ClearViewStack() {
    // Who invited the player waits for an answer.
    if (ExistsViewInStack(ToastUI::Class()) && ToastManager::IsCreated())
        ToastManager::Instance()->ClearToastByType(ToastType::FriendlyMatchRequest, true, false);
    while (const ViewRef last = GetLastView()) {
        Remove(last);
        last->Destroy();
    }
}

void ViewControllerStack::PopViewStackWithoutTarget(const engine::ClassTable& viewClass) {
    while (const ViewRef last = GetLastView()) {
        if (&last->GetClass() == &viewClass) return;
        Remove(last);
        last->Destroy();
    }
}

void ViewControllerStack::RemoveAllViews() {
    m_lastViewControllerData = GetViewControllerData();
    PopAllManually();
    for (const Ref<GameObject>& root : {RootWhenTween(), Root()}) {
        if (!root) continue;
        for (const Ref<GameObject>& child : root->Children())
            if (child && child->GetComponent<View>()) engine::Destroy(child);
    }
}

void ViewControllerStack::PopAllManually() {
    m_viewStack.clear();
    m_needRefreshSibling = true;
    SundriesFunc::SetActive(blockBackgroundObject, false);
}

// What shows together

void ViewControllerStack::HideViewsExceptView(const ViewRef& view) {
    if (useMultipleViews) return;
    for (const ViewRef& other : std::vector(Views()))
        if (other && other != view && !other->IsShowing() && !other->IsHidden()) HideView(other, Tween::No);
}

void ViewControllerStack::ShowOrHideRelatedTransparentViews(const ViewRef& view) {
    if (useMultipleViews) return;
    // Views may close themselves and others as they appear.
    const auto stays = [this](const ViewRef& shown) { return HasViewInStack(shown) && !shown->IsClosing(); };
    bool isVisible = true;
    for (const ViewRef& shown : StayingFrom(view)) {
        if (!stays(shown)) continue;
        if (isVisible) {
            if (!shown->IsShowingOrShown()) ShowView(shown, Tween::No);
            if (stays(shown)) isVisible = shown->IsTransparent();
        } else if (shown->IsShown()) {
            HideView(shown, Tween::No);
        }
    }
}

void ViewControllerStack::ShowOrHideBlockBackgroundView(const ViewRef& view) {
    if (!HasViewInStack(view)) return;
    m_blockingView = view;
    if (!blockBackgroundObject) return;
    for (const ViewRef& below : StayingFrom(view)) {
        if (!below->IsTransparent()) break;
        if (!below->BlocksBackground()) continue;
        // Taking the blocker out moves those above it down by one.
        const int above = below->Owner().SiblingIndex();
        blockBackgroundObject->SetSiblingIndex(blockBackgroundObject->SiblingIndex() < above ? above - 1 : above);
        SundriesFunc::SetActive(blockBackgroundObject, true);
        return;
    }
    blockBackgroundObject->SetSiblingIndex(0);
    SundriesFunc::SetActive(blockBackgroundObject, false);
}

void ViewControllerStack::SetCurrentView(const ViewRef& view, bool isPushView) {
    m_currentView = view;
    TellTriggersOfCurrentView(view, isPushView);
}

// Each frame

bool ViewControllerStack::OnKeyPressed() {
    const ViewRef last = GetLastView();
    if (!last || IsPushing()) return false;
    if (engine::Input::WasPressed(engine::Key::Escape))
        last->OnBackPressed(true);
    else
        last->OnKeyPressed();
    return true;
}

void ViewControllerStack::OnFrame() {
    if (useSiblingSort && std::exchange(m_needRefreshSibling, false)) SortViews();
}

void ViewControllerStack::SortViews() {
    engine::StableSort(Views(), [](const ViewRef& left, const ViewRef& right) {
        return left->SiblingIndex() < right->SiblingIndex();
    });
    for (const ViewRef& view : m_viewStack)
        view->Owner().SetSiblingIndex(std::numeric_limits<int>::max());
    ShowOrHideBlockBackgroundView(m_blockingView);
}

} // namespace game
