/// A named sphere or box of a stage: a place to put units at, or to watch for them.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/math/Quaternion.h"

#include <memory>
#include <string>
#include <string_view>

namespace game {

class TriggerEventArea {
public:
    enum class AreaType : std::int32_t { Sphere, Box };
    enum class IgnoreYAxis { No, Yes };
    enum class MicroRandom { No, Yes };

    /// An area as a trigger file writes it.
    struct Texts {
        std::string_view name, type, position, direction, size, rotation = "0,0,0";
    };
    struct SizeAndRotation {
        engine::Vector3 size, rotation;
    };

    /// An unknown type gives a sphere without size at the origin. Raises an Error for a radius that is no number.
    static TriggerEventArea FromTexts(const Texts& texts);
    static SizeAndRotation GetSizeAndRotation(AreaType type, std::string_view sizeText, std::string_view rotationText);

    /// Whether something of that radius reaches into it. A touch counts for a box, and not for a sphere.
    bool IsInside(const engine::Vector3& point, float radius, IgnoreYAxis ignoreYAxis) const;
    /// Anywhere in a box; for a sphere at half its radius. Draws from the shared generator, not the battle's.
    engine::Vector3 GetRandomPosition(IgnoreYAxis ignoreYAxis) const;
    /// With `microRandom` up to a centimetre off, so that units don't stand exactly on one another.
    engine::Vector3 GetCenterPosition(IgnoreYAxis ignoreYAxis, MicroRandom microRandom) const;

    /// The rotation of what is put here.
    engine::Quaternion Facing() const;

    std::shared_ptr<TriggerEventArea> Clone() const;

    std::string keyName;
    AreaType areaType = AreaType::Sphere;
    engine::Vector3 position;
    engine::Vector3 rotation; ///< of a box, as Euler angles
    /// Where things that are put here look.
    engine::Vector3 direction{0.0f, 0.0f, 1.0f};
    /// A sphere's radius three times; a box's full edges.
    engine::Vector3 size;
};

ENGINE_ENUM(TriggerEventArea::AreaType)

} // namespace game
