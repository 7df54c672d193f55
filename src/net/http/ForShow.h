/// For a listener's method that only shows or passes on what a reply says besides what the player gets. If it can't
/// read its part, it hears nothing, and the reply counts all the same.
///
///     CLASS_TABLE(LeaderBoardTF, METHOD(OnReceiveLeaderboard), FOR_SHOW, PROTOCOL_METHOD("BuyGoods", First))
#pragma once

#include "engine/classes/ClassTable.h"

#define FOR_SHOW MARK(::game::ForShowMark, nullptr, 0, 0)

namespace game {

inline constexpr const char* ForShowMark = "ForShow";

} // namespace game
