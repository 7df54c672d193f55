/// The numbers and assets below a player that its clips move. For the sources of this folder.
#pragma once

#include "engine/animation/ClipState.h"

#include <vector>

namespace engine {

class ClipPose {
public:
    /// Forgets what was found, for clips that look for it again.
    void Clear();
    /// Finds what the clip moves; what isn't there is logged once and passed over.
    void Bind(ClipState& state, const GameObject& root);
    /// Whether all that the clip moves still exists.
    bool IsWhole(const ClipState& state) const;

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
        uint32_t place = 0; ///< Of a field its offset in the object, of others the axis.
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
        uint32_t offset = 0;
        Ref<Object> value;
        float weight = 0.0f;
        bool isMoved = false;
    };

    /// Angles can't be read back from a rotation without loss, so those that were written are kept.
    struct Turn {
        Ref<GameObject> target;
        Vector3 angles;
        Quaternion written;
    };

    bool Find(const ClipCurve& curve, GameObject& object, Number& number) const;
    static void WriteField(const Number& number);
    void WritePlace(const Number& number);

    std::vector<Number> m_numbers;
    std::vector<Asset> m_assets;
    std::vector<Turn> m_turns;
    std::vector<size_t> m_movedNumbers; // in this pose
    std::vector<size_t> m_layerNumbers; // in this layer
    std::vector<size_t> m_movedAssets;
};

} // namespace engine
