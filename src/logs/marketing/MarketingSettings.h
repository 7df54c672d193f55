/// How this build is known to the marketing services: the built-in asset "MarketingSettings". Without it all are empty.
#pragma once

#include "engine/objects/Asset.h"
#include "engine/objects/Ref.h"

#include <string>

namespace game {

class MarketingSettings : public engine::DataAsset {
    ENGINE_CLASS(MarketingSettings, engine::DataAsset)

public:
    static engine::AssetRef<MarketingSettings> Get();

    std::string analyticsApplicationID;

    std::string advertiserID;
    std::string conversionKey;
    std::string packageName;
    std::string deepLinkScheme;

    std::string attributionKey;
    std::string attributionSecret;
    std::string socialApplicationID;
};

} // namespace game
