/*
 * Compares the screen's size in each frame with the one kept from before and calls the event on a
 * difference; OnCreate stores the first size, so starting up is no change.
 */
#include "ui/framework/fitting/CheckChangeScreenSize.h"

#include "engine/draw/device/Screen.h"

namespace game {

CLASS_TABLE(CheckChangeScreenSize, FIELD(m_onChangeScreenSize))

void CheckChangeScreenSize::OnCreate() {
    m_lastScreenSize = engine::Screen::Size();
}

void CheckChangeScreenSize::OnFrame() {
    const engine::Vector2 size = engine::Screen::Size();
    if (std::exchange(m_lastScreenSize, size) != size) m_onChangeScreenSize.Call();
}

} // namespace game
