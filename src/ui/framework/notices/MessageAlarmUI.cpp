#include "ui/framework/notices/MessageAlarmUI.h"

#include "battle/flow/BattleFrame.h"
#include "core/sound/SoundComponents.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/framework/notices/MessageAlarmParts.h"

#include <deque>

namespace game {

using engine::Ref;

ENUM_TABLE(MessageAlarmUI::PriorityLevel, MEMBER(Normal), MEMBER(Higher), MEMBER(Highest))
ENUM_TABLE(MessageAlarmUI::CharType, MEMBER(None), MEMBER(Hushel), MEMBER(OfficialLady), MEMBER(OfficialMr),
           MEMBER(HushelWarning), MEMBER(HushelFeedback))
CLASS_TABLE(MessageAlarmUI, NEEDED_FIELD(messageText), FIELD(animationPlayer), FIELD(newsSound), FIELD(refusalSound),
            FIELD(soundList), FIELD(aniClipList))

struct MessageAlarmUI::Line {
    std::string message;
    Options options;
    bool isCut = false;
};

struct MessageAlarmUI::Queue {
    std::deque<LineRef> waiting;
    LineRef current; ///< From its turn on until its view has closed.
    Ref<MessageAlarmUI> view;
};

MessageAlarmUI::Queue& MessageAlarmUI::Lines() {
    static Queue queue;
    return queue;
}

void MessageAlarmUI::ShowAlarm(std::string_view stringTableID, Options options) {
    ShowAlarmByText(StringMng::Get(stringTableID), options);
}

void MessageAlarmUI::ShowAlarmByText(std::string text, Options options) {
    Queue& lines = Lines();
    if (!enableMessageAlarm && (disableCharType == CharType::None || disableCharType == options.charType)) return;
    const PriorityLevel current = lastPriorityLevel();
    if (options.priorityLevel < current) return;
    if (options.priorityLevel > current || !options.useContinue) HideAlarm(true);
    lines.waiting.push_back(std::make_shared<Line>(std::move(text), options));
    if (!lines.current) ShowNext();
}

void MessageAlarmUI::HideAlarm(bool hideAll) {
    Queue& lines = Lines();
    if (hideAll) lines.waiting.clear();
    if (lines.current) lines.current->isCut = true;
    if (const Ref<MessageAlarmUI> view = std::exchange(lines.view, nullptr)) view->Close(Tween::No);
}

void MessageAlarmUI::EndAlarm(std::string_view stringTableID) {
    if (const LineRef line = Lines().current; line && line->message == StringMng::Get(stringTableID)) HideAlarm(false);
}

void MessageAlarmUI::Clear() {
    HideAlarm(true);
    Lines().current.reset();
}

MessageAlarmUI::PriorityLevel MessageAlarmUI::lastPriorityLevel() {
    return Lines().current ? Lines().current->options.priorityLevel : PriorityLevel::Normal;
}

void MessageAlarmUI::ShowNext() {
    std::deque<LineRef>& waiting = Lines().waiting;
    if (waiting.empty()) return;
    const LineRef line = waiting.front();
    waiting.pop_front();
    engine::AsyncStepExecutor::Start(ShowInTurn(line));
}

engine::Routine MessageAlarmUI::ShowInTurn(LineRef line) {
    struct Turn {
        const LineRef& line;
        /// Whether it is still this line's turn. After a clearing it may be another's.
        bool IsOwn() const { return Lines().current == line; }
        ~Turn() {
            if (IsOwn()) Lines().current.reset();
        }
    };
    Queue& lines = Lines();
    lines.current = line;
    {
        const Turn turn{line};
        const Ref<View> taken = co_await ViewPool::AddOrGetAsyncOperation::Start(Class().name);
        const Ref<MessageAlarmUI> view = taken ? taken->As<MessageAlarmUI>() : nullptr;
        if (view) {
            view->SetDestroyWhenClose(false);
            if (line->isCut)
                view->Destroy();
            else
                view->ShowLine(line);
            constexpr float Step = 0.1f;
            for (float left = line->options.delta; left > 0.0f && !line->isCut; left -= Step)
                co_await engine::WaitRealSeconds(Step);
            if (view && view->m_line == line && view->IsShowingOrShown()) view->Close();
            while (view && view->m_line == line && view->IsShowingOrShown())
                co_await engine::WaitRealSeconds(Step);
        }
        if (!turn.IsOwn()) co_return;
        lines.view = nullptr;
    }
    ShowNext();
}

void MessageAlarmUI::ShowLine(const LineRef& line) {
    m_line = line;
    Lines().view = this;
    const CharType speaker = line->options.charType;
    using enum SetMessageAlarmByCharType::ShowTiming;
    const auto timing = BattleFrame::Instance() ? InGame : OutGame;
    for (const auto& part : Owner().GetComponentsInChildren<SetMessageAlarmByCharType>(engine::Search::WithInactive))
        if (part) part->Set(timing, speaker);
    const Ref<PlaySoundInActive>& sound = line->options.tone == Tone::Refusal ? refusalSound : newsSound;
    if (sound) sound->PlaySound();
    const auto place = static_cast<size_t>(speaker); // past every end for nobody
    if (place < soundList.size() && soundList[place]) soundList[place]->PlaySound();
    if (place < aniClipList.size() && animationPlayer) animationPlayer->SetShowAnimationName(aniClipList[place]);
    messageText->SetText(line->message);
    Open();
}

} // namespace game
