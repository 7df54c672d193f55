/// Beside the profile's buttons for a new name and a new message: they open the popup, check the text and send it.
#pragma once

#include "net/http/Listening.h"
#include "ui/parts/popups/ChangeTextPopup.h"

namespace game {

/// Hears the server's reply.
class AskChangeUserText : public Listening<OpenChangeTextPopup> {
    ENGINE_CLASS(AskChangeUserText, Listening<OpenChangeTextPopup>)
};

class AskChangeUserNickname : public AskChangeUserText {
    ENGINE_CLASS(AskChangeUserNickname, AskChangeUserText)

protected:
    void Ask() override;
    bool Check(std::string& errorCode) override;
    void OnAsk(const HttpResponsePacket& response) override { Base::OnAsk(response); }
    std::string initialText() const override;
};

class AskChangeUserIntroMessage : public AskChangeUserText {
    ENGINE_CLASS(AskChangeUserIntroMessage, AskChangeUserText)

protected:
    /// The text goes as it was typed, with its spaces.
    void Ask() override;
    bool Check(std::string& errorCode) override;
    void OnAsk(const HttpResponsePacket& response) override { Base::OnAsk(response); }
    std::string initialText() const override;
};

} // namespace game
