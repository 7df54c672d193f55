/// The calling of a legendary character: first on its page, then in a popup.
#pragma once

#include "effects/materials/MaterialChanger.h"
#include "records/medals/MedalData.h"
#include "records/server/WealthRecords.h"
#include "ui/framework/motion/AnimationSequenceSelector.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class AnimationClip;
class ClipPlayer;
} // namespace engine

namespace game {

class DialogText;
class DialogTextPrefabParts;
class LegendaryCollectionMaterialGroup;
class LocalizeText;
class MyItemSimplePrefabParts;
class SetToAllCharacterComponents;

namespace Parts::Characters {
class ModelPrefabParts;
} // namespace Parts::Characters

class LegendaryResultPopup : public ViewControllerInModal {
    ENGINE_CLASS(LegendaryResultPopup, ViewControllerInModal)

public:
    static constexpr const char* NAME = "LegendaryResultPopup";

    void Set(const std::shared_ptr<CharacterData>& characterData, Action onClose, RecordList<RewardInfo> rewardList);
    bool IsLoading() const { return isModelLoading; }
    /// Until its clip has opened the dialog, the popup can be neither advanced nor closed.
    void Play();
    void Close(Tween tween = Tween::Yes) override;
    bool TakesEachTap() const override { return true; }

    // For the template.

    void OnClickNext();
    /// The collection first shows where the new character belongs.
    void OnClickClose();
    void OnLoadedModel() { isModelLoading = false; }
    void OnAnimationEvent_OpenDialog() { isWaitingDialog = false; }

private:
    /// Absent without the part.
    engine::Ref<DialogText> Dialog() const;
    engine::Routine PlayDialog();
    engine::Routine CloseLater();

    engine::Ref<MyItemSimplePrefabParts> itemPrefabParts;
    engine::Ref<SetToAllCharacterComponents> characterComponents;
    engine::Ref<Parts::Characters::ModelPrefabParts> modelPrefabParts;
    engine::Ref<DialogTextPrefabParts> dialogPrefabParts;
    engine::Ref<LocalizeText> dialogTitleText;
    engine::Ref<LocalizeText> noticeText;
    engine::Ref<engine::ClipPlayer> resultAnimation;
    engine::AssetRef<engine::AnimationClip> resultAnimClip; // has the event OnAnimationEvent_OpenDialog
    engine::AssetRef<engine::AnimationClip> hideAnimClip;
    AnimationSequenceSelector sequenceSelector;

    bool isModelLoading = false;
    bool isWaitingDialog = false;
    Action closeCallback;
    std::string dialogText;
    RecordList<RewardInfo> rewards;
    engine::RoutineHandle m_closing;
};

class LegendaryResult : public ComponentEx {
    ENGINE_CLASS(LegendaryResult, ComponentEx)

public:
    void StartAction(std::shared_ptr<CharacterData> character, RecordList<RewardInfo> rewardList);

protected:
    /// A screen that covers the page ends the sequence, and the page must take touches again when it comes back.
    void OnDisable() override;

private:
    void CreateMaterialEffects();
    void DestroyMaterialEffects();
    engine::Routine Play();
    void OnClosePopup();

    engine::BoundEvent<> onCloseEvent;
    engine::Ref<engine::GameObject> block; // takes all touches meanwhile
    engine::Ref<LegendaryCollectionMaterialGroup> materialGroup;
    engine::Ref<engine::ClipPlayer> resultAnimation;
    engine::AssetRef<engine::AnimationClip> resultAnimClip;
    std::vector<MaterialEffectInfo> effectInfoList;

    std::vector<engine::Ref<engine::GameObject>> effectObjs;
    std::shared_ptr<CharacterData> data;
    RecordList<RewardInfo> rewards;
};

} // namespace game
