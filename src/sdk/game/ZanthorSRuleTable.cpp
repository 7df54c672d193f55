#include "sdk/game/ZanthorSRuleTable.h"

#include "engine/base/Log.h"
#include "engine/content/Resources.h"

namespace game {

CLASS_TABLE_NAMED("ZanthorSRuleTable.Rule", ZanthorSRuleTable::Rule, FIELD(m_Done), FIELD(m_ShowAlertIfDone),
                  FIELD(m_SetNotAuthenticatedGameCenter))
CLASS_TABLE_NAMED("ZanthorSRuleTable.ChannelMessage", ZanthorSRuleTable::ChannelMessage, FIELD(m_ChannelCode),
                  FIELD(m_Message))
CLASS_TABLE_NAMED("ZanthorSRuleTable.Condition", ZanthorSRuleTable::Condition, FIELD(m_Code), FIELD(m_Description),
                  FIELD(m_Message), FIELD(m_DefaultMessage), FIELD(m_ChannelMessages), FIELD(m_Fold))
CLASS_TABLE_NAMED("ZanthorSRuleTable.Domain", ZanthorSRuleTable::Domain, FIELD(m_Domain), FIELD(m_DefaultRule),
                  FIELD(m_Conditions))
CLASS_TABLE_NAMED("ZanthorSRuleTable.Method", ZanthorSRuleTable::Method, FIELD(m_Method), FIELD(m_DefaultRule),
                  FIELD(m_Domains))
CLASS_TABLE(ZanthorSRuleTable, FIELD(m_DefaultRule), FIELD(m_Domains), FIELD(m_Methods))

engine::Ref<ZanthorSRuleTable> ZanthorSRuleTable::Load() {
    if (const auto loaded = engine::Resources::Load<ZanthorSRuleTable>(RESOURCE_PATH))
        return static_cast<ZanthorSRuleTable*>(engine::CopyOf(*loaded).Get());
    engine::Log::Error(std::string("The content has no ") + RESOURCE_PATH);
    return new ZanthorSRuleTable;
}

const ZanthorSRuleTable::Rule& ZanthorSRuleTable::GetRule(const ZanthorS::Result& result,
                                                          const engine::NullableText& methodName) const {
    const auto method = std::ranges::find(m_Methods, methodName, &Method::method);
    const Condition* found = method == m_Methods.end() ? nullptr : GetRuleByDomain(result, method->domains());
    if (!found) found = GetRuleByDomain(result, m_Domains);
    return found ? *found : m_DefaultRule;
}

const ZanthorSRuleTable::Condition* ZanthorSRuleTable::GetRuleByDomain(const ZanthorS::Result& result,
                                                                       std::span<const Domain> domains) {
    if (engine::IsNoneOrEmpty(result.Domain())) return nullptr;
    const auto domain = std::ranges::find(domains, *result.Domain(), &Domain::domain);
    if (domain == domains.end()) return nullptr;
    const auto condition = std::ranges::find(domain->conditions(), result.Code(), &Condition::code);
    return condition == domain->conditions().end() ? nullptr : &*condition;
}

engine::NullableText ZanthorSRuleTable::GetMessage(const Rule& rule, std::int32_t channelCode) const {
    const auto* condition = dynamic_cast<const Condition*>(&rule);
    if (!condition) return std::nullopt;
    const auto own = std::ranges::find(condition->channelMessages(), channelCode, &ChannelMessage::channelCode);
    return own == condition->channelMessages().end() ? condition->defaultMessage() : own->message();
}

} // namespace game
