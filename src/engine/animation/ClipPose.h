/// The numbers, assets and bones below a player that its clips move. For the sources of this folder.
#pragma once

#include "engine/animation/ClipState.h"

#include <vector>

namespace engine {

class ClipPose {
public:
    /// Forgets what was found, for clips that look for it again.
    void Clear();
    /// Finds what the clip moves; what isn't there is passed over, and logged once unless it is a bone.
    void Bind(ClipState& state, const GameObject& root);
    /// Whether binding the clip would find something else: what it moves is gone, or what it missed has come.
    bool IsOutdated(const ClipState& state, const GameObject& root) const;

    // One pose: clips of higher layers first, then `Write`.

    void Add(const ClipState& state);
    /// Lower layers get what this one leaves free.
    void EndLayer();

    /// Flags whose writing runs steps, which may do anything to anybody.
    struct Switch {
        Ref<Object> target;
        bool on = false;
    };
    void Write(std::vector<Switch>& switches);

private:
    enum class Kind : uint8_t { Position, Rotation, Scale, Active, Enabled, Field };

    struct Number {
        Ref<Object> target;
        Kind kind = Kind::Field;
        uint32_t place = 0; ///< A field's offset in the object; for the other kinds the axis.
        const ValueType* type = nullptr;
        bool isStepped = false;

        float value = 0.0f;
        float weight = 0.0f;
        float layerValue = 0.0f;
        float layerWeight = 0.0f;
        bool isMoved = false;
    };

    struct Asset {
        Ref<Object> target;
        const Member* field = nullptr;
        Ref<Object> value;
        float weight = 0.0f;
        bool isMoved = false;
    };

    struct Bone {
        Ref<GameObject> target;
        BoneChannel channel = BoneChannel::Rotation;

        Vector4 value;
        Vector4 layerValue;
        float weight = 0.0f;
        float layerWeight = 0.0f;
    };

    /// Angles can't be read back from a rotation without loss, so those that were written are kept.
    struct Turn {
        Ref<GameObject> target;
        Vector3 angles;
        Quaternion written;
    };

    bool Find(const ClipCurve& curve, GameObject& object, Number& number) const;
    void BindBones(ClipState& state, const GameObject& root);
    void AddBones(const ClipState& state, float time);
    void WriteBones();
    static void WriteField(const Number& number);
    void WritePlace(const Number& number);

    std::vector<Number> m_numbers;
    std::vector<Asset> m_assets;
    std::vector<Bone> m_bones;
    std::vector<Turn> m_turns;
    std::vector<size_t> m_movedNumbers; // in this pose
    std::vector<size_t> m_layerNumbers; // in this layer
    std::vector<size_t> m_movedAssets;
};

} // namespace engine
