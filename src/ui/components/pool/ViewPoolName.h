/// Names the pool that a view belongs to, where its class doesn't.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class ViewPoolName : public engine::Component {
    ENGINE_CLASS(ViewPoolName, engine::Component)

public:
    /// The name on the object, else that of its view's class, else its own.
    static std::string GetViewPoolName(const engine::GameObject& object);
    /// Puts the name on an object that doesn't give it by itself.
    static void SetViewPoolName(engine::GameObject& object, const std::string& name);

private:
    std::string poolName;
};

} // namespace game
