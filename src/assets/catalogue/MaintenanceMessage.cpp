/*
 * Picks the maintenance text by the player's variant, then by the Japanese one; an entry that is
 * present but empty also ends the search.
 */
#include "assets/catalogue/MaintenanceMessage.h"

#include "tables/localize/LocalizationManager.h"

namespace game {

CLASS_TABLE(MaintenanceMessage, FIELD(message))

std::string MaintenanceMessage::GetMessage() const {
    for (const std::string& variant : {LocalizationManager::Instance().variant(), std::string("ja-jp")}) {
        const auto found = message.find(variant);
        if (found != message.end()) return found->second;
    }
    return {};
}

} // namespace game
