/// Finds the slips in content that the client would pass over: it shows nothing there, or a battle never ends.
///
///     StageBalance.csv: line 12: there is no CharList 1913, which charID names
///     ItemList.csv: line 30: there is no UI/Item/Bery, which icon names; ui/item/berry comes near
///     Waves.xml: line 97: there is no element Actoin; Action comes near
///     Shot.xml: line 8: there is no action Fyl, which NextAction names; Fly comes near
///     ShopUI.prefab:12:30: there is no text SHOP_TILTE; SHOP_TITLE comes near
///
/// ContentNames knows what there is. Tables, triggers, actions and templates have a check of their own each.
#pragma once

#include <string>

namespace game {

class JoinedContent;

/// Logs a warning for each. Both halves are joined from that folder, and sound.
void CheckContent(const std::string& contentFolder, const JoinedContent& downloaded, const JoinedContent& builtIn);

} // namespace game
