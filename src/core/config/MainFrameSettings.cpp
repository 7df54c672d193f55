#include "core/config/MainFrameSettings.h"

#include "core/config/SettingsSetter.h"

namespace game {

namespace {

class Setter : public SettingsSetter<MainFrameSettings> {
public:
    std::string ResourceName() const override { return "MainFrameSettings"; }
};

} // namespace

CLASS_TABLE(MainFrameSettings, FIELD(m_UseDeveloperOptions), FIELD(m_SetConfigurationsBy), FIELD(m_FileName),
            FIELD(m_CdnURL), FIELD(m_CdnZone), FIELD(m_DefinedCDNZones), FIELD(m_DefinedServerTarget),
            FIELD(m_DefinedUIQualities), FIELD(m_CrashReporterType), FIELD(m_UseZanthorS), FIELD(m_ZanthorSZone),
            FIELD(m_DefaultApplicationIdentifier), FIELD(m_LoadTableType), FIELD(m_LoadActionType),
            FIELD(m_LoadTriggerType), FIELD(m_AssetBundleURL), FIELD(m_ShareFiles), FIELD(m_UseCustomLanguage),
            FIELD(m_CustomLanguage), FIELD(m_ServiceCode), FIELD(m_RelayHosts), FIELD(m_XorKeyString),
            FIELD(m_CdnConfigKey), FIELD(m_CdnZoneConfigKey), FIELD(m_PromisedKey))

void MainFrameSettings::Set(const Stamp& stamp) {
    m_UseDeveloperOptions = stamp.useDeveloperOptions;
    m_SetConfigurationsBy = stamp.setConfigurationsBy;
    m_FileName = stamp.fileName;
    m_CdnZone = stamp.cdnZone;
    m_CrashReporterType = stamp.crashReporterType;
    m_UseZanthorS = stamp.useZanthorS;
    m_DefaultApplicationIdentifier = stamp.applicationIdentifier;
    m_ShareFiles = stamp.shareFiles;
    m_LoadTableType = m_LoadTriggerType =
        stamp.convertForAssetBundle ? LoadTextAssetType::DataAsset : LoadTextAssetType::TextOrBinary;
    m_LoadActionType = LoadTextAssetType::TextOrBinary;
    if (!stamp.cdnURL.empty()) m_CdnURL = stamp.cdnURL;
    m_ServiceCode = stamp.serviceCode;
}

engine::Ref<MainFrameSettings> MainFrameSettingsFactory::Get() {
    return Setter().Get();
}

} // namespace game
