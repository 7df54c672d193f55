/// The notice of maintenance. Closing it leads back to the title, which looks again whether the game is open.
#pragma once

#include "ui/framework/making/OpenAndWait.h"

namespace game {

class LocalizeText;

class NoticePopup : public ViewControllerInMain {
    ENGINE_CLASS(NoticePopup, ViewControllerInMain)

public:
    class OpenAndWaitAsyncOperation;
    /// Makes that operation and executes it. It ends when the player has closed the notice.
    static std::shared_ptr<engine::AsyncOperation> OpenAndWait(std::string message);

    /// False without a label.
    bool SetMessage(std::string message);
    engine::Ref<LocalizeText> messageText() const { return m_MessageText; }

    void Close(Tween tween = Tween::Yes) override;
    bool CanComeBack() const override { return false; }

private:
    engine::Ref<LocalizeText> m_MessageText;
};

class NoticePopup::OpenAndWaitAsyncOperation : public OpenAndWaitViewControllerAsyncOperation<NoticePopup> {
public:
    explicit OpenAndWaitAsyncOperation(std::string message) : m_message(std::move(message)) {}

protected:
    void SetBeforeOpen(NoticePopup& made) override { made.SetMessage(m_message); }

private:
    std::string m_message;
};

} // namespace game
