#include "screens/lobby/menu/LobbyMarks.h"

#include "assets/loader/AssetLoads.h"
#include "core/time/TimeUtility.h"
#include "core/util/GameConfig.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/scene/Renderer.h"
#include "net/packets/MailPackets.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/quests/QuestTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/shop/ShopTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/QuestRows.h"

namespace game {

CLASS_TABLE(LobbyEventBannerIcon, FIELD(icon), METHOD(refresh), METHOD(OnRecvEventBanner),
            PROTOCOL_METHOD("GetEventBanner", Last))
CLASS_TABLE(LobbyEventListener)
CLASS_TABLE(LobbyMenuEventUI, NEEDED_FIELD(root), FIELD(categories), FIELD(CheckedSellType), METHOD(OnRefresh),
            CUSTOM_EVENT(RefreshShop, First))
CLASS_TABLE(LobbyPosterChanger, NEEDED_FIELD(render), METHOD(OnReceiveSeasonData),
            PROTOCOL_METHOD("AccessReward", Last))
CLASS_TABLE(LobbyPVPWinRewardIcon, NEEDED_FIELD(timer), NEEDED_FIELD(rewardIcon), NEEDED_FIELD(timerIcon),
            FIELD(questKey), METHOD(OnRefresh), CUSTOM_EVENT(OnLobbyViewWillAppear, First))

// LobbyEventBannerIcon

void LobbyEventBannerIcon::OnCreate() {
    ListeningComponent::OnCreate();
    SundriesFunc::SetActive(icon, false);
}

void LobbyEventBannerIcon::OnRecvEventBanner(const HttpResponsePacket& response) {
    if (response.IsSuccess()) refresh();
}

void LobbyEventBannerIcon::refresh() {
    if (const engine::Ref<EventTF> events = FindHolder<EventTF>())
        SundriesFunc::SetActive(icon, events->GetEventBannerPromotionCount() > 0);
}

// LobbyEventListener

void LobbyEventListener::OnCreate() {
    ComponentEx::OnCreate();
    CustomEventManager::Instance()->AddListener(*this);
}

void LobbyEventListener::OnDestroy() {
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    ComponentEx::OnDestroy();
}

// LobbyMenuEventUI

void LobbyMenuEventUI::OnFirstFrame() {
    LobbyEventListener::OnFirstFrame();
    CheckedEvent();
}

void LobbyMenuEventUI::CheckedEvent() {
    const engine::Ref<ShopTF> shop = FindHolder<ShopTF>();
    if (!shop) return;
    const auto isOnSale = [this](const auto& goods) {
        return goods && static_cast<std::int32_t>(goods->sellType) == CheckedSellType;
    };
    root->SetActive(std::ranges::any_of(categories, [&](TableEnum::GoodsCategory category) {
        return std::ranges::any_of(shop->GetShopGoodsListForDisplay(category), isOnSale);
    }));
}

// LobbyPosterChanger

void LobbyPosterChanger::OnCreate() {
    ListeningComponent::OnCreate();
    SetTexture();
}

void LobbyPosterChanger::OnReceiveSeasonData(const AccessRewardResponse& response) {
    if (response.IsSuccess() && response.sp && response.sp->resPath) SetTexture();
}

void LobbyPosterChanger::SetTexture() {
    const engine::Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    if (!season || !season->resPath() || season->resPath()->lobbyPoster() == assetPath) return;
    assetPath = season->resPath()->lobbyPoster();
    if (const auto picture = SundriesFunc::LoadAsset<engine::Texture>(SundriesFunc::GetAssetPath(assetPath, ".png")))
        render->OwnMaterial()->SetMainTexture(picture);
}

// LobbyPVPWinRewardIcon

/// A lobby that was covered tells that it will appear while it is still off.
void LobbyPVPWinRewardIcon::OnRefresh() {
    updateCooltimeCoruotine.Stop();
    m_isDue = !IsActiveAndEnabled();
    if (!m_isDue) updateCooltimeCoruotine = StartRoutine(UpdateCooltime());
}

void LobbyPVPWinRewardIcon::OnEnable() {
    LobbyEventListener::OnEnable();
    if (m_isDue) OnRefresh();
}

bool LobbyPVPWinRewardIcon::CheckQuestClear() const {
    const std::int32_t questID = SundriesFunc::GetGameConfigInt(questKey);
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    return !quests || !GTableMng::Instance().Key2Item<THQuestList>(questID) || quests->IsRewarded(questID);
}

engine::Routine LobbyPVPWinRewardIcon::UpdateCooltime() {
    if (!CheckQuestClear()) {
        rewardIcon->SetActive(false);
        timerIcon->SetActive(false);
        co_return;
    }
    while (true) {
        const PvPStageTF& pvp = Holder<PvPStageTF>();
        const bool isReady = pvp.syncRewards().CooltimeCheck() || pvp.asyncWinRewards().CooltimeCheck();
        rewardIcon->SetActive(isReady);
        timerIcon->SetActive(!isReady);
        if (isReady) co_return;
        const std::int64_t seconds = std::min(pvp.syncRewards().RemainTime(), pvp.asyncWinRewards().RemainTime());
        timer->SetText(TimeUtility::GetShortTimeString(seconds, TimeUtility::Digits::Two));
        co_await engine::WaitSeconds{1.0f};
    }
}

} // namespace game
