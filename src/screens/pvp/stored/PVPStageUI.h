/// The last screen before a battle against a stored deck: both players and their decks, of which the player's own can
/// still be changed.
#pragma once

#include "net/http/Listening.h"
#include "screens/stage/StageReadyUI.h"

namespace game {

class PVPUser;
class UserAvatarModelPrefabParts;
struct NonSyncPVPStartResponse;

namespace Parts::Medals {
class DeckUserPrefabParts;
}

class PVPStageUIViewData : public IEditDeckUIViewData {
public:
    PVPStageUIViewData() = default;
    PVPStageUIViewData(std::int64_t userNo, TableEnum::StageDeck deck, std::int32_t stage)
        : matchingUserID(userNo), stageDeck(deck), stageID(stage), m_has(true) {}

    std::string viewName() const override { return "PVPStageUI"; }
    bool has() const override { return m_has; }

    std::int64_t matchingUserID = 0;
    TableEnum::StageDeck stageDeck{}; ///< With which the player attacks.
    std::int32_t stageID = 0;

private:
    bool m_has = false;
};

class PVPStageUI : public Listening<StageReadyUIWithData<PVPStageUIViewData>> {
    ENGINE_CLASS(PVPStageUI, Listening<StageReadyUIWithData<PVPStageUIViewData>>)

public:
    using ViewData = PVPStageUIViewData;

    using ViewController::Open;
    /// Ends when the screen is open, or can't be made.
    static engine::Routine Open(std::int64_t matchingUserID, std::int32_t stageID, TableEnum::StageDeck stageDeck);
    /// Makes the data's stage the chosen one.
    bool SetData(std::shared_ptr<const IViewControllerData> data) override;

    void OnClickStart() { StartGame(); }
    /// False when something is missing, which the player is told.
    bool StartGame();

    void ToggleShowAllMyMedals() override;

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    /// Shows whom "Start" will meet, and where.
    void ShowMatch();
    void TakeOpponentOnOffer();
    void SetMyUserInfo();
    void SetEnemyUserInfo();
    bool HasTicket() const;
    void OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response);

    engine::Ref<UserAvatarModelPrefabParts> myUserPrefabParts;
    engine::Ref<UserAvatarModelPrefabParts> enemyPrefabParts;
    engine::Ref<PVPUser> myUserInfo;
    engine::Ref<PVPUser> enemyUserInfo;
    engine::Ref<Parts::Medals::DeckUserPrefabParts> enemyDeckParts;
};

} // namespace game
