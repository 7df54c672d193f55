/// The bar along the top of most screens: the player's picture, name, level and wealth.
#pragma once

#include "ui/parts/wealth/WealthItem.h"

#include <limits>

namespace game {

class PVPUserRankingInfoPrefabParts;
class UserAvatarThumbnailPrefabParts;

class TopUI : public engine::Component {
    ENGINE_CLASS(TopUI, engine::Component)

public:
    void ShowEnergy(bool shows);
    void ShowPVPBattery(bool shows);
    void ShowGold(bool shows);
    void ShowCash(bool shows);
    /// Name, frame, level and experience. The currencies look after themselves.
    void Set(Animate animate);

protected:
    void OnEnable() override;
    void OnFirstFrame() override { Set(Animate::No); }
    void OnFrame() override { Set(Animate::Yes); }

private:
    engine::Ref<engine::GameObject> staminaRoot;
    engine::Ref<engine::GameObject> pvpBatteryRoot;
    engine::Ref<engine::GameObject> goldRoot;
    engine::Ref<engine::GameObject> cashRoot;
    engine::Ref<LocalizeText> userNameText;
    engine::Ref<LocalizeText> levelText; // its own text is the format
    engine::Ref<WealthItem> userRoot;    // the experience
    engine::Ref<UserAvatarThumbnailPrefabParts> userThumbnail;
    engine::Ref<engine::GameObject> pvpRoot;
    engine::Ref<PVPUserRankingInfoPrefabParts> pvpTierTrophy;

    std::int32_t m_storeLevel = std::numeric_limits<std::int32_t>::min();
    std::int32_t m_shownFrameID = 0;
};

class TopUIPrefabParts : public PrefabPartsWithType<TopUI> {
    ENGINE_CLASS(TopUIPrefabParts, PrefabPartsWithType<TopUI>)

protected:
    bool OnCreateParts() override;

private:
    bool showEnergy = true;
    bool showPVPBattery = true;
    bool showGold = true;
    bool showCash = true;
};

} // namespace game
