// The views that follow an actor on the screen.

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "screens/battle/BattleUnitGaugeHUD.h"
#include "screens/battle/BattleUnitHUD.h"
#include "screens/battle/DieUnitHUD.h"
#include "screens/battle/TagTargetFollowArrowHUD.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

using engine::Ref;
using engine::Routine;

namespace {

const std::string BattleUnitHudName = "BattleUnitHUD";
constexpr int BattleUnitHudPoolSize = 10;

/// The view's Hud, opened for the actor; absent when there is no such view.
template <class Hud>
Ref<Hud> OpenHud(const Ref<View>& view, const QZActor::Actor& actor, ShowNow show) {
    const Ref<Hud> hud = view ? view->GetComponent<Hud>() : nullptr;
    if (hud) hud->Open(actor, show);
    return hud;
}

template <class Hud>
void CloseHudsOf(const QZActor& actor, Tween tween) {
    const Ref<ViewControllerStack> stack = UI::Manager::inGame();
    if (!stack) return;
    for (const auto& view : stack->GetAllPlaying(Hud::Class()))
        if (Hud* hud = view ? view->template As<Hud>() : nullptr; hud && hud->attachActor().Get() == &actor)
            hud->Close(tween);
}

/// In place of the one that the actor has already, as when it comes back from a cutscene.
template <class Hud>
void OpenHudWithArrow(const Ref<View>& view, const QZActor::Actor& actor, ShowNow show) {
    if (view) CloseHudsOf<Hud>(*actor, Tween::No);
    const Ref<Hud> hud = OpenHud<Hud>(view, actor, show);
    if (!hud) return;
    // The arrow comes from a pool with its view: whoever had it before has none any more.
    hud->followArrowHUD->Hide();
    for (const QZActor::Actor& other : Association<QZActor>::listObject)
        if (other && other->followArrowHUD == hud->followArrowHUD) other->followArrowHUD = nullptr;
    actor->followArrowHUD = hud->followArrowHUD;
}

} // namespace

void QZActor::CreateBattleUnitHUD(ShowNow show) {
    if (!needBattleUnitHUD || !UI::Manager::inGame()) return;
    const ViewPool::AddOrGetOperation taking(BattleUnitHudName, BattleUnitHudPoolSize);
    OpenHudWithArrow<BattleUnitHUD>(taking.uiView(), this, show);
}

Routine QZActor::CreateBattleUnitHUDAsync(ShowNow show) {
    if (!needBattleUnitHUD || !UI::Manager::inGame()) co_return;
    const Held<QZActor> self = this;
    const Ref<View> hud = co_await ViewPool::AddOrGetAsyncOperation::Start(
        BattleUnitHudName, BattleDeckTF::deckCount - BattleDeckTF::benchDeckCount);
    if (self)
        OpenHudWithArrow<BattleUnitHUD>(hud, self, show);
    else if (hud)
        hud->Destroy();
}

void QZActor::ShowBattleUnitHUD(bool show, Tween withTween) {
    if (show)
        CreateBattleUnitHUD(ShowNow::Yes);
    else
        CloseHudsOf<BattleUnitHUD>(*this, withTween);
}

void QZActor::CreateDieUnitHUD(ShowNow show) {
    if (UI::Manager::inGame()) OpenHudWithArrow<DieUnitHUD>(CreateUIView<DieUnitHUD>(), this, show);
}

Routine QZActor::CreateDieUnitHUDAsync() {
    if (!UI::Manager::inGame()) co_return;
    const Held<QZActor> self = this;
    const Ref<DieUnitHUD> hud = co_await CreateUIViewAsyncOperation<DieUnitHUD>::Start();
    if (self)
        OpenHudWithArrow<DieUnitHUD>(hud, self, ShowNow::Yes);
    else if (hud)
        hud->Destroy();
}

void QZActor::CreateBattleUnitGaugeHUD(const std::string& viewName) {
    if (UI::Manager::inGame())
        OpenHud<BattleUnitGaugeHUD>(ViewPool::AddOrGetOperation(viewName).uiView(), this, ShowNow::Yes);
}

void QZActor::CloseBattleUnitGaugeHUD() {
    CloseHudsOf<BattleUnitGaugeHUD>(*this, Tween::Yes);
}

} // namespace game
