/// Turns a part of a comic round where comics are read from right to left: who speaks first then stands on the right.
/// A text within it has one of its own, and so stays as it is.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class ReadFromRight : public engine::Component {
    ENGINE_CLASS(ReadFromRight, engine::Component)

protected:
    void OnCreate() override;
};

} // namespace game
