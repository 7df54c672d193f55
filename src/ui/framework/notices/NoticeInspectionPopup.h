/// A notice of the game's operators, which comes through the chat server and runs across the screen once.
#pragma once

#include "core/util/DeltaImp.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeUIText;

class NoticeInspectionPopup : public ViewControllerInAutoHide {
    ENGINE_CLASS(NoticeInspectionPopup, ViewControllerInAutoHide)

public:
    /// Takes the place of a notice that runs or is on its way.
    static void Open(std::string message);
    using ViewController::Open;

    /// Lets the line start at the right edge. The popup must be on its stack.
    void Set(std::string message);
    /// The width of what the label shows.
    std::int32_t CalculateLengthOfMessage() const;

protected:
    void OnFrame() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    using Creating = CreateUIViewAsyncOperation<NoticeInspectionPopup>;
    static engine::Routine OpenWhenCreated(std::shared_ptr<Creating> creating, std::string message);

    engine::Ref<LocalizeUIText> messageText;

    DeltaImp m_delta{0.0f, VariationType::Increase, true};
    float m_messageLength = 0.0f; // the way that the line travels
    float m_canvasWidth = 0.0f;

    static inline engine::RoutineHandle s_openRoutine;
    static inline std::weak_ptr<Creating> s_creating; // of that routine
    static inline engine::Ref<NoticeInspectionPopup> s_activeNotice;
};

} // namespace game
