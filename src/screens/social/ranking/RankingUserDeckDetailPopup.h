/// The deck with which a ranked player cleared a stage.
#pragma once

#include "records/UserInfoData.h"
#include "screens/social/ranking/RankingPopup.h"

namespace game {

class SetToAllUserInfoComponents;
struct ClearDeck;

namespace Parts::Medals {
class DeckUserPrefabParts;
}
namespace Parts::Stages {
class StageName;
}

struct RankingUserDeckDetailData : IViewControllerData {
    std::string viewName() const override { return "RankingUserDeckDetailPopup"; }
    bool has() const override { return clearDeck != nullptr; }

    std::shared_ptr<ClearDeck> clearDeck;
    RankingCategoryData categoryData;
    UserInfoData userInfoData;
};

class RankingUserDeckDetailPopup : public ViewControllerInWithData<RankingUserDeckDetailData> {
    ENGINE_CLASS(RankingUserDeckDetailPopup, ViewControllerInWithData<RankingUserDeckDetailData>)

public:
    using ViewControllerData = RankingUserDeckDetailData;

    /// Asks the server for the deck; nothing opens if that fails.
    static engine::Routine OpenMine(RankingPopup::TabType tab, RankingCategoryData category, UserInfoData user);

    /// Fills it, or closes it when the data is refused.
    bool SetData(std::shared_ptr<const IViewControllerData> data) override;

protected:
    void OnViewDidAppear(bool first) override;
    void OnViewDestroy() override;

private:
    engine::Ref<LocalizeText> title;
    engine::Ref<SetToAllUserInfoComponents> setToUserInfo;
    engine::Ref<Parts::Stages::StageName> categoryName;
    engine::Ref<Parts::Medals::DeckUserPrefabParts> deckPrefabParts;

    bool m_isInited = false;
};

} // namespace game
