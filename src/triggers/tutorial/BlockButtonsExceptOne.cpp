#include "triggers/tutorial/BlockButtonsExceptOne.h"

#include "effects/objects/EffectHolders.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Scenes.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/widgets/PressButtons.h"

namespace game {

using engine::Ref;

CLASS_TABLE(BlockButtonsExceptOneComponent, FIELD(buttonTag))
CLASS_TABLE(BlockButtonsExceptOne, NEEDED_FIELD(root), NEEDED_FIELD(backImage), FIELD(marginWidth), FIELD(marginHeight),
            NEEDED_FIELD(touchEffectBase), METHOD(OnClick))

void BlockButtonsExceptOneComponent::OnCreate() {
    ComponentEx::OnCreate();
    targetButton = Owner().GetComponentInChildren<engine::Button>(engine::Search::WithInactive);
}

// Opening

Ref<BlockButtonsExceptOne> BlockButtonsExceptOne::Open(const Ref<engine::Button>& button, const Options& options,
                                                       Callback closeCallback,
                                                       const Ref<engine::GameObject>& targetBlockRoot) {
    const Ref<BlockButtonsExceptOne> overlay = button ? CreateUIView<BlockButtonsExceptOne>() : nullptr;
    if (!overlay) return nullptr;
    overlay->SetButton(button, options, std::move(closeCallback), targetBlockRoot);
    overlay->Open(Tween::Yes);
    return overlay;
}

engine::Routine BlockButtonsExceptOne::OpenAndWait(Ref<engine::Button> button, Options options, Callback openCallback,
                                                   Callback closeCallback) {
    const Ref<BlockButtonsExceptOne> overlay =
        co_await CreateUIViewAsyncOperation<BlockButtonsExceptOne>::Start({}, LoadingManager::Object::None);
    if (overlay && !button) overlay->Destroy();
    if (!overlay || !button) co_return openCallback(nullptr);
    overlay->SetButton(button, options, std::move(closeCallback), nullptr);
    overlay->Open(Tween::Yes);
    openCallback(overlay);
}

engine::Routine BlockButtonsExceptOne::OpenAndWait(std::string buttonTag, Options options, Callback openCallback) {
    const auto markers = engine::Scenes::Find<BlockButtonsExceptOneComponent>();
    const auto marker = std::ranges::find(markers, buttonTag, &BlockButtonsExceptOneComponent::ButtonTag);
    if (marker != markers.end()) co_await OpenAndWait((*marker)->TargetButton(), options, std::move(openCallback), {});
}

bool BlockButtonsExceptOne::SetButton(const Ref<engine::Button>& button, const Options& options, Callback onClose,
                                      const Ref<engine::GameObject>& targetBlockRoot) {
    if (!button || button == targetButton) return false;
    targetButton = button;
    marginWidth = options.marginWidth;
    marginHeight = options.marginHeight;
    targetTransform = engine::CanvasRect::Find(button->Owner());
    blockEvent = options.blockEvent;
    closeCallback = std::move(onClose);
    effectType = options.effectType;

    Guides::FadeIn(*backImage);
    offset = {options.offset.x, options.offset.y, 0.0f};
    ShowArrow(*touchEffectBase, options.arrowAngle);
    m_blockRoot = targetBlockRoot ? targetBlockRoot : &button->Owner();
    LiftTarget();
    OnFrame();
    return true;
}

// The view's steps

void BlockButtonsExceptOne::OnViewCreate() {
    Base::OnViewCreate();
    canvas = root->Owner().GetComponentInChildren<engine::Canvas>(engine::Search::WithInactive);
    canvas->SetSortingOrder(Guides::FrontOrder());
}

void BlockButtonsExceptOne::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (first)
        SkipIfAsked({this, [this] { OnClick(); }});
    else
        LiftTarget(); // another popup has covered it
}

void BlockButtonsExceptOne::OnViewWillDisappear(bool last) {
    m_forcedTouches.GiveBack();
    m_lifted.Lower();
    Base::OnViewWillDisappear(last);
}

// Being covered by another popup is no press.
void BlockButtonsExceptOne::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    DestroyEffects();
    if (!last) return;
    touchEffectBase->DestroyEffect();
    std::exchange(closeCallback, {})(this);
    if (!blockEvent) PassPressOn();
}

void BlockButtonsExceptOne::PassPressOn() const {
    if (!targetButton) return;
    const Ref<LongPressButton> longPress = targetButton->GetComponent<LongPressButton>();
    targetButton->Clicked().Call();
    if (longPress) longPress->InvokeOnClick();
}

void BlockButtonsExceptOne::OnFrame() {
    PlaceOnTarget(*root, offset);
    UpdateEffect();
}

} // namespace game
