/*
 * Lists the fields of a stage's presets and of the records inside them in class tables, which hold
 * no logic of their own.
 */
#include "effects/environment/EnvironmentInfo.h"

namespace game {

// EventVisibleInfo is nested in EnvironmentInfo, so its table is given the short name as a string
// beside the qualified type. The fields that only the baking tools use are listed like the others.
CLASS_TABLE(LightmapTextureInfo, FIELD(lightmapFar), FIELD(lightmapNear))
CLASS_TABLE(LightmapParamInfo, FIELD(index), FIELD(scaleOffset))
CLASS_TABLE(ShadeReferenceInfo, FIELD(referenceData))
CLASS_TABLE_NAMED("EventVisibleInfo", EnvironmentInfo::EventVisibleInfo, FIELD(eventID), FIELD(listVisibleObject))
CLASS_TABLE(EnvironmentInfo, FIELD(presetName), FIELD(listVisibleObject), FIELD(listEventVisibleObject),
            FIELD(ambientColor), FIELD(bakeAmbientColor), FIELD(characterGlobalColor),
            FIELD(characterLightGlobalDirection), FIELD(characterLightGlobalRampTexture),
            FIELD(characterLightGlobalRampDiffuseIntensity), FIELD(characterLightGlobalRampRimIntensity),
            FIELD(enableFog), FIELD(fogColor), FIELD(fogMode), FIELD(fogDensity), FIELD(fogStart), FIELD(fogEnd),
            FIELD(enableBloom), FIELD(bloomThreshold), FIELD(bloomIntensity), FIELD(bloomBlurSize),
            FIELD(listTextureInfo), FIELD(listParamInfo), FIELD(shadeReferenceScale), FIELD(shadeAverageCalcSize),
            FIELD(listShadeReferenceData), FIELD(shadeCurve), FIELD(forceReplaceAttributeName))

} // namespace game
