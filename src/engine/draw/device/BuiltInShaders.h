/// The shaders that are always there.
#pragma once

#include <span>

namespace engine {

std::span<const char* const> BuiltInShaderTexts();

} // namespace engine
