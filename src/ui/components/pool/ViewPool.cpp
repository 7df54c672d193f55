/*
 * Keeps views by name so that they are reused instead of being instantiated each time. A Pool
 * holds a template, a root object and two lists: views waiting below the root, and views handed
 * out. Add and AddAsync load the template and fill the pool, Get hands out a waiting view or
 * generates one, GetUsing shares the one handed out last, and RollBack returns a view to the
 * waiting list. The nested operations wrap these calls and keep the view or the template as their
 * result.
 */
#include "ui/components/pool/ViewPool.h"

#include "core/scene/SceneObjects.h"
#include "core/util/RaisedFlag.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/Instantiate.h"
#include "ui/components/pool/ViewPoolName.h"
#include "ui/framework/making/ViewTemplate.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::GameObject;
using engine::Ref;
using engine::Routine;

CLASS_TABLE(ViewPool)

struct ViewPool::Pool {
    std::string viewName;
    engine::AssetRef<GameObject> baseObject;
    Ref<GameObject> root;
    // Filled and emptied at the back, so the view returned last is the next to be taken.
    std::vector<ViewRef> viewsInPool;
    std::vector<ViewRef> viewsOutOfPool; // the latest last
};

namespace {

// A reference to a destroyed object tests as null, which is how views destroyed elsewhere are
// noticed.
void ForgetDestroyed(std::vector<Ref<View>>& views) {
    std::erase_if(views, [](const Ref<View>& view) { return !view; });
}

void LogMissing(const std::string& viewName) {
    engine::Log::Error("there is no view \"" + viewName + "\" to be pooled");
}

} // namespace

void ViewPool::OnCreate() {
    ComponentEx::OnCreate();
    Owner().SetLocalScale({}); // nothing below it is ever visible
}

// Making pools

ViewPool::PoolRef ViewPool::Find(std::string_view viewName) const {
    const auto found = m_pools.find(viewName);
    return found == m_pools.end() ? nullptr : found->second;
}

bool ViewPool::MakePool(const std::string& viewName, const Ref<GameObject>& baseObject, int baseCount) {
    // The name is looked up again although the callers have done so: while AddAsync waits for its
    // template, another call may have made the same pool, and replacing it would lose track of its
    // views.
    if (!baseObject || !baseObject->GetComponent<View>() || Find(viewName)) return false;
    const auto pool = std::make_shared<Pool>();
    pool->viewName = viewName;
    pool->baseObject = baseObject;
    pool->root = GameObject::Make(viewName, &Owner());
    m_pools[viewName] = pool;
    for (int i = 0; i < baseCount; ++i)
        Generate(*pool);
    return true;
}

// False also means that the pool was there already, so callers that need to know whether a pool
// exists ask Find afterwards.
bool ViewPool::Add(const std::string& viewName, int baseCount) {
    const ViewTable::Item* item = Find(viewName) ? nullptr : UI::Manager::viewTable().GetViewFromName(viewName);
    return item && MakePool(viewName, LoadViewTemplate(*item), baseCount);
}

// The name is taken by value because the routine still needs it after the wait. The callback hears
// true only if this very call made the pool.
Routine ViewPool::AddAsync(std::string viewName, int baseCount, std::function<void(bool)> callback) {
    const ViewTable::Item* item = Find(viewName) ? nullptr : UI::Manager::viewTable().GetViewFromName(viewName);
    bool isMade = false;
    if (item) isMade = MakePool(viewName, co_await LoadViewTemplateAsync(*item), baseCount);
    if (callback) callback(isMade);
}

Ref<GameObject> ViewPool::GetBaseObject(std::string_view viewName) const {
    const PoolRef pool = Find(viewName);
    return pool ? pool->baseObject : nullptr;
}

bool ViewPool::Remove(std::string_view viewName) {
    const PoolRef pool = Find(viewName);
    if (!pool) return false;
    // The local PoolRef keeps the pool alive once it has left the map, so its lists can still be
    // walked, while a lookup of the name during the destruction finds nothing.
    m_pools.erase(pool->viewName);
    // The braces copy both lists, so the loop isn't disturbed if one of them changes meanwhile.
    // Views that are still handed out are destroyed as well.
    for (const std::vector<ViewRef>& views : {pool->viewsInPool, pool->viewsOutOfPool})
        for (const ViewRef& view : views)
            if (view) engine::DestroyNow(&view->Owner());
    engine::DestroyNow(pool->root);
    return true;
}

void ViewPool::Clear() {
    // Remove erases from the map, so the loop takes the front entry anew each time instead of
    // iterating. The name is copied because its entry goes away during the call.
    while (!m_pools.empty())
        Remove(std::string(m_pools.front().first));
}

void ViewPool::SetStatus() {
    for (const auto& [name, pool] : m_pools) {
        const std::size_t remainingCount = pool->viewsInPool.size();
        const std::size_t totalCount = remainingCount + pool->viewsOutOfPool.size();
        // Three views waiting and two handed out read as "(3/5)" behind the name.
        pool->root->SetName(name + " (" + std::to_string(remainingCount) + "/" + std::to_string(totalCount) + ")");
    }
}

