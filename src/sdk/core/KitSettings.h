/// What the kits need when the application is built for a phone. The running game reads none of it.
#pragma once

#include "engine/content/Resources.h"
#include "engine/content/json/JsonValue.h"

namespace game::ZanthorS {

/// The base of the kits' settings assets. The registry finds one by the class name "ZanthorS." + its own, and by
/// `METHOD(getInstance)` in its table.
class Plugin : public engine::DataAsset {
    ENGINE_CLASS(Plugin, engine::DataAsset)

public:
    /// The Android string resources that the kit adds: an object, or null for none.
    virtual engine::JsonValue GetStrings() const { return {}; }
    /// The iOS property list with the kit's additions.
    virtual engine::JsonValue GetInfoPlists(engine::JsonValue dic) const { return dic; }

protected:
    /// The built-in asset of that name, or else one with the class's defaults; the same one at each call.
    template <class Setting>
    static engine::Ref<Setting> LoadOrMake(std::string_view name) {
        static auto& instance = *new engine::AssetRef<Setting>;
        if (!instance) instance = engine::Resources::Load<Setting>(name);
        if (!instance) instance = new Setting;
        return instance;
    }

    /// The URL schemes of a property list's first URL type. Both raise an Error for a property list without one.
    static engine::JsonValue::Items UrlSchemes(const engine::JsonValue& dic);
    static void SetUrlSchemes(engine::JsonValue& dic, engine::JsonValue::Items schemes);
    /// Raises an Error for a key that the object has already.
    static void AddNew(engine::JsonValue& dic, std::string_view key, engine::JsonValue value);
};

class CoreKitSetting : public Plugin {
    ENGINE_CLASS(CoreKitSetting, Plugin)

public:
    static engine::Ref<CoreKitSetting> getInstance() { return LoadOrMake<CoreKitSetting>("CoreKit"); }

    CoreKitSetting();

    engine::JsonValue GetStrings() const override;
    engine::JsonValue GetInfoPlists(engine::JsonValue dic) const override;

    std::string gameCode;
    std::string zone;
    bool useLog = false;
    std::int32_t httpTimeOutSec = 15;
    bool useFixedPlayerId = false;
    std::string market;
    std::string googleAppId;
    std::string mainActivity;
    std::string sdkPath;
    bool useFBLoginInApp = false;
    std::string cameraDescription;
    std::string photoLibraryDescription;
};

namespace ZTGPlugin {

/// Collects what the descriptor files "*.ztplugin" below "ZanthorS/Kits" of the application's data folder say.
class Setting {
public:
    static constexpr const char* VERSION = "1.4.0";

    /// Reads the descriptors at its first use.
    static Setting& Instance();

    /// Begins from nothing. Raises an Error for a descriptor that is no JSON object, and for a view that two kits name.
    void refreshKits();

    /// By kit name. Absent for a kit whose class gave something else than a settings asset.
    engine::OrderedMap<std::string, engine::Ref<Plugin>> kits;
    /// An object of lists.
    engine::JsonValue pluginAndroid;
    /// An object of lists, but for "UiView", which is an object of texts.
    engine::JsonValue pluginiOS;
    std::int32_t IsUse = 0;

private:
    void AddSettings(const std::string& kit, const engine::JsonValue& className);
    void AddAndroid(const std::string& key, const engine::JsonValue& value);
    void AddIOS(const std::string& key, const engine::JsonValue& value);
};

} // namespace ZTGPlugin

} // namespace game::ZanthorS
