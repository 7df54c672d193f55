/// How screens frame an actor that they show in a picture.
#pragma once

#include "core/ComponentEx.h"
#include "engine/classes/EnumTable.h"

namespace game {

enum class FramingUse : int32_t {
    Default = 0,
    Inventory = 1,
    BattleRadar = 2,
    MedalDetail = 3,
    Dictionary = 4,
    Attendance = 5,
    FusionResult = 6,
    GachaResult = 7,
    NewCharacter = 8,
};
ENGINE_ENUM(FramingUse)

class MARenderTextureOffset : public ComponentEx {
    ENGINE_CLASS(MARenderTextureOffset, ComponentEx)

public:
    using UsingType = FramingUse;

    /// The ball that is to fill the picture.
    struct ColliderInfo {
        ENGINE_RECORD(ColliderInfo)

        UsingType usingType = UsingType::Default;
        engine::Vector3 offset; ///< Its centre, from the actor.
        float radius = 0.0f;
        bool show = false;
    };

    /// Failing that the default one; failing that none.
    const ColliderInfo* GetInfo(UsingType usingType) const;

private:
    std::vector<ColliderInfo> listInfo;
};

} // namespace game
