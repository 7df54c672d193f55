#include "triggers/tutorial/DragInduceUI.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "camera/input/TouchReceiver.h"
#include "effects/objects/EffectHolders.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/objects/Layers.h"
#include "screens/battle/cards/Medal.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::GameObject;
using engine::Ref;
using engine::Vector3;

CLASS_TABLE(DragInduceUI, NEEDED_FIELD(root), NEEDED_FIELD(backImage), NEEDED_FIELD(dragEffectBase),
            NEEDED_FIELD(dragTouchEffectBase), FIELD(curve), FIELD(touchCurve), FIELD(loopDelay))

// Opening

engine::Routine DragInduceUI::OpenAndWait(Options options, Block block, ActionWith<Ref<DragInduceUI>> openCallback,
                                          Points toComponent) {
    const std::vector<HeldCopy> points(toComponent.begin(), toComponent.end());
    const bool freesScene = block == Block::No;
    BlockedTouches whileLoading;
    if (Medal::medalDragging)
        block = Block::No; // that would call the player's drag off
    else
        whileLoading.Take();
    Ref<DragInduceUI> view = co_await CreateUIViewAsyncOperation<DragInduceUI>::Start({}, LoadingManager::Object::None);
    // The scene, a view with a point or a unit may have gone meanwhile.
    if (view && !std::ranges::all_of(points, [](const HeldCopy& point) { return bool(point); }))
        std::exchange(view, nullptr)->Destroy();
    if (view) {
        view->SetInfo(std::move(options), toComponent);
        view->m_block = block;
        view->Open(Tween::Yes);
        view->delta.SetIgnoreFps(true);
    }
    whileLoading.GiveBack();
    // The player is to touch what the finger shows, even if a script holds the touches.
    if (view && freesScene) TouchReceiver::disableAllReceiver = false;
    openCallback(view);
}

Ref<DragInduceUI> DragInduceUI::OpenAndWaitPool(Options options, const Ref<GameObject>& effObject,
                                                const Points& toComponent) {
    const Ref<View> taken = ViewPool::AddOrGetOperation(Class().name).uiView();
    const Ref<DragInduceUI> view = taken ? taken->As<DragInduceUI>() : nullptr;
    if (!view) return nullptr;
    view->SetInfo(std::move(options), toComponent);
    if (effObject) view->SetDragEffect(effObject, {{0.0f, 0.0f}, {1.0f, 0.0f}});
    view->Open(Tween::Yes);
    view->delta.SetIgnoreFps(false);
    return view;
}

void DragInduceUI::SetInfo(Options options, const Points& listToTrans) {
    showBackground = options.showBack;
    m_block = Block::No;
    delta.Reset(options.duration, false);
    loopDelayDelta = DeltaImp::zero();
    DestroyEffects();
    RevertChangedEffect();

    backImage->SetEnabled(showBackground);
    if (showBackground) Guides::FadeIn(*backImage);

    LowerPoints();
    listToTransInfo.clear();
    for (const Ref<GameObject>& point : listToTrans) {
        ToTransInfo& info = listToTransInfo.emplace_back(point);
        if (!point) continue;
        info.calcEveryFrame = point->Layer() != engine::Layers::Find("UI");
        if (!info.calcEveryFrame) info.pos = MeasureOnInterface(point);
    }
    LiftPoints();

    currentToTransIndex = 0;
    if (options.loopCount > 0) hasLoopCount = true;
    loopCount = options.loopCount;
    closeCallback = std::move(options.closeCallback);
}

void DragInduceUI::LiftPoints() {
    if (!showBackground) return;
    for (int place = 0; ToTransInfo & info : listToTransInfo) {
        info.canvas.Lift(info.trans, canvas->SortingOrder() - ++place);
        if (place == 1 || !info.trans || !engine::CanvasRect::Find(*info.trans)) continue;
        info.touchGuard = info.trans->AddComponent<engine::CanvasGroup>();
        info.touchGuard->SetBlocksTouches(false);
    }
}

// The last first, for an object that is several of the points.
void DragInduceUI::LowerPoints() {
    for (auto info = listToTransInfo.rbegin(); info != listToTransInfo.rend(); ++info) {
        if (info->touchGuard) engine::DestroyNow(info->touchGuard);
        info->canvas.Lower();
    }
}

void DragInduceUI::SetDragEffect(const Ref<GameObject>& effObject, engine::Curve newTouchCurve) {
    reservedDragEffect = dragEffectBase->effectTemplate();
    reservedTouchCurve = std::exchange(touchCurve, std::move(newTouchCurve));
    dragEffectBase->SetEffectTemplate(effObject);
    changedEffect = true;
}

void DragInduceUI::RevertChangedEffect() {
    if (!std::exchange(changedEffect, false)) return;
    dragEffectBase->SetEffectTemplate(std::exchange(reservedDragEffect, nullptr));
    touchCurve = std::exchange(reservedTouchCurve, {});
}

void DragInduceUI::DestroyEffects() const {
    dragEffectBase->DestroyEffect();
    dragTouchEffectBase->DestroyEffect();
}

// The view's steps

void DragInduceUI::OnViewCreate() {
    Base::OnViewCreate();
    rectTransform = &engine::CanvasRect::Of(Owner());
    canvas = root->Owner().GetComponentInChildren<engine::Canvas>(engine::Search::WithInactive);
    canvas->SetSortingOrder(Guides::FrontOrder());
}

void DragInduceUI::OnFirstFrame() {
    Base::OnFirstFrame();
    mainCamera = engine::Camera::Main();
}

void DragInduceUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    m_forcedTouches.Take();
    if (m_block == Block::Yes) m_blockedTouches.Take();
    if (first) return;
    LowerPoints();
    LiftPoints(); // another popup has covered it
}

void DragInduceUI::OnViewWillDisappear(bool last) {
    LowerPoints();
    if (last) listToTransInfo.clear();
    m_forcedTouches.GiveBack();
    m_blockedTouches.GiveBack();
    Base::OnViewWillDisappear(last);
}

void DragInduceUI::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    if (last) std::exchange(closeCallback, {})();
    DestroyEffects();
    if (last) RevertChangedEffect();
}

// A stack that is cleared sends its views back to their pool without letting them disappear.
void DragInduceUI::OnDisable() {
    LowerPoints();
    m_forcedTouches.GiveBack();
    m_blockedTouches.GiveBack();
}

void DragInduceUI::OnBackPressed(bool) {
    UI::Manager::ShowExitView();
}

// Each frame

void DragInduceUI::OnFrame() {
    const bool restarts = UpdateTimers();
    if (restarts) {
        dragEffectBase->StopEffect();
        dragTouchEffectBase->StopEffect();
    }

    if (currentToTransIndex + 1 >= listToTransInfo.size()) return;
    ToTransInfo& from = listToTransInfo[currentToTransIndex];
    ToTransInfo& to = listToTransInfo[currentToTransIndex + 1];
    if (!from.trans || !to.trans) { // or it would leave nothing to touch
        m_blockedTouches.GiveBack();
        return backImage->SetEnabled(false);
    }
    if (!HasEffects()) return;
    PlaceFinger(from, to);
    if (restarts) {
        dragEffectBase->PlayEffect();
        dragTouchEffectBase->PlayEffect();
    }
    ShowLiftedOrPressed();
}

bool DragInduceUI::UpdateTimers() {
    if (loopDelayDelta.isActive()) {
        loopDelayDelta.Update(1.0f);
        if (loopDelayDelta.isActive()) return false;
    } else {
        if (!delta.Update(1.0f)) return false;
        if (currentToTransIndex + 2 < listToTransInfo.size()) {
            ++currentToTransIndex;
            return true;
        }
        delta.SetValue(0.0f); // the finger rests on the last point
        loopDelayDelta.Reset(std::max(loopDelay, 0.0f), false);
        if (loopDelayDelta.isActive()) return false;
    }

    delta.Reset();
    currentToTransIndex = 0;
    if (hasLoopCount && loopCount-- == 1) Close(Tween::Yes);
    return true;
}

std::optional<Vector3> DragInduceUI::MeasureOnInterface(const Ref<GameObject>& point) const {
    if (!engine::CanvasRect::Find(*point)) return std::nullopt;
    const std::optional<engine::Vector2> place = SundriesFunc::GetTargetPosition(&rectTransform->Owner(), point);
    return place ? std::optional(Vector3{place->x, place->y, 0.0f}) : std::nullopt;
}

DragInduceUI::Space DragInduceUI::Measure(ToTransInfo& info) const {
    if (info.calcEveryFrame || !info.pos || !engine::CanvasRect::Find(*info.trans))
        info.pos = MeasureOnInterface(info.trans);
    if (info.pos) return Space::View;
    CalculateNullPosition(info);
    return Space::World;
}

void DragInduceUI::CalculateNullPosition(ToTransInfo& info) const {
    Vector3 point = info.trans->Position();
    const Ref<QZActor> unit = info.trans->GetComponent<QZActor>();
    if (unit && !UI::Manager::IsRenderModeOverlay()) point += Vector3::Up() * unit->stateBase()->height;
    info.pos = Guides::ProjectOnInterface(mainCamera, point);
}

bool DragInduceUI::HasEffects() const {
    bool hasBoth = true;
    for (const Ref<MUEffect>& holder : {dragEffectBase, dragTouchEffectBase}) {
        if (holder->objInst()) continue;
        holder->CreateEffect();
        holder->Owner().SetActive(false);
        hasBoth = false;
    }
    return hasBoth;
}

void DragInduceUI::PlaceFinger(ToTransInfo& from, ToTransInfo& to) {
    const Space fromSpace = Measure(from);
    const Space toSpace = Measure(to);
    const float share = curve.Evaluate(delta.ratio()); // the timer runs down: 1 is the start

    if (fromSpace == Space::View && toSpace == Space::View) {
        const Vector3 place = *to.pos + (*from.pos - *to.pos) * share;
        for (const Ref<MUEffect>& holder : {dragEffectBase, dragTouchEffectBase})
            holder->Owner().SetLocalPosition({place.x, place.y, UI::Manager::canvas()->PlaneDistance()});
        return;
    }
    const auto inWorld = [this](const ToTransInfo& info, Space space) {
        return space == Space::World ? *info.pos : Owner().LocalToWorld().Point(*info.pos);
    };
    const Vector3 end = inWorld(to, toSpace);
    const Vector3 place = end + (inWorld(from, fromSpace) - end) * share;
    for (const Ref<MUEffect>& holder : {dragEffectBase, dragTouchEffectBase})
        holder->Owner().SetPosition(place);
}

void DragInduceUI::ShowLiftedOrPressed() const {
    const auto strokes = static_cast<float>(listToTransInfo.size() - 1);
    const float progress = static_cast<float>(currentToTransIndex) / strokes + (1.0f - delta.ratio()) / strokes;
    const bool isPressed = touchCurve.Evaluate(progress) > 0.0f;
    dragEffectBase->Owner().SetActive(!isPressed);
    dragTouchEffectBase->Owner().SetActive(isPressed);
}

} // namespace game
