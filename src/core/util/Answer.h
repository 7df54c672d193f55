/// What a callback is going to say, for a routine that waits for it. A callback may be dropped uncalled, as by a box
/// that a change of scenes sweeps away; the wait ends then too, without an answer.
///
///     const auto answer = Answer<bool>::Make();
///     MessageBox::ShowSelection(title, question, "", answer->Is(true), "", answer->Is(false));
///     if ((co_await answer).value_or(false)) Buy();
#pragma once

#include "engine/objects/Routine.h"

#include <memory>
#include <optional>
#include <utility>

namespace game {

template <class T>
class Answer : public engine::AsyncOperation {
public:
    static std::shared_ptr<Answer> Make() { return std::make_shared<Answer>(); }

    /// A callback that answers so, whatever it is told.
    auto Is(T value) const {
        return [heard = m_heard, value = std::move(value)](const auto&...) { *heard = value; };
    }
    /// A callback that answers with what it is told.
    auto Receiver() const {
        return [heard = m_heard](T value) { *heard = std::move(value); };
    }
    /// None yet, or none any more.
    std::optional<T> Result() const { return *m_heard; }
    bool keepWaiting() override { return !*m_heard && m_heard.use_count() > 1; }

private:
    std::shared_ptr<std::optional<T>> m_heard = std::make_shared<std::optional<T>>();
};

} // namespace game
