/// The mode of an inventory's tab in which the player picks what to sell. The tab's selection does the picking, and
/// asks here how many more may be picked.
#pragma once

#include "core/util/Action.h"
#include "engine/objects/BoundEvent.h"
#include "records/items/ItemData.h"
#include "records/medals/MedalData.h"
#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/components/lists/ItemLists.h"

namespace engine {
class Button;
class ClipPlayer;
} // namespace engine

namespace game {

class InteractableOrNotButton;
class LocalizeText;

/// The work of all of them, whatever they sell.
class AbstractSellMyItems : public AbstractOnBackPressed {
    ENGINE_CLASS(AbstractSellMyItems, AbstractOnBackPressed)

public:
    bool isSellMode() const { return m_IsSellMode; }
    std::int32_t maxCount() const { return m_maxCount; }
    virtual std::int32_t GetSelectedCount() const = 0;
    std::int32_t GetRemainingSellCount() const { return m_maxCount - GetSelectedCount(); }

    bool IsPossibleToClose() override { return m_IsSellMode; }
    void Close() override { ClickCancel(); }

    void OnClickToggle() { SetUseToggle(!m_IsSellMode, false); }
    void OnClickAskSell() { onAskSell.Call(); }
    void OnClickSell();
    void OnClickCancel() { onCancelSell.Call(); }
    /// As if the player had touched the button.
    void ClickCancel();

    /// The `first` call plays no clip.
    void SetUseToggle(bool use, bool first);
    void SetSellTitleTextAndButton();
    void SetSellTitleText();
    void SetSellButton();
    /// False without the animation.
    bool PlayAnimationWhenSell(bool show);
    /// False when it was so already.
    bool ShowAndHideWhenSell(bool show);

protected:
    /// The hint for a player who enters the mode.
    virtual std::string_view keyOfAlarm() const = 0;
    virtual void RequestSell() = 0;
    virtual void ConfirmSell() = 0;
    virtual std::int64_t GetSellPrice(std::int32_t selectedCount) const = 0;

    void OnCreate() override;
    void OnFirstFrame() override { SetUseToggle(false, true); }
    void OnDisable() override;

    engine::BoundEvent<> onSell; // after the sale, still in the mode

private:
    using Objects = std::vector<engine::Ref<engine::GameObject>>;

    std::string maxCountKey; // of the game's configuration
    engine::Ref<engine::ClipPlayer> animationForSell;
    Objects showWhenSell;
    Objects hideWhenSell;
    engine::Ref<engine::GameObject> normalTopBar;
    engine::Ref<engine::GameObject> sellTopBar;
    engine::Ref<InteractableOrNotButton> sellButton;
    engine::Ref<LocalizeText> sellTitleText; // its format takes the count and the limit
    engine::Ref<engine::Button> cancelButton;
    engine::BoundEvent<> onAskSell;
    engine::BoundEvent<> onCancelSell;

    bool m_IsSellMode = false;
    bool m_showForSell = true;
    std::int32_t m_maxCount = 0;
};

template <class T>
class SellMyBaseItems : public AbstractSellMyItems {
public:
    /// For the selection's event.
    void OnSelectedMultiData(std::shared_ptr<T> selected, const ItemListOf<T>& list) {
        m_selectedList = list;
        SetSellTitleTextAndButton();
    }
    /// To be bound beside the selection's `DeselectAll`, which tells nobody.
    void OnDeselectedAll() { OnSelectedMultiData(nullptr, {}); }

    std::int32_t GetSelectedCount() const override { return static_cast<std::int32_t>(m_selectedList.size()); }

protected:
    template <class Test>
    bool IsAnySelected(Test test) const {
        return std::ranges::any_of(
            m_selectedList, [&](const std::shared_ptr<T>& data) { return BaseItemData::Has(data) && test(*data); });
    }

    ItemListOf<T> m_selectedList;
};

class SellMyMedals : public SellMyBaseItems<MedalData> {
    ENGINE_CLASS(SellMyMedals, SellMyBaseItems<MedalData>)

public:
    /// Theme medals have a warning of their own, whatever their rank.
    bool NeedRankWarning() const;
    bool NeedThemeWarning() const;
    void OnConfirmGradeWarning();
    void ShowConfirmPopup(const std::string& message, Action onOK) const;

protected:
    std::string_view keyOfAlarm() const override { return "SELL_CHAR_INFO"; }
    void RequestSell() override;
    void ConfirmSell() override;
    std::int64_t GetSellPrice(std::int32_t selectedCount) const override;

private:
    void Ask(std::string_view messageKey, void (SellMyMedals::*next)());

    // As the last question named them.
    std::int32_t m_selectedCount = 0;
    std::int64_t m_sellPrice = 0;
};

class SellMyItems : public SellMyBaseItems<MyItemData> {
    ENGINE_CLASS(SellMyItems, SellMyBaseItems<MyItemData>)

protected:
    void RequestSell() override;
    std::int64_t GetSellPrice(std::int32_t selectedCount) const override;
    virtual void OnRequestComplete() {}

    /// The message with the count and the price.
    std::string FormatMessage(std::string_view key) const;
    void ShowConfirmPopup(std::string_view titleKey, const std::string& message);

private:
    TableEnum::Inven inventoryType = TableEnum::Inven::None;
};

/// Counts units, not stacks.
class SellMyItems_Consumable : public SellMyItems {
    ENGINE_CLASS(SellMyItems_Consumable, SellMyItems)

public:
    std::int32_t GetSelectedCount() const override;
    bool NeedGradeWarning() const;
    std::string GetMessage() const;

protected:
    std::string_view keyOfAlarm() const override { return "SELL_ITEM_INFO"; }
    void ConfirmSell() override { ShowConfirmPopup("INVEN_BTN_SELL_ITEM", GetMessage()); }
    void OnRequestComplete() override;
};

class SellMyItems_Equip : public SellMyItems {
    ENGINE_CLASS(SellMyItems_Equip, SellMyItems)

public:
    struct GradeWarning {
        bool uniqueWarning = false;
        bool normalWarning = false;
    };

    GradeWarning NeedGradeWarning() const;
    std::string GetMessage() const;

protected:
    std::string_view keyOfAlarm() const override { return "SELL_EQUIP_INFO"; }
    void ConfirmSell() override { ShowConfirmPopup("INVEN_BTN_SELL_EQUIP", GetMessage()); }
    void OnRequestComplete() override;
};

} // namespace game
