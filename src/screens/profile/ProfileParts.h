/// Small components for screens that show something of the player's profile.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "net/http/Listening.h"
#include "records/UniqueId.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class LocalizeText;
struct ChangeUserRepresentativeMedalResponse;

/// The tag by which others find the player.
class UserTagUI : public engine::Component {
    ENGINE_CLASS(UserTagUI, engine::Component)

public:
    void CopyToClipboard();

protected:
    void OnFirstFrame() override;

private:
    engine::Ref<LocalizeText> userTag; // that of its own object unless set
};

/// Tells a template that the medal which stands for the player has changed, or couldn't be.
class OnChangeUserRepresentativeMedal : public Listening<BindFiendsByViewTableEditor> {
    ENGINE_CLASS(OnChangeUserRepresentativeMedal, Listening<BindFiendsByViewTableEditor>)

public:
    engine::BoundEvent<unique::id> onChangeUserRepresentativeMedal; ///< Zero for no medal.
    engine::BoundEvent<> onFailedChangeUserRepresentativeMedal;

private:
    void OnReceive(const ChangeUserRepresentativeMedalResponse& response);
};

} // namespace game
