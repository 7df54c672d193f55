/*
 * Sets the status back to None on the holder's first frame.
 */
#include "state/pvp/MatchingTF.h"

namespace game {

CLASS_TABLE(MatchingTF)

void MatchingTF::OnFirstFrame() {
    ListeningComponent::OnFirstFrame();
    matchingStatus = MatchingStatus::None;
}

} // namespace game
