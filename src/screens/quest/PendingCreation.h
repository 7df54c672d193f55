/// Makes one view of two quick touches.
#pragma once

#include "ui/framework/making/CreateUIView.h"

namespace game {

/// A screen keeps it as a static, and clears it when it has appeared or disappeared. A view that couldn't be made, or
/// was destroyed before it appeared, holds nobody up.
template <class T>
class PendingCreation {
public:
    using Operation = std::shared_ptr<CreateUIViewAsyncOperation<T>>;

    bool IsPending() const { return m_operation && (m_operation->keepWaiting() || m_operation->View()); }
    Operation Start(std::string viewName = {}) {
        return m_operation = CreateUIViewAsyncOperation<T>::Start(std::move(viewName));
    }
    void Clear() { m_operation.reset(); }

private:
    Operation m_operation;
};

} // namespace game
