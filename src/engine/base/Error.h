/// The one exception base: what went wrong, in words for the log.
#pragma once

#include <stdexcept>
#include <string>

namespace engine {

/// Raised by engine and game code alike. A step, handler or routine that lets one out ends; the frame goes on.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Something was asked of an object that has been destroyed, or of a reference that never held one.
class AbsentObjectError : public Error {
public:
    using Error::Error;
};

} // namespace engine
