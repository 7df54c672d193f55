#include "net/tcp/ServerVoices.h"

#include "battle/pvp/BattleRecord.h"

namespace game {

// The names of the messages tell who sends them (net/packets/ChatPackets.h and RelayPackets.h).

bool IsSaidByChat(std::string_view command) {
    return command == "Chat" || command == "ChatFailed" || command.starts_with("ChatRes");
}

bool IsSaidByRelay(std::string_view command) {
    return command == "Failed" || command.starts_with("Res") || command.starts_with("Both") ||
           command == "OnTriggerEvent" || BattleRecord::IsUnitCommand(command);
}

} // namespace game
