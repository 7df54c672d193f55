/// The one exception base: what went wrong, in words for the log.
#pragma once

#include <stdexcept>
#include <string>

#include "engine/base/CallStack.h"

namespace engine {

/// Raised by engine and game code alike. A step, handler or routine that lets one out ends; the frame goes on.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message);

    /// Where it was made; the log shows this, not the place that caught it.
    const CallStack& stack() const { return m_stack; }

private:
    CallStack m_stack;
};

/// Something was asked of an object that has been destroyed, or of a reference that never held one.
class AbsentObjectError : public Error {
public:
    using Error::Error;
};

} // namespace engine
