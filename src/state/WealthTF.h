/// The player's currencies.
#pragma once

#include "records/WealthType.h"

namespace game {

// TODO: the holder itself, and its popups.
class WealthTF {
public:
    using WealthType = game::WealthType;

    /// The season pass is complete, so its points are shown as exchange points.
    static inline bool changeFullRankPointIcon = false;

    /// None for an item that is no wealth.
    static WealthType GetWealthType(std::int32_t itemID) {
        const auto type = static_cast<WealthType>(itemID);
        return type >= WealthType::Gold && type <= WealthType::SeasonPassChangePoint ? type : WealthType::None;
    }
    // Whether there is room for more of one kind, or of all. No kind has a limit.
    static bool CheckWealthToGet(WealthType type, std::int64_t get, bool showPopup) { return type != WealthType::None; }
    static bool CheckWealthToGet(bool showPopup) { return true; }
    // TODO: answer by the balance.
    static bool CheckWealthToUse(WealthType type, std::int64_t use, bool showPopup) { return use <= 0; }

    static void ShowWealthLackPopup(WealthType type) {}
    static void ShowWealthOverPopup(WealthType type) {}
};

} // namespace game
