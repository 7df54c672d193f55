/// Walking grids, drawn in letters.
#pragma once

#include "engine/base/ByteWriter.h"

#include <string>
#include <vector>

namespace game {

/// The cells have the side 1 and lie around the origin. A '#' is blocked and a '.' free; a hexadecimal digit is that
/// value. The cells marked 'G' are the set "Gate", and free.
inline std::string GridFile(const std::vector<std::string>& rows) {
    const auto width = static_cast<float>(rows.front().size());
    const auto depth = static_cast<float>(rows.size());
    engine::ByteWriter file;
    for (const float number : {-width / 2, depth / 2, width - 1, depth - 1, 1.0f})
        file.WriteFloat(number);

    std::vector<std::pair<std::int16_t, std::int16_t>> gate;
    for (std::size_t row = 0; row < rows.size(); ++row)
        for (std::size_t col = 0; col < rows[row].size(); ++col) {
            const char letter = rows[row][col];
            file.WriteUInt8(std::isxdigit(letter) ? std::stoi(std::string(1, letter), nullptr, 16) : letter == '#');
            if (letter == 'G') gate.emplace_back(col, row);
        }
    for (std::size_t cell = 0; cell < rows.size() * rows.front().size(); ++cell)
        file.WriteFloat(0.0f);

    file.WriteInt32(1);
    file.WriteText("Gate");
    file.WriteInt32(static_cast<std::int32_t>(gate.size()));
    for (const auto& [col, row] : gate) {
        file.WriteInt16(col);
        file.WriteInt16(row);
    }
    return {file.bytes().begin(), file.bytes().end()};
}

} // namespace game
