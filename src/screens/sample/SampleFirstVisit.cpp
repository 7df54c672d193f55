#include "state/UserInfoTF.h"
#include "triggers/Holder.h"
#include "ui/framework/manager/Manager.h"

namespace game {

/// Stands in the lobby's scene, and sends an account that has no avatar on to make one.
// TODO: leave this to the tutorial's quest script, once the sample has one.
class SampleFirstVisit : public engine::Component {
    ENGINE_CLASS(SampleFirstVisit, engine::Component)

protected:
    void OnFirstFrame() override {
        if (UserInfoTF::login && !Holder<UserInfoTF>().IsAccountCreated())
            UI::Manager::LoadSceneAsync("CustomizeScene");
    }
};

CLASS_TABLE(SampleFirstVisit)

} // namespace game
