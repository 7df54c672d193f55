#include "screens/collection/NewMedalPopups.h"

#include "camera/dialogs/DialogUI.h"
#include "screens/collection/GeneralCollectionList.h"
#include "screens/collection/LegendaryCollectionMaterial.h"
#include "state/inventory/DictionaryTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/UntilClosed.h"

namespace game {

CLASS_TABLE(NewCharacterPopupUI, NEEDED_FIELD(modelPrefabParts), NEEDED_FIELD(titleText))
CLASS_TABLE(GeneralCollectionAlarmPopup, NEEDED_FIELD(listUI), FIELD(pageTypeSelect))
CLASS_TABLE(LegendaryCollectionAlarmPopup, NEEDED_FIELD(materialGroup))

namespace {

template <class Popup>
engine::Routine PresentIn(std::function<void(Popup&)> fill, Action onCloseView) {
    const CurrentScene scene;
    const engine::Ref<Popup> popup = co_await CreateUIViewAsyncOperation<Popup>::Start();
    if (popup) {
        fill(*popup);
        popup->Open();
    }
    CallWhenClosed(popup, scene, std::move(onCloseView));
}

ItemListOf<CollectionData> RecordsSoFar(const DictionaryTF::PageRef& page, const std::vector<std::int32_t>& notGetIds) {
    const ItemListOf<CollectionData> records = DictionaryTF::CreateCollectionDataList(page);
    for (const std::shared_ptr<CollectionData>& record : records) {
        if (!Parts::Contains(notGetIds, record->collectionTargetID())) continue;
        const auto missing = std::make_shared<Collection>(*record->collection()); // the book's own entry stays
        missing->state = CollectionState::NotGet;
        missing->isNew = false;
        record->SetCollection(missing);
    }
    return records;
}

} // namespace

// The character

engine::Routine NewCharacterPopupUI::Show(std::int32_t medalID, Action onCloseView) {
    return PresentIn<Self>([=](Self& popup) { popup.mMedalID = medalID; }, std::move(onCloseView));
}

void NewCharacterPopupUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (first && mMedalID != 0) Set(mMedalID);
}

void NewCharacterPopupUI::Set(std::int32_t medalID) {
    if (const auto character = std::make_shared<CharacterData>(); character->SetCharacterID(medalID)) {
        titleText->SetTextByFormat({StringMng::Get(character->CharListItem()->name)});
        modelPrefabParts->PartsComponent()->Set(character);
    }
    StartRoutine(DialogUI::OpenAndWait(medalID, {.backgroundShade = DialogUI::ShadeType::Transparent,
                                                 .showModel = false,
                                                 .showLetterBox = false,
                                                 .disappearCallback = {this, [this] { OnDialogEnded(); }}}));
}

/// A character without words is done before the popup has come.
void NewCharacterPopupUI::OnDialogEnded() {
    m_hasSpoken = true;
    if (IsShown()) Close();
}

void NewCharacterPopupUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (m_hasSpoken) Close();
}

// The collection's page

engine::Routine GeneralCollectionAlarmPopup::Show(CollectionAlarm alarmInfo, std::vector<std::int32_t> notGetIds,
                                                  Action onCloseView) {
    return PresentIn<Self>([=](Self& popup) { popup.Set(alarmInfo, notGetIds); }, std::move(onCloseView));
}

void GeneralCollectionAlarmPopup::Set(CollectionAlarm alarm, const std::vector<std::int32_t>& notGetIds) {
    alarmInfo = std::move(alarm);
    listUI->Set(RecordsSoFar(alarmInfo.group, notGetIds));
    pageTypeSelect.Set(alarmInfo.group->pageType);
}

void GeneralCollectionAlarmPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    listUI->PlayAlarmEffect(alarmInfo.collectionTargetID);
}

engine::Routine LegendaryCollectionAlarmPopup::Show(CollectionAlarm alarmInfo, std::vector<std::int32_t> notGetIds,
                                                    Action onCloseView) {
    return PresentIn<Self>([=](Self& popup) { popup.Set(alarmInfo, notGetIds); }, std::move(onCloseView));
}

void LegendaryCollectionAlarmPopup::Set(CollectionAlarm alarm, const std::vector<std::int32_t>& notGetIds) {
    alarmInfo = std::move(alarm);
    materialGroup->Set(*alarmInfo.group, RecordsSoFar(alarmInfo.group, notGetIds));
}

void LegendaryCollectionAlarmPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    for (const engine::Ref<LegendaryCollectionMaterial>& material : materialGroup->materials())
        if (material->collectionTargetID() == alarmInfo.collectionTargetID) material->PlayAlarmEffect();
}

} // namespace game
