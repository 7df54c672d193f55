#include "screens/gacha/directing/GachaDirectingUI.h"

#include "camera/input/Gestures.h"
#include "screens/gacha/directing/QZGachaStage.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

using engine::Ref;

CLASS_TABLE(GachaDirectingUI, NEEDED_FIELD(skipButton), NEEDED_FIELD(nextButton), NEEDED_FIELD(backGroundSkipButton),
            NEEDED_FIELD(chainGachaResultUI), NEEDED_FIELD(normalGachaResultUI), METHOD(OnClickStart),
            METHOD(OnClickSkip), METHOD(OnClickNext), METHOD(OnClickExit))
CLASS_TABLE(GachaTurnUI, FIELD(gestureBase))

engine::Routine GachaDirectingUI::Open(std::function<void(Ref<GachaDirectingUI>)> openCallback) {
    const Ref<GachaDirectingUI> view = co_await CreateUIViewAsyncOperation<GachaDirectingUI>::Start();
    if (const Ref<QZGachaStage> stage = QZGachaStage::Current()) co_await stage->creatingDirecting();
    if (view) view->Open(Tween::Yes, ShowNow::Yes);
    if (openCallback) openCallback(view);
}

void GachaDirectingUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) return;
    ShowButtons(false); // until the show has been made
    ShowStep(Step::None);
}

void GachaDirectingUI::OnFrame() {
    Base::OnFrame();
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    // A script may open this view where no show can come, and without one it has no button.
    if (const Ref<QZGachaStage> stage = QZGachaStage::Current(); (!stage || stage->LacksDirecting()) && IsShown())
        Leave();
    else if (show && show->step() != currentStep)
        ShowStep(show->step());
}

void GachaDirectingUI::ShowStep(Step step) {
    currentStep = step;
    m_showingButtons.Stop();
    backGroundSkipButton->SetActive(step == Step::Init);
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    switch (step) {
    case Step::None:
        return;
    case Step::Init:
        skipButton->SetActive(true);
        return nextButton->SetActive(false);
    case Step::PreGesture:
    case Step::SkipInit:
    case Step::Gesture:
    case Step::FinishGesture:
    case Step::Next:
        return ShowButtons(false);
    case Step::Start:
        m_showingButtons = StartRoutine(ShowButtonsLater());
        return;
    case Step::End:
        return ShowButtons(!show->IsNewCharacter());
    case Step::Result:
        ShowButtons(false);
        return (show->newFennikList().size() > 1 ? chainGachaResultUI : normalGachaResultUI)->SetActive(true);
    case Step::Exit:
        ShowButtons(false);
        chainGachaResultUI->SetActive(false);
        return normalGachaResultUI->SetActive(false);
    case Step::CloseUI:
        return Leave();
    }
}

void GachaDirectingUI::ShowButtons(bool show) const {
    skipButton->SetActive(show);
    nextButton->SetActive(show);
}

engine::Routine GachaDirectingUI::ShowButtonsLater() {
    co_await engine::WaitSeconds(2.0f);
    ShowButtons(true);
    backGroundSkipButton->SetActive(false);
}

void GachaDirectingUI::ChangeStep(Step step) {
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    if (!show || show->step() == step) return;
    // Who taps on waits no longer than who taps once.
    if (m_changingStep.IsRunning() && m_wish.step == step && m_wish.HoldsAt(show->step())) return;
    m_changingStep.Stop();
    m_wish = {.step = step, .askedAt = show->step()};
    m_changingStep = StartRoutine(ChangeStepLater(m_wish));
}

engine::Routine GachaDirectingUI::ChangeStepLater(Wish wish) {
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    co_await engine::WaitSeconds(0.2f);
    if (show && wish.HoldsAt(show->step())) show->SetStep(wish.step);
}

void GachaDirectingUI::Leave() {
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnDestroyGachaDirecting);
    Close(Tween::No);
    // The screen comes back at once: it has to hear the reply to a step-up that was bought just now.
    const Ref<ViewController> screen = SundriesFunc::FindUIView("GachaUI");
    if (!QZGachaStage::Current() || (screen && !screen->IsClosing())) return;
    if (const Ref<ViewController> made = CreateUIView<ViewController>("GachaUI")) made->Open();
}

void GachaDirectingUI::OnClickStart() {
    if (GachaDirectingCutScene::currentScene)
        ChangeStep(Step::Start);
    else
        OnClickExit();
}

void GachaDirectingUI::OnClickNext() {
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    if (!show) return OnClickExit();
    if (show->step() != Step::Result) ChangeStep(show->step() == Step::Start ? Step::End : Step::Next);
}

void GachaDirectingUI::OnClickSkip() {
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    if (!show) return OnClickExit();
    const Step step = show->step();
    if (step == Step::None || step == Step::PreGesture || step == Step::Result || show->waitNextStep()) return;
    ChangeStep(step == Step::Init ? Step::SkipInit : Step::Result);
}

void GachaDirectingUI::OnClickExit() {
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    if (!show) return Leave();
    if (show->sequenceGacha) return; // the next step is agreed on, and the exit is about to begin
    const Action end{show, [show] {
                         show->goodsInfo = nullptr;
                         show->sequenceGacha = false;
                         show->SetStep(Step::Exit);
                     }};
    const ShopTF::GoodsRef drawn = show->goodsInfo;
    if (!drawn || drawn->stepUp <= 0 || drawn->stepUpNextBuyGoodsID <= 0 || drawn->stepUp >= drawn->lastStep)
        return end();

    ShopTF& shop = Holder<ShopTF>();
    const ShopTF::GoodsRef next = shop.GetShopGoodsInfo(drawn->stepUpNextBuyGoodsID);
    if (!next) return end();
    const Action drawNext{this, [this, show, next] {
                              if (!show) return;
                              show->goodsInfo = next;
                              show->sequenceGacha = true;
                              ChangeStep(Step::Exit);
                          }};
    shop.ShowBuyPopup(next, drawNext, end, false);
}

void GachaDirectingUI::OnBackPressed(bool pressed) {
    const Ref<GachaDirectingCutScene> show = GachaDirectingCutScene::currentScene;
    if (!pressed || !show) return;
    if (show->step() == Step::Result)
        OnClickExit();
    else if (show->step() == Step::Start || (show->step() == Step::End && !show->IsNewCharacter()))
        OnClickNext();
}

// The lever's area

engine::Routine GachaTurnUI::OpenMine(std::function<void(const Ref<GachaTurnUI>&)> callback) {
    const Ref<GachaTurnUI> view = co_await CreateUIViewAsyncOperation<GachaTurnUI>::Start();
    if (callback) callback(view);
    if (view) view->Open();
}

Ref<GachaTurnUI> GachaTurnUI::OpenMine(ShowNow show) {
    const Ref<GachaTurnUI> view = CreateUIView<GachaTurnUI>();
    if (view && show == ShowNow::Yes) view->Open();
    if (view && show == ShowNow::No) view->Owner().SetActive(false);
    return view;
}

void GachaTurnUI::AddGestureEvent(Listener listener) {
    if (gestureBase) gestureBase->onApplyGesture.Add(std::move(listener));
}

void GachaTurnUI::RemoveGestureEvent(const Listener& listener) {
    if (gestureBase) gestureBase->onApplyGesture.Remove(listener);
}

} // namespace game
