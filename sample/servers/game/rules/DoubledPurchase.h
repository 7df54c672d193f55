/// The event that doubles the first crystals which a player buys in a week.
#pragma once

#include "records/server/EventRecords.h"
#include "sample/servers/game/Call.h"

namespace standin {

/// Events are held anew each week, and are then others for the client too.
std::int64_t NumberOfEvent(const Call& call, game::EventInfo::Type type);

/// The goods that the caller would get twice now. The event names all of them for as long as it runs.
std::vector<std::int32_t> DoubledGoods(Call& call);
std::string GoodsOfDoubling();
/// Whether the purchase brings the goods twice, which uses it up.
bool UseDoubling(Call& call, std::int32_t goodsID);
/// What the caller has bought twice, as replies tell it.
game::RecordList<game::UserEventState> StatesOfDoubling(Call& call);

} // namespace standin
