/// What templates put on the alarm's view, or beside buttons to raise one.
#pragma once

#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

class TopUIPrefabParts;

/// A part of the alarm's view that goes by who speaks.
class SetMessageAlarmByCharType : public ComponentEx {
    ENGINE_CLASS(SetMessageAlarmByCharType, ComponentEx)

public:
    enum class ShowTiming : std::int32_t {
        All = 0,
        InGame = 1, ///< While a battle runs.
        OutGame = 2,
    };

    /// `timing` is InGame or OutGame.
    virtual void Set(ShowTiming timing, MessageAlarmUI::CharType type) = 0;
};
ENGINE_ENUM(SetMessageAlarmByCharType::ShowTiming)

class MessageAlarmShowOrHide : public SetMessageAlarmByCharType {
    ENGINE_CLASS(MessageAlarmShowOrHide, SetMessageAlarmByCharType)

public:
    void Set(ShowTiming timing, MessageAlarmUI::CharType type) override;

private:
    ShowTiming showTiming = ShowTiming::All;
    std::vector<MessageAlarmUI::CharType> showByTypes;
};

/// Moves the line down while the screen has its title where others have the top bar.
class MessageAlarmBelowTitle : public engine::Component {
    ENGINE_CLASS(MessageAlarmBelowTitle, engine::Component)

protected:
    void OnFrame() override;

private:
    bool HasTopBar();

    engine::Ref<engine::GameObject> room; // above the line
    engine::Ref<ViewController> m_screen; // where the bar was looked for
    engine::Ref<TopUIPrefabParts> m_topBar;
};

/// Raises an alarm that the template names.
class ShowMessageAlarmUI : public engine::Component {
    ENGINE_CLASS(ShowMessageAlarmUI, engine::Component)

public:
    void Show() { Show(messageKey); }
    void Show(std::string key);

private:
    std::string messageKey; // a text's id
    MessageAlarmUI::PriorityLevel priorityLevel = MessageAlarmUI::PriorityLevel::Highest;
    float delta = 3.0f;
    bool isRefusal = false;
};

} // namespace game
