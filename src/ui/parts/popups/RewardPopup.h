/// Shows what the player has been given. Each call makes a popup of its own.
#pragma once

#include "records/items/ItemData.h"
#include "records/server/WealthRecords.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

class MyItems;

class RewardPopup : public MessageBox {
    ENGINE_CLASS(RewardPopup, MessageBox)

public:
    using Records = std::vector<std::shared_ptr<BaseItemData>>;
    /// Whether it says that some rewards of the season couldn't be taken.
    enum class Notice { No, Yes };

    struct Options {
        bool showNewMedalPopup = false; ///< Medals that are new in the book are presented before `onClickOK` runs.
        bool showDialog = false;        ///< They introduce themselves.
        bool showNotice = false;
    };

    static void ShowRewards(const std::string& title, const std::string& message, Records items, Action onClickOK);
    static void ShowRewards(const std::string& title, const std::string& message, const RecordList<RewardInfo>& rewards,
                            Action onClickOK, Options options);
    /// Ends when the popup begins to go. Both actions also run if it can't be made: the rewards are given by then. If
    /// it goes with its scene, neither does.
    static engine::Routine ShowRewardsCoroutine(std::string title, std::string message, Records items, Action onClickOK,
                                                Action closeViewCallback, Notice notice);

    /// A record for each of the server's rewards, in their order.
    static Records GetDataList(const RecordList<RewardInfo>& rewards);

    engine::Ref<ViewControllerStack> ViewStack() const override;
    bool TakesEachTap() const override { return true; }

private:
    engine::Ref<engine::GameObject> seasonPassNotice;
    engine::Ref<MyItems> m_Items;
};

} // namespace game
