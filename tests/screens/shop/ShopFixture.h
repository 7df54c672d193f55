/// The sample's shop, gacha and collection, for a player with 1,000 gold and the goods that a test lists.
#pragma once

#include "assets/loader/AssetLoads.h"
#include "core/scene/SceneObjects.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "tests/client/PlayerFixture.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

class ShopFixture : public PlayerFixture {
protected:
    ShopFixture() { m_server.Deliver("SellItem", R"({"gold": 1000})"); }

    /// Goods that are always on sale, for gold, with more members of their JSON.
    static std::string Goods(std::int32_t goodsId, TableEnum::GoodsCategory category, std::string_view more = "") {
        engine::JsonValue goods = *engine::JsonValue::Parse(R"({"name": "GOODS_PICNIC", "desc": "GOODS_PICNIC_DESC",
            "icon": "Assets/Resources/UI/Item/Basket.png", "priceType": 1, "startTime": 978274800, "endTime": 4102412400})");
        goods["goodsId"] = goodsId;
        goods["category"] = static_cast<std::int32_t>(category);
        const engine::JsonValue others = *engine::JsonValue::Parse("{" + std::string(more) + "}");
        for (const auto& [name, value] : others.GetMembers())
            goods[name] = value;
        return goods.ToText();
    }
    /// Screens that ask for the list within its cool-time get this one at once.
    void Offer(const std::vector<std::string>& goods) {
        std::string list;
        for (const std::string& each : goods)
            list += (list.empty() ? "" : ",") + each;
        Holder<ShopTF>().RequestGoodsList(true);
        m_server.Reply(R"({"shopGoods": [)" + list + "]}");
    }

    static void MakeGachaStage() {
        SundriesFunc::Instantiate(
            SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/Cutscene/Gacha/Base_Gacha_C01.prefab"),
            UsePool::No);
    }

    /// Opens it as a deep link does. It has had no frame yet.
    static engine::Ref<ViewController> OpenScreen(const std::string& name, const ViewParameters& parameters = {}) {
        const engine::Ref<ViewController> screen = CreateUIView<ViewController>(name);
        screen->SetParameters(parameters);
        screen->Open(Tween::No);
        return screen;
    }
};

} // namespace game
