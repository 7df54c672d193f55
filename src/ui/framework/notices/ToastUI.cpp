#include "ui/framework/notices/ToastUI.h"

#include "battle/flow/BattleRuleTF.h"
#include "camera/dialogs/DialogUI.h"
#include "core/sound/SoundMng.h"
#include "core/time/TimeManager.h"
#include "core/util/GameConfig.h"
#include "engine/canvas/Canvas.h"
#include "engine/objects/Clock.h"
#include "engine/sound/AudioClip.h"
#include "screens/ar/ARViewer.h"
#include "screens/gacha/directing/GachaDirectingCutScene.h"
#include "screens/story/DialogReplayUI.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/notices/ToastManager.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

CLASS_TABLE(ToastItems, LIST_EVENTS)
CLASS_TABLE(ToastUI, NEEDED_FIELD(toastItems), METHOD(OnClickItem))
OBJECT_SELECTOR_TABLES(ToastTypeObjSelector, ToastTypeObjSelectorData)
CLASS_TABLE(ToastItem, FIELD(titleText), FIELD(desc1Text), FIELD(desc2Text), FIELD(elapsedTimeText), FIELD(portrait),
            FIELD(toastTypeObjSelector), FIELD(animationPlayer), FIELD(hideAnimationName), FIELD(audioClip))

// The view

bool ToastUI::CheckValidState() {
    const Ref<BattleRuleTF> battle = FindHolder<BattleRuleTF>();
    return !DialogUI::activeDialogUI && !DialogReplayUI::isPlayingReplayUI && !(battle && battle->doUpdate) &&
           !QuestTF::HasPlayingTutorialQuestTrigger() && !GachaDirectingCutScene::currentScene &&
           !ARViewer::IsPlaying();
}

engine::Routine ToastUI::OpenView() {
    return CreateAndOpenView<ToastUI>();
}

void ToastUI::OnViewCreate() {
    ViewControllerInModal::OnViewCreate();
    if (const Ref<ToastManager> toasts = ToastManager::Instance())
        toasts->onCheckToast().Add<&ToastUI::OnCheckToast>(this);
}

void ToastUI::OnViewDidAppear(bool first) {
    ViewControllerInModal::OnViewDidAppear(first);
    RefreshToastItems();
}

void ToastUI::RefreshToastItems() {
    m_dataList = ToastManager::Instance()->GetSortedNewToastList();
    if (m_dataList.empty()) m_willClose = true;
    toastItems->SetItems(m_dataList);
}

void ToastUI::OnFrame() {
    ViewControllerInModal::OnFrame();
    if (m_isClosing) return;
    if (m_willClose) {
        m_isClosing = true;
        OnBackPressed(true);
    } else if (!CheckValidState()) {
        m_willClose = true;
    }
}

void ToastUI::OnClickItem(int index, ToastDataRef data) {
    if (!data) return;
    if (std::ranges::find(m_dataList, data) != m_dataList.end()) data->ClickToast();
    ToastManager::Instance()->ClearNewToast(data);
    Remove(data);
}

void ToastUI::OnCheckToast(ToastDataRef data, ToastEnd end) {
    if (std::ranges::find(m_dataList, data) != m_dataList.end()) data->SkipToast(end);
    Remove(data);
}

void ToastUI::Remove(const ToastDataRef& data) {
    std::erase(m_dataList, data);
    if (m_dataList.empty())
        m_willClose = true;
    else
        toastItems->SetItems(m_dataList);
}

void ToastUI::OnBackPressed(bool pressed) {
    const Ref<ToastManager> toasts = ToastManager::Instance();
    m_dataList = toasts->GetSortedNewToastList();
    for (const ToastDataRef& data : std::vector(m_dataList))
        data->SkipToast(ToastEnd::Dismissed);
    toasts->ClearNewToastList();
    Close();
}

void ToastUI::Close(Tween tween) {
    m_isClosing = true;
    ViewControllerInModal::Close(tween);
}

// A card

bool ToastItem::Set() {
    const ToastDataRef toast = Data();
    if (!toast) return false;
    toastTypeObjSelector.Set(toast->toastType);
    Parts::SetPicture(portrait, toast->portrait);
    Parts::SetText(titleText, toast->title);
    Parts::SetPlayersText(desc1Text, toast->desc1); // it names another player
    Parts::SetText(desc2Text, toast->desc2);
    UpdateElapsedTimeText();
    m_life = toast->GetPopupTime();
    if (m_life <= 0.0f) ToastManager::Instance()->InvokeOnCheckToast(toast, ToastEnd::TimedOut);
    return true;
}

void ToastItem::OnFrame() {
    SetToAllComponentItemDataComponents::OnFrame();
    UpdateElapsedTimeText();
    if (m_life <= 0.0f) return;
    m_life -= engine::Clock::UnscaledDelta();
    if (m_life <= 0.0f) Hide(ToastEnd::TimedOut);
}

void ToastItem::UpdateElapsedTimeText() {
    const ToastDataRef toast = Data();
    if (!elapsedTimeText || !toast || toast->receiveTime == 0) return;
    const StringMng& texts = StringMng::Instance();
    const std::int64_t elapsed = TimeManager::Instance()->now() - toast->receiveTime;
    std::string text;
    if (toast->toastType == ToastType::WantedDungeon && elapsed > 0) {
        text = texts.GetFormattedString("WANTED_TOAST_TIME", elapsed / 60);
    } else if (toast->toastType == ToastType::FriendlyMatchRequest) {
        const std::int64_t wait = SundriesFunc::GetGameConfigInt("FR_PVP_MATCH_WATING_TIME");
        const std::int64_t left = std::max<std::int64_t>(0, wait - elapsed);
        text = texts.GetFormattedString("PVP_FB_REQUEST_TIMER", left / 60, left % 60);
    }
    elapsedTimeText->SetText(std::move(text));
}

void ToastItem::Hide(ToastEnd end) {
    if (!m_hiding.IsRunning()) m_hiding = StartRoutine(PlayHideAnimation(end));
}

engine::Routine ToastItem::PlayHideAnimation(ToastEnd end) {
    const ToastDataRef toast = Data();
    if (audioClip) SoundMng::Instance().PlaySound(audioClip);
    if (animationPlayer) co_await animationPlayer->PlayForwardByCoroutine(hideAnimationName);
    if (toast) ToastManager::Instance()->InvokeOnCheckToast(toast, end);
}

void ToastItem::OnPause(bool paused) {
    const ToastDataRef toast = Data();
    if (paused && toast && toast->toastType == ToastType::FriendlyMatchRequest)
        ToastManager::Instance()->InvokeOnCheckToast(toast, ToastEnd::Dismissed);
}

void ToastItem::OnBeginDrag(const engine::PointerEvent& event) {
    m_restX = Owner().LocalPosition().x;
    m_willHide = false;
}

void ToastItem::OnDrag(const engine::PointerEvent& event) {
    m_willHide = event.delta.x > 0.0f;
    engine::Canvas* const canvas = engine::Canvas::Around(Owner());
    const float pixels = std::max(0.0f, event.position.x - event.pressPosition.x);
    MoveTo(m_restX + pixels / (canvas ? canvas->ScaleFactor() : 1.0f));
}

void ToastItem::OnEndDrag(const engine::PointerEvent& event) {
    if (m_willHide)
        Hide(ToastEnd::Dismissed);
    else
        MoveTo(m_restX);
}

void ToastItem::MoveTo(float x) {
    const engine::Vector3& position = Owner().LocalPosition();
    Owner().SetLocalPosition({x, position.y, position.z});
}

} // namespace game
