/// What is to be called later: when a view has appeared, when a button closes a box.
///
///     box->SetCloseCallback({this, [this] { Refresh(); }});   // forgotten together with `this`
///     view->Show(Tween::Yes, [] { Sound::Play("Open"); });    // a function alone holds nothing that may go before it
///
/// An empty one may be called too.
#pragma once

#include "engine/objects/Callback.h"

#include <concepts>

namespace game {

template <class... Arguments>
class ActionWith : public engine::Callback<Arguments...> {
public:
    using engine::Callback<Arguments...>::Callback;
    ActionWith() = default;
    ActionWith(std::nullptr_t) {}
    template <std::invocable<Arguments...> Function>
        requires(!std::derived_from<std::remove_cvref_t<Function>, engine::Callback<Arguments...>>)
    ActionWith(Function&& function)
        : engine::Callback<Arguments...>(std::function<void(Arguments...)>(std::forward<Function>(function))) {}
};

using Action = ActionWith<>;

} // namespace game
