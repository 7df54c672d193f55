#include "screens/stage/train/MyMedalHealPopup.h"

#include "core/sound/SoundMng.h"
#include "core/util/MathEx.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Clock.h"
#include "engine/sound/AudioClip.h"
#include "net/http/SessionManager.h"
#include "net/packets/StagePackets.h"
#include "screens/stage/train/HpRecoveryItems.h"
#include "state/inventory/InvenTF.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/families/MedalParts.h"

namespace game {

using engine::Ref;

// clang-format off
CLASS_TABLE(MyMedalHealPopup,
    NEEDED_FIELD(setToAllMyMedal), FIELD(modelPrefabParts), FIELD(modelCanvasGroup),
    NEEDED_FIELD(recoveryItems), NEEDED_FIELD(recoveryItemsSelect),
    NEEDED_FIELD(gaugePrev), NEEDED_FIELD(gaugeCurrent),
    NEEDED_FIELD(hpText), NEEDED_FIELD(hpPercentNext), NEEDED_FIELD(hpPercentCur), FIELD(nextObjList),
    NEEDED_FIELD(btnUse), FIELD(onCompleteHpUp), FIELD(hpUpSeAudioClip),
    METHOD(OnSelectItemListener), METHOD(OnClickUse), METHOD(OnCompleteModelLoad))
// clang-format on

// Opening

void MyMedalHealPopup::Open(std::shared_ptr<MyMedalData> data) {
    engine::AsyncStepExecutor::Start(OpenAsync(std::move(data)));
}

engine::Routine MyMedalHealPopup::OpenAsync(std::shared_ptr<MyMedalData> data) {
    const Ref<MyMedalHealPopup> popup = co_await CreateUIViewAsyncOperation<MyMedalHealPopup>::Start();
    if (!popup) co_return;
    popup->SetData(std::move(data));
    popup->Open();
}

void MyMedalHealPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    // From the pool it would otherwise use the item that was chosen for another medal.
    selectedItemSN = InvalidSN;
    progressRoutine.Stop();
    ShowNextObjects(false);
    Parts::SetFill(gaugePrev, 0.0f);
    if (targetMedal) {
        maxHP = CalcMaxHp(targetMedal);
        SetCurrentHP(targetMedal->remainHpRatio);
        recoveryItems->SetDataAndSelect(targetMedal);
        setToAllMyMedal->Set(targetMedal);
    }
    RefreshUseBtn();
}

void MyMedalHealPopup::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (modelPrefabParts && targetMedal) modelPrefabParts->PartsComponent()->Set(targetMedal);
}

// The model

void MyMedalHealPopup::OnCompleteModelLoad() {
    ChangeAction(targetMedal->remainHpRatio);
    StartRoutine(RevealModel());
}

engine::Routine MyMedalHealPopup::RevealModel() {
    co_await engine::NextFrame();
    if (modelCanvasGroup) modelCanvasGroup->SetAlpha(1.0f);
}

void MyMedalHealPopup::ChangeAction(std::int32_t percent) {
    if (!modelPrefabParts || percent < 0) return;
    modelPrefabParts->PartsComponent()->SetAction(percent >= 50   ? "Win01"
                                                  : percent >= 30 ? "Stand"
                                                  : percent >= 1  ? "Stun_Common"
                                                                  : "Die_Loop_Common");
}

// The gauges

std::int32_t MyMedalHealPopup::CalcMaxHp(const std::shared_ptr<MyMedalData>& medal) {
    if (!BaseItemData::Has(medal)) return 0;
    const std::int32_t hp = Parts::Medals::BaseStats(medal).hp;
    const Ref<QZItem> worn = InvenTF::Items()->Search(medal->MyMedal()->equipIsn);
    return worn ? hp + Parts::Medals::BonusOf(hp, worn->allStateBase.maxHp) : hp;
}

void MyMedalHealPopup::SetCurrentHP(std::int32_t percent) {
    const float fill = static_cast<float>(percent) * 0.01f;
    progressValue = percent;
    Parts::SetTextKey(hpPercentCur, "MURROW_HEAL_HP", {percent});
    Parts::SetFill(gaugeCurrent, fill);
    Parts::SetText(hpText, engine::Format("{0}/{1}", static_cast<float>(maxHP) * fill, maxHP));
}

