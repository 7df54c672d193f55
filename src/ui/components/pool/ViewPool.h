/// Keeps views that come and go often (cells, gauges, alarms) to be used again. A pool goes by a name of the view
/// table.
///
///     const engine::Ref<View> gauge = co_await ViewPool::AddOrGetAsyncOperation::Start("BossGauge");
///     if (gauge) gauge->Show();
///
/// A view comes back by itself when it ends (View::Destroy).
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "engine/base/OrderedMap.h"
#include "ui/framework/views/View.h"

#include <functional>
#include <memory>

namespace game {

class ViewPool : public ComponentEx, public ComponentSingleton<ViewPool> {
    ENGINE_CLASS(ViewPool, ComponentEx)

public:
    using ViewRef = engine::Ref<View>;
    using ViewTaken = std::function<void(const ViewRef& view)>;

    // A hidden view from its pool, which is made if need be with `baseCount` views. Absent, after a line in the log,
    // when the name is in no view table or its template can't be made.

    ViewRef AddOrGet(const std::string& viewName, int baseCount = 1);
    engine::Routine AddOrGetAsync(std::string viewName, int baseCount, ViewTaken callback);
    /// The one that was taken last, if any is in use.
    ViewRef AddOrGetUsing(const std::string& viewName, int baseCount = 1);
    engine::Routine AddOrGetUsingAsync(std::string viewName, int baseCount, ViewTaken callback);

    // Like `AddOrGet`, but these never make a pool.

    ViewRef Get(std::string_view viewName);
    engine::Routine GetAsync(std::string viewName, ViewTaken callback);
    ViewRef GetUsing(std::string_view viewName);
    ViewRef GetLastUsing(std::string_view viewName) { return GetUsing(viewName); }

    /// Makes a pool ahead of its use. False when there is one, or none can be made.
    bool Add(const std::string& viewName, int baseCount);
    engine::Routine AddAsync(std::string viewName, int baseCount, std::function<void(bool)> callback = {});
    /// What the pool copies; absent without a pool.
    engine::Ref<engine::GameObject> GetBaseObject(std::string_view viewName) const;

    /// Views of the name that are in use at this moment, the latest last.
    std::vector<ViewRef> GetUsingList(std::string_view viewName) const;

    // For views themselves.

    bool RollBack(std::string_view viewName, const ViewRef& view);
    /// Takes a view that was made without the pool into the one of its name, as in use.
    bool AddToPool(const ViewRef& view);
    /// Destroys one view.
    bool Remove(std::string_view viewName, const ViewRef& view);
    /// Destroys a pool with all of its views.
    bool Remove(std::string_view viewName);
    void Clear();

    /// While it moves views about, triggers hear of no disappearing.
    bool blockTriggerEvent() const { return m_blockTriggerEvent; }

    /// For who looks at the scene: names each pool's object "BossGauge (free/all)".
    void SetStatus();

    class AddOperation;
    class AddAsyncOperation;
    class AddOrGetOperation;
    class AddOrGetUsingOperation;
    class AddOrGetAsyncOperation;
    class AddOrGetUsingAsyncOperation;

protected:
    void OnCreate() override;

private:
    struct Pool;
    using PoolRef = std::shared_ptr<Pool>;

    PoolRef Find(std::string_view viewName) const;
    bool MakePool(const std::string& viewName, const engine::Ref<engine::GameObject>& baseObject, int baseCount);
    void Generate(Pool& pool);
    ViewRef Take(Pool& pool);
    ViewRef TakeUsing(Pool& pool);
    void PutInto(Pool& pool, const ViewRef& view);

    engine::OrderedMap<std::string, PoolRef> m_pools;
    bool m_blockTriggerEvent = false;
};

/// Makes a pool at once.
class ViewPool::AddOperation {
public:
    AddOperation(const std::string& viewName, int baseCount);

    /// Absent when there is no pool of the name afterwards.
    engine::Ref<engine::GameObject> baseObject() const { return m_baseObject; }

private:
    engine::Ref<engine::GameObject> m_baseObject;
};

class ViewPool::AddAsyncOperation : public engine::AsyncOperation {
public:
    static std::shared_ptr<AddAsyncOperation> Start(std::string viewName, int baseCount);

    bool keepWaiting() override { return m_adding.IsRunning(); }
    engine::Ref<engine::GameObject> baseObject() const { return m_baseObject; }

private:
    engine::Ref<engine::GameObject> m_baseObject;
    engine::RoutineHandle m_adding;
};

/// Takes a view at once.
class ViewPool::AddOrGetOperation {
public:
    explicit AddOrGetOperation(const std::string& viewName, int baseCount = 1)
        : AddOrGetOperation(&ViewPool::AddOrGet, viewName, baseCount) {}

    bool IsError() const { return !m_uiView; }
    /// Absent when there is none to be had.
    ViewRef uiView() const { return m_uiView; }
    engine::Ref<engine::GameObject> baseObject() const { return m_baseObject; }

protected:
    AddOrGetOperation(ViewRef (ViewPool::*take)(const std::string&, int), const std::string& viewName, int baseCount);

private:
    ViewRef m_uiView;
    engine::Ref<engine::GameObject> m_baseObject;
};

class ViewPool::AddOrGetUsingOperation : public AddOrGetOperation {
public:
    explicit AddOrGetUsingOperation(const std::string& viewName, int baseCount = 1)
        : AddOrGetOperation(&ViewPool::AddOrGetUsing, viewName, baseCount) {}
};

class ViewPool::AddOrGetAsyncOperation : public engine::AsyncOperation {
public:
    static std::shared_ptr<AddOrGetAsyncOperation> Start(std::string viewName, int baseCount = 1);

    bool keepWaiting() override { return m_taking.IsRunning(); }
    bool IsError() const { return !m_taking.IsRunning() && !m_uiView; }
    /// Absent when there is none to be had.
    ViewRef uiView() const { return m_uiView; }
    /// What `co_await` gives.
    ViewRef Result() const { return m_uiView; }

protected:
    static void Begin(const std::shared_ptr<AddOrGetAsyncOperation>& operation,
                      engine::Routine (ViewPool::*take)(std::string, int, ViewTaken), std::string viewName,
                      int baseCount);

private:
    ViewRef m_uiView;
    engine::RoutineHandle m_taking;
};

class ViewPool::AddOrGetUsingAsyncOperation : public AddOrGetAsyncOperation {
public:
    static std::shared_ptr<AddOrGetUsingAsyncOperation> Start(std::string viewName, int baseCount = 1);

    ViewRef View() const { return uiView(); }
};

} // namespace game
