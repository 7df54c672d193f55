/// The settings of a log console on the screen, and the record of its lines. It draws nothing: the log is read through
/// core/log/WebLogServer.h.
#pragma once

#include "engine/base/Log.h"
#include "engine/input/Key.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/objects/Component.h"

#include <fstream>

namespace game {

class Console : public engine::Component {
    ENGINE_CLASS(Console, engine::Component)

public:
    struct ConsoleMessage {
        ConsoleMessage(std::string message, std::string stackTrace, engine::LogType type);

        std::string message;
        std::string stackTrace;
        engine::LogType type;
        std::string time; ///< Local, as "14:05:09.1234".
    };

    struct ButtonLabel {
        const char* text;
        const char* tooltip;
    };
    static constexpr ButtonLabel clearLabel{"Clear", "Clear the contents of the console."};
    static constexpr ButtonLabel collapseLabel{"Collapse", "Hide repeated messages."};

    static constexpr float version = 1.0f;
    static inline std::vector<ConsoleMessage> entries;

    Console();

    engine::Key toggleKey = engine::Key::Pause;
    std::string path = "ConsoleLog.txt";
    engine::Color errorColor{1.0f, 0.0f, 0.0f, 1.0f};
    engine::Color assertColor{0.0f, 1.0f, 0.0f, 1.0f};
    engine::Color warningColor{1.0f, 1.0f, 0.0f, 1.0f};
    engine::Color logColor = engine::Color::White();
    engine::Color exceptionColor{0.0f, 0.0f, 1.0f, 1.0f};

    std::int32_t margin = 20;
    engine::Rect windowRect;
    engine::Vector2 scrollPos;
    bool show = false;
    bool collapse = false;
    std::ofstream sw; ///< For the file at `path`; not open at first.
};

} // namespace game
