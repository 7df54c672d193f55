/// Tells the player that the client is busy with one piece of work, and lets go on every way out.
///
///     LoadingIndicatorHold indicator("Title_Loading");
///     co_await indicator.Show();
///     co_await work;
#pragma once

#include "core/util/Answer.h"
#include "ui/framework/loading/LoadingManager.h"

#include <memory>
#include <string>

namespace game {

class LoadingIndicatorHold {
public:
    using Object = LoadingManager::Object;

    /// With an empty name there is no indicator, and nothing to wait for.
    explicit LoadingIndicatorHold(std::string name, Object objectType = Object::Indicator)
        : m_name(std::move(name)), m_objectType(objectType) {}
    ~LoadingIndicatorHold();
    LoadingIndicatorHold(const LoadingIndicatorHold&) = delete;
    LoadingIndicatorHold& operator=(const LoadingIndicatorHold&) = delete;

    /// For work that doesn't wait for the indicator.
    void Begin();
    /// Like `Begin`, with the small indicator at a thing's place.
    void BeginAt(const engine::Ref<engine::GameObject>& target);
    /// Ends when the indicator has appeared.
    engine::Routine Show();
    /// Ends when it has gone, or stays for others.
    engine::Routine Hide();

private:
    std::string m_name;
    Object m_objectType;
    std::shared_ptr<Answer<bool>> m_hasAppeared; // while it is held
};

} // namespace game
