/// A box with a title, a message and up to two buttons, each of which closes it. Boxes wait for one another.
#pragma once

#include "core/ComponentEx.h"

#include <functional>
#include <string>

namespace game {

class MessageBox : public ComponentEx {
    ENGINE_CLASS(MessageBox, ComponentEx)

public:
    using Action = std::function<void()>;

    /// One button. An empty text of it reads "OK" in the player's language.
    static void Show(const std::string& title, const std::string& message, const std::string& okButton = {},
                     Action onClickOK = nullptr);
    /// Two buttons, in the built-in template: works before anything is downloaded. Empty texts read "OK" and "Close".
    static void ShowSelectionInBuild(const std::string& title, const std::string& message, const std::string& okButton,
                                     Action onClickOK, const std::string& noButton, Action onClickNO);
    /// One button in the built-in template; the texts are ids of built-in texts.
    static void ShowBuiltIn(const std::string& title, const std::string& message, const std::string& okButton,
                            Action onClickOK = nullptr);

    /// The box that the player sees; absent when none is open.
    static engine::Ref<MessageBox> openedView();
    /// Closes the open box and forgets those that wait. No button's action runs.
    static void Clear();

    const std::string& title() const { return m_title; }
    const std::string& message() const { return m_message; }

    void OnClickPositiveButton();
    void OnClickNegativeButton();

private:
    static engine::Ref<MessageBox> Queue(const std::string& title, const std::string& message);
    void Close(const Action& action);

    std::string m_title;
    std::string m_message;
    Action m_positiveButtonCallback;
    Action m_negativeButtonCallback;
    bool m_shownNegativeButton = false;
};

} // namespace game
