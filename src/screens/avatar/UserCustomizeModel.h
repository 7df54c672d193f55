/// What brings the avatar in the dressing room to life. Both components stand on the object of its screen, whose
/// template binds them.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "engine/objects/BoundEvent.h"
#include "tables/TableEnum.h"

namespace game {

class QZActor;
class UserCustomizeUI;

/// The avatar follows a drag, turns back to the camera, and looks at what it has put on.
class UserCustomizeModelAction : public engine::Component {
    ENGINE_CLASS(UserCustomizeModelAction, engine::Component)

public:
    void OnDragBegin();
    void OnDragging(engine::PointerEvent eventData);
    void OnDragEnd() { isDragging = false; }

    void ChangeAction(const std::string& actionName);
    void ChangeIdleAction();
    void OnChangePartsAction(TableEnum::Parts partsType);
    void OnCompleteChangePartsAction(TableEnum::Parts partsType);

protected:
    void OnLateFrame() override;

private:
    engine::Ref<QZActor> Actor();

    float turnRate = 0.5f; // degrees for a pixel
    float revertTurnRate = 10.0f;
    std::vector<std::string> animVariationStr{"01", "02"};

    engine::Ref<QZActor> m_actor;
    TableEnum::Parts lastChangedPartsType{};
    int curIdx = 0;
    bool isDragging = false;
    float firstRot = 0.0f;
};

/// Sparkles over a part that has changed.
class UserCustomizeModelParticle : public engine::Component {
    ENGINE_CLASS(UserCustomizeModelParticle, engine::Component)

public:
    void ShowParticle(TableEnum::Parts partsType);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    engine::Ref<engine::GameObject> effectRoot; // a child as large as the canvas for each number of a kind of part

    engine::Ref<UserCustomizeUI> customizeUI;
};

/// Lets a template bind the drags on its object's image.
class DragArea : public engine::Component, public engine::IBeginDrag, public engine::IDrag, public engine::IEndDrag {
    ENGINE_CLASS(DragArea, engine::Component)

public:
    void OnBeginDrag(const engine::PointerEvent&) override { onBeginDrag.Call(); }
    void OnDrag(const engine::PointerEvent& event) override { onDrag.Call(event); }
    void OnEndDrag(const engine::PointerEvent&) override { onEndDrag.Call(); }

private:
    engine::BoundEvent<> onBeginDrag;
    engine::BoundEvent<engine::PointerEvent> onDrag;
    engine::BoundEvent<> onEndDrag;
};

} // namespace game
