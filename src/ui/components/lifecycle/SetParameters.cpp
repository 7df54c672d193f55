/*
 * Hands the parameters of a view to five typed lists, whose entries each read their own key and
 * fire their own event if a value is found.
 */
#include "ui/components/lifecycle/SetParameters.h"

namespace game {

CLASS_TABLE(SetParameters::DataWithBool, FIELD(m_Key), FIELD(m_SetParameter))
CLASS_TABLE(SetParameters::DataWithInt, FIELD(m_Key), FIELD(m_SetParameter))
CLASS_TABLE(SetParameters::DataWithString, FIELD(m_Key), FIELD(m_SetParameter))
CLASS_TABLE(SetParameters::DataWithStringArray, FIELD(m_Key), FIELD(m_SetParameter))
CLASS_TABLE(SetParameters::DataWithUniqueID, FIELD(m_Key), FIELD(m_SetParameter))
CLASS_TABLE(SetParameters, FIELD(m_SetBoolParameterData), FIELD(m_SetIntParameterData), FIELD(m_SetStringParameterData),
            FIELD(m_SetStringArrayParameterData), FIELD(m_SetUniqueIDParameterData))

void SetParameters::Call(const ViewParameters& parameters) {
    // Generic, because each list holds another record type. The result of Invoke is ignored, so an
    // entry with a missing or unreadable value doesn't stop those after it.
    const auto invoke = [&parameters](const auto& entries) {
        for (const auto& entry : entries)
            entry.Invoke(parameters);
    };
    invoke(m_SetBoolParameterData);
    invoke(m_SetIntParameterData);
    invoke(m_SetStringParameterData);
    invoke(m_SetStringArrayParameterData);
    invoke(m_SetUniqueIDParameterData);
}

} // namespace game
