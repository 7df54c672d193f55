#include "logs/marketing/MarketingSettings.h"

#include "engine/content/Resources.h"

namespace game {

CLASS_TABLE(MarketingSettings, FIELD(analyticsApplicationID), FIELD(advertiserID), FIELD(conversionKey),
            FIELD(packageName), FIELD(deepLinkScheme), FIELD(attributionKey), FIELD(attributionSecret),
            FIELD(socialApplicationID))

engine::AssetRef<MarketingSettings> MarketingSettings::Get() {
    engine::AssetRef<MarketingSettings> settings = engine::Resources::Load<MarketingSettings>("MarketingSettings");
    if (!settings) settings = new MarketingSettings;
    return settings;
}

} // namespace game
