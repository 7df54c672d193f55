/*
 * Appends texts and raw bytes to the writer's vector.
 */
#include "engine/base/ByteWriter.h"

namespace engine {

void ByteWriter::WriteText(std::string_view text) {
    std::size_t length = text.size();
    // The cast keeps the low 8 bits, so 300 goes out as 0xAC, then 0x02.
    for (; length >= 0x80; length >>= 7)
        WriteUInt8(static_cast<std::uint8_t>(length | 0x80));
    WriteUInt8(static_cast<std::uint8_t>(length));
    m_bytes.insert(m_bytes.end(), text.begin(), text.end());
}

void ByteWriter::WriteBytes(std::span<const std::uint8_t> bytes) {
    m_bytes.insert(m_bytes.end(), bytes.begin(), bytes.end());
}

} // namespace engine
