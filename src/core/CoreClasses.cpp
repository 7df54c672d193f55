/*
 * Lists the class tables of the core folder's classes and hands them to the engine's registry in
 * one call.
 */
#include "core/CoreClasses.h"

#include "core/CustomEventManager.h"
#include "core/MainFrame.h"
#include "core/SceneRoots.h"
#include "core/VariableFrameRateControl.h"
#include "core/config/MainFrameSettings.h"
#include "core/log/DeviceException.h"
#include "core/sound/MusicComponents.h"
#include "core/sound/SoundComponents.h"
#include "core/time/TimeManager.h"
#include "core/util/EngineEventListener.h"

namespace game {

// A class of this folder that a template, scene or data asset names needs a row here, with its
// header included above. ComponentEx, the common base, has none.
void RegisterCoreClasses() {
    // Being static, the array is filled at the first call and not while the process loads, so it
    // doesn't depend on the order in which source files set up their statics. It also stays valid
    // after the call, should the registry keep the pointers.
    static const engine::ClassTable* const classes[] = {&CustomEventManager::Class(),
                                                        &CustomEventDispatcher::Class(),
                                                        &TimeManager::Class(),
                                                        &VariableFrameRateControl::Class(),
                                                        &MainFrameSettings::Class(),
                                                        &DeviceException::Class(),
                                                        &EngineEventListener::Class(),
                                                        &ObjectActiveDeactiveImp::Class(),
                                                        &MainFrame::Class(),
                                                        &FirstScene::Class(),
                                                        &LobbyScene::Class(),
                                                        &BattleScene::Class(),
                                                        &PlayBGM::Class(),
                                                        &PlayBGMInView::Class(),
                                                        &PlayBGMInViewAfterCloseOtherView::Class(),
                                                        &PlayBGMInViewDayAndNight::Class(),
                                                        &PlayBGMInViewLobbySetEffect::Class(),
                                                        &StopBGMInView::Class(),
                                                        &PlaySoundInActive::Class(),
                                                        &PlaySoundInDeactive::Class(),
                                                        &PlaySoundOnEvent::Class(),
                                                        &ClickSoundByActive::Class()};
    // The length comes from the array itself, so a new row needs no count to be changed. A second
    // call would pass the same rows again.
    engine::Classes::Register(classes);
}

} // namespace game
