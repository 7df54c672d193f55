/// Opens a view and waits until it is closed, to read what the player did:
///
///     const auto asking = OpenAndWaitViewControllerAsyncOperation<SellCountPopup>::Start(
///         [](SellCountPopup& popup) { popup.SetMaximum(10); });
///     co_await asking;
///     if (asking->view()) Sell(asking->view()->Count());
#pragma once

#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

#include <functional>

namespace game {

/// It always ends; what can't be made is absent.
class AbstractOpenAndWaitAsyncOperation : public engine::AsyncOperation {
public:
    /// What the operation waits for.
    enum class Until { Open, Closed };

    ~AbstractOpenAndWaitAsyncOperation() override;

    bool keepWaiting() override { return m_opening.IsRunning(); }

protected:
    static void Begin(const std::shared_ptr<AbstractOpenAndWaitAsyncOperation>& self, std::string viewName,
                      const engine::ClassTable& viewClass, std::function<void(ViewController&)> setBeforeOpen,
                      Until until);

    engine::Ref<ViewController> m_view;

private:
    static engine::Routine OpenPopupAndWait(std::shared_ptr<AbstractOpenAndWaitAsyncOperation> self,
                                            std::string viewName, const engine::ClassTable& viewClass,
                                            std::function<void(ViewController&)> setBeforeOpen, Until until);

    engine::RoutineHandle m_opening;
};

template <class T>
class OpenAndWaitViewControllerAsyncOperation : public AbstractOpenAndWaitAsyncOperation {
public:
    /// `setBeforeOpen` gives the view what it needs. Without a name, the class's own.
    static std::shared_ptr<OpenAndWaitViewControllerAsyncOperation>
    Start(std::function<void(T&)> setBeforeOpen = {}, Until until = Until::Closed, std::string viewName = {}) {
        auto operation = std::make_shared<OpenAndWaitViewControllerAsyncOperation>();
        const auto set = [setBeforeOpen = std::move(setBeforeOpen)](ViewController& view) {
            if (setBeforeOpen) setBeforeOpen(static_cast<T&>(view));
        };
        Begin(operation, viewName.empty() ? std::string(T::Class().name) : std::move(viewName), T::Class(), set, until);
        return operation;
    }

    /// Stays readable for as long as the operation is kept, also when the player has closed it.
    engine::Ref<T> view() const { return static_cast<T*>(m_view.Get()); }
};

} // namespace game
