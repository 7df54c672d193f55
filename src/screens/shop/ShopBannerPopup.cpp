#include "screens/shop/ShopBannerPopup.h"

#include "assets/atlases/LoadAsyncImage.h"
#include "core/scene/CurrentScene.h"
#include "core/time/TimeManager.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/framework/widgets/RemainingTimeText.h"

namespace game {

// clang-format off
CLASS_TABLE(ShopBannerPopup,
    NEEDED_FIELD(txtTitle), NEEDED_FIELD(txtDesc), NEEDED_FIELD(imgMain), NEEDED_FIELD(remainTime),
    METHOD(OnClickClose), METHOD(OnClickBuy),
    READ_ONLY_PROPERTY(CheckOpen), TRIGGER_ACCESS,
    WRITE_ONLY_PROPERTY(OpenByTrigger, SetOpenByTrigger), TRIGGER_ACCESS,
    VARIABLE_PROPERTY(waitForClose), TRIGGER_ACCESS)
// clang-format on

namespace {

/// Runs the step when the player comes back from another screen. A link home makes the lobby's screen anew.
engine::Routine CallAfterDetour(Action step) {
    const CurrentScene scene;
    const auto screenClass = [] {
        const engine::Ref<ViewController> screen = UI::Manager::main()->CurrentView();
        return screen ? &screen->GetClass() : nullptr;
    };
    const auto isAway = [&, left = screenClass()] { return screenClass() != left; };
    while (!scene.IsOver() && !isAway())
        co_await engine::NextFrame();
    while (!scene.IsOver() && isAway())
        co_await engine::NextFrame();
    if (!scene.IsOver()) step();
}

} // namespace

engine::Routine ShopBannerPopup::Show(std::shared_ptr<ShopPopupInfo> info, Action close) {
    const CurrentScene scene;
    const engine::Ref<ShopBannerPopup> popup = co_await CreateUIViewAsyncOperation<ShopBannerPopup>::Start();
    if (!popup && !scene.IsOver()) close();
    if (!popup) co_return;
    popup->SetData(*info, std::move(close));
    popup->Open();
}

bool ShopBannerPopup::CheckOpen() {
    return Holder<ShopTF>().openPopupInfo != nullptr;
}

void ShopBannerPopup::Show(Tween tween, Action mainViewCallback, Action callback) {
    Base::Show(tween, std::move(mainViewCallback), std::move(callback));
    if (!std::exchange(openByTrigger, false)) return;
    if (const auto info = std::exchange(Holder<ShopTF>().openPopupInfo, nullptr)) SetData(*info, {});
    callbackClose = {this, [this] { waitForClose = true; }};
}

void ShopBannerPopup::SetData(const ShopPopupInfo& info, Action close) {
    currentGoods = Holder<ShopTF>().GetShopGoodsInfo(info.gID);
    if (currentGoods) {
        txtTitle->SetTextByTableID(currentGoods->name);
        txtDesc->SetTextByTableID(currentGoods->desc);
        imgMain->LoadAndSetPortrait(SundriesFunc::GetAssetPath(info.pImg, ".png"));
        remainTime->SetTargetTime(info.vlt);
    }
    m_validUntil = info.vlt;
    waitForClose = false;
    callbackClose = std::move(close);
}

Action ShopBannerPopup::LeaveStep() const {
    return [validUntil = m_validUntil, close = callbackClose] {
        if (ServerNow() >= validUntil) return close();
        MessageBox::Show(StringMng::Get("POP_GOODS_INFO_TITLE"), StringMng::Get("POP_GOODS_INFO_MSG"), "", close);
    };
}

void ShopBannerPopup::Close(Tween tween) {
    if (IsClosing()) return Base::Close(tween); // the first answer stands
    const Action leave = LeaveStep();
    Base::Close(tween);
    leave();
}

void ShopBannerPopup::OnClickBuy() {
    if (ServerNow() >= m_validUntil) {
        MessageBox::Refuse(StringMng::Get("SHOP_CASH_BUY_POP_TITLE"), StringMng::Get("SHOP_BUY_FAIL_4"));
        return Close();
    }
    if (!currentGoods || !CloseIfPossible()) return;
    // The question may lead to the shop for more crystals, and nobody answers it then.
    engine::RoutineHandle detour = engine::AsyncStepExecutor::Start(CallAfterDetour(callbackClose));
    const auto unlessGone = [&](Action step) {
        return [detour, step = std::move(step)]() mutable {
            if (!detour.IsRunning()) return;
            detour.Stop();
            step();
        };
    };
    Holder<ShopTF>().ShowBuyPopup(currentGoods, unlessGone(callbackClose), unlessGone(LeaveStep()), true);
}

} // namespace game
