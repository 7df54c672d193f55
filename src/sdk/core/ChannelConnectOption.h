/// One of the accounts that the SDK offers when a sign-in channel is already bound to another.
#pragma once

#include "engine/base/NullableText.h"

#include <cstdint>

namespace game::ZanthorS {

enum class ChannelConnectOptionType : std::int32_t {
    Cancel = 0,
    UpdateChannelConnection = 1,
    LoadChannelConnection = 2,
    CreateChannelConnection = 3,
};

// TODO: its text form.
struct ChannelConnectOption {
    ChannelConnectOptionType type{};
    engine::NullableText playerId;
    std::int32_t channelCode = 0;
    engine::NullableText channelId;
    engine::NullableText region;
};

} // namespace game::ZanthorS
