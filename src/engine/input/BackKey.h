/// The back key for what lies over the whole game, as a phone's own dialogs do.
#pragma once

#include "engine/objects/Ref.h"

namespace engine::BackKey {

/// While the claimant lives, `Input` doesn't report Escape. Of several claimants the latest gets it.
void Claim(const AnyRef& claimant);
bool WasPressedFor(const AnyRef& claimant);

} // namespace engine::BackKey
