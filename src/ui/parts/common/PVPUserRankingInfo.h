/// A player's trophy and points, on the top bar and in profiles. It explains itself while it is pressed.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/common/PVPUserTier.h"

namespace game {

struct PVPUserRank;

class PVPUserRankingInfo : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(PVPUserRankingInfo, BindFiendsByViewTableEditor)

public:
    /// What a player without a standing is shown with.
    enum class IfEmpty { NoTier, LowestTier };

    void Set(const std::shared_ptr<PVPUserRank>& rankInfo, IfEmpty ifEmpty = IfEmpty::NoTier);
    void Set(std::int32_t tier, std::int32_t tierScore);

    void OnLongPress(engine::Ref<engine::CanvasRect> rt);
    void OnLongPressCancel();
    /// Leads to the choice of a kind of match, or says that it isn't open yet.
    void OnClickMoveTallyforge();

    /// Tells whether there is a tier to show.
    engine::BoundEvent<bool> onCompleteSet;

private:
    engine::Ref<PVPUserTierIcon> tierIcon;
    engine::Ref<LocalizeText> tierScoreText;

    std::int32_t curTier = 0;
    std::int32_t curTierScore = 0;
};

class PVPUserRankingInfoPrefabParts : public PrefabPartsWithType<PVPUserRankingInfo> {
    ENGINE_CLASS(PVPUserRankingInfoPrefabParts, PrefabPartsWithType<PVPUserRankingInfo>)

public:
    void OnSetSuccess(bool succeeded) { onSetSuccess.Call(succeeded); }

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    engine::BoundEvent<bool> onSetSuccess;
};

} // namespace game