// Taking views

void ViewPool::Generate(Pool& pool) {
    // Its scope spans the copying, PutInto and Hide, and ends with whichever return is taken.
    const RaisedFlag blocksTriggers(m_blockTriggerEvent);
    const Ref<GameObject> copy = pool.baseObject ? engine::Instantiate(pool.baseObject) : nullptr;
    const ViewRef view = copy ? copy->GetComponent<View>() : nullptr;
    if (!view) return;
    // Closing must not destroy a view that the pool is going to hand out again.
    view->SetDestroyWhenClose(false);
    view->SetViewName(pool.viewName);
    ViewPoolName::SetViewPoolName(*copy, pool.viewName);
    PutInto(pool, view);
    view->Hide(Tween::No, {.callLifeCycle = false, .generateHide = true});
}

ViewPool::ViewRef ViewPool::Take(Pool& pool) {
    ForgetDestroyed(pool.viewsInPool);
    ForgetDestroyed(pool.viewsOutOfPool); // a grid takes its cells with it
    // The pool grows by one when it runs dry, so baseCount is a starting stock and no limit: with
    // 2, a third Take generates a third view. Null comes back only if that fails.
    if (pool.viewsInPool.empty()) Generate(pool);
    if (pool.viewsInPool.empty()) return nullptr;
    const ViewRef view = pool.viewsInPool.back();
    pool.viewsInPool.pop_back();
    pool.viewsOutOfPool.push_back(view);
    const RaisedFlag blocksTriggers(m_blockTriggerEvent);
    view->Owner().SetName(pool.viewName);
    // The view is handed out hidden. Nothing here gives it a new parent or undoes the switching
    // off in PutInto; that is left to whoever shows it.
    view->Hide(Tween::No, {.callLifeCycle = false});
    return view;
}

// Returns the view handed out last without hiding it or moving it between the lists, so several
// callers can share it. With none out, it takes one as usual.
ViewPool::ViewRef ViewPool::TakeUsing(Pool& pool) {
    ForgetDestroyed(pool.viewsOutOfPool);
    if (pool.viewsOutOfPool.empty()) return Take(pool);
    pool.viewsOutOfPool.back()->Owner().SetName(pool.viewName);
    return pool.viewsOutOfPool.back();
}

ViewPool::ViewRef ViewPool::Get(std::string_view viewName) {
    const PoolRef pool = Find(viewName);
    return pool ? Take(*pool) : nullptr;
}

/// The pool has its template, so nothing is left to wait for.
Routine ViewPool::GetAsync(std::string viewName, ViewTaken callback) {
    callback(Get(viewName));
    co_return;
}

ViewPool::ViewRef ViewPool::GetUsing(std::string_view viewName) {
    const PoolRef pool = Find(viewName);
    return pool ? TakeUsing(*pool) : nullptr;
}

ViewPool::ViewRef ViewPool::AddOrGet(const std::string& viewName, int baseCount) {
    // The result is ignored, since false is normal for a pool that exists; the lookup that follows
    // tells whether the name is unknown.
    Add(viewName, baseCount);
    if (!Find(viewName)) LogMissing(viewName);
    return Get(viewName);
}

ViewPool::ViewRef ViewPool::AddOrGetUsing(const std::string& viewName, int baseCount) {
    Add(viewName, baseCount);
    if (!Find(viewName)) LogMissing(viewName);
    return GetUsing(viewName);
}

Routine ViewPool::AddOrGetAsync(std::string viewName, int baseCount, ViewTaken callback) {
    // Waiting here leaves AddOrGet a finished pool, so it needn't load the template itself. If the
    // pool still couldn't be made, AddOrGet tries once more without waiting, logs the name, and
    // the callback receives null.
    if (!Find(viewName)) co_await AddAsync(viewName, baseCount);
    callback(AddOrGet(viewName, baseCount));
}

Routine ViewPool::AddOrGetUsingAsync(std::string viewName, int baseCount, ViewTaken callback) {
    if (!Find(viewName)) co_await AddAsync(viewName, baseCount);
    callback(AddOrGetUsing(viewName, baseCount));
}

std::vector<ViewPool::ViewRef> ViewPool::GetUsingList(std::string_view viewName) const {
    const PoolRef pool = Find(viewName);
    if (!pool) return {};
    // Allowed in a const method because the pool is reached through a shared pointer. The caller
    // gets a copy of the list and may roll views back while walking it.
    ForgetDestroyed(pool->viewsOutOfPool);
    return pool->viewsOutOfPool;
}

// Giving them back

