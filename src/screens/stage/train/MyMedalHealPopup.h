/// Lets the player heal or revive a medal that the train has worn out, and shows beforehand what an item would do.
#pragma once

#include "records/medals/MedalData.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/CharacterModel.h"

namespace engine {
class CanvasGroup;
} // namespace engine

namespace game {

class HpRecoveryItems;
class HpRecoveryItemsSelect;

class MyMedalHealPopup : public ViewControllerInModal {
    ENGINE_CLASS(MyMedalHealPopup, ViewControllerInModal)

public:
    using Base::Open;
    static void Open(std::shared_ptr<MyMedalData> data);
    static engine::Routine OpenAsync(std::shared_ptr<MyMedalData> data);
    /// With what its equipment adds; 0 without a medal.
    static std::int32_t CalcMaxHp(const std::shared_ptr<MyMedalData>& medal);

    void SetData(std::shared_ptr<MyMedalData> data) { targetMedal = std::move(data); }

    void OnSelectItemListener(std::shared_ptr<BaseItemData> selected);
    void OnClickUse();
    void OnCompleteModelLoad();

    engine::BoundEvent<> onCompleteHpUp;

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;

private:
    static constexpr std::int64_t InvalidSN = -1;

    void SetCurrentHP(std::int32_t percent);
    void UpdateNextValue(const BaseItemData& selected);
    engine::Routine UpdateHpRoutine(std::int32_t from, std::int32_t to);
    void ShowNextObjects(bool shows);
    void RefreshUseBtn();
    void OnUsed(bool result);
    void ChooseNextItem();
    /// The model's pose tells how the medal is.
    void ChangeAction(std::int32_t percent);
    engine::Routine RevealModel();

    engine::Ref<SetToAllMyMedalComponents> setToAllMyMedal;
    engine::Ref<Parts::Characters::ModelPrefabParts> modelPrefabParts;
    engine::Ref<HpRecoveryItems> recoveryItems;
    engine::Ref<HpRecoveryItemsSelect> recoveryItemsSelect;
    Parts::ImageRef gaugePrev; // the preview
    Parts::ImageRef gaugeCurrent;
    Parts::TextRef hpText;
    Parts::TextRef hpPercentNext;
    Parts::TextRef hpPercentCur;
    std::vector<Parts::ObjectRef> nextObjList; // shown with a preview
    engine::Ref<engine::Button> btnUse;
    engine::Ref<engine::CanvasGroup> modelCanvasGroup;
    Parts::SoundRef hpUpSeAudioClip;

    std::shared_ptr<MyMedalData> targetMedal;
    engine::RoutineHandle progressRoutine;
    std::int32_t progressValue = 0; // the percentage that the gauges show
    std::int32_t maxHP = 0;
    std::int64_t selectedItemSN = InvalidSN;
};

} // namespace game
