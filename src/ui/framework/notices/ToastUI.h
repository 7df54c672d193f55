/// The cards about other players, over any screen. It goes when no card is left.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/misc/SelectObjectByEnumValue.h"
#include "ui/framework/notices/ToastData.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class AudioClip;
} // namespace engine

namespace game {

class AnimationPlayer;
class LoadSpriteInSpriteAtlasImage;
class LocalizeText;

class ToastItems : public GridList<ToastData> {
    ENGINE_CLASS(ToastItems, GridList<ToastData>)
};

class ToastUI : public ViewControllerInModal {
    ENGINE_CLASS(ToastUI, ViewControllerInModal)

public:
    /// Whether the player may be disturbed: not in a battle, a story or a tutorial.
    static bool CheckValidState();
    static engine::Routine OpenView();

    void RefreshToastItems();
    /// For the list: a card was touched.
    void OnClickItem(int index, ToastDataRef data);

    /// Whatever is still open is answered with no.
    void OnBackPressed(bool pressed) override;
    using ViewController::Close;
    void Close(Tween tween = Tween::Yes) override;

protected:
    void OnViewCreate() override;
    void OnViewDidAppear(bool first) override;
    void OnFrame() override;

private:
    void OnCheckToast(ToastDataRef data, ToastEnd end);
    void Remove(const ToastDataRef& data);

    engine::Ref<ToastItems> toastItems;

    std::vector<ToastDataRef> m_dataList;
    bool m_willClose = false; // in the next frame
    bool m_isClosing = false;
};

OBJECT_SELECTOR(ToastTypeObjSelector, ToastTypeObjSelectorData, ToastType)

/// One card. It can be swiped away to the right.
class ToastItem : public SetToAllComponentItemDataComponentsWithType<ToastData>,
                  public engine::IBeginDrag,
                  public engine::IDrag,
                  public engine::IEndDrag {
    ENGINE_CLASS(ToastItem, SetToAllComponentItemDataComponentsWithType<ToastData>)

public:
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;

protected:
    using SetToAllComponentItemDataComponentsWithType::Set;
    bool Set() override;
    void OnFrame() override;
    void OnPause(bool paused) override;

private:
    void UpdateElapsedTimeText();
    void Hide(ToastEnd end);
    engine::Routine PlayHideAnimation(ToastEnd end);
    void MoveTo(float x);

    engine::Ref<LocalizeText> titleText;
    engine::Ref<LocalizeText> desc1Text;
    engine::Ref<LocalizeText> desc2Text;
    engine::Ref<LocalizeText> elapsedTimeText;
    engine::Ref<LoadSpriteInSpriteAtlasImage> portrait;
    ToastTypeObjSelector toastTypeObjSelector;
    engine::Ref<AnimationPlayer> animationPlayer;
    std::string hideAnimationName = "WantedDungeonToast_Hide";
    engine::AssetRef<engine::AudioClip> audioClip; // when it goes

    float m_restX = 0.0f; // where the card stands when nobody drags it
    bool m_willHide = false;
    float m_life = 0.0f; // real seconds that are left
    engine::RoutineHandle m_hiding;
};

} // namespace game
