/// Contents that are shown one after another, with a way on and a way back: steps of a guide, pages of a story.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

#include <optional>
#include <vector>

namespace game {

class SerialContentsViews : public engine::Component {
    ENGINE_CLASS(SerialContentsViews, engine::Component)

public:
    /// False past the last step.
    bool OpenContent(int index);
    void OpenBeforeStep();
    void OpenNextStep();
    /// Whether the step is open that was opened first.
    bool IsFirstStep() const { return m_initOpenIndex == m_curOpenIndex; }
    /// How many steps there are.
    int lastIndex() const { return static_cast<int>(Steps().size()); }
    int curOpenIndex() const { return m_curOpenIndex; }

protected:
    void OnFirstFrame() override;

private:
    std::vector<engine::Ref<engine::GameObject>> Steps() const;

    engine::Ref<engine::GameObject> contents; // its children are the steps
    bool selectFirst = false;
    std::vector<engine::Ref<engine::GameObject>> childs; // the steps, without `contents`
    engine::BoundEvent<engine::Ref<engine::GameObject>> onOpened;

    int m_curOpenIndex = 0;
    std::optional<int> m_initOpenIndex;
};

} // namespace game
