/// The SDK's own lines in the log, and the upload of game logs.
#pragma once

#include "engine/base/NullableText.h"

#include <cstdint>
#include <string_view>

namespace engine {
class JsonValue;
}

namespace game::ZanthorS {

class Log {
public:
    /// These two write only while the SDK's log switch is on.
    static void Debug(std::string_view message);
    static void Warning(std::string_view message);
    static void Error(std::string_view message);

    /// `logDataDic` is an object, or null for none. Nobody learns whether the log arrived.
    static void SendGameLog(std::int32_t logId, std::int32_t detailId, const engine::NullableText& pcSeq,
                            const engine::JsonValue& logDataDic);
};

} // namespace game::ZanthorS
