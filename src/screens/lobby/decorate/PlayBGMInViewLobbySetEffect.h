/// A lobby whose decorations make up a set has the music of that set.
#pragma once

#include "engine/classes/EnumTable.h"
#include "ui/components/lifecycle/MusicComponents.h"

namespace game {

class PlayBGMInViewLobbySetEffect : public PlayBGMInView {
    ENGINE_CLASS(PlayBGMInViewLobbySetEffect, PlayBGMInView)

public:
    /// Whose lobby.
    enum class ApplyType : std::int32_t { Mine = 0, Friend = 1 };

    void Call(bool first) override;

private:
    ApplyType applyType = ApplyType::Mine;
};
ENGINE_ENUM(PlayBGMInViewLobbySetEffect::ApplyType)

} // namespace game
