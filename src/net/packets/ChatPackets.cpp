#include "net/packets/ChatPackets.h"

namespace game {

CLASS_TABLE(ChatHushel, FIELD(type))
CLASS_TABLE(ChatResNotifyHushelMessage, FIELD(hushel))
CLASS_TABLE(ChatResNotifyFriendlyMatch, FIELD(targetUserNo), FIELD(frameID), FIELD(nick), FIELD(avatarInfo))
CLASS_TABLE(ChatResCancelFriendlyMatch, FIELD(targetUserNo))

} // namespace game
