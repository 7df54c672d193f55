/*
 * Lists the members of ConnectInfo for the engine's record system.
 */
#include "records/server/ConnectInfo.h"

namespace game {

CLASS_TABLE(ConnectInfo, FIELD(serverNo), FIELD(host), FIELD(tcpPort), FIELD(httpPort), FIELD(serverType))

} // namespace game
