/// A box whose reward the server draws. The popup asks as soon as it appears, and opens the box when the answer is
/// there. The inventory below keeps its lists as they were until the popup closes.
#pragma once

#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/lists/OnUpdateItems.h"

namespace game {

struct RandomPickByItemResponse;

class RandomPickPopup : public ViewControllerInMain {
    ENGINE_CLASS(RandomPickPopup, ViewControllerInMain)

public:
    /// Nothing opens for the zero id. The caller starts the routine.
    static engine::Routine OpenMine(unique::id box);

    void SetData(const unique::id& box);
    void Close(Tween tween = Tween::Yes) override;
    bool CanComeBack() const override { return false; }

    /// The clip calls it where the box is open.
    void OnAnimationTriggered() { m_waitRewardPopup = false; }

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDestroy() override;

private:
    void RequestDraw();
    engine::Routine OnRecvPacket(RandomPickByItemResponse response);

    engine::Ref<SetByItem> itemSetter;

    unique::id m_useItem;
    bool m_waitRewardPopup = false;
    HeldItemLists m_updateInventoryComps;
    std::optional<LoadingIndicatorHold> m_indicator;
};

class OpenRandomPick : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OpenRandomPick, BindFiendsByViewTableEditor)

public:
    void Do(std::shared_ptr<MyItemData> box);
};

} // namespace game
