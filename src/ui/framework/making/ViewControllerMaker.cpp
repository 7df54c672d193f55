/*
 * Copies object templates into views, at once or over several frames. A view's name is looked up
 * in the tables, its template is loaded, and Copy makes the object if the template has the wanted
 * class. The routines take turns through m_creating, and those that load remember the scene they
 * began in, to notice when it has ended; the immediate calls neither wait for the flag nor raise
 * it. Paths are collected in a ViewPath and pushed together onto the stack of their first view.
 */
#include "ui/framework/making/ViewControllerMaker.h"

#include "core/scene/CurrentScene.h"
#include "core/util/RaisedFlag.h"
#include "engine/base/Log.h"
#include "engine/content/text/TextFault.h"
#include "engine/objects/Instantiate.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/ViewTemplate.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::AssetRef;
using engine::GameObject;
using engine::Ref;
using engine::Routine;

CLASS_TABLE(ViewControllerMaker)

void ViewControllerMaker::OnCreate() {
    ComponentEx::OnCreate();
    Owner().SetLocalScale({}); // nothing below it is ever visible
}

namespace {

// Checks for the class on the template before it instantiates, so that a wrong template leaves no
// stray object behind. A missing template and a missing class are both logged and give null. The
// cast relies on viewClass being View or derived from it.
Ref<View> Copy(const Ref<GameObject>& source, const std::string& viewName, const engine::ClassTable& viewClass) {
    if (!source || !source->FindComponent(viewClass)) {
        engine::Log::Error("the view \"" + viewName + "\" can't be made: " +
                           (source ? "its template has no " + std::string(viewClass.name) : "it has no template"));
        return nullptr;
    }
    const Ref<GameObject> copy = engine::Instantiate(source);
    auto* view = copy ? static_cast<View*>(copy->FindComponent(viewClass)) : nullptr;
    if (view) view->SetViewName(viewName);
    return view;
}

// Logs a failed lookup. The hint from NearestClass is added only when no class has that name; a
// class that exists but stands in no table gets the plain message.
const ViewTable::Item* FindInTable(const std::string& viewName) {
    const ViewTable::Item* item = UI::Manager::viewTable().GetViewFromName(viewName);
    if (!item)
        engine::Log::Error("no view table knows the view \"" + viewName + "\"" +
                           (engine::Classes::Find(viewName) ? "" : engine::NearestClass(viewName, View::Class())));
    return item;
}

/// What was loaded over frames may have gone with a scene that ended meanwhile; then it is read at once.
AssetRef<GameObject> TemplateFrom(const AssetRef<GameObject>& loaded, const ViewTable::Item& item) {
    return loaded ? loaded : AssetRef<GameObject>(LoadViewTemplate(item));
}

/// Whether the template's view would open in a scene that it doesn't belong to.
bool ComesTooLate(const Ref<GameObject>& source, const CurrentScene& scene) {
    // A missing template gives false, so that it still reaches Copy and is logged. The template
    // itself is asked, so nothing has to be instantiated to refuse it.
    const auto view = scene.IsOver() && source ? source->GetComponent<ViewController>() : nullptr;
    return view && view->GoesWithScene();
}

void MoveIndicatorToStackOf(const Ref<View>& view, LoadingManager::Object loadingObject) {
    const auto* controller = view ? view->As<ViewController>() : nullptr;
    const Ref<LoadingManager> loading = UI::Manager::loadingManager();
    if (loadingObject == LoadingManager::Object::UIIndicator && controller && loading && loading->uiloadingIndicator())
        loading->uiloadingIndicator()->SetParent(controller->ViewStack());
}

} // namespace

// One view

void ViewControllerMaker::DestroyUnopened() {
    // Only direct children are looked at, and views that don't go with the scene stay parked.
    for (const Ref<GameObject>& child : Owner().Children()) {
        const auto view = child ? child->GetComponent<ViewController>() : nullptr; // one may take another along
        if (view && view->GoesWithScene()) engine::DestroyNow(child);
    }
}

