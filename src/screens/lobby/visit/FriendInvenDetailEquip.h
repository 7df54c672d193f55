/// A piece of a friend's equipment in detail.
#pragma once

#include "ui/framework/views/ViewController.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

class FriendInvenDetailEquip : public ViewControllerInMain {
    ENGINE_CLASS(FriendInvenDetailEquip, ViewControllerInMain)

public:
    using ViewControllerInMain::Open;
    static engine::Routine Open(std::shared_ptr<MyItemData> myItemData);
    void Set(const std::shared_ptr<MyItemData>& myItemData);
    bool CanComeBack() const override { return false; }

private:
    engine::Ref<SetToAllMyItemComponents> current;
};

/// A friend's medals; their equipment opens the view above.
class FriendMedalUI : public ViewControllerInMain {
    ENGINE_CLASS(FriendMedalUI, ViewControllerInMain)

public:
    using ViewControllerInMain::Open;
    /// For the event of a cell or a list.
    void Open(std::shared_ptr<MyItemData> myItemData);
    bool CanComeBack() const override { return false; }
};

} // namespace game
