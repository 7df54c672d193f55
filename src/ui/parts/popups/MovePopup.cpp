#include "ui/parts/popups/MovePopup.h"

#include "screens/deck/EditDeckUI.h"
#include "state/inventory/QZMedal.h"
#include "tables/rows/RuleGetters.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;
using TableEnum::LockState_Test;

CLASS_TABLE(MovePopup, NEEDED_FIELD(m_TitleText), NEEDED_FIELD(m_MoveButtons), FIELD(m_NoticeText), METHOD(OnClick))
CLASS_TABLE(MovePopupToUnlockMedal, FIELD(m_TitleStringKey), METHOD(OnClick), METHOD(RemoveDoneRoutes))

namespace {

constexpr const char* InventoryViewName = "InventoryUI";

bool IsUndoneInInventory(LockState_Test lockState) {
    return lockState == LockState_Test::Locked || lockState == LockState_Test::Represent;
}

} // namespace

// Any routes

engine::Routine MovePopup::OpenMovePopup(Routes routes, std::string title, std::string notice) {
    const Ref<MovePopup> popup = co_await CreateUIViewAsyncOperation<MovePopup>::Start();
    if (!popup) co_return;
    popup->Open();
    popup->SetTitle(title);
    popup->SetItems(std::move(routes));
    popup->SetNotice(notice);
}

bool MovePopup::SetTitle(const std::string& key) {
    return !key.empty() && Parts::SetTextKey(m_TitleText, key);
}

bool MovePopup::SetItems(Routes routes) {
    m_MoveButtons->SetItems(std::move(routes), ShowItems::Now, Tween::Yes);
    return true;
}

bool MovePopup::SetNotice(const std::string& key) {
    if (!Parts::Show(m_NoticeText, !key.empty())) return false;
    if (!key.empty()) m_NoticeText->SetTextByTableID(key);
    return true;
}

void MovePopup::OnClick(int, std::shared_ptr<MoveButton::ViewData> data) {
    if (data) data->Invoke();
}

// Routes that unlock a medal

MovePopupToUnlockMedal::ViewData::ViewData(const THLockStateRuleTest& row) : lockState(row.lockState) {
    key = static_cast<std::int32_t>(row.lockState);
    background = backgroundColor = MoveButton::SpriteData::HIDE;
    bullet = {MoveButton::SpriteData::ShowState::Show, std::string(row.bulletSpriteAtlasName),
              std::string(row.bulletSpriteName)};
    title = row.title;
    showGoButton = true;
    interactable = true;
}

std::vector<std::shared_ptr<MovePopupToUnlockMedal::ViewData>>
MovePopupToUnlockMedal::GetViewData(std::int32_t lockStates) {
    using enum LockState_Test;
    std::vector<std::shared_ptr<ViewData>> routes;
    for (const LockState_Test state : {Represent, Locked, LobbyDeck, PVPDefenceDeck}) {
        if ((lockStates & static_cast<std::int32_t>(state)) == 0) continue;
        if (IsUndoneInInventory(state) && UI::Manager::IsPlaying(InventoryViewName)) continue;
        if (const THLockStateRuleTest* row = THLockStateRuleTestGetter::GetItem(state))
            routes.push_back(std::make_shared<ViewData>(*row));
    }
    return routes;
}

engine::Routine MovePopupToUnlockMedal::Open(std::int32_t lockStates, unique::id medalUniqueID) {
    const std::vector<std::shared_ptr<ViewData>> routes = GetViewData(lockStates);
    if (routes.empty()) co_return;
    const Ref<MovePopup> popup = co_await CreateUIViewAsyncOperation<MovePopup>::Start();
    const Ref<MovePopupToUnlockMedal> unlocking = popup ? popup->GetComponent<MovePopupToUnlockMedal>() : nullptr;
    if (!unlocking) co_return;
    unlocking->m_medalUniqueID = medalUniqueID;
    unlocking->m_movePopup = popup;
    popup->SetTitle(unlocking->m_TitleStringKey);
    popup->SetNotice({});
    popup->Open();
    popup->SetItems(GetItems(routes));
    unlocking->m_routes = routes;
}

void MovePopupToUnlockMedal::RemoveDoneRoutes() {
    const Ref<QZMedal> medal = QZMedal::Search(m_medalUniqueID);
    const std::int32_t lockStates = medal ? medal->GetLockStatesFlag() : 0;
    const auto isDone = [lockStates](const std::shared_ptr<ViewData>& route) {
        return (lockStates & static_cast<std::int32_t>(route->lockState)) == 0;
    };
    if (std::erase_if(m_routes, isDone) == 0) return;
    if (m_routes.empty()) return m_movePopup->Close(Tween::No);
    m_movePopup->SetItems(GetItems(m_routes));
}

void MovePopupToUnlockMedal::OnClick(int, std::shared_ptr<MoveButton::ViewData> data) {
    const auto route = std::dynamic_pointer_cast<ViewData>(data);
    if (!m_movePopup || !route) return;
    if (IsUndoneInInventory(route->lockState))
        DeepLinkManager::MoveWithDeepLinkAsync(
            engine::Format("{0}?tabIndex={1}&selectedMedal={2}", InventoryViewName, 0, m_medalUniqueID.ToString()),
            Tween::Yes);
    else if (route->lockState == TableEnum::LockState_Test::PVPDefenceDeck)
        engine::AsyncStepExecutor::Start(EditDeckUI::OpenDefensePVPDeck());
    else if (route->lockState == TableEnum::LockState_Test::LobbyDeck)
        engine::AsyncStepExecutor::Start(EditDeckUI::OpenLobbyDeck());
}

} // namespace game
