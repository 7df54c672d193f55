/*
 * Takes the call stack while the error is being made, before unwinding.
 */
#include "engine/base/Error.h"

namespace engine {

Error::Error(const std::string& message) : std::runtime_error(message), m_stack(CallStack::Here()) {}

} // namespace engine
