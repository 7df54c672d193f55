#include "engine/base/TextCase.h"

#include "engine/base/Utf16.h"

namespace engine {

namespace {

/// Letters from `first` to `last` whose other case lies `distance` further; with `step` 2, cases alternate.
struct UpperRange {
    char32_t first, last;
    int distance;
    int step = 1;
};

constexpr UpperRange UpperRanges[] = {
    {'A', 'Z', 32},       {0xC0, 0xD6, 32},     {0xD8, 0xDE, 32},       {0x100, 0x12E, 1, 2},   {0x132, 0x136, 1, 2},
    {0x139, 0x147, 1, 2}, {0x14A, 0x176, 1, 2}, {0x178, 0x178, -121},   {0x179, 0x17D, 1, 2},   {0x386, 0x386, 38},
    {0x388, 0x38A, 37},   {0x38C, 0x38C, 64},   {0x38E, 0x38F, 63},     {0x391, 0x3A1, 32},     {0x3A3, 0x3AB, 32},
    {0x400, 0x40F, 80},   {0x410, 0x42F, 32},   {0x460, 0x480, 1, 2},   {0x48A, 0x4BE, 1, 2},   {0x4C0, 0x4C0, 15},
    {0x4C1, 0x4CD, 1, 2}, {0x4D0, 0x52E, 1, 2}, {0x1E00, 0x1E94, 1, 2}, {0x1EA0, 0x1EFE, 1, 2}, {0xFF21, 0xFF3A, 32},
};

char32_t Lower(char32_t letter) {
    for (const UpperRange& range : UpperRanges) {
        if (letter < range.first || letter > range.last) continue;
        return (letter - range.first) % range.step == 0 ? letter + range.distance : letter;
    }
    return letter;
}

char32_t Upper(char32_t letter) {
    constexpr char32_t FinalSigma = 0x3C2, CapitalSigma = 0x3A3;
    if (letter == FinalSigma) return CapitalSigma;
    for (const UpperRange& range : UpperRanges) {
        const char32_t upper = letter - range.distance;
        if (upper >= range.first && upper <= range.last && (upper - range.first) % range.step == 0) return upper;
    }
    return letter;
}

std::string Convert(std::string_view text, char32_t (*convert)(char32_t)) {
    std::string converted;
    converted.reserve(text.size());
    for (char32_t letter : CodePoints(text))
        AppendUtf8(converted, convert(letter));
    return converted;
}

} // namespace

std::string ToUpper(std::string_view text) {
    return Convert(text, Upper);
}

std::string ToLower(std::string_view text) {
    return Convert(text, Lower);
}

bool EqualsIgnoreCase(std::string_view left, std::string_view right) {
    std::size_t leftPosition = 0, rightPosition = 0;
    while (leftPosition < left.size() && rightPosition < right.size()) {
        if (Upper(ReadCodePoint(left, leftPosition)) != Upper(ReadCodePoint(right, rightPosition))) return false;
    }
    return leftPosition == left.size() && rightPosition == right.size();
}

} // namespace engine
