/*
 * Keeps the 32 layer names in one array inside a function, built at first use; layer 0 starts as
 * "Default", the rest empty.
 */
#include "engine/objects/Layers.h"
#include "engine/base/Error.h"

#include <array>

namespace engine {

namespace {

std::array<std::string, 32>& Names() {
    static std::array<std::string, 32> names{"Default"};
    return names;
}

} // namespace

int Layers::Find(std::string_view name) {
    const auto found = std::ranges::find(Names(), name);
    // An empty name would match the first unnamed layer, so it is ruled out; of equal names the
    // lowest layer wins.
    return name.empty() || found == Names().end() ? -1 : static_cast<int>(found - Names().begin());
}

const std::string& Layers::Name(int layer) {
    if (layer < 0 || layer > 31) throw Error("there is no layer " + std::to_string(layer));
    return Names()[static_cast<size_t>(layer)];
}

void Layers::SetName(int layer, std::string name) {
    if (layer < 0 || layer > 31) throw Error("there is no layer " + std::to_string(layer));
    Names()[static_cast<size_t>(layer)] = std::move(name);
}

} // namespace engine
