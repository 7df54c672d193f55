#include "screens/webtoon/InteractiveWebToonItem.h"

#include "engine/animation/ClipPlayer.h"

namespace game {

CLASS_TABLE(InteractiveWebToonItem, FIELD(arrPage))

bool InteractiveWebToonItem::Show(std::int32_t index, Action start, Action finish) {
    if (index < 0 || index >= std::ssize(arrPage) || index == m_index) return false;
    m_index = index;
    m_currentPage = arrPage[static_cast<size_t>(index)];
    m_onStartAnimation = std::move(start);
    m_onFinishAnimation = std::move(finish);
    for (const engine::Ref<engine::GameObject>& page : arrPage)
        page->SetActive(false);
    m_currentPage->SetActive(true);
    m_onStartAnimation();

    m_currentAnimation = m_currentPage->GetComponent<engine::ClipPlayer>();
    m_waitForAnimationOperator.Stop();
    m_waitForAnimationOperator = StartRoutine(WaitForAnimation());
    return true;
}

bool InteractiveWebToonItem::isPlayAnimation() const {
    return m_currentAnimation && m_currentAnimation->IsPlaying();
}

engine::Routine InteractiveWebToonItem::WaitForAnimation() {
    while (isPlayAnimation())
        co_await engine::NextFrame();
    m_onFinishAnimation();
}

} // namespace game
