/// Tells a screen that can be led on from one that another covers, so that a new one must be opened.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game::UI {

/// The open view of exactly that class that the player sees.
engine::Ref<ViewController> FindViewInFront(const engine::ClassTable& viewClass);

template <std::derived_from<ViewController> T>
engine::Ref<T> FindViewInFront() {
    return static_cast<T*>(FindViewInFront(T::Class()).Get());
}

} // namespace game::UI
