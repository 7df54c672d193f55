/// The shape of one firing of a hit or ability signal: who its candidates are, which of them it reaches, and from where
/// it strikes them.
#pragma once

#include "battle/hits/MBHitableObject.h"

namespace game {

/// Whether the angle between two directions of length 1 is at most that many degrees, as the game counts them.
bool IsWithinAngle(const engine::Vector3& direction, const engine::Vector3& facing, float degrees);

class HitShape {
public:
    /// What a range strikes from: its origin, or its own centre.
    enum class Pivot { Origin, Centre };

    static bool IsDamageKind(const ActionSignal& signal);
    static bool IsAbilityKind(const ActionSignal& signal);

    /// For a signal of either kind and a hitter that is there. The source must outlive the shape.
    HitShape(const ActionSignal& signal, const HitSource& source);

    /// In the order in which they are hit. An aimed kind always has the hitter itself, as its last.
    HitableObjects Candidates() const;
    bool Reaches(const MBHitableObject& candidate) const;
    void Aim(const MBHitableObject& candidate, Pivot pivot, engine::Vector3& attackPos,
             engine::Vector3& attackDir) const;

    /// The radius of a circle or an aimed kind, at the hitter's scale.
    float radius() const { return m_radius; }

private:
    enum class Form { Aimed, Circle, FlatBox, Box, Sector };

    void SetAimed(float radius);
    void SetCircle(float radius, const engine::Vector3& offset);
    void SetBox(Form form, const engine::Vector3& size, float angle, const engine::Vector3& offset);
    template <class Record>
    void SetSector(const Record& record, const engine::Vector3& offset);
    bool ReachesInSector(const engine::Vector3& position) const;

    const HitSource& m_source;
    float m_scale;
    Form m_form = Form::Aimed;
    float m_radius = 0.0f; // of the search in the grid, or of the aim
    engine::Ref<QZActor> m_target;
    engine::Vector3 m_centre;
    engine::Vector3 m_size;
    engine::Vector3 m_facing;
    float m_angle = 0.0f; // a box's yaw, or half of a sector's opening
    float m_minDistance = 0.0f;
};

} // namespace game
