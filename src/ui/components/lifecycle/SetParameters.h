/// Turns the parameters of a deep link into typed bound events:
///
///     SetParameters {
///         m_SetIntParameterData = [{ m_Key = "tabIndex", m_SetParameter = [@/:TabViewByContents.OnClickTabByIndex] }]
///     }
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/components/lifecycle/ViewHooks.h"

namespace game {

class SetParameters : public AbstractSetParameters {
    ENGINE_CLASS(SetParameters, AbstractSetParameters)

public:
    template <class T, std::optional<T> (*Read)(const ViewParameters&, std::string_view)>
    struct DataWithType {
        /// False, and no event, when the key is missing or its text is no such value.
        bool Invoke(const ViewParameters& parameters) const {
            const std::optional<T> value = Read(parameters, m_Key);
            if (value) m_SetParameter.Call(*value);
            return value.has_value();
        }

        std::string m_Key;
        engine::BoundEvent<T> m_SetParameter;
    };
    struct DataWithBool : DataWithType<bool, GetBoolParameter> {
        ENGINE_RECORD(DataWithBool)
    };
    struct DataWithInt : DataWithType<std::int32_t, GetIntParameter> {
        ENGINE_RECORD(DataWithInt)
    };
    struct DataWithString : DataWithType<std::string, GetStringParameter> {
        ENGINE_RECORD(DataWithString)
    };
    struct DataWithStringArray : DataWithType<std::vector<std::string>, GetStringArrayParameter> {
        ENGINE_RECORD(DataWithStringArray)
    };
    struct DataWithUniqueID : DataWithType<unique::id, GetUniqueIDParameter> {
        ENGINE_RECORD(DataWithUniqueID)
    };

    /// In the order of the lists below, whatever that of the link.
    void Call(const ViewParameters& parameters) override;

private:
    std::vector<DataWithBool> m_SetBoolParameterData;
    std::vector<DataWithInt> m_SetIntParameterData;
    std::vector<DataWithString> m_SetStringParameterData;
    std::vector<DataWithStringArray> m_SetStringArrayParameterData;
    std::vector<DataWithUniqueID> m_SetUniqueIDParameterData;
};

} // namespace game
