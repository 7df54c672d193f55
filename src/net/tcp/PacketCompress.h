/// Shorter forms for single values of relay commands, at a loss of precision. What is out of range wraps.
///
///     PacketCompressFloatToShort           2 bytes, whole numbers
///     PacketCompressFloatToShort1Decimal   2 bytes, tenths
///     PacketCompressFloatToShort2Decimal   2 bytes, hundredths
///     PacketCompressIntegerToShort         2 bytes, with its sign; enumerations too
///     PacketCompressIntegerToByte          1 byte, 0 to 255; enumerations too
///     PacketCompressVector3ToNormalize     6 bytes, for a vector of length 1
///     PacketCompressVector3ToPosition      8 bytes: its direction, and its length in hundredths
///     PacketCompressVector3ToYAngle        2 bytes: a direction by its turn about the vertical axis
#pragma once

#include "engine/classes/ValueType.h"

#include <string>
#include <string_view>

namespace game {

class BytesBuffer;

struct FieldCompress {
    /// Raises an Error for an unknown name, and for a value that the compressor isn't made for.
    static const FieldCompress& For(std::string_view name, const engine::ValueType& type);

    std::string_view name;
    const engine::ValueType* type;
    void (*encode)(const void* value, std::string& bytes);
    void (*decode)(BytesBuffer& buffer, void* value);
};

} // namespace game
