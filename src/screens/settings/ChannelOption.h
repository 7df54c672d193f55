/// Shows the player id behind one way out of a conflict of channels.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class LocalizeText;

class ChannelOption : public engine::Component {
    ENGINE_CLASS(ChannelOption, engine::Component)

public:
    void SetPID(std::string playerID);

private:
    engine::Ref<LocalizeText> pid;
};

} // namespace game
