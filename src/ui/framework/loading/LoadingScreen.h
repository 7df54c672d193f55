/// Covers a change of scene and tells the player something useful meanwhile.
#pragma once

#include "ui/framework/views/View.h"

namespace game {

class LocalizeText;

class LoadingScreen : public View {
    ENGINE_CLASS(LoadingScreen, View)

public:
    /// Chooses a tip for the scene or view that is to come.
    void SetInfo(std::string_view loadingSceneName);
    void Open(std::string_view loadingSceneName, Action onViewDidAppear);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnFrame() override;

private:
    engine::Ref<LocalizeText> titleText;
    engine::Ref<LocalizeText> descText;
};

} // namespace game
