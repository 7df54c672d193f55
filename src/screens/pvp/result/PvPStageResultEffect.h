/// Rolls the player's points to their new value, digit by digit, and shows a rise to a higher tier.
#pragma once

#include "battle/flow/BattleTypes.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/common/PVPUserTier.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

struct PvPStageClearResultInfo;

class PvPStageResultEffect : public ViewControllerInMain {
    ENGINE_CLASS(PvPStageResultEffect, ViewControllerInMain)

public:
    /// How many of the last digits roll, of the old number and of the new one.
    struct Roll {
        static Roll Between(std::int64_t before, std::int64_t after);

        std::size_t leaving = 0;
        std::size_t coming = 0;
    };

    /// Whether the match that has just ended has raised the player's tier.
    static bool IsTierUp();
    /// For its clips, when the digits have rolled.
    void OnScoreEffectComplete();
    bool TakesEachTap() const override { return true; }

protected:
    void OnViewWillAppear(bool first) override;

private:
    using Objects = std::vector<engine::Ref<engine::GameObject>>;
    /// The clips of its template, in their order.
    enum class Clip { TierUp, Win, Lose, Draw, LiveWin, LiveLose, LiveDraw };

    static Clip ClipFor(BattleResultType resultType);
    void ShowTiers(const PvPStageClearResultInfo& result, std::int32_t tier, BattleResultType resultType);
    void SetEffectAndPointText(BattleResultType resultType, std::int32_t change);

    engine::Ref<engine::ClipPlayer> anim;
    engine::Ref<LocalizeText> pointText;
    std::vector<engine::Ref<PVPUserTierIcon>> tierIcons;
    std::vector<engine::Ref<PVPUserTierIcon>> tierUpIcons;
    engine::Ref<LocalizeText> winModifyPointText;
    engine::Ref<LocalizeText> loseModifyPointText;
    engine::Ref<LocalizeText> tierUpText;
    // One for each digit, the units' first.
    Objects scoreStartEffects;
    Objects scoreUpEffects;
    Objects scoreDownEffects;
    // These keep the places of the digits that stand still.
    Objects scoreStartEffectsDummy;
    Objects scoreUpEffectDummy;
    Objects scoreDownEffectDummy;

    std::int32_t point = 0;
};

} // namespace game
