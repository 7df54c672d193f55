#include "screens/pvp/info/PVPInfoPopup.h"

#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/ViewInFront.h"

namespace game {

CLASS_TABLE(PVPInfoPopup, NEEDED_FIELD(tabView), FIELD(firstTab), METHOD(SetFirstTab), METHOD(WaitRequestRanking))
CLASS_TABLE(PVPInfoItemsView)
CLASS_TABLE(PvPEnemyInfoUI)

void PVPInfoPopup::Open(std::int32_t firstTab) {
    engine::AsyncStepExecutor::Start(CreateAndOpen(firstTab));
}

engine::Routine PVPInfoPopup::CreateAndOpen(std::int32_t firstTab) {
    const engine::Ref<PVPInfoPopup> popup = co_await CreateUIViewAsyncOperation<PVPInfoPopup>::Start();
    if (!popup) co_return;
    // An offer may hold the arena's news back until the next visit, which brings its own.
    if (UI::FindViewInFront<PVPInfoPopup>()) co_return popup->Destroy();
    popup->SetFirstTab(firstTab);
    popup->Open();
}

void PVPInfoPopup::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (const auto number = GetIntParameter(parameters, "tabIndex")) firstTab = std::max(*number, 0) - 1;
}

void PVPInfoPopup::WaitRequestRanking(bool first, Action done) {
    if (!first) return done();
    Holder<PvPStageTF>().RequestMatchTopRanking([done](bool) { done(); });
}

void PVPInfoPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (first) tabView->Deselect();
}

void PVPInfoPopup::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    const bool hasChosen = tabView->selectedIndex >= 0; // the player, while the ranking was on its way
    if (first && !hasChosen) tabView->SetTabByIndex(firstTab);
}

void PVPInfoPopup::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (last) tabView->Deselect();
}

} // namespace game
