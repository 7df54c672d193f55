/// Makes the events, conditions and actions of a trigger from either form of its file.
#pragma once

#include "triggers/engine/core/TriggerObject.h"
#include "triggers/engine/files/TriggerDataAsset.h"

namespace game {

/// Whether objects and sounds are loaded on the spot, or taken from what the system has preloaded.
enum class LoadImmidiate { No, Yes };

/// `LoadComponent` gives null for a component that is left out. What the trigger can live without (an unknown
/// component, a parameter of the wrong kind, a name that the file lacks) is logged; a malformed text raises an Error.
namespace TriggerComponentReader {

std::unique_ptr<TriggerComponent> LoadComponent(TriggerObject& trigger, TriggerComponent::ComponentType type,
                                                std::string_view componentName, const TriggerParameters& parameters,
                                                LoadImmidiate loadImmidiate);
std::unique_ptr<TriggerComponent> LoadComponent(TriggerObject& trigger, TriggerComponent::ComponentType type,
                                                const TriggerDataAsset& asset,
                                                const TriggerDataAsset::TriggerSub& triggerSub);

/// What the components of that name are filled by; null for a name that files can't use.
const TriggerRecordClass* FindRecordClass(TriggerComponent::ComponentType type, std::string_view componentName);

// What is wrong with a name in a file, with the one that comes near. Empty if nothing is.

std::string SlipInType(TriggerComponent::ComponentType type, std::string_view componentName);
std::string SlipInParameter(const TriggerRecordClass& record, std::string_view parameter);

} // namespace TriggerComponentReader

} // namespace game
