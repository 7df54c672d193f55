/// One chapter of a comic. Its pages are objects of its own, each with a clip if it moves.
#pragma once

#include "ui/framework/views/View.h"

namespace engine {
class ClipPlayer;
}

namespace game {

class WebToonUI;

class InteractiveWebToonItem : public View {
    ENGINE_CLASS(InteractiveWebToonItem, View)

public:
    /// Calls `start` at once, and `finish` when the page stands still. False, and nothing happens, for a page that
    /// isn't there or is shown already.
    bool Show(std::int32_t index, Action start, Action finish);
    using View::Show;
    bool isPlayAnimation() const;

    engine::Ref<WebToonUI> webToonUI; ///< The reader that it lies in.

private:
    engine::Routine WaitForAnimation();

    std::vector<engine::Ref<engine::GameObject>> arrPage;

    std::int32_t m_index = -1;
    engine::Ref<engine::GameObject> m_currentPage;
    engine::Ref<engine::ClipPlayer> m_currentAnimation;
    Action m_onStartAnimation;
    Action m_onFinishAnimation;
    engine::RoutineHandle m_waitForAnimationOperator;
};

} // namespace game
