/// What the player sees of a failed reply, and where the game goes from there.
#pragma once

#include "engine/objects/Routine.h"

#include <string_view>

namespace game {

struct HttpResponsePacket;

namespace ServerErrors {

/// Starts what belongs to the reply's code. False only without a reply. The client registers it with the session.
bool CheckHttpPacketError(const HttpResponsePacket* response);

/// Whether the box that tells of the failure leads to the title or back to the lobby, so that nobody need see more of
/// it.
bool LeadsAway(const HttpResponsePacket& response);

// Boxes with the texts of two ids, and what their button does.
void ShowMessageBoxAndGoToLastState(std::string_view title, std::string_view message);
void ShowMessageBoxAndRestart(std::string_view title, std::string_view message);

/// Fetches the notice of maintenance, and ends when the player has closed it.
engine::Routine ShowMaintenancePopup();

} // namespace ServerErrors

} // namespace game
