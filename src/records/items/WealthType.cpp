/*
 * Lists the members of `WealthType` for its enum table, in the order of their values.
 */
#include "records/items/WealthType.h"

namespace game {

ENUM_TABLE(WealthType, MEMBER(None), MEMBER(Gold), MEMBER(Energy), MEMBER(Cash), MEMBER(CashPay), MEMBER(PvPBattery),
           MEMBER(PvPCoin), MEMBER(FriendPoint), MEMBER(SeasonPassPoint), MEMBER(SeasonPassChangePoint))

} // namespace game
