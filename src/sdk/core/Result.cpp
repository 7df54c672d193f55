/*
 * Formats a result as one line of text.
 */
#include "sdk/core/Result.h"

#include "engine/base/NumberFormat.h"

namespace game::ZanthorS {

std::string Result::ToString() const {
    // The cast lets a negative code print as its 32-bit pattern: -101104 becomes 0xFFFE7510.
    return engine::Format("[Result] Domain({0}), Code(0x{1:X8}), DetailCode({2}), Message({3})", m_domain,
                          static_cast<std::uint32_t>(m_code), m_detailCode, m_message);
}

} // namespace game::ZanthorS
