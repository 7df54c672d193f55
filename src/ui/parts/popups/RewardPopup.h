/// Shows what the player has been given.
#pragma once

#include "records/ItemData.h"
#include "records/server/WealthRecords.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

// TODO: the popup itself, with its cells, new medals and notice. Until then a plain box shows the texts.
class RewardPopup {
public:
    struct Options {
        bool showNewMedalPopup = false;
        bool showDialog = false;
        bool showNotice = false; ///< Says that some rewards couldn't be taken.
    };

    static void ShowRewards(const std::string& title, const std::string& message,
                            const std::vector<std::shared_ptr<BaseItemData>>& items, Action onClickOK) {
        MessageBox::Show(title, message, "", std::move(onClickOK));
    }
    static void ShowRewards(const std::string& title, const std::string& message, const RecordList<RewardInfo>& rewards,
                            Action onClickOK, Options options) {
        MessageBox::Show(title, message, "", std::move(onClickOK));
    }
};

} // namespace game
