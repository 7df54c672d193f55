#include "ui/framework/views/ViewStackType.h"

#include "ui/framework/manager/Manager.h"

namespace game {

ENUM_TABLE(ViewStackType, MEMBER(Common), MEMBER(Main), MEMBER(InGame), MEMBER(Modal), MEMBER(Alert), MEMBER(Splash),
           MEMBER(AutoHide), MEMBER(Top))

engine::Ref<ViewControllerStack> ViewControllerStackGetter::Get(ViewStackType viewStackType) {
    switch (viewStackType) {
    case ViewStackType::Common:
        return UI::Manager::common();
    case ViewStackType::Main:
        return UI::Manager::main();
    case ViewStackType::InGame:
        return UI::Manager::inGame();
    case ViewStackType::Modal:
        return UI::Manager::modal();
    case ViewStackType::Alert:
        return UI::Manager::alert();
    case ViewStackType::Splash:
        return UI::Manager::splash();
    case ViewStackType::AutoHide:
        return UI::Manager::autoHide();
    case ViewStackType::Top:
        return UI::Manager::top();
    }
    return nullptr;
}

} // namespace game
