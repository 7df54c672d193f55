/// The popups that compare before and after: when the player is asked to pay, and when the upgrade is done. A caller
/// who needs the open popup passes a callback.
#pragma once

#include "screens/medal/upgrade/StatDiffComparer.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

class BuyPopupWithStatChange : public BuyPopup {
    ENGINE_CLASS(BuyPopupWithStatChange, BuyPopup)

public:
    using Record = StatDiffComparer::Record;
    /// Each names the row that has such a part: `&Parts::Medals::MedalLevel::Class()`.
    using PartTypes = std::vector<const engine::ClassTable*>;

    static engine::Routine Create(BuyPopupData popupData, Record beforeItemData, Record afterItemData,
                                  std::function<void(BuyPopupWithStatChange&)> viewCallback = nullptr,
                                  PartTypes hideSpecificTypes = {});
    /// Like `Create`, behind the busy indicator of that requester, which stays until the popup is open.
    static engine::Routine CreateFor(std::string requester, BuyPopupData popupData, Record beforeItemData,
                                     Record afterItemData, PartTypes hideSpecificTypes);

    void SetStatDiff(const Record& before, const Record& after);
    void HideSpecificType(const PartTypes& types);

private:
    engine::Ref<StatDiffComparer> statDiff;
};

class BuyPopupWithUpgrade : public BuyPopup {
    ENGINE_CLASS(BuyPopupWithUpgrade, BuyPopup)

public:
    using Record = StatDiffComparer::Record;

    static engine::Routine Create(BuyPopupData popupData, Record beforeItemData, Record afterItemData);
    void SetItemDiff(const Record& before, const Record& after) { itemDiff->SetData(before, after); }

private:
    engine::Ref<StatDiffComparer> itemDiff;
};

class MedalUpgradeResultPopup : public MessageBoxWithIcon {
    ENGINE_CLASS(MedalUpgradeResultPopup, MessageBoxWithIcon)

public:
    using Record = StatDiffComparer::Record;

    /// The title is in the player's language.
    static engine::Routine OpenMine(std::string title, Record beforeItemData, Record curItemData,
                                    std::function<void(MedalUpgradeResultPopup&)> callback = nullptr);
    void SetStatDiff(const Record& before, const Record& after);
    /// Hides the row that has such a part.
    void HideSpecificType(const engine::ClassTable& partClass);
    engine::Ref<ViewControllerStack> ViewStack() const override;
    bool TakesEachTap() const override { return true; }

private:
    engine::Ref<StatDiffComparer> statDiff;
};

} // namespace game
