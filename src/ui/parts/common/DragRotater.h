/// Touches on a model that a view shows: a drag turns it, a tap makes it move.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "engine/classes/EnumTable.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class UserAvatarModel;

/// Turns the object about the world's vertical to that yaw; its pitch and roll stay.
void SetWorldYaw(engine::GameObject& object, float degrees);

class DragRotater : public BindFiendsByViewTableEditor,
                    public engine::IPointerDown,
                    public engine::IPointerUp,
                    public engine::IBeginDrag,
                    public engine::IDrag {
    ENGINE_CLASS(DragRotater, BindFiendsByViewTableEditor)

public:
    void SetRotateTarget(const engine::Ref<engine::GameObject>& target) { rotateTarget = target; }

    /// Only what takes the press hears of the release.
    void OnPointerDown(const engine::PointerEvent&) override {}
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent&) override { draggingModel = false; }

protected:
    bool draggingModel = false;

private:
    engine::Ref<engine::GameObject> rotateTarget;
    float turnRate = 1.0f; // degrees for a pixel

    float firstTouchDegree = 0.0f;
    engine::Vector2 firstTouch;
};

class UserModelTouchInteraction : public DragRotater {
    ENGINE_CLASS(UserModelTouchInteraction, DragRotater)

public:
    enum class ShowType : std::int32_t { Random = 0, Serial = 1 };

    void SetDraggable(bool allowDrag) { isAllowDrag = allowDrag; }
    void SetTouchAction(bool allowAction) { isAllowAction = allowAction; }
    /// Plays one of its actions.
    void ShowMotion();
    /// "Stand" for an action that the avatar doesn't have.
    virtual void SetAction(const std::string& actionName);

    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;

private:
    engine::Ref<UserAvatarModel> userModel;
    bool isAllowDrag = false;
    bool isAllowAction = false;
    ShowType actionType = ShowType::Random;
    std::vector<std::string> actions;

    int playedAction = 0;
};
ENGINE_ENUM(UserModelTouchInteraction::ShowType)

} // namespace game
