/// Lists inside the texts of packets. No request carries an array, and some replies use these forms too.
/// Pairs are written by PacketUtility.
#pragma once

#include "records/UniqueId.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game::ListForms {

using NumberPair = std::pair<std::int64_t, std::int64_t>;

/// "7,8,9"
std::string IdList(const std::vector<std::int64_t>& ids);
/// "7,8,9" for owned things, which travel without their owner.
std::string SerialList(const std::vector<unique::id>& things);
/// "3.0.2"
std::string DottedNumbers(const std::vector<std::int32_t>& numbers);

// The readers skip what they can't read.

std::vector<std::int64_t> ReadIdList(std::string_view text);
std::vector<NumberPair> ReadPairList(std::string_view text, char joiner = '-');
std::vector<std::int32_t> ReadDottedNumbers(std::string_view text);

} // namespace game::ListForms
