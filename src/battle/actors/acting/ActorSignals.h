/// One firing of a signal on an actor, or the leaving of its range: what each kind does, and how it is undone.
///
/// Its sources: ActorSignals.cpp (the kinds, conditions, and what acts in the battle) and SignalLooks.cpp (objects,
/// materials, layers, cameras and time).
#pragma once

#include "battle/actions/ActionSignal.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"

namespace game {

class ActorSignals {
public:
    struct Firing {
        double startTime = 0.0; ///< of its range, on the player's clock
        double endTime = 0.0;
        int signalArrayIndex = 0;
        bool isFirst = false;
    };

    /// Whether the action player's own handling follows.
    enum class Generic { Skip, Run };

    static Generic Fire(QZActor& actor, ActionSignal& signal, const Firing& firing);
    static void Leave(QZActor& actor, ActionSignal& signal);

    /// Gives the actor's material changer what a material effect's signal will ask for.
    static void AddMaterialEffects(const QZActor& actor, const ActionSignal& signal);
    /// Tells a material effect's signal from all others.
    static void NumberMaterialEffect(ActionSignal& signal);

private:
    struct Kind;

    ActorSignals(QZActor& actor, ActionSignal& signal, const Firing& firing);

    /// Null for a kind that isn't an actor's.
    static const Kind* FindKind(const ActionSignal& signal);

    template <class Record>
    Record& record() const {
        return *m_signal.GetSignalStructure<Record>();
    }
    float Length() const { return static_cast<float>(m_firing.endTime - m_firing.startTime); }
    float RemainingTime() const;
    bool IsUnseen() const { return m_actor.CheckIgnoreInvisibleSignal(m_signal.signalName); }

    // The battle
    void State();
    void Hit();
    void HitTarget();
    void Ability();
    void AbilityTarget();
    HitSource SourceOfHit(const QZActor::Actor& target) const;
    void Hit(const QZActor::Actor& target);
    void Ability(const QZActor::Actor& target);
    void AbilityState();
    void ConditionState();
    void Projectile();
    void Shoot(const QZActor::Actor& target);
    void Magnetism();
    void ChangeMaintenanceAction();
    void SendTriggerEvent();
    void Destroy();

    // The body
    void ApplyRootMotion();
    void EndRootMotion();
    void LockLook();
    void UnlockLook();
    void LookCamera();
    void IgnoreCollision();
    void RestoreCollision();
    void MaxMass();
    void IgnoreMass();
    void RestoreMass();
    void ReplaceHitSound();
    void RestoreHitSound();

    // Objects and sounds
    void Object();
    void ObjectToUI();
    void Sound();
    void AttributeEvent();
    void AbilityAlarm();

    // Looks
    template <class Record>
    bool MayStartEffect(const Record& effect) const;
    template <class Record>
    void NoteEffect(const Record& effect);
    /// Whether the signal spans a whole mixed action; and whether that action follows itself.
    bool SpansMixedAction() const;
    bool IsActionLooping() const;
    void OutlineEffect();
    void DistortEffect();
    void TransparentEffect();
    void DiffuseEffect();
    void RevertEffects();
    void Face();
    void RestoreFace();
    void HideShadow();
    void ShowShadow();
    void Exclusive();
    void EndExclusive();
    void ChangeLayer();
    void RestoreLayer();

    // Cameras and time
    /// A fight goes on behind a cutscene, but leaves the picture alone.
    bool IsBehindCutscene() const;
    void BlackOut();
    void Quake();
    void EndQuake();
    void MotionBlur();
    void EndMotionBlur();
    void Zoom();
    void DeactiveCamera();
    void ReactivateCamera();
    void TimeControl();
    void EndTimeControl();

    QZActor& m_actor;
    MBActionBase& m_player;
    PictureChanges& m_changes;
    ActionSignal& m_signal;
    Firing m_firing;
    Generic m_generic = Generic::Run;
};

} // namespace game
