/// What the first scene, the lobby and the battle do when they begin.
#pragma once

#include "engine/objects/GameObject.h"

#include <string>
#include <vector>

namespace game {

/// Makes the interface and goes on to the title, by way of the developer's options in a development build.
class FirstScene : public engine::Component {
    ENGINE_CLASS(FirstScene, engine::Component)

protected:
    void OnFirstFrame() override;
};

/// Opens the scene's own views when a developer began with it.
class LobbyScene : public engine::Component {
    ENGINE_CLASS(LobbyScene, engine::Component)

public:
    static constexpr const char* NAME = "LobbyScene";

protected:
    void OnFirstFrame() override;
};

/// Opens the scene's own views like `LobbyScene`, and takes the views that stand in the scene into the pool.
class BattleScene : public engine::Component {
    ENGINE_CLASS(BattleScene, engine::Component)

public:
    static constexpr const char* NAME = "BattleScene";

protected:
    void OnCreate() override;
    void OnFirstFrame() override;

private:
    void MakeFirstObjects() const;
    static void OpenViewsOfScene();

    std::vector<std::string> firstObjects; ///< Object templates of views to be made in advance.
};

} // namespace game
