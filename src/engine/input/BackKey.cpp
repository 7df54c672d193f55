/*
 * Keeps back key claims in the shared InputState, which also holds the receiver.
 */
#include "engine/input/BackKey.h"

#include "engine/input/InputState.h"

namespace engine {

void BackKey::Claim(const AnyRef& claimant) {
    InputState::Get().backKeyClaims.push_back(claimant);
}

bool BackKey::WasPressedFor(const AnyRef& claimant) {
    // Without the first test, an empty claimant would equal an empty receiver.
    return claimant && InputState::Get().backKeyReceiver == claimant;
}

} // namespace engine