void ViewControllerMaker::Park(const Ref<View>& view) {
    view->SetParent(&Owner());
    view->Hide(Tween::No, {.callLifeCycle = false});
}

Ref<View> ViewControllerMaker::CreateUIView(const ViewTable::Item& item, const engine::ClassTable& viewClass) {
    return Copy(LoadViewTemplate(item), item.name(), viewClass);
}

Routine ViewControllerMaker::CreateUIViewAsync(ViewTable::Item item, const engine::ClassTable& viewClass,
                                               LoadingManager::Object loadingObject, ViewMade callback) {
    // Taken before the wait below, so that a scene that ends while this request queues counts too.
    const CurrentScene scene;
    // A loop, because several routines may wait: the first to resume raises the flag again and the
    // others go on waiting.
    while (m_creating)
        co_await engine::EndOfFrame();
    const RaisedFlag creating(m_creating);
    LoadingIndicatorHold indicator(item.name(), loadingObject);
    indicator.Begin();

    const AssetRef<GameObject> source = TemplateFrom(co_await LoadViewTemplateAsync(item), item);
    const Ref<View> view = ComesTooLate(source, scene) ? nullptr : Copy(source, item.name(), viewClass);
    if (view) {
        MoveIndicatorToStackOf(view, loadingObject);
        Park(view);
    }
    // Called in every case, with null when nothing was made. The flag is still raised here, so a
    // view that the callback requests over frames waits until this routine has ended.
    callback(view);
    co_await indicator.Show();
}

// The template is at hand already, so there is no loading, no indicator and no check of the scene.
Routine ViewControllerMaker::CreateUIViewAsync(Ref<GameObject> templateObject, const engine::ClassTable& viewClass,
                                               ViewMade callback) {
    while (m_creating)
        co_await engine::EndOfFrame();
    const RaisedFlag creating(m_creating);
    const Ref<View> view = Copy(templateObject, templateObject ? templateObject->Name() : "", viewClass);
    if (view) {
        view->SetParent(&Owner());
        view->Hide(Tween::No);
    }
    callback(view);
}

void AbstractCreateUIViewAsyncOperation::Begin(const std::shared_ptr<AbstractCreateUIViewAsyncOperation>& self,
                                               const std::string& viewName, const engine::ClassTable& viewClass,
                                               LoadingManager::Object loadingObject) {
    const ViewTable::Item* item = FindInTable(viewName);
    self->m_isError = !item;
    const Ref<ViewControllerMaker> maker = ViewControllerMaker::Instance();
    if (!item || !maker) return;
    // The lambda shares ownership of the operation, which keeps it alive until the view is
    // reported. m_loaded is set for an absent view too, and after m_uiView, so whoever sees it can
    // read the result.
    self->m_creating =
        maker->StartRoutine(maker->CreateUIViewAsync(*item, viewClass, loadingObject, [self](const Ref<View>& view) {
            self->m_uiView = view;
            self->m_loaded = true;
        }));
}

// Asks the tables directly, since FindInTable would log an error for an unknown name.
bool IsKnownView(const std::string& viewName) {
    return UI::Manager::viewTable().GetViewFromName(viewName) != nullptr;
}

Ref<View> CreateUIView(const std::string& viewName, const engine::ClassTable& viewClass) {
    const ViewTable::Item* item = FindInTable(viewName);
    const Ref<ViewControllerMaker> maker = ViewControllerMaker::Instance();
    return item && maker ? maker->CreateUIView(*item, viewClass) : nullptr;
}

// A path of views

namespace {

// Views and data have to stay parallel, so Make appends to both or to neither. FindNext goes
// before each Make, because its answer depends on the view made last.
struct ViewPath {
    std::vector<Ref<ViewController>> views;
    ViewControllerDataList data; ///< One entry for each view.

