/// Keep what is meant for developers from players. Each decides once, when it is created.
#pragma once

#include "engine/objects/Component.h"

namespace game {

class DebugBuildUIControl : public engine::Component {
    ENGINE_CLASS(DebugBuildUIControl, engine::Component)

public:
    enum class ControlType : std::int32_t { ShowIfDebugBuild = 0, ShowIfNotDebugBuild = 1 };

protected:
    void OnCreate() override;

private:
    ControlType controlType = ControlType::ShowIfDebugBuild;
};
ENGINE_ENUM(DebugBuildUIControl::ControlType)

/// Removes its object, in every build: for what only the authors of a scene are to see.
class DevelopmentObject : public engine::Component {
    ENGINE_CLASS(DevelopmentObject, engine::Component)

protected:
    void OnCreate() override;
};

/// Removes its object unless the developers' buttons are on.
class DevelopmentObjectByCDNConfig : public engine::Component {
    ENGINE_CLASS(DevelopmentObjectByCDNConfig, engine::Component)

protected:
    void OnCreate() override;
};

} // namespace game
