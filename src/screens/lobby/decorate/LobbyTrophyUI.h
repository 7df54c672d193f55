/// The lobby's trophy shelves. The player puts trophies on the first free shelf, takes them off and saves that; in a
/// friend's lobby the screen only tells what stands there.
#pragma once

#include "engine/base/OrderedMap.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class CanvasRect;
class ClipPlayer;
} // namespace engine

namespace game {

class InteractableOrNotButton;
class LobbyDecoItemData;
class LobbyTrophyItemList;
class QZLobbyStage;
class TopTitleBarPrefabParts;

class LobbyTrophyUI : public ViewControllerInMain {
    ENGINE_CLASS(LobbyTrophyUI, ViewControllerInMain)

public:
    static engine::Routine OpenView();
    bool CanComeBack() const override { return !m_isFriends; }
    /// Whether it is on a shelf now, saved or not.
    bool IsEquiped(std::int32_t itemId) const;

    /// Puts the trophy up, or takes it down if it is up.
    void OnSelectItemListener(std::shared_ptr<LobbyDecoItemData> selData);
    void OnClickConfirm();
    // `name` is that of a shelf: "trophy1".
    void OnClickTrophyOjbect(const std::string& name);
    void OnLongPressToolTip(const std::string& name);
    void OnLongPressCancelToolTip();
    void OnLongPressTierToolTip(engine::Ref<engine::CanvasRect> target);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    /// What wasn't saved goes with the screen.
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnViewDestroy() override;

private:
    void ShowFriendsShelves();
    void InitTrophyList(bool first);
    void SetShelf(const std::string& name, std::int32_t itemId);
    void TakeDown(const std::string& name);
    void SetShelfTouchable(const std::string& name, bool isTouchable);
    void SetActiveArrow();
    void UpdateBtnInteractable();
    void OnMoveToChapterMap();

    engine::Ref<TopTitleBarPrefabParts> titleParts;
    engine::Ref<InteractableOrNotButton> btnConfirm;
    std::vector<engine::Ref<engine::GameObject>> listArrowPosition; // one for each shelf
    std::vector<engine::Ref<engine::GameObject>> hideFriendLobbyObjects;
    engine::Ref<engine::ClipPlayer> aniArrowCtrl;
    engine::Ref<LobbyTrophyItemList> itemList;
    engine::Ref<engine::GameObject> tabGroup; // has an image over each shelf, of the shelf's name

    engine::OrderedMap<std::string, std::int32_t> changeList; // what is on each shelf; 0 for nothing
    engine::Ref<QZLobbyStage> lobbyStage;
    bool m_isFriends = false;
};

} // namespace game
