/// Turns one form of a trigger file into the other. Both raise an Error for a damaged file.
#pragma once

#include "triggers/engine/files/TriggerDataAsset.h"

namespace game::TriggerFileConverter {

/// A saved asset gets no reserved variables when it is loaded, so those of its group are declared in it.
engine::Ref<TriggerDataAsset> ToAsset(std::string name, std::string_view xml);
std::string ToXml(const TriggerDataAsset& asset);

} // namespace game::TriggerFileConverter
