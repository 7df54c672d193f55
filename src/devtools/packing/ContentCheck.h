/// Finds the slips in content that the client would pass over: it shows nothing there, or a battle never ends.
///
///     StageBalance.csv: line 12: there is no CharList 1913, which charID names
///     ItemList.csv: line 30: there is no UI/Item/Bery, which icon names
///     Waves.xml: line 97: there is no element Actoin; Action comes near
///     ShopUI.prefab:12:30: there is no text SHOP_TILTE
#pragma once

#include <string>

namespace game {

class JoinedContent;

/// Logs a warning for each. Both halves are joined from that folder, and sound.
void CheckContent(const std::string& contentFolder, const JoinedContent& downloaded, const JoinedContent& builtIn);

/// The part of it that reads an XML file: its elements must be those of trigger or action files. One without attributes
/// may have any name, for it only groups others.
void CheckElements(const std::string& path, const std::string& text);

} // namespace game