    /// Null if there is none to be made for the data.
    const ViewTable::Item* FindNext(const std::shared_ptr<const IViewControllerData>& next) const {
        // Asking has an effect: the last view may take the name in as a part of itself, and then
        // nothing is made. If A is made and takes B, the path still holds just A, and C is offered
        // to A as well.
        if (!next || next->viewName().empty()) return nullptr;
        const Ref<ViewController> last = views.empty() ? nullptr : views.back();
        return last && last->MoveToSubContent(next->viewName()) ? nullptr : FindInTable(next->viewName());
    }

    void Make(const Ref<GameObject>& source, const std::shared_ptr<const IViewControllerData>& next,
              ViewControllerMaker& maker) {
        const Ref<View> view = Copy(source, next->viewName(), ViewController::Class());
        if (!view) return;
        view->SetParent(&maker.Owner());
        views.emplace_back(static_cast<ViewController*>(view.Get()));
        data.push_back(next);
    }

    void Push(const ViewParameters& parameters, Tween tween, PushPlace place) const {
        const Ref<ViewController> first = views.empty() ? nullptr : views.front();
        const Ref<ViewControllerStack> stack = first ? first->ViewStack() : nullptr;
        if (!stack) return;
        stack->PushViews(views, data, parameters, tween, place);
        for (const Ref<ViewController>& view : views)
            if (view && !view->DestroyWhenClose())
                if (const Ref<ViewPool> pool = ViewPool::Instance()) pool->AddToPool(view);
    }
};

} // namespace

void ViewControllerMaker::CreateUIViews(const ViewControllerDataList& data, const ViewParameters& parameters,
                                        Tween tween, PushPlace place, const ViewsMade& callback) {
    ViewPath path;
    for (const auto& next : data)
        if (const ViewTable::Item* item = path.FindNext(next)) path.Make(LoadViewTemplate(*item), next, *this);
    path.Push(parameters, tween, place);
    if (callback) callback(path.views);
}

Routine ViewControllerMaker::CreateUIViewsAsync(ViewControllerDataList data, ViewParameters parameters, Tween tween,
                                                PushPlace place, LoadingManager::Object loadingObject,
                                                ViewsMade callback) {
    const CurrentScene scene;
    while (m_creating)
        co_await engine::EndOfFrame();
    std::optional<RaisedFlag> creating(std::in_place, m_creating);
    std::string key = "CreateUIViewsAsync";
    // Only the names count, not the values: a single parameter called tab gives
    // CreateUIViewsAsync_tab whatever it holds.
    for (const auto& [name, value] : parameters)
        key += "_" + name;
    LoadingIndicatorHold indicator(key, loadingObject);
    indicator.Begin();

    ViewPath path;
    for (const auto& next : data) {
        // The loads can't run side by side, because the last view has to exist before it can be
        // offered the next name.
        const ViewTable::Item* item = path.FindNext(next);
        if (!item) continue;
        const AssetRef<GameObject> loaded = co_await LoadViewTemplateAsync(*item);
        if (scene.IsOver()) break;
        path.Make(TemplateFrom(loaded, *item), next, *this);
    }
    // An empty path makes Push do nothing and gives the callback an empty list. Copies made before
    // the scene ended stay below the maker, where DestroyUnopened finds those that go with the
    // scene.
    if (scene.IsOver()) path = {};
    if (!path.views.empty()) MoveIndicatorToStackOf(path.views.front(), loadingObject);
    path.Push(parameters, tween, place);

    // A view may wait, while it appears, for one that it opens itself.
    creating.reset();
    // The views are waited for in turn, and one that is gone by then is passed over. Unlike
    // CreateUIViews, this calls back only after the wait.
    for (const Ref<ViewController>& view : path.views)
        while (view && view->IsShowing())
            co_await engine::EndOfFrame();
    if (callback) callback(path.views);
    co_await indicator.Show();
}

} // namespace game
