/// What takes the addresses that `OpenWebAddress` lets through. At first nothing does, so that no test, script or tool
/// starts the machine's browser: the program names an opener once a person is at the controls.
#pragma once

#include <functional>
#include <string>

namespace engine::AddressOpener {

/// Answers whether it has opened the address.
using Opener = std::function<bool(const std::string& address)>;

/// An empty one opens nothing again.
void Use(Opener opener);
/// The desktop's own opener, which starts the browser, store or messenger.
void UseTheSystem();

} // namespace engine::AddressOpener
