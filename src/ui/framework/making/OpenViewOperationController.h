/// Follows a deep link when its button is clicked, unless code that prepares the way says no.
#pragma once

#include "engine/objects/GameObject.h"

#include <functional>
#include <string>

namespace game {

class OpenViewOperationController : public engine::Component {
    ENGINE_CLASS(OpenViewOperationController, engine::Component)

public:
    /// Works as long as it likes. Setting `openView` to false says no.
    using OperationAction = std::function<engine::Routine(std::shared_ptr<bool> openView)>;

    /// Forgotten with its owner. They are asked one after another, until one says no.
    void AddOperationListener(const engine::AnyRef& owner, OperationAction handler);
    void RemoveOperationListener(const engine::AnyRef& owner);
    void OnClick();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Routine AskAndOpen();

    std::string guid;     // of the view's template, for the authors' tools
    std::string viewName; // a deep link

    std::vector<std::pair<engine::AnyRef, OperationAction>> m_listeners;
    engine::RoutineHandle m_onClickRoutine;
};

} // namespace game
