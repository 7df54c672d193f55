/// Where the player chooses and unlocks the frame around the own picture.
#pragma once

#include "net/http/Listening.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/lists/OwnedSources.h"

namespace game {

class InteractableOrNotButton;
class MyQZItems;
class UserAvatarThumbnailPrefabParts;

/// All items of some types in the table's order, whether the player owns them or not.
class MyItemsFromItemType : public MyQZItemsFrom {
    ENGINE_CLASS(MyItemsFromItemType, MyQZItemsFrom)

public:
    bool RefreshItems() override;

protected:
    void OnDisable() override;

private:
    void AddItem(const THItemList& row);

    std::vector<TableEnum::ItemType> targetTypes;
    bool showOnlyHasItem = false;
    bool clearNewMarkOnDisabled = false;
};

class UserFrameUI : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(UserFrameUI, Listening<ViewControllerInMain>)

public:
    using Frame = std::shared_ptr<BaseItemData>;

    // For the list's selection.

    void OnSelectItem(Frame item);
    void OnSelectUnlockedItem(Frame item);
    /// Wears a frame that the player owns.
    void ChangeUserFrame(Frame item);
    /// For a frame that the player doesn't own: asks for its price, or tells how it is won.
    void UnlockUserFrame(Frame item);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;

private:
    void SelectCurrentFrame();
    void ShowChange();

    void OnRecvUnlockUserFrame(const HttpResponsePacket& response);
    void OnRecvChangeUserFrame(const HttpResponsePacket& response);

    engine::Ref<MyQZItems> qzItems;
    engine::Ref<UserAvatarThumbnailPrefabParts> thumbnailPrefabParts;
    engine::Ref<InteractableOrNotButton> changeButton;
    engine::Ref<InteractableOrNotButton> buyButton;
    engine::Ref<engine::GameObject> changeEffect;
};

} // namespace game
