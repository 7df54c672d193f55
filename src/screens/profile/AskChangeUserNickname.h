/// Beside the profile's button for a new name.
#pragma once

#include "net/http/MessageListener.h"
#include "ui/parts/popups/ChangeTextPopup.h"

namespace game {

class AskChangeUserNickname : public OpenChangeTextPopup, public IMessageListener {
    ENGINE_CLASS(AskChangeUserNickname, OpenChangeTextPopup)

public:
    MessageListener* Listener() override { return m_listener.get(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;

    void Ask() override;
    bool Check(std::string& errorCode) override;
    void OnAsk(const HttpResponsePacket& response) override { Base::OnAsk(response); }
    std::string initialText() const override;

private:
    std::unique_ptr<MessageListener> m_listener;
};

} // namespace game
