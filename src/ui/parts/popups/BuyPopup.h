/// Asks before the player pays with wealth: what for, the price, and what the player has.
///
///     BuyPopup::Show({.priceType = WealthType::Gold, .price = 300, .message = question, .confirmCallback = buy});
#pragma once

#include "core/CustomEventManager.h"
#include "ui/framework/notices/MessageBoxWithIcon.h"
#include "ui/parts/popups/BuyPopupData.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace game {

class IconAndPrice;
class MyWealth;

class BuyPopup : public MessageBoxWithIcon, public IEventListener {
    ENGINE_CLASS(BuyPopup, MessageBoxWithIcon)

public:
    static constexpr const char* PREFAB_NAME = "BuyPopup";

    using ViewController::Show;
    static void Show(BuyPopupData data);
    /// With another name, the template of a popup that derives from this one. The callback gets it once it is opened.
    static engine::Routine Create(std::shared_ptr<BuyPopupData> data, std::string viewName = PREFAB_NAME,
                                  std::function<void(BuyPopup&)> viewCallback = nullptr);

    /// For parts of the avatar, decorations and frames. True when it is for sale, and the popup asks; otherwise a line
    /// tells how it is unlocked.
    static bool TryUnlockItem(TableEnum::unlockType unlockType, std::int32_t itemID, WealthType wealthType,
                              std::int64_t wealthValue, std::int32_t questID, bool hasChangeCost,
                              BuyPopupData::Callback confirmCallback);

    virtual void Set(std::shared_ptr<BuyPopupData> data);
    void SetMyWealth(WealthType wealthType);
    void SetIconAndPrice(const BuyPopupData& data);
    void SetEvent(EventInfo::Type eventType);
    void SetBuyButton(bool interactable);
    /// None hides it.
    void SetDecoImage(const engine::Ref<engine::Sprite>& sprite);

    engine::Ref<ViewControllerStack> ViewStack() const override;
    /// The shop may refuse, or ask something first. The popup stays open then.
    void OnClickPositiveButton() override;

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void ResetUI() override;

    std::shared_ptr<BuyPopupData> mBuyPopupData;

private:
    void OnRefreshGoods();

    engine::Ref<MyWealth> myWealth;
    engine::Ref<IconAndPrice> iconAndPrice;
    engine::Ref<engine::Image> decoImage;
    engine::Ref<engine::GameObject> rewardX2Mark;
    engine::Ref<InteractableOrNotButton> buyButtonInteractableOrNot;
};

} // namespace game
