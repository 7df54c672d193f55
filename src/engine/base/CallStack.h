/// The functions that led to a place in the program, kept as addresses and named only when asked.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

/// ScriptOnly names the functions of this program, Full also those of libraries.
enum class StackKind { None, ScriptOnly, Full };

class CallStack {
public:
    static CallStack Here();

    /// One line for each function, the innermost first. Empty for StackKind::None.
    std::string Text(StackKind kind) const;

private:
    // Shared, so that an exception that holds one can be copied without failing.
    std::shared_ptr<const std::vector<void*>> m_addresses;
};

/// A type's or function's name as the source writes it.
std::string ReadableName(const char* mangledName);

} // namespace engine
