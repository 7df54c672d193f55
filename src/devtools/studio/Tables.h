/// The studio library's tables of texts by key.
#pragma once

#include "devtools/studio/SerializableDictionary.h"

#include <optional>
#include <string>

namespace game::Vantor {

struct SystemConfigData {
    ENGINE_RECORD(SystemConfigData)
    std::string KEY;
    std::string VALUE;

    const std::string& PrimaryKey() const { return KEY; }
};

struct LocalizationData {
    ENGINE_RECORD(LocalizationData)
    std::string KEY;
    std::string VALUE;

    const std::string& PrimaryKey() const { return KEY; }
};

class TableSystemConfig : public SerializableDictionary<std::string, SystemConfigData> {
    ENGINE_CLASS(TableSystemConfig, engine::DataAsset)
};

class TableLocalization_EN : public SerializableDictionary<std::string, LocalizationData> {
    ENGINE_CLASS(TableLocalization_EN, engine::DataAsset)
};

class TableLocalization_KR : public SerializableDictionary<std::string, LocalizationData> {
    ENGINE_CLASS(TableLocalization_KR, engine::DataAsset)
};

/// The one of the process is `Global::Table`.
class Tables {
public:
    using LocalizeMap = engine::OrderedMap<std::string, LocalizationData>;
    using ConfigMap = engine::OrderedMap<std::string, SystemConfigData>;

    /// For the library's user to fill.
    LocalizeMap& Localize() { return m_localize; }
    /// Loaded at the first call that finds its asset; null until then.
    const ConfigMap* ConfigData();

private:
    LocalizeMap m_localize;
    std::optional<ConfigMap> m_configData;
};

} // namespace game::Vantor
