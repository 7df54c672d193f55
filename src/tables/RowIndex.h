/// Finds a table's rows by a value of theirs: a hash table with 8 bytes a slot, and no memory of its own for a value.
#pragma once

#include <bit>
#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

namespace game {

class RowIndex {
public:
    static constexpr uint32_t NoRow = UINT32_MAX;

    /// What the index knows of a value. Of 32-bit values it is the value itself, so rows needn't be compared.
    static uint32_t TagOf(std::string_view text) {
        const uint64_t hash = std::hash<std::string_view>{}(text);
        return static_cast<uint32_t>(hash ^ hash >> 32);
    }

    void Reserve(size_t values) {
        if (values * 4 > m_slots.size() * 3) Grow(std::bit_ceil(values * 4 / 3 + 1));
    }

    /// `hasValue` tells of a row whether it has the value that is looked for; asked only of rows with the same tag.
    template <class HasValue>
    uint32_t Find(uint32_t tag, HasValue hasValue) const {
        if (m_slots.empty()) return NoRow;
        for (size_t place = PlaceOf(tag);; place = (place + 1) & (m_slots.size() - 1)) {
            const Slot& slot = m_slots[place];
            if (slot.row == NoRow || (slot.tag == tag && hasValue(slot.row))) return slot.row;
        }
    }

    /// Files the row under its value in place of the one that is filed there, which it gives; NoRow if there was none.
    template <class HasValue>
    uint32_t Replace(uint32_t tag, uint32_t row, HasValue hasValue) {
        Reserve(m_size + 1);
        for (size_t place = PlaceOf(tag);; place = (place + 1) & (m_slots.size() - 1)) {
            Slot& slot = m_slots[place];
            if (slot.row != NoRow && (slot.tag != tag || !hasValue(slot.row))) continue;
            if (slot.row == NoRow) ++m_size;
            slot.tag = tag;
            return std::exchange(slot.row, row);
        }
    }

private:
    struct Slot {
        uint32_t tag = 0;
        uint32_t row = NoRow;
    };

    size_t PlaceOf(uint32_t tag) const { return static_cast<uint32_t>(tag * 0x9E3779B9u) >> m_shift; }

    void Grow(size_t slotCount) {
        std::vector<Slot> old(std::max<size_t>(slotCount, 4));
        old.swap(m_slots);
        m_shift = 32 - std::countr_zero(m_slots.size());
        for (const Slot& slot : old) {
            if (slot.row == NoRow) continue;
            size_t place = PlaceOf(slot.tag);
            while (m_slots[place].row != NoRow)
                place = (place + 1) & (m_slots.size() - 1);
            m_slots[place] = slot;
        }
    }

    std::vector<Slot> m_slots; // a power of two of them, a quarter at least free
    int m_shift = 0;
    size_t m_size = 0;
};

} // namespace game
