#include "screens/social/ranking/RankingUserDeckDetailPopup.h"

#include "net/http/SessionManager.h"
#include "net/packets/StagePackets.h"
#include "screens/social/OtherPlayers.h"
#include "screens/social/ranking/RankingCategory.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/families/DeckUser.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

CLASS_TABLE(RankingUserDeckDetailPopup, NEEDED_FIELD(title), NEEDED_FIELD(setToUserInfo), NEEDED_FIELD(categoryName),
            NEEDED_FIELD(deckPrefabParts))

engine::Routine RankingUserDeckDetailPopup::OpenMine(RankingPopup::TabType tab, RankingCategoryData category,
                                                     UserInfoData user) {
    const auto data = std::make_shared<ViewControllerData>();
    data->categoryData = category;
    data->userInfoData = user;
    co_await SessionManager::Instance().RequestHttpPostAsync<StageRankingUserDetailResponse>(
        StageRankingUserDetailRequest(tab, category.categoryID, user.userNo),
        [data](bool succeeded, const StageRankingUserDetailResponse& response) {
            if (succeeded) data->clearDeck = response.clearDeck;
        });
    if (!data->has()) co_return;

    if (const auto popup = co_await CreateUIViewAsyncOperation<RankingUserDeckDetailPopup>::Start();
        popup && popup->SetData(data))
        popup->Open();
}

bool RankingUserDeckDetailPopup::SetData(std::shared_ptr<const IViewControllerData> data) {
    if (!Base::SetData(std::move(data))) {
        Close();
        return false;
    }
    const ViewControllerData shown = GetDefinedData();
    const std::string name = OtherPlayers::NameInSentence(shown.userInfoData.nickName);
    Parts::SetPlayersText(title, StringMng::Instance().GetFormattedString("MURROW_RANKING_POP_DECK_INFO", name));
    ShowStageName(categoryName, shown.categoryData.categoryID);
    setToUserInfo->Set(std::make_shared<UserInfoData>(shown.userInfoData));
    deckPrefabParts->SetDeck(shown.userInfoData.userNo, shown.clearDeck->medals, shown.clearDeck->items);
    m_isInited = true;
    return true;
}

void RankingUserDeckDetailPopup::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (first && !m_isInited) Close();
}

void RankingUserDeckDetailPopup::OnViewDestroy() {
    if (deckPrefabParts && m_isInited) deckPrefabParts->Clear(true);
    Base::OnViewDestroy();
}

} // namespace game
