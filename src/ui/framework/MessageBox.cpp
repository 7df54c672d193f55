/*
 * Keeps message boxes in a queue whose front is the open one. Each Show variant makes an object
 * through Queue, then fills in the callbacks on the box that it returns. A click goes through
 * Close, which takes the box out of the queue and runs its action, so the next box moves to the
 * front.
 */
#include "ui/framework/MessageBox.h"

#include "engine/base/Log.h"
#include "tables/localize/StringMng.h"

#include <vector>

namespace game {

namespace {

std::vector<engine::Ref<MessageBox>> g_queue; // the first is open

} // namespace

CLASS_TABLE(MessageBox, METHOD(OnClickPositiveButton), METHOD(OnClickNegativeButton))

void MessageBox::Show(const std::string& title, const std::string& message, const std::string& okButton,
                      Action onClickOK) {
    Queue(title, message)->m_positiveButtonCallback = std::move(onClickOK);
}

void MessageBox::ShowSelectionInBuild(const std::string& title, const std::string& message, const std::string& okButton,
                                      Action onClickOK, const std::string& noButton, Action onClickNO) {
    const engine::Ref<MessageBox> box = Queue(title, message);
    box->m_positiveButtonCallback = std::move(onClickOK);
    box->m_negativeButtonCallback = std::move(onClickNO);
    // Without this flag OnClickNegativeButton does nothing, so a box from Show can only be closed
    // by its positive button or by Clear.
    box->m_shownNegativeButton = true;
}

void MessageBox::ShowBuiltIn(const std::string& title, const std::string& message, const std::string& okButton,
                             Action onClickOK) {
    const StringMng& texts = StringMng::Instance();
    Show(texts.GetBuiltInString(title), texts.GetBuiltInString(message), texts.GetBuiltInString(okButton),
         std::move(onClickOK));
}

engine::Ref<MessageBox> MessageBox::openedView() {
    // A box can be destroyed without passing through Close; its empty reference must go first, or
    // it would hide the live boxes behind it.
    std::erase_if(g_queue, [](const auto& box) { return !box; });
    return g_queue.empty() ? nullptr : g_queue.front();
}

void MessageBox::Clear() {
    // Empties the queue before destroying the boxes. Their callbacks are not run.
    for (const engine::Ref<MessageBox>& box : std::exchange(g_queue, {}))
        if (box) engine::Destroy(&box->Owner());
}

void MessageBox::OnClickPositiveButton() {
    Close(m_positiveButtonCallback);
}

void MessageBox::OnClickNegativeButton() {
    if (m_shownNegativeButton) Close(m_negativeButtonCallback);
}

engine::Ref<MessageBox> MessageBox::Queue(const std::string& title, const std::string& message) {
    const engine::Ref<engine::GameObject> object = engine::GameObject::Make("MessageBox");
    object->KeepAcrossScenes();
    const engine::Ref<MessageBox> box = object->AddComponent<MessageBox>();
    box->m_title = title;
    box->m_message = message;
    g_queue.push_back(box);
    engine::Log::Info(title + ": " + message);
    return box;
}

void MessageBox::Close(const Action& action) {
    // Leaves the queue before the action runs: with A and B queued, an action of A that asks for
    // openedView gets B, and a box that it shows lines up behind B.
    std::erase(g_queue, engine::Ref<MessageBox>(this));
    engine::Destroy(&Owner());
    if (action) action();
}

} // namespace game
