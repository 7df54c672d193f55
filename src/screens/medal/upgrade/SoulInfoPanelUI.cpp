#include "screens/medal/upgrade/SoulInfoPanelUI.h"

#include "engine/animation/ClipPlayer.h"
#include "net/packets/MedalPackets.h"
#include "screens/medal/upgrade/ResultSteps.h"
#include "screens/medal/upgrade/UpgradeUI.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

CLASS_TABLE(SoulInfoPanelUI, FIELD(medalSlots), FIELD(soulNameText), FIELD(soulDescText), FIELD(mainMedalNameText),
            NEEDED_FIELD(resultAnimation), NEEDED_FIELD(resultClip), FIELD(createSoulReadyEffects),
            METHOD(OpenPopupSoulDetail), METHOD(OnRecvRequestCreateSoul), PROTOCOL_METHOD("CreateSoul", Last))
CLASS_TABLE(SoulChangeUISlot, FIELD(root), FIELD(level), FIELD(rank), FIELD(charName))
CLASS_TABLE(PopupSoulDetail, NEEDED_FIELD(soulNameText), NEEDED_FIELD(soulDescText), FIELD(OnComplete),
            METHOD(OnClickResultPopupOK))

namespace {

void OpenSoulDetail(const engine::Ref<PopupSoulDetail>& popup, const THItemList* soul) {
    if (!popup) return;
    if (!soul) return popup->Destroy();
    popup->Open();
    popup->Initialize(*soul);
}

} // namespace

void SoulInfoPanelUI::ClearMaterials() {
    for (const Parts::TextRef& text : {mainMedalNameText, soulDescText, soulNameText})
        Parts::SetText(text, {});
}

engine::Routine SoulInfoPanelUI::OpenView(std::int32_t itemID) {
    OpenSoulDetail(CreateUIView<PopupSoulDetail>(), Parts::RowOf<THItemList>(itemID));
    co_return;
}

void SoulInfoPanelUI::OnRecvRequestCreateSoul(const CreateSoulResponse& response) {
    PresentResult(response);
}

engine::Routine SoulInfoPanelUI::PlayResultEffect(Response response) {
    const std::shared_ptr<ItemInfo> soul = dynamic_cast<const CreateSoulResponse&>(*response).item;
    const engine::Ref<PopupSoulDetail> popup = CreateWaitingPopup<PopupSoulDetail>();
    co_await PlayResultClip(resultAnimation, resultClip);
    OpenSoulDetail(popup, soul ? Parts::RowOf<THItemList>(soul->itemID) : nullptr);
    OnEndCreateSoul();
}

void SoulInfoPanelUI::OnEndCreateSoul() {
    Parts::Show(upgradeBaseUI(), true);
    ClearMaterials();
    UpdateCurrentInfo();
    for (const Parts::ObjectRef& effect : createSoulReadyEffects)
        Parts::Show(effect, false);
}

void SoulChangeUISlot::OnCreate() {
    setByCharData = Owner().GetComponentsInChildren<SetByCharacter>(engine::Search::WithInactive);
}

bool SoulChangeUISlot::IsSame(const UpgradeMaterial* material) const {
    return material && material->itemData && data && data->itemData &&
           data->itemData->UniqueID() == material->itemData->UniqueID();
}

void PopupSoulDetail::Initialize(const THItemList& info) {
    Parts::SetTextKey(soulNameText, info.name);
    Parts::SetTextKey(soulDescText, info.desc);
}

void PopupSoulDetail::OnClickResultPopupOK() {
    OnComplete.Call();
    OnBackPressed(false);
}

} // namespace game
