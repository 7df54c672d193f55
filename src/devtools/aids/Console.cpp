#include "devtools/aids/Console.h"

#include "core/time/TimeUtility.h"
#include "engine/draw/device/Screen.h"

namespace game {

CLASS_TABLE(Console, FIELD(toggleKey), FIELD(path), FIELD(errorColor), FIELD(assertColor), FIELD(warningColor),
            FIELD(logColor), FIELD(exceptionColor))

Console::ConsoleMessage::ConsoleMessage(std::string message, std::string stackTrace, engine::LogType type)
    : message(std::move(message)),
      stackTrace(std::move(stackTrace)),
      type(type),
      time(TimeUtility::GetCurrentTimeString()) {}

Console::Console() {
    const auto edge = static_cast<float>(margin);
    const engine::Vector2 screen = engine::Screen::Size();
    windowRect = {edge, edge, screen.x - 2 * edge, screen.y - 2 * edge};
}

} // namespace game
