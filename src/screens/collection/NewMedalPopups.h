/// The popups that present a medal which the player has for the first time: the character, then its page in the book.
/// `onCloseView` also runs for one that can't be made.
#pragma once

#include "ui/components/misc/ObjectSelectors.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class GeneralCollectionList;
class LegendaryCollectionMaterialGroup;

namespace Parts::Characters {
class ModelPrefabParts;
} // namespace Parts::Characters

/// Stays for as long as the character speaks.
class NewCharacterPopupUI : public ViewControllerInModal {
    ENGINE_CLASS(NewCharacterPopupUI, ViewControllerInModal)

public:
    using Base::Show;
    static engine::Routine Show(std::int32_t medalID, Action onCloseView);
    void Set(std::int32_t medalID);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;

private:
    void OnDialogEnded();

    engine::Ref<Parts::Characters::ModelPrefabParts> modelPrefabParts;
    engine::Ref<LocalizeText> titleText; // its text takes the character's name

    std::int32_t mMedalID = 0;
    bool m_hasSpoken = false;
};

// The characters of `notGetIds` are presented after this one, and show as missing until then.

class GeneralCollectionAlarmPopup : public ViewControllerInModal {
    ENGINE_CLASS(GeneralCollectionAlarmPopup, ViewControllerInModal)

public:
    using Base::Show;
    static engine::Routine Show(CollectionAlarm alarmInfo, std::vector<std::int32_t> notGetIds, Action onCloseView);
    void Set(CollectionAlarm alarm, const std::vector<std::int32_t>& notGetIds);
    bool TakesEachTap() const override { return true; }

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<GeneralCollectionList> listUI;
    PageTypeSelectObject pageTypeSelect;

    CollectionAlarm alarmInfo;
};

class LegendaryCollectionAlarmPopup : public ViewControllerInModal {
    ENGINE_CLASS(LegendaryCollectionAlarmPopup, ViewControllerInModal)

public:
    using Base::Show;
    static engine::Routine Show(CollectionAlarm alarmInfo, std::vector<std::int32_t> notGetIds, Action onCloseView);
    void Set(CollectionAlarm alarm, const std::vector<std::int32_t>& notGetIds);
    bool TakesEachTap() const override { return true; }

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<LegendaryCollectionMaterialGroup> materialGroup;

    CollectionAlarm alarmInfo;
};

} // namespace game
