#include "devtools/studio/Tables.h"

#include "devtools/studio/Global.h"

namespace game::Vantor {

CLASS_TABLE(SystemConfigData, FIELD(KEY), FIELD(VALUE))
CLASS_TABLE(LocalizationData, FIELD(KEY), FIELD(VALUE))
CLASS_TABLE(TableSystemConfig, FIELD(keys), FIELD(values))
CLASS_TABLE(TableLocalization_EN, FIELD(keys), FIELD(values))
CLASS_TABLE(TableLocalization_KR, FIELD(keys), FIELD(values))

const Tables::ConfigMap* Tables::ConfigData() {
    if (m_configData) return &*m_configData;
    const engine::Ref<TableSystemConfig> table = Global::Resource().LoadTable<TableSystemConfig>();
    return table ? &m_configData.emplace(table->dictionary) : nullptr;
}

} // namespace game::Vantor
