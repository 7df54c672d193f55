/// Covers a change of scene and tells the player something useful meanwhile.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "ui/framework/views/View.h"

namespace game {

class LocalizeText;

class LoadingScreen : public View {
    ENGINE_CLASS(LoadingScreen, View)

public:
    /// Chooses a tip for the scene or view that is to come.
    void SetInfo(std::string_view loadingSceneName);
    void Open(std::string_view loadingSceneName, Action onViewDidAppear);

    /// Called when it begins to disappear with `will`, else when it is gone.
    engine::BoundEvent<bool>& Disappears(bool will) { return will ? m_willDisappear : m_didDisappear; }

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnViewDestroy() override;
    void OnFrame() override;

private:
    engine::Ref<LocalizeText> titleText;
    engine::Ref<LocalizeText> descText;

    engine::BoundEvent<bool> m_willDisappear;
    engine::BoundEvent<bool> m_didDisappear;
};

} // namespace game
