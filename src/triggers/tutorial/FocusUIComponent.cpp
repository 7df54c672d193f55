#include "triggers/tutorial/FocusUIComponent.h"

#include "effects/objects/EffectHolders.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Layers.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

using engine::Ref;

CLASS_TABLE(FocusUIComponent, NEEDED_FIELD(root), NEEDED_FIELD(backImage), NEEDED_FIELD(touchButton),
            FIELD(marginWidth), FIELD(marginHeight), FIELD(refreshPivotOnce), NEEDED_FIELD(touchEffectBase),
            METHOD(OnClick))

// Opening

Ref<FocusUIComponent> FocusUIComponent::Open(const Ref<engine::Component>& component, const Options& options) {
    const Ref<FocusUIComponent> overlay = component ? CreateUIView<FocusUIComponent>() : nullptr;
    if (!overlay) return nullptr;
    overlay->SetComponent(component, &component->Owner(), options);
    overlay->Open(Tween::Yes);
    return overlay;
}

Ref<FocusUIComponent> FocusUIComponent::Open(const Ref<engine::GameObject>& target, const Options& options) {
    const Ref<FocusUIComponent> overlay = target ? CreateUIView<FocusUIComponent>() : nullptr;
    if (!overlay) return nullptr;
    overlay->SetComponent(target, target, options);
    overlay->Open(Tween::Yes);
    return overlay;
}

engine::Routine FocusUIComponent::OpenAndWait(Ref<engine::Component> component, Options options,
                                              ActionWith<Ref<FocusUIComponent>> openCallback) {
    const Held<engine::Component> target = component;
    const Ref<FocusUIComponent> overlay =
        co_await CreateUIViewAsyncOperation<FocusUIComponent>::Start({}, LoadingManager::Object::None);
    if (overlay && !target) overlay->Destroy();
    if (!overlay || !target) co_return openCallback(nullptr);
    options.hideBackground = options.destroyRootCanvas = options.refreshPivotOnce = false;
    overlay->SetComponent(component, &component->Owner(), options);
    overlay->Open(Tween::Yes);
    openCallback(overlay);
}

void FocusUIComponent::SetComponent(const engine::AnyRef& component, const Ref<engine::GameObject>& target,
                                    const Options& options) {
    targetComponent = component;
    m_target = target;
    targetTransform = engine::CanvasRect::Find(*target);
    marginWidth = options.marginWidth;
    marginHeight = options.marginHeight;
    effectType = options.effectType;
    refreshPivotOnce = options.refreshPivotOnce;
    autoCloseDelta = options.autoCloseDuration;

    m_liftsTarget = !options.hideBackground;
    m_blocksTouches = m_liftsTarget || !targetTransform;
    SetTouchClose(options.touchClose);
    backImage->SetTakesTouches(m_liftsTarget);
    if (m_liftsTarget) {
        rootCanvas->SetSortingOrder(Guides::FrontOrder());
        m_targetOrder = rootCanvas->SortingOrder() - 1;
        Guides::FadeIn(*backImage);
        LiftTarget();
    } else {
        backImage->CrossFadeAlpha(0.0f, 0.0f);
        if (!targetTransform) backImage->SetEnabled(false);
    }
    if (options.destroyRootCanvas) engine::DestroyNow(rootCanvas);
    if (options.showArrow) ShowArrow(*touchEffectBase, options.arrowAngle);

    offset = {options.offset.x, options.offset.y, 0.0f};
    OnFrame();
}

void FocusUIComponent::SetTouchClose(bool closes) {
    touchClose = closes;
    touchButton->GetComponent<engine::Image>()->SetTakesTouches(touchClose || !targetTransform);
    touchButton->SetInteractable(touchClose);
}

void FocusUIComponent::LiftTarget() {
    if (!m_liftsTarget || !m_target) return;
    if (targetTransform)
        m_lifted.Lift(m_target, m_targetOrder);
    else
        m_targetLayer.Begin(m_target, engine::Layers::Find("PostUIObject"));
}

// The view's steps

void FocusUIComponent::OnViewCreate() {
    Base::OnViewCreate();
    rootCanvas = root->Owner().GetComponentInChildren<engine::Canvas>(engine::Search::WithInactive);
    mainCamera = engine::Camera::Main();
}

void FocusUIComponent::OnFirstFrame() {
    Base::OnFirstFrame();
    mainCamera = engine::Camera::Main();
}

void FocusUIComponent::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (first)
        SkipIfAsked({this, [this] { Close(touchClose ? Tween::No : Tween::Yes); }});
    else
        LiftTarget(); // another popup has covered it
}

void FocusUIComponent::OnViewWillDisappear(bool last) {
    m_lifted.Lower();
    Base::OnViewWillDisappear(last);
}

void FocusUIComponent::OnViewDidDisappear(bool last) {
    m_targetLayer.End();
    DestroyEffects();
    if (last) touchEffectBase->DestroyEffect();
    m_forcedTouches.GiveBack();
    Base::OnViewDidDisappear(last);
}

void FocusUIComponent::OnViewDestroy() {
    m_targetLayer.End();
    Base::OnViewDestroy();
}

void FocusUIComponent::OnClick() {
    if (touchClose) Close(Tween::No);
}

// Each frame

void FocusUIComponent::OnFrame() {
    if (targetComponent && m_target) {
        if (!refreshPivotOnce || !calculatePivot) PlaceFrame();
        UpdateEffect();
    } else if (m_blocksTouches) {
        SetTouchClose(true); // or nobody could go on: what the player was to do can't be done any more
    }

    // The step that belongs to the set-up finds no open view to close, so it doesn't count.
    if (autoCloseDelta <= 0.0f || !IsVisible()) return;
    autoCloseDelta -= engine::Clock::UnscaledDelta();
    if (autoCloseDelta <= 0.0f) Close(Tween::Yes);
}

void FocusUIComponent::PlaceFrame() {
    if (targetTransform) {
        PlaceOnTarget(*root, offset);
    } else {
        root->SetSize({GetWidth(), GetHeight()});
        root->Owner().SetPosition(Guides::ProjectOnInterface(mainCamera, m_target->Position()) + offset);
    }
    calculatePivot = true;
}

} // namespace game
