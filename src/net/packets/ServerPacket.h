/// What the packets of all features share. Lists inside their texts have the forms of ListForms.h.
#pragma once

#include "net/http/HttpPackets.h"
#include "records/server/ServerRecord.h"

namespace game {

/// A balance or count that a reply has left out.
inline constexpr std::int32_t Unchanged = -1;

/// The medal numbers of a request's six slots; 0 for an empty one.
using DeckSlots = std::array<std::int64_t, 6>;

template <class Request>
DeckSlots GetDeckSlots(const Request& request) {
    return {request.medalNo1, request.medalNo2, request.medalNo3, request.medalNo4, request.medalNo5, request.medalNo6};
}

template <class Request>
void SetDeckSlots(Request& request, const DeckSlots& slots) {
    request.medalNo1 = slots[0];
    request.medalNo2 = slots[1];
    request.medalNo3 = slots[2];
    request.medalNo4 = slots[3];
    request.medalNo5 = slots[4];
    request.medalNo6 = slots[5];
}

} // namespace game
