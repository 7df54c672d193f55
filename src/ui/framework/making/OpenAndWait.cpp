#include "ui/framework/making/OpenAndWait.h"

#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/framework/making/UntilClosed.h"

namespace game {

using engine::Ref;
using engine::Routine;

namespace {

/// Keeps a view that was closed from being destroyed until whoever waits for it has read it.
class KeepWhenClosed : public AbstractOnViewDidDisappear {
    ENGINE_CLASS(KeepWhenClosed, AbstractOnViewDidDisappear)

public:
    void Call(bool last) override {
        const Ref<View> view = GetComponent<View>();
        if (!last || !view || !view->DestroyWhenClose()) return;
        view->SetDestroyWhenClose(false);
        m_isKept = true;
    }
    bool IsKept() const { return m_isKept; }

private:
    bool m_isKept = false;
};
CLASS_TABLE(KeepWhenClosed)

/// For a class that is known by its table only.
class CreateOperation : public AbstractCreateUIViewAsyncOperation {
public:
    static std::shared_ptr<CreateOperation> Start(const std::string& viewName, const engine::ClassTable& viewClass) {
        auto operation = std::make_shared<CreateOperation>();
        Begin(operation, viewName, viewClass, LoadingManager::Object::Indicator);
        return operation;
    }
    Ref<ViewController> Result() const { return static_cast<ViewController*>(m_uiView.Get()); }
};

} // namespace

AbstractOpenAndWaitAsyncOperation::AbstractOpenAndWaitAsyncOperation(const engine::ClassTable& viewClass, Until until,
                                                                     std::string viewName)
    : m_viewClass(viewClass), m_until(until), m_viewName(viewName.empty() ? viewClass.name : std::move(viewName)) {}

void AbstractOpenAndWaitAsyncOperation::Execute() {
    m_opening = engine::AsyncStepExecutor::Start(OpenPopupAndWait(shared_from_this()));
}

Routine AbstractOpenAndWaitAsyncOperation::OpenPopupAndWait(std::shared_ptr<AbstractOpenAndWaitAsyncOperation> self) {
    const CurrentScene scene;
    const Ref<ViewController> view = co_await CreateOperation::Start(self->m_viewName, self->m_viewClass);
    if (view && scene.IsOver()) co_return view->Destroy(); // a message box comes late, too, but its asker has gone
    self->m_view = view;
    if (!view) co_return;
    view->Owner().AddComponent<KeepWhenClosed>();
    self->OpenView();
    if (self->m_until == Until::Closed) co_await UntilClosed(view, scene);
}

AbstractOpenAndWaitAsyncOperation::~AbstractOpenAndWaitAsyncOperation() {
    const Ref<KeepWhenClosed> keeper = m_view ? m_view->GetComponent<KeepWhenClosed>() : nullptr;
    if (!keeper) return;
    if (keeper->IsKept())
        engine::Destroy(&m_view->Owner());
    else
        engine::Destroy(keeper);
}

} // namespace game
