/// Enumerations of any size read and written as numbers.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/classes/ValueType.h"

#include <cstring>

namespace engine {

inline void SetEnumValue(const ValueType& type, void* to, int64_t value) {
    std::memcpy(to, &value, type.size); // little-endian: the low bytes are the smaller integer
}

/// Signed, unless only the unsigned value has a name.
inline int64_t GetEnumValue(const ValueType& type, const void* from) {
    uint64_t bits = 0;
    std::memcpy(&bits, from, type.size);
    const auto unused = 64 - 8 * type.size;
    const auto value = static_cast<int64_t>(bits << unused) >> unused;
    const EnumTable* table = type.enumeration ? &type.enumeration() : nullptr;
    return table && !table->NameOf(value) && table->NameOf(static_cast<int64_t>(bits)) ? static_cast<int64_t>(bits)
                                                                                       : value;
}

/// Whether a number that has no name can be stored at all.
inline bool FitsEnum(const ValueType& type, int64_t value) {
    const auto bits = 8 * type.size;
    return bits == 64 || (value >= -(int64_t{1} << (bits - 1)) && value < int64_t{1} << bits);
}

} // namespace engine
