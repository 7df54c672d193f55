/// Records as comma-separated lines, for the exports of the developers' tools. Nothing is quoted.
#pragma once

#include "engine/classes/ClassTable.h"

#include <ranges>
#include <string>
#include <string_view>

namespace game::SundriesFunc {

enum class CsvHeader { No, Yes };

/// The names of the fields, as one line.
std::string GetCsvHeader(const engine::ClassTable& recordClass, std::string_view delimiter = ",");
/// The values of one record, without a line end. What is neither number, flag, text nor enumeration stays empty.
std::string ToCsvFields(const engine::ClassTable& recordClass, const void* record, std::string_view delimiter = ",");

template <std::ranges::range Records>
std::string ToCsv(const Records& records, CsvHeader header = CsvHeader::Yes) {
    const engine::ClassTable& recordClass = std::ranges::range_value_t<Records>::Class();
    std::string text = header == CsvHeader::Yes ? GetCsvHeader(recordClass) : std::string();
    for (const auto& record : records)
        text += ToCsvFields(recordClass, &record) + '\n';
    return text;
}

} // namespace game::SundriesFunc
