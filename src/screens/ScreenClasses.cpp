#include "screens/ScreenClasses.h"

#include "screens/lobby/LobbyUI.h"
#include "screens/sample/SampleLobby.h"
#include "screens/title/PatchInWebToonUI.h"
#include "screens/title/Title.h"

namespace game {

void RegisterScreenClasses() {
    static const engine::ClassTable* const classes[] = {
        &Title::Class(),         &TitleScene::Class(),    &PatchInWebToonUI::Class(),
        &LobbyUI::Class(),       &SampleMedals::Class(),  &SampleMedal::Class(),
        &SampleMedalUI::Class(), &SampleNotices::Class(), &SampleBattleUI::Class()};
    engine::Classes::Register(classes);
}

} // namespace game
