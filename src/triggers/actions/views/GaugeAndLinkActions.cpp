/// Two small actions of any script: one closes the gauges above a group of units, one reads the link that the game was
/// opened with.

#include "battle/actors/QZActor.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {
namespace {

/// The dead keep theirs.
struct TriggerAction_CloseUnitGaugeHUD : TriggerAction {
    PARAMETERS((Variable, GroupID))
    bool Doing() override {
        if (!data().GroupID) return true;
        const auto group = triggerSystem().GetUnitListByGroupID(data().GroupID.Int());
        if (!group) return true;
        for (const unique::id& id : *group)
            if (const auto unit = QZActor::Search(id); unit && !unit->IsDie()) unit->CloseBattleUnitGaugeHUD();
        return true;
    }
};

/// Without a link the variable stays as it is.
struct TriggerAction_GetIntentDeeplink : TriggerAction {
    PARAMETERS((Variable, TargetValue), (bool, ClearSavedURI))
    bool Doing() override {
        std::string link = Plugins::utility().GetDeeplinkURI(data().ClearSavedURI);
        if (!link.empty()) data().TargetValue.Write(std::move(link));
        return true;
    }
};

} // namespace

void RegisterGaugeAndLinkActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_CloseUnitGaugeHUD, TriggerAction_GetIntentDeeplink>();
}

} // namespace game
