/// Small components for screens that show something of the player's profile.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "net/http/MessageListener.h"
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
class OnChangeUserRepresentativeMedal : public BindFiendsByViewTableEditor, public IMessageListener {
    ENGINE_CLASS(OnChangeUserRepresentativeMedal, BindFiendsByViewTableEditor)

public:
    MessageListener* Listener() override { return m_listener.get(); }

    engine::BoundEvent<unique::id> onChangeUserRepresentativeMedal; ///< Zero for no medal.
    engine::BoundEvent<> onFailedChangeUserRepresentativeMedal;

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnReceive(const ChangeUserRepresentativeMedalResponse& response);

    std::unique_ptr<MessageListener> m_listener;
};

} // namespace game
