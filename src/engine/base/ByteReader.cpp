/*
 * Each read ends in ReadBytes, which checks what is left before it moves the position.
 * ReadTextView and ReadCount read a length first, so they remember their start and go back there
 * before Fail throws.
 */
#include "engine/base/ByteReader.h"

#include "engine/base/NumberFormat.h"

namespace engine {

std::span<const std::uint8_t> ByteReader::ReadBytes(std::size_t count) {
    if (count > bytesLeft()) Fail(m_position, Format("{0} bytes wanted, {1} left", count, bytesLeft()));
    const auto bytes = m_bytes.subspan(m_position, count);
    m_position += count;
    return bytes;
}

std::string_view ByteReader::ReadTextView() {
    const std::size_t start = m_position;
    std::uint64_t length = 0;
    // The lowest 7 bits come first, and a set top bit means that another group follows: 0xAC 0x02
    // gives 44 + (2 << 7) = 300. A sixth group is refused.
    for (int shift = 0;; shift += 7) {
        const bool isEnd = bytesLeft() == 0;
        if (isEnd || shift > 28) {
            m_position = start;
            Fail(start, isEnd ? "the length of a text is cut short" : "the length of a text never ends");
        }
        const std::uint8_t group = ReadUInt8();
        length |= static_cast<std::uint64_t>(group & 0x7F) << shift;
        if ((group & 0x80) == 0) break;
    }
    if (length > bytesLeft()) {
        const std::size_t left = bytesLeft();
        m_position = start;
        Fail(start, Format("a text of {0} bytes, {1} left", length, left));
    }
    const auto bytes = ReadBytes(length);
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::size_t ByteReader::ReadCount(std::size_t bytesPerItem) {
    const std::size_t start = m_position;
    const std::int32_t count = ReadInt32();
    const std::size_t left = bytesLeft();
    // Dividing can't overflow as a product could. With 10 bytes left and 4 for each item, 10 / 4 =
    // 2, so a count of 3 fails.
    if (count < 0 || static_cast<std::size_t>(count) > left / std::max<std::size_t>(bytesPerItem, 1)) {
        m_position = start;
        Fail(start, Format("a count of {0}, {1} bytes left", count, left));
    }
    return static_cast<std::size_t>(count);
}

void ByteReader::Fail(std::size_t position, std::string_view what) const {
    throw ByteReadError(Format("At byte {0} of {1}: {2}", position, m_bytes.size(), what));
}

} // namespace engine
