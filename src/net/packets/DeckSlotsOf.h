/// A deck as requests name it.
#pragma once

#include "net/packets/ServerPacket.h"
#include "records/UniqueId.h"

#include <span>

namespace game {

inline DeckSlots DeckSlotsOf(std::span<const unique::id> deck) {
    DeckSlots slots{};
    for (std::size_t index = 0; index < std::min(slots.size(), deck.size()); ++index)
        slots[index] = deck[index].osn;
    return slots;
}

} // namespace game
