/// Whether a peer behind a socket is about to answer. A stepped clock waits for it, so that no time-out fires early.
#pragma once

namespace engine::PeerTraffic {

/// Whoever connects or sends says so, on any thread.
void Sent();
void Received();

/// From sending until something comes, or for a second of real time: not every message has an answer.
bool IsAnswerDue();

} // namespace engine::PeerTraffic
