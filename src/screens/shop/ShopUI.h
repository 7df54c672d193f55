/// The shop's screen.
#pragma once

#include "records/ShopType.h"
#include "tables/TableEnum.h"
#include "ui/framework/views/ViewController.h"

namespace game {

// TODO: the screen itself.
class ShopUI : public ViewController {
    ENGINE_CLASS(ShopUI, ViewController)

public:
    using ShopType = game::ShopType;

    using ViewController::Open;
    static engine::Routine Open(ShopType shopType, TableEnum::GoodsCategory category) { co_return; }
    void Set(ShopType shopType, TableEnum::GoodsCategory category) {}
    void SetView() {}
};

} // namespace game
