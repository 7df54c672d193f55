/// One of the accounts that the SDK offers when a sign-in channel is already bound to another.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game::ZanthorS {

enum class ChannelConnectOptionType : std::int32_t {
    Cancel = 0,
    UpdateChannelConnection = 1,
    LoadChannelConnection = 2,
    CreateChannelConnection = 3,
};
ENGINE_ENUM(ChannelConnectOptionType)

class ChannelConnectOption {
public:
    ChannelConnectOption() = default;
    ChannelConnectOption(ChannelConnectOptionType type, engine::NullableText playerId, std::int32_t channelCode,
                         engine::NullableText channelId, engine::NullableText region)
        : m_playerId(std::move(playerId)),
          m_channelCode(channelCode),
          m_channelId(std::move(channelId)),
          m_type(type),
          m_region(std::move(region)) {}

    ChannelConnectOptionType Type() const { return m_type; }
    /// The player that the choice stands for.
    const engine::NullableText& PlayerID() const { return m_playerId; }
    std::int32_t ChannelCode() const { return m_channelCode; }
    /// The player's id within the channel.
    const engine::NullableText& ChannelID() const { return m_channelId; }
    const engine::NullableText& Region() const { return m_region; }

    std::string ToString() const;

private:
    engine::NullableText m_playerId;
    std::int32_t m_channelCode = 0;
    engine::NullableText m_channelId;
    ChannelConnectOptionType m_type{};
    engine::NullableText m_region;
};

} // namespace game::ZanthorS
