/// Presents the medal that a fusion has made.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class AnimationPlayer;
class LocalizeText;
class MyItemSimplePrefabParts;
class QZMedal;
struct RewardInfo;

namespace Parts::Characters {
class ModelPrefabParts;
} // namespace Parts::Characters

class FusionResultPopup : public ViewControllerInMain {
    ENGINE_CLASS(FusionResultPopup, ViewControllerInMain)

public:
    void Initialize(const engine::Ref<QZMedal>& medal, std::shared_ptr<RewardInfo> fusionReward);
    /// True until the medal's model has come.
    bool IsLoading() const { return !isDone; }
    void OnModelLoaded() { isDone = true; }
    void Play();
    /// The collection first shows a character that is new to it.
    void OnClickClose();
    bool CanComeBack() const override { return false; }
    bool TakesEachTap() const override { return true; }

private:
    engine::Ref<engine::GameObject> messageBox;
    engine::Ref<LocalizeText> messageBoxText;
    engine::Ref<AnimationPlayer> animPlayer;
    engine::Ref<MyItemSimplePrefabParts> prefabParts;
    engine::Ref<Parts::Characters::ModelPrefabParts> modelComp;

    bool isDone = false;
    std::shared_ptr<RewardInfo> reward;
};

} // namespace game
