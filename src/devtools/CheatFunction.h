/// The commands of the developers' console (core/log/WebLogServer.h):
///
///     curl --data 'orientation 3' http://localhost:55055
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game::CheatFunction {

/// For the rest of the process, and only in a development build. A console that runs on that port goes on.
void StartConsole(std::uint16_t port);

/// Runs a command with its arguments, and gives what it prints; "help" lists them. Raises an Error for an unknown
/// command, and for a word where a number must come.
std::string Run(std::string_view line);

/// What the SDK adds to every log, in a message box.
void ShowCommonLogElements();

} // namespace game::CheatFunction
