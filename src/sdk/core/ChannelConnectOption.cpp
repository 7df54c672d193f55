/*
 * Gives a connect option its one-line printable form: the enum table supplies the text that
 * EnumText puts in for the type, and the other four fields follow it.
 */
#include "sdk/core/ChannelConnectOption.h"

#include "engine/base/NumberFormat.h"

namespace game::ZanthorS {

ENUM_TABLE(ChannelConnectOptionType, MEMBER(Cancel), MEMBER(UpdateChannelConnection), MEMBER(LoadChannelConnection),
           MEMBER(CreateChannelConnection))

std::string ChannelConnectOption::ToString() const {
    return engine::Format(
        "[ChannelConnectOption] Type({0}), PlayerId({1}), ChannelCode({2}), ChannelId({3}), Region({4})",
        engine::EnumText(m_type), m_playerId, m_channelCode, m_channelId, m_region);
}

} // namespace game::ZanthorS
