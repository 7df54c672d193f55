/// Opens a view and waits until it is closed, to read what the player did:
///
///     struct SellCount : OpenAndWaitViewControllerAsyncOperation<SellCountPopup> {
///         int maximum = 0;
///         void SetBeforeOpen(SellCountPopup& view) override { view.SetMaximum(maximum); }
///     };
///     const auto asking = SellCount::Start<SellCount>([&](SellCount& it) { it.maximum = 10; });
///     co_await asking;
///     if (asking->view()) Sell(asking->view()->Count());
#pragma once

#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class AbstractOpenAndWaitAsyncOperation : public engine::AsyncOperation {
public:
    bool keepWaiting() override { return m_wait; }

protected:
    static void Begin(const std::shared_ptr<AbstractOpenAndWaitAsyncOperation>& self, std::string viewName,
                      const engine::ClassTable& viewClass);
    virtual void BeforeOpen(ViewController& view) = 0;
    virtual void AfterOpen(ViewController& view) = 0;

    /// Off for one that ends as soon as the view is open.
    bool m_useWait = true;
    engine::Ref<ViewController> m_view;

private:
    static engine::Routine OpenPopupAndWait(std::shared_ptr<AbstractOpenAndWaitAsyncOperation> self,
                                            std::string viewName, const engine::ClassTable& viewClass);

    bool m_wait = false;
};

template <class T>
class OpenAndWaitViewControllerAsyncOperation : public AbstractOpenAndWaitAsyncOperation {
public:
    /// `fill` gives the operation what it passes to the view. Without a name, the class's own.
    template <class Operation = OpenAndWaitViewControllerAsyncOperation>
    static std::shared_ptr<Operation> Start(const std::function<void(Operation&)>& fill = {},
                                            std::string viewName = {}) {
        auto operation = std::make_shared<Operation>();
        if (fill) fill(*operation);
        Begin(operation, viewName.empty() ? std::string(T::Class().name) : std::move(viewName), T::Class());
        return operation;
    }

    /// Absent when it couldn't be made, and once it is destroyed.
    engine::Ref<T> view() const { return static_cast<T*>(m_view.Get()); }

protected:
    virtual void SetBeforeOpen(T& view) {}
    virtual void SetAfterOpen(T& view) {}

private:
    void BeforeOpen(ViewController& view) override { SetBeforeOpen(static_cast<T&>(view)); }
    void AfterOpen(ViewController& view) override { SetAfterOpen(static_cast<T&>(view)); }
};

} // namespace game
