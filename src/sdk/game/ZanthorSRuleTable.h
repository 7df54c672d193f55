/// Says how the game reacts to a result of the platform SDK, and which text explains it to the player.
#pragma once

#include "engine/objects/Asset.h"
#include "sdk/core/Result.h"

#include <span>
#include <vector>

namespace game {

/// Lists are searched in their order, and the first match counts.
class ZanthorSRuleTable : public engine::DataAsset {
    ENGINE_CLASS(ZanthorSRuleTable, engine::DataAsset)

public:
    static constexpr const char* RESOURCE_PATH = "Table/ZanthorSRuleTable";

    class Rule {
        ENGINE_RECORD(Rule)
        virtual ~Rule() = default;

        /// No retry is offered.
        bool done() const { return m_Done; }
        bool showAlertIfDone() const { return m_ShowAlertIfDone; }
        bool setNotAuthenticatedGameCenter() const { return m_SetNotAuthenticatedGameCenter; }

    private:
        bool m_Done = false;
        bool m_ShowAlertIfDone = false;
        bool m_SetNotAuthenticatedGameCenter = false;
    };

    class ChannelMessage {
        ENGINE_RECORD(ChannelMessage)

        std::int32_t channelCode() const { return m_ChannelCode; }
        const std::string& message() const { return m_Message; }

    private:
        std::int32_t m_ChannelCode = -1;
        std::string m_Message;
    };

    /// The rule for one result code.
    class Condition : public Rule {
        ENGINE_DERIVED_RECORD(Condition, Rule)

        std::int32_t code() const { return m_Code; }
        /// The key of a built-in text, for the channels that have none of their own.
        const std::string& defaultMessage() const { return m_DefaultMessage; }
        const std::vector<ChannelMessage>& channelMessages() const { return m_ChannelMessages; }

        // Notes for those who edit the table.
        const std::string& description() const { return m_Description; }
        const std::string& message() const { return m_Message; }
        bool fold() const { return m_Fold; }

    private:
        std::int32_t m_Code = -1;
        std::string m_Description;
        std::string m_Message;
        std::string m_DefaultMessage;
        std::vector<ChannelMessage> m_ChannelMessages;
        bool m_Fold = false;
    };

    class Domain {
        ENGINE_RECORD(Domain)

        const std::string& domain() const { return m_Domain; }
        /// Stored, but no look-up falls back on it.
        const Rule& defaultRule() const { return m_DefaultRule; }
        const std::vector<Condition>& conditions() const { return m_Conditions; }

    private:
        std::string m_Domain;
        Rule m_DefaultRule;
        std::vector<Condition> m_Conditions;
    };

    /// The rules for the operations of one name, which go before the table's own.
    class Method {
        ENGINE_RECORD(Method)

        const std::string& method() const { return m_Method; }
        /// Stored, but no look-up falls back on it.
        const Rule& defaultRule() const { return m_DefaultRule; }
        const std::vector<Domain>& domains() const { return m_Domains; }

    private:
        std::string m_Method;
        Rule m_DefaultRule;
        std::vector<Domain> m_Domains;
    };

    /// A copy of the built-in table. Where that is missing: an error line, and a table without rules.
    static engine::Ref<ZanthorSRuleTable> Load();

    const Rule& defaultRule() const { return m_DefaultRule; }
    const std::vector<Domain>& domains() const { return m_Domains; }
    const std::vector<Method>& methods() const { return m_Methods; }

    const Rule& GetRule(const ZanthorS::Result& result, const engine::NullableText& methodName) const;
    static const Condition* GetRuleByDomain(const ZanthorS::Result& result, std::span<const Domain> domains);
    /// The key of a built-in text; none for a rule that is no Condition.
    engine::NullableText GetMessage(const Rule& rule, std::int32_t channelCode) const;

private:
    Rule m_DefaultRule;
    std::vector<Domain> m_Domains;
    std::vector<Method> m_Methods;
};

} // namespace game
