/// Lets the player touch and turn an avatar that a view shows.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

// TODO: the actions on a touch, and the turning by a drag.
class UserModelTouchInteraction : public engine::Component {
    ENGINE_CLASS(UserModelTouchInteraction, engine::Component)

public:
    void SetTouchAction(bool isAllowed) { m_hasTouchAction = isAllowed; }
    void SetDraggable(bool isAllowed) { m_isDraggable = isAllowed; }

private:
    bool m_hasTouchAction = false;
    bool m_isDraggable = false;
};

} // namespace game
