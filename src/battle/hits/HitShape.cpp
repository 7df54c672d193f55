/*
 * Turns one signal into a shape at the hitter's scale and answers who might be hit, who is hit and
 * from where. The constructor picks the form and fills the fields that this form uses. Candidates
 * then makes a rough search by m_radius, Reaches narrows it down, and Aim gives the strike's
 * position and direction. Circles and sectors leave their outer limit to the search, so Reaches is
 * meant for those whom Candidates returned.
 */
#include "battle/hits/HitShape.h"

#include "battle/actions/ActionSignal.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/stage/QuadtreeObject.h"
#include "core/util/MathEx.h"

namespace game {

using engine::Vector3;
using MathEx::IgnoreYAxis;

bool IsWithinAngle(const Vector3& direction, const Vector3& facing, float degrees) {
    // The game's degrees run a little past 180, which would leave a gap straight behind.
    if (degrees >= 180.0f) return true;
    // Rounding can push the product of two unit vectors just past 1, where acos gives NaN and the
    // test would fail for a target straight ahead. A product of 0.707 is about 45 degrees and
    // passes a limit of 60.
    return MathEx::Rad2Deg(std::acos(engine::Clamp(Dot(direction, facing), -1.0f, 1.0f))) <= degrees;
}

// Must agree with the branches of the constructor: a kind accepted here but not handled there
// would stay an aimed shape of radius 0 without a target.
bool HitShape::IsDamageKind(const ActionSignal& signal) {
    return signal.As<HitTargetSignal>() || signal.As<HitRangeCircleSignal>() || signal.As<HitRangeBoxSignal>() ||
           signal.As<HitRangeSectorSignal>();
}

bool HitShape::IsAbilityKind(const ActionSignal& signal) {
    return signal.As<AbilityTargetSignal>() || signal.As<AbilityRangeCircleSignal>() ||
           signal.As<AbilityRangeBoxSignal>() || signal.As<AbilityRangeSectorSignal>() ||
           signal.As<AuraAbilityRangeCircleSignal>() || signal.As<CastAuraAbilitySignal>();
}

HitShape::HitShape(const ActionSignal& signal, const HitSource& source)
    : m_source(source), m_scale(source.hitter->stateBase()->scaleFactor) {
    if (const auto* aim = signal.As<HitTargetSignal>()) SetAimed(aim->radius);
    if (const auto* circle = signal.As<HitRangeCircleSignal>()) SetCircle(circle->radius, circle->offset);
    if (const auto* box = signal.As<HitRangeBoxSignal>()) SetBox(Form::FlatBox, box->size, box->angle, box->offset);
    // Scaled here because SetSector takes its offset as final.
    if (const auto* sector = signal.As<HitRangeSectorSignal>()) SetSector(*sector, sector->offset * m_scale);

    if (const auto* aim = signal.As<AbilityTargetSignal>()) {
        SetAimed(aim->radius);
        // The AI is asked for a new target only if neither the firing nor the AI has one and the
        // signal allows it.
        const engine::Ref<MAAIController> ai = source.hitter->aiBase();
        // Action files give this limit as a squared distance.
        if (!m_target && ai && aim->findAgain) m_target = ai->NearestSearchTarget(aim->radius);
    }
    if (const auto* circle = signal.As<AbilityRangeCircleSignal>()) SetCircle(circle->radius, circle->offset);
    if (const auto* aura = signal.As<AuraAbilityRangeCircleSignal>()) SetCircle(aura->radius, aura->offset);
    if (const auto* aura = signal.As<CastAuraAbilitySignal>()) SetCircle(aura->radius, aura->offset);
    if (const auto* box = signal.As<AbilityRangeBoxSignal>()) SetBox(Form::Box, box->size, box->angle, box->offset);
    // Of all offsets, this one alone doesn't grow with the hitter.
    if (const auto* sector = signal.As<AbilityRangeSectorSignal>()) SetSector(*sector, sector->offset);
}

// The firing's own target comes first if it is still in play, then the one the AI is after. With
// neither, m_target stays null.
void HitShape::SetAimed(float radius) {
    m_form = Form::Aimed;
    m_radius = radius * m_scale;
    if (IsInPlay(m_source.targetActor)) m_target = m_source.targetActor;
    if (const engine::Ref<MAAIController> ai = m_source.hitter->aiBase(); !m_target && ai) m_target = ai->targetActor();
}

void HitShape::SetCircle(float radius, const Vector3& offset) {
    m_form = Form::Circle;
    // The offset is scaled and then turned and moved with the source: at scale 1.5 a radius of 2
    // and an offset of 1 ahead become 3 and 1.5.
    m_centre = MathEx::AddOffsetToTransform(m_source.transOffset, offset * m_scale);
    m_radius = radius * m_scale;
}

void HitShape::SetBox(Form form, const Vector3& size, float angle, const Vector3& offset) {
    m_form = form;
    m_centre = MathEx::AddOffsetToTransform(m_source.transOffset, offset * m_scale);
    m_size = size * m_scale;
    // The grid search takes the longest side, so a size of {2, 1, 6} at scale 1.5 searches 9; the
    // exact test follows in Reaches.
    m_radius = std::max({m_size.x, m_size.y, m_size.z});
    // The signal's angle is relative to the source's yaw: 30 on a source turned by 90 gives 120.
    m_angle = angle + m_source.transOffset.LocalEulerAngles().y;
}

template <class Record>
void HitShape::SetSector(const Record& record, const Vector3& offset) {
    m_form = Form::Sector;
    m_centre = MathEx::AddOffsetToTransform(m_source.transOffset, offset);
    m_minDistance = record.minDistance * m_scale;
    const float maxDistance = record.maxDistance * m_scale;
    // With a minimum of 0 or more this is just the maximum distance; a minimum of -1 with a
    // maximum of 5 searches 6.
    m_radius = std::max(maxDistance, maxDistance - m_minDistance);
    m_angle = record.angle;
    m_facing = m_source.transOffset.Forward();
    // An angle of 0 leaves the facing straight ahead.
    if (record.centerAngle > 0.0f) m_facing = engine::Quaternion::Euler(0.0f, record.centerAngle, 0.0f) * m_facing;
}

HitableObjects HitShape::Candidates() const {
    HitableObjects candidates;
    if (m_form != Form::Aimed) {
        MBHitableObject::Search(m_centre, m_radius, candidates);
        return candidates;
    }
    if (m_target) candidates.push_back(m_target->hitBase());
    // A hitter that aims at itself is listed once, not twice. Without a target it is the sole
    // candidate, and whether it may be hit is left to the target filter.
    if (m_target != m_source.hitter) candidates.push_back(m_source.hitter->hitBase());
    return candidates;
}

bool HitShape::Reaches(const MBHitableObject& candidate) const {
    const Vector3 position = candidate.Owner().Position();
    switch (m_form) {
    case Form::Aimed: {
        const auto* actor = dynamic_cast<const QZActor*>(candidate.target());
        // A prop has no unit size to measure with, so an aimed hit can't reach it.
        if (!actor) return false;
        // The gap is measured between the edges of the two bodies: a radius of 3 and two units of
        // size 0.5 reach 4 from centre to centre. Squares are compared, 16 here, and height is
        // ignored.
        const float range = m_radius + m_source.hitter->stateBase()->unitSize() + actor->stateBase()->unitSize();
        return LengthSquared(IgnoreYAxis(position - m_source.transOffset.Position())) <= range * range;
    }
    case Form::Circle:
        return true; // the search was the test
    case Form::FlatBox:
    case Form::Box:
        // The candidate counts as a sphere of its grid radius, so its position may lie outside the
        // box.
        return MathEx::TestObb2Sphere(m_centre, m_size, {0.0f, m_angle, 0.0f}, position,
                                      candidate.quadBase()->GetRadius(), m_form == Form::FlatBox);
    case Form::Sector:
        return ReachesInSector(position);
    }
    return false;
}

bool HitShape::ReachesInSector(const Vector3& position) const {
    const Vector3 way = IgnoreYAxis(position - m_centre);
    // Only the inner limit is tested; the outer one was the search radius.
    if (LengthSquared(way) < m_minDistance * m_minDistance) return false;
    const Vector3 direction = Normalize(way);
    // Nothing points from the centre to itself, so the angle test has no direction to work with. A
    // half opening of 90 reaches such a candidate and one of 60 doesn't. With a minimum distance
    // above 0 it was refused already.
    if (direction == Vector3{}) return m_angle >= 90.0f; // one on the very centre counts as standing to the side
    return IsWithinAngle(direction, m_facing, m_angle);
}

void HitShape::Aim(const MBHitableObject& candidate, Pivot pivot, Vector3& attackPos, Vector3& attackDir) const {
    const Vector3 origin = m_source.transOffset.Position();
    const Vector3 position = candidate.Owner().Position();
    // An aimed shape never sets m_centre, so it strikes from the origin whatever the pivot says.
    if (m_form != Form::Aimed && pivot == Pivot::Centre) {
        attackPos = {m_centre.x, origin.y, m_centre.z};
        attackDir = Normalize(IgnoreYAxis(position - m_centre));
        return;
    }
    // The position is the target's, at the height of the source: a target at {4, 2, 7} and a
    // source at height 0 give {4, 0, 7}.
    attackPos = {position.x, origin.y, position.z};
    // A direction set by the source overrides the one towards the target.
    attackDir = m_source.attackDir.value_or(Normalize(IgnoreYAxis(position - origin)));
}

} // namespace game
