/// Finds the slips in content that the client would pass over: it shows nothing there, or a battle never ends.
///
///     StageBalance.csv: line 12: there is no CharList 1913, which charID names
///     ItemList.csv: line 30: there is no UI/Item/Bery, which icon names
///     Waves.xml: line 97: there is no element Actoin; Action comes near
///     Shot.xml: line 8: there is no action Fyl, which NextAction names; Fly comes near
///     ShopUI.prefab:12:30: there is no text SHOP_TILTE
#pragma once

#include <memory>
#include <string>

namespace game {

class ActionReader;
class ActionScript;
class JoinedContent;

/// Logs a warning for each. Both halves are joined from that folder, and sound.
void CheckContent(const std::string& contentFolder, const JoinedContent& downloaded, const JoinedContent& builtIn);

/// The part of it that reads an XML file: its elements must be those of trigger or action files. One without attributes
/// may have any name, for it only groups others.
void CheckElements(const std::string& path, const std::string& text);

// Action files of any form, for what joins them too.

/// Null for what is no action file.
std::unique_ptr<ActionReader> OpenActionFile(const std::string& path, const std::string& text);
/// Each action must lead on to one of the whole that its file becomes a part of: else a creature stands still for good.
void CheckNextActions(const std::string& path, const std::string& text, const ActionScript& whole);

} // namespace game
