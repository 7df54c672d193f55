// Two small actions of any script: one closes the gauges above a group of units, one reads the link that the game was
// opened with.

#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "triggers/actions/units/UnitActions.h"

namespace game {
namespace {

/// The dead keep theirs.
struct TriggerAction_CloseUnitGaugeHUD : UnitGroupAction {
    bool Doing() override {
        return !data().GroupID || ForLiving([](QZActor& unit) { unit.CloseBattleUnitGaugeHUD(); });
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
