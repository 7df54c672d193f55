/*
 * Collects what the kits add to a phone build, and applies the core kit's own additions.
 * Setting::Instance() triggers refreshKits, which reads each descriptor file and hands every kit's
 * "Setting", "Android" and "iOS" members to AddSettings, AddAndroid and AddIOS. These fill the
 * registry's public members. The settings objects then give their string resources, and take a
 * property list by value to return it with their changes.
 */
#include "sdk/core/KitSettings.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/platform/Folders.h"
#include "sdk/core/CallbackMessage.h"
#include "sdk/native/NativeNames.h"

namespace game::ZanthorS {

using engine::JsonValue;

namespace {

constexpr const char* UrlTypesKey = "CFBundleURLTypes";
constexpr const char* UrlSchemesKey = "CFBundleURLSchemes";

// Never returns an empty list, so callers may use front() without a check. The items are a copy: a
// change to them counts only once it is written back.
JsonValue::Items UrlTypes(const JsonValue& dic) {
    const JsonValue* types = dic.Find(UrlTypesKey);
    if (!types || types->GetItems().empty()) throw engine::Error("The property list has no URL type");
    return types->GetItems();
}

// The search comes first because the assignment would silently replace the value that is already
// there.
void AddOnce(JsonValue& object, std::string_view key, JsonValue value) {
    if (object.Find(key)) throw engine::Error("\"" + std::string(key) + "\" is given twice");
    object[key] = std::move(value);
}

/// The object that is the description's member of that name; an empty one for none.
JsonValue::Members SectionOf(const JsonValue& description, std::string_view name) {
    const JsonValue* section = description.Find(name);
    return section ? section->GetMembers() : JsonValue::Members();
}

} // namespace

CLASS_TABLE_NAMED("ZanthorS.Plugin", Plugin)
CLASS_TABLE_NAMED("ZanthorS.CoreKitSetting", CoreKitSetting, FIELD(gameCode), FIELD(zone), FIELD(useLog),
                  FIELD(httpTimeOutSec), FIELD(useFixedPlayerId), FIELD(market), FIELD(googleAppId),
                  FIELD(mainActivity), FIELD(sdkPath), FIELD(useFBLoginInApp), FIELD(cameraDescription),
                  FIELD(photoLibraryDescription), METHOD(getInstance))

JsonValue::Items Plugin::UrlSchemes(const JsonValue& dic) {
    return UrlTypes(dic).front()[UrlSchemesKey].GetItems();
}

// Replaces the schemes of the first URL type alone; any further types are written back as they
// were.
void Plugin::SetUrlSchemes(JsonValue& dic, JsonValue::Items schemes) {
    JsonValue::Items types = UrlTypes(dic);
    types.front()[UrlSchemesKey] = JsonValue::List(std::move(schemes));
    dic[UrlTypesKey] = JsonValue::List(std::move(types));
}

void Plugin::AddNew(JsonValue& dic, std::string_view key, JsonValue value) {
    AddOnce(dic, key, std::move(value));
}

CoreKitSetting::CoreKitSetting() : mainActivity(NativeNames::MainActivity) {}

JsonValue CoreKitSetting::GetStrings() const {
    JsonValue strings;
    strings["google_app_id"] = googleAppId;
    return strings;
}

// Keeps the schemes already present and appends one: the game code "abc" adds "ztabc". The
// transport security entry must not exist yet, or AddNew raises an Error, while the two usage
// descriptions overwrite whatever the list had.
JsonValue CoreKitSetting::GetInfoPlists(JsonValue dic) const {
    JsonValue::Items schemes = UrlSchemes(dic);
    schemes.emplace_back("zt" + gameCode);
    SetUrlSchemes(dic, std::move(schemes));

    JsonValue security;
    security["NSAllowsArbitraryLoads"] = true;
    AddNew(dic, "NSAppTransportSecurity", std::move(security));
    dic["NSCameraUsageDescription"] = cameraDescription;
    dic["NSPhotoLibraryUsageDescription"] = photoLibraryDescription;
    return dic;
}

namespace ZTGPlugin {

// The registry is filled before the static counts as initialised. If refreshKits throws, the error
// reaches the caller and the next call tries again from the start.
Setting& Setting::Instance() {
    static Setting instance = [] {
        Setting registry;
        registry.refreshKits();
        return registry;
    }();
    return instance;
}

void Setting::refreshKits() {
    kits.clear();
    pluginAndroid = JsonValue::Object();
    pluginiOS = JsonValue::Object();

    const std::string folder = engine::Folders::ApplicationData() + "/ZanthorS/Kits";
    const auto files = engine::Files::List(folder, engine::Files::ListDepth::AllSubfolders);
    // A folder that can't be listed means no kits, not an error; the members stay empty.
    if (!files) return;
    for (const std::string& file : *files) {
        if (!file.ends_with(".ztplugin")) continue;
        const auto text = engine::Files::Read(folder + "/" + file);
        // A file that vanished since the listing is skipped. Any other read failure leaves the
        // descriptor empty and raises the Error below, as malformed JSON does.
        if (!text && text.error().code == engine::FileErrorCode::NotFound) continue;
        const std::optional<JsonValue> descriptor = text ? JsonValue::Parse(*text) : std::nullopt;
        if (!descriptor || !descriptor->IsObject())
            throw engine::Error("The kit descriptor " + file + " can't be read");

        // One file may describe several kits: each member's name is a kit, its value that kit's
        // description.
        for (const auto& [kit, description] : descriptor->GetMembers()) {
            if (const JsonValue* className = description.Find("Setting")) AddSettings(kit, *className);
            for (const auto& [key, value] : SectionOf(description, "Android"))
                AddAndroid(key, value);
            for (const auto& [key, value] : SectionOf(description, "iOS"))
                AddIOS(key, value);
        }
    }
}

// Looks the class up by its full name, so "CoreKitSetting" in a descriptor finds
// "ZanthorS.CoreKitSetting". An unknown class leaves the kit out of the map.
void Setting::AddSettings(const std::string& kit, const JsonValue& className) {
    const auto* settingsClass = engine::Classes::Find("ZanthorS." + DicExtension::TextForm(className).value_or(""));
    if (!settingsClass) return;
    // The call writes its answer into an engine::Ref, so a method that returns anything but a
    // reference must not be called. Without a suitable method the instance stays null.
    const engine::Member* getInstance = settingsClass->FindMethod("getInstance", {});
    engine::Ref<engine::Object> instance;
    if (getInstance && getInstance->isStatic && getInstance->type &&
        getInstance->type->kind == engine::ValueKind::Reference)
        getInstance->call(nullptr, nullptr, &instance);
    // The entry can hold null, so users of the map must check it. If two descriptors name the same
    // kit, the first one's entry stays.
    kits.try_emplace(kit, instance ? instance->As<Plugin>() : nullptr);
}

// Accepts a single value or a list, and flattens both into one list per key: "a" from one kit and
// ["b", "c"] from the next give ["a", "b", "c"]. Duplicates are kept.
void Setting::AddAndroid(const std::string& key, const JsonValue& value) {
    JsonValue& list = pluginAndroid[key];
    if (list.IsNull()) list = JsonValue::List();
    if (!value.IsList()) list.Add(value);
    for (const JsonValue& item : value.GetItems())
        list.Add(item);
}

// The key decides the shape. Given {"A": "x"} and {"B": "y"} from two kits, "UiView" merges them
// into {"A": "x", "B": "y"}, while "DeepLink" and "Transfer" collect [{"A": "x"}, {"B": "y"}]. Any
// other key collects plain texts. Only the merged object can therefore clash between kits.
void Setting::AddIOS(const std::string& key, const JsonValue& value) {
    const auto addTextsTo = [&value](JsonValue& object) {
        // Makes an object even when the value has no members, so that the entry isn't left null.
        if (object.IsNull()) object = JsonValue::Object();
        for (const auto& [name, member] : value.GetMembers())
            AddOnce(object, name, DicExtension::TextForm(member));
    };
    if (key == "UiView") return addTextsTo(pluginiOS[key]);
    JsonValue entry;
    if (key == "DeepLink" || key == "Transfer")
        addTextsTo(entry);
    else
        entry = DicExtension::TextForm(value);
    pluginiOS[key].Add(std::move(entry));
}

} // namespace ZTGPlugin

} // namespace game::ZanthorS
