/// Opens a view and waits until it is closed, to read what the player did:
///
///     const auto asking = OpenAndWaitViewControllerAsyncOperation<SellCountPopup>::Start(
///         [](SellCountPopup& popup) { popup.SetMaximum(10); });
///     co_await asking;
///     if (asking->view()) Sell(asking->view()->Count());
///
/// A popup that many open has an operation of its own, which overrides `SetBeforeOpen` and `SetAfterOpen`. Its factory
/// makes it, then calls `Execute`.
#pragma once

#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

#include <functional>

namespace game {

/// It always ends; what can't be made is absent.
class AbstractOpenAndWaitAsyncOperation : public engine::AsyncOperation,
                                          public std::enable_shared_from_this<AbstractOpenAndWaitAsyncOperation> {
public:
    /// What the operation waits for.
    enum class Until { Open, Closed };

    ~AbstractOpenAndWaitAsyncOperation() override;

    /// Begins. Until then there is nothing to wait for.
    void Execute();
    bool keepWaiting() override { return m_opening.IsRunning(); }

protected:
    AbstractOpenAndWaitAsyncOperation(const engine::ClassTable& viewClass, Until until, std::string viewName);

    engine::Ref<ViewController> m_view;

private:
    static engine::Routine OpenPopupAndWait(std::shared_ptr<AbstractOpenAndWaitAsyncOperation> self);
    virtual void OpenView() = 0;

    const engine::ClassTable& m_viewClass;
    Until m_until;
    std::string m_viewName;
    engine::RoutineHandle m_opening;
};

template <class T>
class OpenAndWaitViewControllerAsyncOperation : public AbstractOpenAndWaitAsyncOperation {
public:
    /// Without a name, the class's own.
    explicit OpenAndWaitViewControllerAsyncOperation(Until until = Until::Closed, std::string viewName = {})
        : AbstractOpenAndWaitAsyncOperation(T::Class(), until, std::move(viewName)) {}

    /// `setBeforeOpen` gives the view what it needs.
    static std::shared_ptr<OpenAndWaitViewControllerAsyncOperation>
    Start(std::function<void(T&)> setBeforeOpen = {}, Until until = Until::Closed, std::string viewName = {}) {
        auto operation = std::make_shared<OpenAndWaitViewControllerAsyncOperation>(until, std::move(viewName));
        operation->m_setBeforeOpen = std::move(setBeforeOpen);
        operation->Execute();
        return operation;
    }

    /// Stays readable for as long as the operation is kept, also when the player has closed it.
    engine::Ref<T> view() const { return static_cast<T*>(m_view.Get()); }

protected:
    virtual void SetBeforeOpen(T& made) {
        if (m_setBeforeOpen) m_setBeforeOpen(made);
    }
    /// The view is on its stack and has begun to appear.
    virtual void SetAfterOpen(T& opened) {}

private:
    void OpenView() final {
        SetBeforeOpen(*view());
        m_view->Open();
        if (m_view) SetAfterOpen(*view());
    }

    std::function<void(T&)> m_setBeforeOpen;
};

} // namespace game
