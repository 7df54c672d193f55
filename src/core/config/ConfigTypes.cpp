#include "core/config/ConfigTypes.h"

namespace game {

ENUM_TABLE(SetConfigurationsBy, MEMBER(BuiltIn), MEMBER(CDN), MEMBER(Customized))
ENUM_TABLE(CrashReporterType, MEMBER(ManagedRuntime), MEMBER(NativeCompiled))
ENUM_TABLE(ZanthorSZone, MEMBER(Dev), MEMBER(Real))
ENUM_TABLE(LoadTextAssetType, MEMBER(Auto), MEMBER(TextOrBinary), MEMBER(DataAsset))
ENUM_TABLE(DownloadAssetBundleFromType, MEMBER(None), MEMBER(Local), MEMBER(Remote))
ENUM_TABLE(UIQuality, MEMBER(Normal), MEMBER(Low))

} // namespace game
