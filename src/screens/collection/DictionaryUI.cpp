#include "screens/collection/DictionaryUI.h"

#include "core/text/TextFunctions.h"
#include "screens/collection/GeneralCollectionUI.h"
#include "screens/collection/LegendaryCollectionUI.h"
#include "state/Holder.h"
#include "tables/localize/StringMng.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/components/newmark/NewMarkEventManager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game {

// clang-format off
CLASS_TABLE(DictionaryUI,
    FIELD(topTitleBarParts), FIELD(collectionTypeObjSelector), FIELD(generalUI), FIELD(legendaryUI),
    METHOD(OnClickGeneralPageBtn), METHOD(OnClickLegendaryPageBtn),
    WRITE_ONLY_PROPERTY(directMedalID, SetDirectMedalID), TRIGGER_ACCESS,
    WRITE_ONLY_PROPERTY(collectionTypeAsInt, SetCollectionTypeAsInt), TRIGGER_ACCESS,
    WRITE_ONLY_PROPERTY(collectionTypeAsString, SetCollectionTypeAsString), TRIGGER_ACCESS)
// clang-format on

engine::Routine DictionaryUI::OpenMine(std::int32_t directMedalID) {
    const engine::Ref<DictionaryUI> view = co_await CreateUIViewAsyncOperation<DictionaryUI>::Start();
    if (!view) co_return;
    view->SetDirectMedalID(directMedalID);
    view->SetData(std::make_shared<DictionaryUIData>(view->directCollection));
    view->Open();
}

void DictionaryUI::SetDirectMedalID(std::int32_t medalID) {
    if (medalID != 0)
        directCollection = Holder<DictionaryTF>().GetCollectionByTargetID(CollectionType::General, medalID);
}

void DictionaryUI::SetCollectionTypeAsString(std::string type) {
    curCollectionType = SundriesFunc::ParseEnum<CollectionType>(type).value_or(curCollectionType);
}

void DictionaryUI::ResetDirectInfo() {
    directCollection = nullptr;
    SetData(std::make_shared<DictionaryUIData>(nullptr)); // or the next appearing would take it from there again
}

void DictionaryUI::SelectTab(CollectionType type) {
    if (type != curCollectionType) SelectView(type, 0);
}

void DictionaryUI::SelectView(CollectionType type, std::int32_t selectedDataID) {
    using enum CollectionUIBase::DirectType;
    curCollectionType = type;
    collectionTypeObjSelector.Set(type);
    if (const auto* entry = collectionTypeObjSelector.GetData(type); entry && topTitleBarParts)
        topTitleBarParts->SetBarType(entry->titleBarType);
    if (type == CollectionType::Legendary && legendaryUI) legendaryUI->Set(Page, selectedDataID);
    if (type == CollectionType::General && generalUI) generalUI->Set(Medal, selectedDataID);
}

void DictionaryUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!hasDirect()) directCollection = GetDefinedData().directCollection;
    if (hasDirect())
        SelectView(CollectionType::General, directCollection->collectionTargetID);
    else
        SelectView(curCollectionType, 0);
}

void DictionaryUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (!TutorialManager::IsSeenTutorial(TableEnum::TutorialScene::Codexa, 0)) return;
    if (const auto page = Holder<DictionaryTF>().HasNewRewardableCollection(CollectionType::Legendary))
        TellOfLegend(page->pageID);
    else if (hasDirect())
        ShowDirectDetail();
}

void DictionaryUI::TellOfLegend(std::int32_t pageID) {
    MessageBox::Show(StringMng::Get("CODEXA_POPUP_TITLE_LEGENDARY"), StringMng::Get("CODEXA_POPUP_DESC_LEGENDARY"),
                     StringMng::Get("CODEXA_BTN_OK"),
                     {this, [this, pageID] { SelectView(CollectionType::Legendary, pageID); }});
}

void DictionaryUI::ShowDirectDetail() {
    const auto character = std::make_shared<CharacterData>();
    character->SetCharacterID(directCollection->collectionTargetID);
    MedalDetailPopup::OpenCollectionDetail(&Owner(), character, directCollection->state);
    ResetDirectInfo();
}

void DictionaryUI::OnDestroy() {
    NewMarkEventManager::DispatchWhenDestroy();
    Base::OnDestroy();
}

} // namespace game
