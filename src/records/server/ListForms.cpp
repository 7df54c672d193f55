/*
 * Writes lists of numbers as text and reads them back, with StringExtension doing the joining and
 * splitting. Commas part IDs and pairs, dots part the shorter numbers, so each reader must use the
 * same mark as its writer.
 */
#include "records/server/ListForms.h"

#include "core/text/StringExtension.h"
#include "engine/base/NumberParse.h"

namespace game::ListForms {

std::string IdList(const std::vector<std::int64_t>& ids) {
    return StringExtension::ToStringWithToken(ids, ",");
}

// Only the osn of each thing is written, in the order given.
std::string SerialList(const std::vector<unique::id>& things) {
    std::vector<std::int64_t> serials;
    for (const unique::id& thing : things)
        serials.push_back(thing.osn);
    return IdList(serials);
}

std::string DottedNumbers(const std::vector<std::int32_t>& numbers) {
    return StringExtension::ToStringWithToken(numbers, ".");
}

std::vector<std::int64_t> ReadIdList(std::string_view text) {
    return StringExtension::SplitAsLongArray(text, ',');
}

std::vector<NumberPair> ReadPairList(std::string_view text, char joiner) {
    std::vector<NumberPair> pairs;
    for (const auto& [firstText, secondText] : StringExtension::SplitToPairValueInArray(text, ',', joiner)) {
        const std::optional<std::int64_t> first = engine::ParseInt64(firstText);
        const std::optional<std::int64_t> second = engine::ParseInt64(secondText);
        // A pair needs both halves: "5-10,7-x,8-2" gives (5, 10) and (8, 2). Order and duplicates
        // stay as they come.
        if (first && second) pairs.emplace_back(*first, *second);
    }
    return pairs;
}

std::vector<std::int32_t> ReadDottedNumbers(std::string_view text) {
    return StringExtension::SplitAsIntArray(text, '.');
}

} // namespace game::ListForms
