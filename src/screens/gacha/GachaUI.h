/// The screen on which new medals are drawn. Each page is a group of the shop's goods, with a machine on the stage.
#pragma once

#include "core/CustomEventManager.h"
#include "engine/math/Color.h"
#include "net/http/MessageListener.h"
#include "records/server/ShopRecords.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class InteractableOrNotButton;
class LoadSpriteInSpriteAtlasImage;
class LocalizeText;
class QZActor;
struct BuyGoodsResponse;

class GachaUI : public ViewControllerInMain, public IMessageListener, public IEventListener {
    ENGINE_CLASS(GachaUI, ViewControllerInMain)

public:
    using GoodsRef = std::shared_ptr<ShopGoodsInfo>;
    /// The kind of a draw, as triggers name it.
    enum class DirectingType : std::int32_t { OneGacha = 1, ChainGacha = 11, CoinGacha = 21 };

    /// One page: the goods that share a `sort`.
    struct GachaGroup {
        /// False for goods that it has already.
        bool AddList(const GoodsRef& goods);
        const GoodsRef& currentGachaInfo() const { return gachaList.at(currentStep); }
        /// From sixteen hexadecimal digits, eight for each.
        void SetColor(std::string_view hex);

        std::vector<GoodsRef> gachaList; ///< In the order of its steps, or else by the number of draws.
        bool isStepUp = false;
        bool isEnd = false; ///< Its last step is bought.
        std::size_t currentStep = 0;
        engine::Ref<QZActor> goodsPrefabObject; ///< The machine, from the page's first visit on.
        engine::Color titleColor1;
        engine::Color titleColor2;
    };

    struct SelectButtonUI {
        ENGINE_RECORD(SelectButtonUI)

        /// Shows the button, with the price of the goods.
        void Set(const ShopGoodsInfo& goods) const;
        engine::Ref<InteractableOrNotButton> userButton() const;

        engine::Ref<LocalizeText> priceText;
        engine::Ref<LocalizeText> buttonText;
        engine::Ref<LoadSpriteInSpriteAtlasImage> priceImage;
        engine::Ref<engine::Button> button;
    };

    struct TitleUI {
        ENGINE_RECORD(TitleUI)

        engine::Ref<engine::GameObject> titleRoot;
        engine::Ref<LocalizeText> titleText;
        engine::Ref<LocalizeText> descText;
        engine::Ref<LoadSpriteInSpriteAtlasImage> bannerImg;
        engine::Ref<engine::GameObject> eventRoot; ///< Shown for goods whose sale ends.
        engine::Ref<LocalizeText> eventTimeText;
    };

    using Base::Open;
    /// Its pages come once the gacha's stage is there.
    static engine::Routine Open();

    /// "groupIndex", "deepLinkGoodsID" and "coinOSN".
    void SetParameters(const ViewParameters& parameters) override;
    void SetGroupIndex(std::int32_t index) { currentPageIndex = index; }
    void SetDeepLinkGoodsID(std::int32_t goodsId) { deepLinkGoodsID = goodsId; }
    /// The screen opens on the coins' page, and asks for a coin with that one chosen.
    void SetCoinOSN(std::int64_t osn);

    /// Null goods buy nothing.
    void RequestCoinGacha(const GoodsRef& goods);
    void OnBackPressed(bool pressed) override { OnClickClose(); }
    MessageListener* Listener() override { return m_listener.get(); }

    // For the template.

    void OnClickPrevGroup() { TurnPage(currentPageIndex > 0 ? currentPageIndex - 1 : lastPageIndex()); }
    void OnClickNextGroup() { TurnPage(currentPageIndex < lastPageIndex() ? currentPageIndex + 1 : 0); }
    void OnClickGacha();
    void OnClickChainGacha();
    void OnClickStepUpGacha();
    void OnClickCoinGacha();
    void OnClickOpenGachaInfomation();
    void OnClickClose();

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;
    void OnDestroy() override;

private:
    std::int32_t lastPageIndex() const { return static_cast<std::int32_t>(pageList.size()) - 1; }
    /// Null while there is no page.
    std::shared_ptr<GachaGroup> CurrentGroup() const;

    void OnRefreshShop() { Initialize(); }
    void Initialize();
    engine::Routine InitializeAsync();
    void DestroyModels();
    /// The screen is made anew after a draw: it opens on the page of what was drawn, and offers the next coin.
    void ReturnFromDraw();
    void SetGachaList();
    void SetStepUpInfo();
    void ChoosePage();

    void TurnPage(std::int32_t index);
    void SetGacha();
    void SetButtons(const GachaGroup& group);
    void SetStepUp(const GachaGroup& group);
    void SetGachaTitleUI(const TitleUI& ui, const GoodsRef& goods);
    static engine::Routine UpdateEventTime(TitleUI ui, GoodsRef goods);

    void ShowGachaItemDetailPopup(const GoodsRef& goods);
    void OnRecvBuyGoods(const BuyGoodsResponse& response);
    engine::Routine StartGachaDirecting(BuyGoodsResponse response);

    SelectButtonUI gachaButtonUI;
    SelectButtonUI chainButtonUI;
    SelectButtonUI coinButtonUI;
    SelectButtonUI stepupButtonUI;
    TitleUI normalTitleUI;
    TitleUI stepUpTitleUI;
    engine::Ref<engine::GameObject> emptyObject; // shown while nothing is on sale

    std::vector<GoodsRef> gachaList;                                   // also those that aren't on sale yet
    std::map<std::int32_t, std::shared_ptr<GachaGroup>> gachaGroupDic; // by `sort`
    std::vector<std::shared_ptr<GachaGroup>> gachaGroupList;
    std::vector<std::int32_t> pageList; // keys of gachaGroupDic
    std::int32_t currentPageIndex = 0;
    std::int64_t coinOSN = 0;
    std::int32_t deepLinkGoodsID = 0;

    // For the next build.
    bool openCoinSelect = false;
    bool m_asksForCoin = false;
    std::int32_t m_drawnGoodsID = 0;

    engine::RoutineHandle updateTime;
    engine::RoutineHandle m_initializing;
    std::unique_ptr<MessageListener> m_listener;
};

} // namespace game