void ViewPool::PutInto(Pool& pool, const ViewRef& view) {
    std::erase(pool.viewsOutOfPool, view);
    // The view may come from Generate, in neither list, or from a caller. The search keeps a view
    // that is returned twice from being listed twice, which would hand it to two callers at once.
    if (std::ranges::find(pool.viewsInPool, view) == pool.viewsInPool.end()) pool.viewsInPool.push_back(view);
    view->SetParent(pool.root);
    // Switching off what draws it is cheaper than switching off its object.
    if (const Ref<engine::Canvas> canvas = view->viewCanvas())
        canvas->SetEnabled(false);
    else
        SundriesFunc::SetActive(&view->Owner(), false);
}

bool ViewPool::RollBack(std::string_view viewName, const ViewRef& view) {
    const PoolRef pool = Find(viewName);
    if (!pool || !view) return false;
    PutInto(*pool, view);
    return true;
}

// Takes in a view that was made elsewhere and counts it as handed out; a later RollBack puts it
// among the waiting ones. A missing pool is made with no views of its own.
bool ViewPool::AddToPool(const ViewRef& view) {
    if (!view) return false;
    const std::string& viewName = view->viewName();
    Add(viewName, 0);
    const PoolRef pool = Find(viewName);
    if (!pool) return false;
    ViewPoolName::SetViewPoolName(view->Owner(), viewName);
    // Erasing before appending avoids a duplicate and makes this view the latest, the one that
    // GetUsing returns next.
    std::erase(pool->viewsOutOfPool, view);
    pool->viewsOutOfPool.push_back(view);
    return true;
}

bool ViewPool::Remove(std::string_view viewName, const ViewRef& view) {
    const PoolRef pool = Find(viewName);
    if (!pool || !view) return false;
    // Leaves both lists before it is destroyed, so that neither can hand it out again.
    std::erase(pool->viewsInPool, view);
    std::erase(pool->viewsOutOfPool, view);
    engine::Destroy(&view->Owner());
    return true;
}

// The operations

ViewPool::AddOperation::AddOperation(const std::string& viewName, int baseCount) {
    const Ref<ViewPool> pool = ViewPool::Instance();
    if (!pool) return;
    pool->Add(viewName, baseCount);
    // Asked for whatever Add returned, because an older pool of that name has a template too.
    m_baseObject = pool->GetBaseObject(viewName);
}

std::shared_ptr<ViewPool::AddAsyncOperation> ViewPool::AddAsyncOperation::Start(std::string viewName, int baseCount) {
    auto operation = std::make_shared<AddAsyncOperation>();
    if (const Ref<ViewPool> pool = ViewPool::Instance())
        operation->m_adding = engine::AsyncStepExecutor::Start(pool->AddAsync(viewName, baseCount, [=](bool) {
            // The pool is tested again, as it may have been destroyed during the loading. The
            // captured operation is a shared pointer and stays valid even if the caller has
            // dropped its own.
            if (pool) operation->m_baseObject = pool->GetBaseObject(viewName);
        }));
    return operation;
}

// The argument take chooses the pool's method, such as AddOrGet or AddOrGetUsing, which share this
// signature. Without a pool or a name the result stays empty.
ViewPool::AddOrGetOperation::AddOrGetOperation(ViewRef (ViewPool::*take)(const std::string&, int),
                                               const std::string& viewName, int baseCount) {
    const Ref<ViewPool> pool = ViewPool::Instance();
    if (!pool || viewName.empty()) return;
    m_uiView = ((*pool).*take)(viewName, baseCount);
    m_baseObject = pool->GetBaseObject(viewName);
}

void ViewPool::AddOrGetAsyncOperation::Begin(const std::shared_ptr<AddOrGetAsyncOperation>& operation,
                                             Routine (ViewPool::*take)(std::string, int, ViewTaken),
                                             std::string viewName, int baseCount) {
    // The routine runs on the pool, and its callback holds the operation until the view has been
    // stored. Without a pool nothing starts, and the operation keeps no view.
    if (const Ref<ViewPool> pool = ViewPool::Instance())
        operation->m_taking = pool->StartRoutine(((*pool).*take)(
            std::move(viewName), baseCount, [operation](const ViewRef& view) { operation->m_uiView = view; }));
}

std::shared_ptr<ViewPool::AddOrGetAsyncOperation> ViewPool::AddOrGetAsyncOperation::Start(std::string viewName,
                                                                                          int baseCount) {
    auto operation = std::make_shared<AddOrGetAsyncOperation>();
    Begin(operation, &ViewPool::AddOrGetAsync, std::move(viewName), baseCount);
    return operation;
}

std::shared_ptr<ViewPool::AddOrGetUsingAsyncOperation>
ViewPool::AddOrGetUsingAsyncOperation::Start(std::string viewName, int baseCount) {
    auto operation = std::make_shared<AddOrGetUsingAsyncOperation>();
    // Differs from the plain operation just in the method passed, so a view already handed out may
    // be shared.
    Begin(operation, &ViewPool::AddOrGetUsingAsync, std::move(viewName), baseCount);
    return operation;
}

} // namespace game
