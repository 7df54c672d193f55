/*
 * Fills a trigger registry by calling one function for each family of events, conditions and
 * actions. The macro declares each function right where it is called, so a family needs a line
 * here and a definition elsewhere, but no header. Families for stages, quests and guides go in
 * before those for units' minds and auto-play. A misspelled family name still compiles and fails
 * only at link time.
 */
#include "triggers/TriggerFamilies.h"

namespace game {

/// Declares a family's function and calls it.
#define FAMILY(Register)                                                                                               \
    void Register(TriggerRegistry&);                                                                                   \
    Register(registry)

// The order matters only for a name that two classes have: the first keeps it.
void RegisterTriggerFamilies(TriggerRegistry& registry) {
    // Events.
    FAMILY(RegisterGeneralEvents);
    // A function declared inside a block belongs to the innermost enclosing namespace, so each
    // family's definition must sit directly in game with external linkage. In an unnamed namespace
    // it would not be found by the linker.
    FAMILY(RegisterAreaEvents);
    FAMILY(RegisterViewEvents);
    FAMILY(RegisterQuestEvents);
    FAMILY(RegisterBuiltInEvents);

    // Conditions.
    FAMILY(RegisterValueConditions);
    FAMILY(RegisterBattleConditions);
    FAMILY(RegisterProgressConditions);
    FAMILY(RegisterViewConditions);

    // Actions of stages.
    FAMILY(RegisterValueActions);
    FAMILY(RegisterWaitActions);
    FAMILY(RegisterSignalActions);
    FAMILY(RegisterSceneActions);
    FAMILY(RegisterRequestActions);
    FAMILY(RegisterViewActions);
    FAMILY(RegisterPopupActions);
    FAMILY(RegisterPresentationActions);
    FAMILY(RegisterCutsceneActions);
    FAMILY(RegisterEffectActions);
    FAMILY(RegisterMovieActions);
    FAMILY(RegisterCreationActions);
    FAMILY(RegisterPlacementActions);
    FAMILY(RegisterCommandActions);
    FAMILY(RegisterSwitchActions);
    FAMILY(RegisterStatusActions);
    FAMILY(RegisterBattleActions);
    FAMILY(RegisterGaugeAndLinkActions);
    FAMILY(RegisterLobbyActions);

    // Actions of quests.
    FAMILY(RegisterQuestActions);

    // Guides.
    FAMILY(RegisterOverlayActions);
    FAMILY(RegisterHighlightActions);
    FAMILY(RegisterDragActions);

    // The minds of units.
    FAMILY(RegisterAIEvents);
    // These come after the general conditions, so a name shared with RegisterValueConditions, for
    // example, would stay with the class registered there.
    FAMILY(RegisterAISearchConditions);
    FAMILY(RegisterAIUnitConditions);
    FAMILY(RegisterAITargetActions);
    FAMILY(RegisterAICommandActions);
    FAMILY(RegisterAIStateActions);
    FAMILY(RegisterAIFlowActions);
    FAMILY(RegisterAIViewActions);

    // Auto-play.
    FAMILY(RegisterUserEvents);
    FAMILY(RegisterUserConditions);
    FAMILY(RegisterUserActions);
}

#undef FAMILY

} // namespace game
