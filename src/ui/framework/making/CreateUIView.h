/// Makes a view by its name in the view table. The caller opens it:
///
///     engine::Routine ShopUI::OpenMine() {
///         const engine::Ref<ShopUI> view = co_await CreateUIViewAsyncOperation<ShopUI>::Start();
///         if (view) view->Open();
///     }
///
/// What can't be made is absent, after one line in the log. So is, without one, a view whose scene has ended before it
/// could be opened; the opener needn't ask. Message boxes and notices come in the next scene too.
#pragma once

#include "core/TypeName.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/views/View.h"

namespace game {

/// A view that is being made over frames, one after the other, behind a busy indicator. It always ends.
class AbstractCreateUIViewAsyncOperation : public engine::AsyncOperation {
public:
    bool keepWaiting() override { return !m_loaded && m_creating.IsRunning(); }
    /// No table knows the name.
    bool IsError() const { return m_isError; }

protected:
    static void Begin(const std::shared_ptr<AbstractCreateUIViewAsyncOperation>& self, const std::string& viewName,
                      const engine::ClassTable& viewClass, LoadingManager::Object loadingObject);

    engine::Ref<game::View> m_uiView;

private:
    engine::RoutineHandle m_creating;
    bool m_isError = false;
    bool m_loaded = false;
};

template <class T>
class CreateUIViewAsyncOperation : public AbstractCreateUIViewAsyncOperation {
public:
    /// Without a name, the class's own.
    static std::shared_ptr<CreateUIViewAsyncOperation>
    Start(std::string viewName = {}, LoadingManager::Object loadingObject = LoadingManager::Object::Indicator) {
        auto operation = std::make_shared<CreateUIViewAsyncOperation>();
        Begin(operation, viewName.empty() ? std::string(T::Class().name) : viewName, T::Class(), loadingObject);
        return operation;
    }

    engine::Ref<T> View() const { return static_cast<T*>(m_uiView.Get()); }
    /// What `co_await` gives.
    engine::Ref<T> Result() const { return View(); }
};

/// Makes the view of the class's name behind the busy indicator, and opens it.
template <class T>
engine::Routine CreateAndOpenView() {
    if (const engine::Ref<T> view = co_await CreateUIViewAsyncOperation<T>::Start()) view->Open();
}

/// Whether a view table knows the name.
bool IsKnownView(const std::string& viewName);
engine::Ref<View> CreateUIView(const std::string& viewName, const engine::ClassTable& viewClass);

/// Makes the view at once, which suits small ones.
template <class T>
engine::Ref<T> CreateUIView(const std::string& viewName = {}) {
    return static_cast<T*>(CreateUIView(viewName.empty() ? std::string(T::Class().name) : viewName, T::Class()).Get());
}

/// Makes a view at once, and tells an unknown name from a template that can't be made.
template <class T>
class CreateUIViewOperation {
public:
    explicit CreateUIViewOperation(const std::string& viewName = {})
        : m_isError(!IsKnownView(viewName.empty() ? T::Class().name : viewName)), m_uiView(CreateUIView<T>(viewName)) {}

    /// No table knows the name.
    bool IsError() const { return m_isError; }
    engine::Ref<T> View() const { return m_uiView; }

private:
    bool m_isError;
    engine::Ref<T> m_uiView;
};

} // namespace game
