/// A tag on animated objects, by which a trigger starts their clips.
#pragma once

#include "core/ComponentEx.h"

#include <string>

namespace game {

class PlayAnimationComponent : public ComponentEx {
    ENGINE_CLASS(PlayAnimationComponent, ComponentEx)

public:
    const std::string& AnimationTag() const { return animationTag; }
    void Play(const std::string& animationName);

private:
    std::string animationTag;
};

namespace PlayAnimation {
/// On all active objects with the tag. False only when the scene has no tagged object at all.
bool Play(std::string_view animationTag, const std::string& animationName);
} // namespace PlayAnimation

} // namespace game