void MyMedalHealPopup::UpdateNextValue(const BaseItemData& selected) {
    const THItemList* row = Parts::RowOf<THItemList>(selected.ItemID());
    if (!row) return;
    ShowNextObjects(true);
    const std::int32_t next = std::min(targetMedal->remainHpRatio + row->useValue, CommonConst::MedalRemainHPMax);
    progressRoutine.Stop();
    progressRoutine = StartRoutine(UpdateHpRoutine(progressValue, next));
}

engine::Routine MyMedalHealPopup::UpdateHpRoutine(std::int32_t from, std::int32_t to) {
    Parts::SetTextKey(hpPercentNext, "MURROW_HEAL_HP", {from});
    co_await engine::WaitSeconds(0.1f);
    for (float seconds = 0.0f; seconds < 1.0f;) {
        seconds += engine::Clock::Delta();
        progressValue =
            MathEx::RoundToInt(std::lerp(static_cast<float>(from), static_cast<float>(to), std::min(seconds, 1.0f)));
        const float fill = static_cast<float>(progressValue) * 0.01f;
        Parts::SetTextKey(hpPercentNext, "MURROW_HEAL_HP", {progressValue});
        Parts::SetFill(gaugePrev, fill);
        Parts::SetText(hpText,
                       engine::Format("{0}/{1}", static_cast<std::int32_t>(static_cast<float>(maxHP) * fill), maxHP));
        co_await engine::EndOfFrame();
    }
}

void MyMedalHealPopup::ShowNextObjects(bool shows) {
    for (const Parts::ObjectRef& object : nextObjList)
        Parts::Show(object, shows);
}

// Using an item

void MyMedalHealPopup::OnSelectItemListener(std::shared_ptr<BaseItemData> selected) {
    selectedItemSN = selected->UniqueID().osn;
    UpdateNextValue(*selected);
    RefreshUseBtn();
}

void MyMedalHealPopup::RefreshUseBtn() {
    SundriesFunc::SetButtonInteractable(btnUse, selectedItemSN != InvalidSN);
}

void MyMedalHealPopup::OnClickUse() {
    if (selectedItemSN == InvalidSN) return;
    ReviveAndHealByItemRequest request;
    request.medalNo = targetMedal->UniqueID().osn;
    request.item = engine::Format("{0}-{1}", selectedItemSN, 1);
    SessionManager::Instance().RequestHttpPost(request, [self = Ref<MyMedalHealPopup>(this)](bool result) {
        if (self) self->OnUsed(result);
    });
}

void MyMedalHealPopup::OnUsed(bool result) {
    if (!result) {
        CloseIfPossible();
        return;
    }
    const Ref<QZMedal> medal = InvenTF::Medals()->Search(targetMedal->UniqueID());
    if (!medal) return;
    // A deck makes its records anew after a reply, so nobody else keeps this one up to date.
    targetMedal->remainHpRatio = medal->remainHpRatio;
    progressRoutine.Stop();
    SetCurrentHP(medal->remainHpRatio);
    recoveryItems->RefreshItemsQty();
    ChooseNextItem();
    recoveryItems->RefreshAllViews();
    if (hpUpSeAudioClip) SoundMng::Instance().PlaySound(hpUpSeAudioClip);
    onCompleteHpUp.Call();
    ChangeAction(medal->remainHpRatio);
}

void MyMedalHealPopup::ChooseNextItem() {
    selectedItemSN = InvalidSN;
    if (targetMedal->remainHpRatio < CommonConst::MedalRemainHPMax) {
        recoveryItems->RefreshItemsDim(targetMedal->remainHpRatio);
        if (recoveryItems->SelectHealItem()) return;
    } else {
        MessageAlarmUI::ShowAlarm("MURROW_HEAL_COMPLETE_MSG");
        recoveryItems->DisableAllItems();
    }
    ShowNextObjects(false);
    recoveryItemsSelect->DeselectAll();
    RefreshUseBtn();
}

} // namespace game
