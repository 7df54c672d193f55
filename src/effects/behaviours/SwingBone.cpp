/*
 * Makes a chain of bones trail behind its parent. OnFirstFrame gives each child a SwingBone where
 * it lacks one and clears IsRoot there, so that only the top bone acts in OnLateFrame. Its
 * UpdateBone then walks down the chain, a parent before its children, since a child's world place
 * follows from its parent's.
 */
#include "effects/behaviours/SwingBone.h"

#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(SwingBone, FIELD(IsRoot), FIELD(drag), FIELD(angelDrag), FIELD(affectChild), FIELD(m_InitRot),
            FIELD(m_InitPos))

void SwingBone::Rest() {
    m_LastPos = {};
    m_LastRot = {};
    for (const auto& bone : m_Bones)
        if (bone) bone->Rest();
}

void SwingBone::OnFirstFrame() {
    baseTransform = &Owner();
    m_Bones.clear();
    for (const auto& child : Owner().Children()) {
        auto bone = child->GetComponent<SwingBone>();
        // An added bone takes its present pose as its rest pose; one that was there already keeps
        // the pose in its fields.
        if (!bone) {
            bone = child->AddComponent<SwingBone>();
            bone->drag = drag;
            bone->angelDrag = angelDrag;
            bone->m_InitRot = child->LocalRotation();
            bone->m_InitPos = child->LocalPosition();
        }
        bone->IsRoot = false;
        m_Bones.push_back(bone);
    }
}

void SwingBone::OnLateFrame() {
    if (IsRoot) UpdateBone();
}

void SwingBone::UpdateBone() {
    const auto parent = baseTransform ? baseTransform->Parent() : nullptr;
    if (!parent) return;
    engine::GameObject& bone = *baseTransform;
    const float seconds = engine::Clock::UnscaledDelta();
    bone.SetLocalRotation(m_InitRot);
    bone.SetLocalPosition(m_InitPos);
    if (m_LastRot != engine::Quaternion{}) bone.SetRotation(Slerp(m_LastRot, bone.Rotation(), angelDrag * seconds));

    const engine::Vector3 position = bone.Position();
    // A zero position stands for none yet, as after Rest.
    const bool hasMoved = m_LastPos != engine::Vector3{} && m_LastPos != position;
    if (hasMoved && m_LastRot != bone.Rotation()) {
        const engine::Vector3 pivot = parent->Position();
        // The full lag: turned so that the bone points at its last place, seen from the parent.
        // The next line shows only a part of it: with a drag of 50 at 60 frames a second, 0.83 of
        // the way back is taken and 17% of the swing is left.
        m_LastRot = engine::Quaternion::FromTo(position - pivot, m_LastPos - pivot) * bone.Rotation();
        bone.SetRotation(Slerp(m_LastRot, bone.Rotation(), drag * seconds));
    } else {
        m_LastRot = bone.Rotation();
    }
    m_LastPos = position;

    for (const auto& child : m_Bones) {
        if (!child) continue;
        if (affectChild) {
            child->affectChild = true;
            child->drag = drag;
            child->angelDrag = angelDrag;
        }
        child->UpdateBone();
    }
}

} // namespace game
