#include "triggers/tutorial/FocusUIBase.h"

#include "core/config/Config.h"
#include "effects/objects/EffectHolders.h"
#include "engine/objects/Clock.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"

#include <cmath>
#include <numbers>

namespace game {

ENUM_TABLE(FocusUIBase::EffectType, MEMBER(Square), MEMBER(Circle), MEMBER(NoEffect))
CLASS_TABLE_NAMED("FocusUIBase.FocusEffectInfo", FocusUIBase::FocusEffectInfo, FIELD(effectBase), FIELD(startOffset),
                  FIELD(speed))
CLASS_TABLE(FocusUIBase, FIELD(listFocusEffectInfo))

namespace {

/// Counter-clockwise from the lower left corner.
engine::Vector3 PointOnRectangle(float width, float height, float distance) {
    const float right = width / 2.0f;
    const float top = height / 2.0f;
    if (distance < width) return {-right + distance, -top, 0.0f};
    if (distance < width + height) return {right, -top + (distance - width), 0.0f};
    if (distance < 2.0f * width + height) return {right - (distance - width - height), top, 0.0f};
    return {-right, top - (distance - 2.0f * width - height), 0.0f};
}

/// 0 to 1, also for what runs backwards.
float ShareOfLap(double laps) {
    return static_cast<float>(laps - std::floor(laps));
}

engine::Routine RunAfterMoment(Action action) {
    co_await engine::WaitRealSeconds(0.25f);
    action();
}

} // namespace

engine::Ref<ViewControllerStack> FocusUIBase::ViewStack() const {
    return UI::Manager::modal();
}

void FocusUIBase::OnBackPressed(bool) {
    UI::Manager::ShowExitView();
}

void FocusUIBase::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    m_forcedTouches.Take();
}

// A scene change ends views without letting them disappear.
void FocusUIBase::OnViewDestroy() {
    m_lifted.Lower();
    m_forcedTouches.GiveBack();
    Base::OnViewDestroy();
}

void FocusUIBase::SkipIfAsked(Action skip) {
    if (Config::Instance().skipAllDialogs()) StartRoutine(RunAfterMoment(std::move(skip)));
}

// The path

float FocusUIBase::GetWidth() const {
    return targetTransform ? targetTransform->Width() : 0.0f;
}

float FocusUIBase::GetHeight() const {
    return targetTransform ? targetTransform->Height() : 0.0f;
}

engine::Vector3 FocusUIBase::CalculateLength(float delta) const {
    const float width = GetWidth();
    const float height = GetHeight();
    if (effectType == EffectType::Square)
        return PointOnRectangle(width, height, (1.0f - delta) * (2.0f * width + 2.0f * height));
    if (effectType != EffectType::Circle || width <= 0.0f || height <= 0.0f) return {};
    const float turn = (1.0f - delta) * 2.0f * std::numbers::pi_v<float>;
    return {-width / 2.0f * std::sin(turn), height / 2.0f * std::cos(turn), 0.0f};
}

engine::Vector3 FocusUIBase::CalculateLengthByAngle(float angle) const {
    const float share = angle / 360.0f;
    if (effectType == EffectType::Circle) return CalculateLength(share);
    const float around = 2.0f * GetWidth() + 2.0f * GetHeight();
    if (effectType != EffectType::Square || around == 0.0f) return CalculateLength(0.0f);
    const float middleOfTop = (GetWidth() / 2.0f + GetHeight()) / around;
    return CalculateLength(ShareOfLap(share + middleOfTop));
}

float FocusUIBase::GetRoundSpeed() const {
    const float sides = GetWidth() + GetHeight();
    const float length = effectType == EffectType::Square   ? 2.0f * sides
                         : effectType == EffectType::Circle ? std::numbers::pi_v<float> * sides / 2.0f
                                                            : 0.0f;
    return 0.7f * std::sqrt(std::max(0.0f, length) * 0.01f);
}

engine::Rect FocusUIBase::AreaIn(const engine::GameObject& space) const {
    constexpr float HalfHand = 70.0f;
    const engine::Rect frame = Frame().RectangleIn(space);
    if (!m_hand) return frame;
    const engine::Vector3 hand = Inverse(space.LocalToWorld()).Point(m_hand->Position());
    return engine::Rect::FromEdges(
        std::min(frame.Left(), hand.x - HalfHand), std::min(frame.Bottom(), hand.y - HalfHand),
        std::max(frame.Right(), hand.x + HalfHand), std::max(frame.Top(), hand.y + HalfHand));
}

// What stands on it

void FocusUIBase::UpdateEffect() {
    if (effectType == EffectType::NoEffect) return;
    const float lapTime = GetRoundSpeed();
    const double laps = lapTime > 0.0f ? engine::Clock::UnscaledNow() / lapTime : 0.0;
    for (const FocusEffectInfo& info : listFocusEffectInfo) {
        MUEffect& holder = *info.effectBase;
        const engine::Ref<engine::GameObject> effect = holder.objInst();
        if (effect)
            effect->SetLocalPosition(CalculateLength(ShareOfLap(info.startOffset + laps * info.speed)));
        else
            holder.CreateEffect();
        holder.Owner().SetActive(static_cast<bool>(effect)); // a new one shows once it stands on the path
    }
}

void FocusUIBase::DestroyEffects() {
    for (const FocusEffectInfo& info : listFocusEffectInfo)
        info.effectBase->DestroyEffect();
}

void FocusUIBase::ShowArrow(MUEffect& arrow, float arrowAngle) {
    constexpr float DistanceFromFrame = 80.0f;
    const engine::Ref<engine::GameObject> effect = m_hand = arrow.CreateEffect();
    if (!effect) return;
    const engine::Vector3 point = CalculateLengthByAngle(arrowAngle);
    effect->SetLocalPosition(point + Normalize(point - arrow.Owner().LocalPosition()) * DistanceFromFrame);
    effect->SetLocalEulerAngles({0.0f, 0.0f, -arrowAngle});
}

void FocusUIBase::PlaceOnTarget(engine::CanvasRect& frame, const engine::Vector3& offset) const {
    if (!targetTransform || !SundriesFunc::SetTargetPosition(&frame.Owner(), &targetTransform->Owner())) return;
    frame.SetSize({GetWidth(), GetHeight()});
    frame.Owner().SetLocalPosition(frame.Owner().LocalPosition() + offset);
}

} // namespace game
