/// Lists inside the texts of packets. No request carries an array, and some replies use these forms too.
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
/// The same of owned things, which travel without their owner.
std::string SerialList(const std::vector<unique::id>& things);
/// "7-1": a thing and its count.
std::string Pair(std::int64_t number, std::int64_t count);
/// "7-1,8-2"
std::string PairList(const std::vector<NumberPair>& pairs, char joiner = '-');
/// "600-1001-1": a chosen reward.
std::string Triple(std::int32_t itemType, std::int32_t itemID, std::int32_t quantity);
/// "3.0.2"
std::string DottedNumbers(const std::vector<std::int32_t>& numbers);

// The readers skip what they can't read.

std::vector<std::int64_t> ReadIdList(std::string_view text);
std::vector<NumberPair> ReadPairList(std::string_view text, char joiner = '-');
std::vector<std::int32_t> ReadDottedNumbers(std::string_view text);

} // namespace game::ListForms
