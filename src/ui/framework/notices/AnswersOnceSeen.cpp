#include "ui/framework/notices/AnswersOnceSeen.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/input/Input.h"
#include "engine/objects/Engine.h"

namespace game {

engine::Routine TakeAnswersOnceSeen(engine::Ref<engine::GameObject> object) {
    constexpr float SecondsUntilSeen = 0.8f;
    struct GiveBack {
        engine::Ref<engine::CanvasGroup> buttons;
        ~GiveBack() {
            if (buttons) buttons->SetInteractable(true);
        }
    };
    const GiveBack giveBack{SundriesFunc::AddComponent<engine::CanvasGroup>(*object)};
    giveBack.buttons->SetInteractable(false);
    for (float seconds = 0.0f; seconds < SecondsUntilSeen; co_await engine::NextFrame())
        if (engine::Engine::HasFocus()) seconds += engine::Input::SeenSeconds();
}

} // namespace game
