#include "ui/framework/views/BackgroundImageUI.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "assets/loader/AssetLoads.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

ENUM_TABLE(BackgroundImageUI::Preset, MEMBER(FullStretch), MEMBER(DialogFit))
CLASS_TABLE(BackgroundImageUI, FIELD(backgroundImage), FIELD(fitTypeRoot), WRITE_ONLY_PROPERTY(imageName, ChangeImage),
            TRIGGER_ACCESS)
CLASS_TABLE(EmptyBackgroundUI)

engine::Routine BackgroundImageUI::OpenMine(std::string imageName, Opened callBack, Preset preset,
                                            std::optional<bool> setTransparent, LoadingManager::Object loading) {
    const engine::Ref<BackgroundImageUI> view =
        co_await CreateUIViewAsyncOperation<BackgroundImageUI>::Start({}, loading);
    if (!view) co_return;
    view->ChangeImage(imageName);
    if (setTransparent) view->SetTransparent(*setTransparent);
    view->SetPreset(preset);
    view->Open();
    if (callBack) callBack(view);
}

void BackgroundImageUI::ChangeImage(const std::string& imageName) {
    if (backgroundImage) backgroundImage->LoadAndSetPortrait(SundriesFunc::GetAssetPath(imageName, ".png"));
}

void BackgroundImageUI::SetPreset(Preset preset) {
    const auto index = static_cast<size_t>(preset);
    if (backgroundImage && fitTypeRoot && index < fitTypeRoot->ChildCount())
        backgroundImage->Owner().SetParent(fitTypeRoot->Child(index), engine::KeepPlace::Local);
}

} // namespace game
