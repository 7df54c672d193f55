/*
 * Here collects bare return addresses, which is cheap enough for each error made. Text does the
 * slow part later: it looks up each address with dladdr, makes the name readable, drops the frames
 * that only took the stack, and filters by the module an address lies in.
 */
#include "engine/base/CallStack.h"

#include <array>
#include <cstdlib>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

namespace engine {

namespace {

void* ProgramBase() {
    // Found once, from the address of a function that is linked into the same module as this code.
    static void* const base = [] {
        Dl_info info;
        return ::dladdr(reinterpret_cast<void*>(&ReadableName), &info) ? info.dli_fbase : nullptr;
    }();
    return base;
}

/// The functions that take the stack; readers want their caller.
bool IsTaker(const std::string& function) {
    constexpr std::array<const char*, 3> Takers = {"engine::CallStack::", "engine::Error::Error(", "engine::Log::"};
    return std::any_of(Takers.begin(), Takers.end(), [&](const char* taker) { return function.starts_with(taker); });
}

} // namespace

CallStack CallStack::Here() {
    // Deeper stacks lose their outermost callers, since backtrace starts with the innermost.
    std::array<void*, 64> addresses;
    const int count = ::backtrace(addresses.data(), static_cast<int>(addresses.size()));
    CallStack stack;
    stack.m_addresses = std::make_shared<const std::vector<void*>>(addresses.begin(), addresses.begin() + count);
    return stack;
}

std::string CallStack::Text(StackKind kind) const {
    if (kind == StackKind::None || !m_addresses) return {};
    std::string text;
    bool isPastTakers = false;
    bool wasTaker = false;
    for (void* returnAddress : *m_addresses) {
        // The call lies before the address it returns to, which may already belong to the next function.
        Dl_info info;
        if (!::dladdr(static_cast<char*>(returnAddress) - 1, &info)) continue;
        const std::string function = info.dli_sname ? ReadableName(info.dli_sname) : "?";
        const bool isTaker = !isPastTakers && IsTaker(function);
        // The first function behind the takers throws away all lines so far. From then on nothing
        // counts as a taker, so a logging function further out keeps its line.
        if (wasTaker && !isTaker) {
            isPastTakers = true;
            text.clear();
        }
        wasTaker = isTaker;
        const bool isOwn = info.dli_fbase == ProgramBase();
        if (kind == StackKind::ScriptOnly && (!isOwn || !info.dli_sname)) continue;
        text += function;
        if (!isOwn && info.dli_fname) text.append(" in ").append(info.dli_fname);
        text += '\n';
    }
    return text;
}

std::string ReadableName(const char* mangledName) {
    int status = 0;
    // The demangler allocates with malloc, hence free. It gives null for a name it can't read,
    // such as a C function's, which is then returned as it is.
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(mangledName, nullptr, nullptr, &status),
                                                           &std::free);
    return name ? name.get() : mangledName;
}

} // namespace engine
