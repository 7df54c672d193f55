/*
 * Makes an empty record from a signal's short name, by way of the class tables derived from
 * ISignalStructure.
 */
#include "battle/actions/signals/ISignalStructure.h"

#include <unordered_map>

namespace game {

CLASS_TABLE(ISignalStructure)

std::shared_ptr<ISignalStructure> ISignalStructure::CreateSignalStructure(std::string_view signalName) {
    // Filled once, on the first call: "SoundSignal" is entered as "Sound". The keys are views, so
    // the tables' names must outlive the map.
    static const auto kinds = [] {
        constexpr std::string_view Ending = "Signal";
        std::unordered_map<std::string_view, const engine::ClassTable*> byName;
        for (const engine::ClassTable* kind : engine::Classes::DerivedFrom(Class()))
            if (const std::string_view name = kind->name; name.ends_with(Ending))
                byName.emplace(name.substr(0, name.size() - Ending.size()), kind);
        return byName;
    }();
    const auto found = kinds.find(signalName);
    if (found == kinds.end()) return nullptr;
    return std::shared_ptr<ISignalStructure>(static_cast<ISignalStructure*>(found->second->make()));
}

} // namespace game
