#include "screens/medal/upgrade/ResultSteps.h"

#include "engine/animation/ClipPlayer.h"
#include "ui/framework/manager/Manager.h"

namespace game {

BackKeyBlock::BackKeyBlock(const engine::Ref<ViewController>& view)
    : AtRoutineEnd([view] {
          if (view) view->SetBlockBackPressed(false);
      }) {
    view->SetBlockBackPressed(true);
}

TouchBlock::TouchBlock() : AtRoutineEnd([] { UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, true); }) {
    UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, false);
}

engine::WaitSeconds PlayResultClip(const engine::Ref<engine::ClipPlayer>& player,
                                   const engine::Ref<engine::AnimationClip>& clip) {
    player->Play(clip->Name());
    return engine::WaitSeconds(clip->Length());
}

} // namespace game
