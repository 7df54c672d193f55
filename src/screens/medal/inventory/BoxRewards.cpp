#include "screens/medal/inventory/BoxRewards.h"

#include "core/CustomEventManager.h"
#include "tables/localize/StringMng.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game {

void ShowBoxRewards(const engine::Ref<ViewController>& boxPopup, const RecordList<RewardInfo>& rewards) {
    const auto finish = [boxPopup] {
        if (const auto events = CustomEventManager::Instance()) events->Dispatch(CustomEvent::Type::RefreshNewMark);
        if (boxPopup) boxPopup->Close();
    };
    RewardPopup::ShowRewards("", StringMng::Get("POPUP_TITLE_REWARD"), rewards, finish,
                             {.showNewMedalPopup = true, .showDialog = true});
}

} // namespace game
