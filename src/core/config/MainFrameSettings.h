/// The settings of this build: they ship with the client, and configuration falls back to them.
#pragma once

#include "core/config/ConfigTypes.h"
#include "core/config/DefaultAddresses.h"
#include "engine/objects/Asset.h"
#include "engine/objects/Ref.h"

#include <string>
#include <vector>

namespace game {

class MainFrameSettings : public engine::DataAsset {
    ENGINE_CLASS(MainFrameSettings, engine::DataAsset)

public:
    /// What those who make a build decide for it.
    struct Stamp {
        bool useDeveloperOptions = false;
        SetConfigurationsBy setConfigurationsBy = SetConfigurationsBy::CDN;
        std::string fileName;
        std::string cdnZone;
        CrashReporterType crashReporterType = CrashReporterType::ManagedRuntime;
        bool useZanthorS = false;
        std::string applicationIdentifier;
        bool shareFiles = false;
        bool convertForAssetBundle = false; ///< tables and triggers become data assets
        std::string cdnURL;                 ///< empty leaves the address as it was
        std::string serviceCode;
    };
    void Set(const Stamp& stamp);

    bool useDeveloperOptions() const { return m_UseDeveloperOptions; }
    void SetUseDeveloperOptions(bool use) { m_UseDeveloperOptions = use; }
    SetConfigurationsBy setConfigurationsBy() const { return m_SetConfigurationsBy; }
    void SetSetConfigurationsBy(SetConfigurationsBy source) { m_SetConfigurationsBy = source; }
    const std::string& fileName() const { return m_FileName; }
    void SetFileName(std::string name) { m_FileName = std::move(name); }
    const std::string& cdnURL() const { return m_CdnURL; }
    void SetCdnURL(std::string url) { m_CdnURL = std::move(url); }
    const std::string& cdnZone() const { return m_CdnZone; }
    void SetCdnZone(std::string zone) { m_CdnZone = std::move(zone); }
    const std::vector<std::string>& definedCDNZones() const { return m_DefinedCDNZones; }
    const std::vector<std::string>& definedServerTarget() const { return m_DefinedServerTarget; }
    const std::vector<std::string>& definedUIQualities() const { return m_DefinedUIQualities; }
    CrashReporterType crashReporterType() const { return m_CrashReporterType; }
    void SetCrashReporterType(CrashReporterType type) { m_CrashReporterType = type; }
    bool useZanthorS() const { return m_UseZanthorS; }
    void SetUseZanthorS(bool use) { m_UseZanthorS = use; }
    ZanthorSZone zanthorSZone() const { return m_ZanthorSZone; }
    const std::string& defaultApplicationIdentifier() const { return m_DefaultApplicationIdentifier; }
    void SetDefaultApplicationIdentifier(std::string name) { m_DefaultApplicationIdentifier = std::move(name); }
    LoadTextAssetType loadTableType() const { return m_LoadTableType; }
    void SetLoadTableType(LoadTextAssetType type) { m_LoadTableType = type; }
    LoadTextAssetType loadActionType() const { return m_LoadActionType; }
    void SetLoadActionType(LoadTextAssetType type) { m_LoadActionType = type; }
    LoadTextAssetType loadTriggerType() const { return m_LoadTriggerType; }
    void SetLoadTriggerType(LoadTextAssetType type) { m_LoadTriggerType = type; }
    const std::string& assetBundleURL() const { return m_AssetBundleURL; }
    bool shareFiles() const { return m_ShareFiles; }
    void SetShareFiles(bool share) { m_ShareFiles = share; }
    bool useCustomLanguage() const { return m_UseCustomLanguage; }
    const std::string& customLanguage() const { return m_CustomLanguage; }
    const std::string& serviceCode() const { return m_ServiceCode; }
    void SetServiceCode(std::string code) { m_ServiceCode = std::move(code); }

    /// Relays that an invitation may lead to, beside the hosts that the game server names.
    const std::vector<std::string>& relayHosts() const { return m_RelayHosts; }
    void SetRelayHosts(std::vector<std::string> hosts) { m_RelayHosts = std::move(hosts); }

    /// What the frames of the chat and the relay are scrambled with. Never shown or logged.
    static constexpr const char* DefaultXorKeyString = "m3dalsAndFriends0fTheQuietGarden";
    const std::string& xorKeyString() const { return m_XorKeyString; }

    // The keys of the files on the CDN. Whoever publishes the files uses the same. Never shown or logged.
    static constexpr const char* DefaultCdnConfigKey = "cdn-config-key-1";
    static constexpr const char* DefaultCdnZoneConfigKey = "cdn-zone-key-001";
    const std::string& cdnConfigKey() const { return m_CdnConfigKey; }
    const std::string& cdnZoneConfigKey() const { return m_CdnZoneConfigKey; }
    /// What client and game server encrypt with before there is a session: 16 characters, as secret as those above.
    static constexpr const char* DefaultPromisedKey = "game-server-key1";
    const std::string& promisedKey() const { return m_PromisedKey; }

protected:
    bool m_UseDeveloperOptions = true;
    SetConfigurationsBy m_SetConfigurationsBy = SetConfigurationsBy::BuiltIn;
    std::string m_FileName;
    std::string m_CdnURL = DefaultAddresses::CDN;
    std::string m_CdnZone = "dev";
    std::vector<std::string> m_DefinedCDNZones;
    std::vector<std::string> m_DefinedServerTarget;
    std::vector<std::string> m_DefinedUIQualities;
    CrashReporterType m_CrashReporterType = CrashReporterType::ManagedRuntime;
    bool m_UseZanthorS = false;
    ZanthorSZone m_ZanthorSZone = ZanthorSZone::Dev;
    std::string m_DefaultApplicationIdentifier;
    LoadTextAssetType m_LoadTableType = LoadTextAssetType::Auto;
    LoadTextAssetType m_LoadActionType = LoadTextAssetType::Auto;
    LoadTextAssetType m_LoadTriggerType = LoadTextAssetType::Auto;
    std::string m_AssetBundleURL = DefaultAddresses::AssetBundles;
    bool m_ShareFiles = false;
    bool m_UseCustomLanguage = false;
    std::string m_CustomLanguage = "Japanese";
    std::string m_ServiceCode = "jp";
    std::vector<std::string> m_RelayHosts;
    std::string m_XorKeyString = DefaultXorKeyString;
    std::string m_CdnConfigKey = DefaultCdnConfigKey;
    std::string m_CdnZoneConfigKey = DefaultCdnZoneConfigKey;
    std::string m_PromisedKey = DefaultPromisedKey;
};

/// The one way to the settings of this build.
class MainFrameSettingsFactory {
public:
    static engine::Ref<MainFrameSettings> Get();
};

} // namespace game
