/// The assets that a file in text form refers to, found without making anything.
#pragma once

#include "engine/content/AssetLoaders.h"
#include "engine/content/text/TextDocument.h"

namespace engine {

/// What is wrong with the file is passed over: its reader will say it.
std::vector<AssetPath> AssetsReferredBy(const TextDocument& document);

} // namespace engine
