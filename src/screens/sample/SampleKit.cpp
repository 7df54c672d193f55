/*
 * Small pieces that try out the kit's popups, notices and views. A touched medal or item is passed
 * on to the matching popup, while a medal key given as a view parameter travels through
 * SampleMedalUI into SampleMedal, which fills its picture and texts from the character table. The
 * notices are made up on the spot, and the meadow view sends the back key to the last state.
 */
#include "screens/sample/SampleKit.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/time/TimeManager.h"
#include "core/util/AssetLoads.h"
#include "net/packets/StagePackets.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/CharacterRows.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/ToastManager.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"
#include "ui/parts/popups/DetailEquipPopup.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game {

CLASS_TABLE(SampleMedalData)
CLASS_TABLE(SampleInventory, METHOD(ShowMedal), METHOD(ShowItem))
CLASS_TABLE(SampleMedal, NEEDED_FIELD(picture), NEEDED_FIELD(nameText), NEEDED_FIELD(rankText), FIELD(descriptionText))
CLASS_TABLE(SampleMedalUI, NEEDED_FIELD(medal))
CLASS_TABLE(SampleNotices, METHOD(ShowMessageBox), METHOD(ShowToast))
CLASS_TABLE(SampleMeadowUI)

void SampleInventory::ShowMedal(std::shared_ptr<MedalData> medal) {
    if (BaseItemData::Has(medal)) StartRoutine(MedalDetailPopup::Open(&Owner(), medal, MedalDetailViewType::Mine));
}

/// Without the button that uses it: nothing here would send the request.
void SampleInventory::ShowItem(std::shared_ptr<MyItemData> item) {
    using enum TableEnum::ItemType;
    // Both equip types open the equip popup in a routine of this component; everything else, a
    // null item included, goes to the consumable popup.
    if (item && (item->ItemType() == Equip || item->ItemType() == Equip_Unique))
        StartRoutine(DetailEquipPopup::OpenMine(&Owner(), std::move(item)));
    else
        InventoryDetailConsumable::OpenAndWaitAsyncOperation::Start(nullptr, std::move(item), true);
}

// Returns false and leaves the picture and texts as they were when there is no data or the
// character table lacks its key. The rank text gets only the first letter of the enum's text, so
// "D_Rank" gives "D".
bool SampleMedal::Set() {
    const auto* row = Data() ? GTableMng::Instance().Key2Item<THCharList>(Data()->key) : nullptr;
    if (!row) return false;
    picture->LoadAndSetPortrait(SundriesFunc::GetAssetPath(row->portraitName, ".png"));
    nameText->SetTextByTableID(std::string(row->name));
    // "D_Rank"
    rankText->SetTextByTableID("SAMPLE_MEDAL_RANK", {engine::EnumText(row->rank).substr(0, 1)});
    if (descriptionText) descriptionText->SetTextByTableID("CHAR_DESC_" + std::to_string(row->key));
    return true;
}

void SampleMedalUI::SetParameters(const ViewParameters& parameters) {
    ViewControllerInModal::SetParameters(parameters);
    // A view opened without the medal parameter gets key 0.
    medal->Set(std::make_shared<SampleMedalData>(GetIntParameter(parameters, "medal").value_or(0)));
}

void SampleNotices::ShowMessageBox() {
    const StringMng& texts = StringMng::Instance();
    MessageBox::ShowSelection(texts.GetString("SAMPLE_BOX_TITLE"), texts.GetString("SAMPLE_BOX_TEXT"));
}

void SampleNotices::ShowToast() {
    const auto dungeon = std::make_shared<WantedStageInfo>();
    dungeon->userNo = 1;
    dungeon->nick = Base64String::FromText("Mia");
    dungeon->TTL = TimeManager::Instance()->now();
    ListWantedStageResponse found;
    found.wantedStageList = {dungeon};
    // The made-up response goes straight to the toast manager's handler for received lists, so no
    // request is sent from here.
    if (const auto toasts = ToastManager::Instance()) toasts->OnReceiveWantedStageList(found);
}

void SampleMeadowUI::OnViewWillAppear(bool first) {
    ViewControllerInMain::OnViewWillAppear(first);
    UI::Manager::main()->SetNeedsToHaveFirstView(false); // the back key comes here, and doesn't ask to quit
}

void SampleMeadowUI::OnBackPressed(bool) {
    UI::Manager::GoToLastState();
}

} // namespace game
