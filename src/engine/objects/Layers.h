/// The names of the 32 layers that cameras and rays tell objects apart by.
#pragma once

#include <string>
#include <string_view>

namespace engine::Layers {

/// -1 for a name that no layer has.
int Find(std::string_view name);
const std::string& Name(int layer);
void SetName(int layer, std::string name);

} // namespace engine::Layers
