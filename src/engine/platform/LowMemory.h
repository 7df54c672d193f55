/// The system's warning that memory is running short. A phone gives it; a desktop never does.
#pragma once

#include <functional>

namespace engine {

class LowMemory {
public:
    /// Takes the place of the one before; may be empty.
    static void SetHandler(std::function<void()> handler) { s_handler = std::move(handler); }
    static void Report() {
        if (s_handler) s_handler();
    }

private:
    static inline std::function<void()> s_handler;
};

} // namespace engine
