/// An avatar as requests name it.
#pragma once

#include "records/UserPartsData.h"

namespace game {

/// For all but cap and glasses, with which no avatar is made.
template <class Request>
void SetWornParts(Request& request, const UserPartsData& avatar) {
    request.charID = avatar.charID;
    request.hair = avatar.hair;
    request.eye = avatar.face;
    request.top = avatar.top;
    request.bottom = avatar.bottom;
    request.shoes = avatar.shoes;
}

} // namespace game
