#include "engine/input/InputScript.h"
#include "engine/base/LineWords.h"
#include "engine/base/NumberParse.h"
#include "engine/input/InputState.h"
#include "engine/objects/Clock.h"

namespace engine {

namespace {

struct TimeSpan {
    double amount = 0.0;
    bool isSeconds = false;
};

/// A moment by both measures.
struct Moment {
    int64_t frame = 0;
    double seconds = 0.0;

    static Moment Now() { return {Clock::Frame(), Clock::UnscaledNow()}; }
    double Since(const Moment& earlier, const TimeSpan& unit) const {
        return unit.isSeconds ? seconds - earlier.seconds : static_cast<double>(frame - earlier.frame);
    }
};

struct Command {
    enum class Kind { Drag, Key, Text, Wait };

    Kind kind = Kind::Wait;
    std::optional<TimeSpan> at;
    Vector2 from;
    Vector2 to;
    TimeSpan duration;
    double rest = 0.0;    // the first part of a drag's duration, in which the finger lies still
    float degrees = 0.0f; // not 0 for a drag that goes around `to`, clockwise
    Key key = Key::None;
    std::string text;
};

TimeSpan ReadTime(LineWords& words) {
    std::string word = words.Word("a time");
    const bool isSeconds = word.ends_with('s');
    if (isSeconds) word.pop_back();
    const std::optional<double> amount = ParseDouble(word);
    if (!amount || !(*amount >= 0.0)) words.Fail("\"" + word + "\" is no time");
    return {*amount, isSeconds};
}

Vector2 ReadPoint(LineWords& words) {
    const float x = words.Number("x");
    return {x, words.Number("y")};
}

Vector2 PlaceOnDrag(const Command& drag, float part) {
    if (drag.degrees == 0.0f) return Lerp(drag.from, drag.to, part);
    const Vector2 arm = drag.from - drag.to;
    const float angle = Radians(drag.degrees * part);
    return drag.to + arm * std::cos(angle) + Vector2{arm.y, -arm.x} * std::sin(angle);
}

Command ReadCommand(LineWords& words) {
    Command command;
    if (words.Take("at")) command.at = ReadTime(words);
    if (words.Take("touch")) {
        command.kind = Command::Kind::Drag;
        command.from = command.to = ReadPoint(words);
        command.duration = words.Take("for") ? ReadTime(words) : TimeSpan{2.0};
    } else if (words.Take("drag")) {
        command.kind = Command::Kind::Drag;
        command.from = ReadPoint(words);
        if (!words.Take("to")) words.Fail("a drag needs \"to\" and a place");
        command.to = ReadPoint(words);
        command.duration = words.Take("in") ? ReadTime(words) : TimeSpan{10.0};
        if (words.Take("after")) {
            const TimeSpan rest = ReadTime(words);
            if (rest.isSeconds != command.duration.isSeconds) words.Fail("a drag's times need the same unit");
            command.rest = rest.amount;
            command.duration.amount += rest.amount;
        }
    } else if (words.Take("turn")) {
        command.kind = Command::Kind::Drag;
        command.from = ReadPoint(words);
        if (!words.Take("around")) words.Fail("a turn needs \"around\" and a place");
        command.to = ReadPoint(words);
        if (!words.Take("by")) words.Fail("a turn needs \"by\" and its degrees");
        command.degrees = words.Number("the degrees");
        command.duration = words.Take("in") ? ReadTime(words) : TimeSpan{30.0};
    } else if (words.Take("key")) {
        command.kind = Command::Kind::Key;
        const std::string name = words.Word("the key");
        const std::optional<Key> key = EnumFromText<Key>(name);
        if (!key || *key == Key::None) words.Fail("there is no key \"" + name + "\"");
        command.key = *key;
        command.duration = words.Take("for") ? ReadTime(words) : TimeSpan{1.0};
    } else if (words.Take("text")) {
        command.kind = Command::Kind::Text;
        command.text = words.Word("the text");
    } else if (words.Take("wait")) {
        command.duration = ReadTime(words);
    } else {
        words.Fail("there is no command \"" + words.Word("a command") + "\"");
    }
    words.End();
    return command;
}

} // namespace

struct InputScript::Player {
    std::vector<Command> commands;
    size_t next = 0;
    Moment start;
    std::optional<Moment> commandStart; // none before the command begins

    static inline Player* playing = nullptr;

    void Step();
    /// False while it goes on in the next frame.
    bool Run(const Command& command, bool isFirst, double elapsed);
};

InputScript::InputScript(std::string_view text) : m_player(std::make_unique<Player>()) {
    ForEachLine(text, [this](LineWords& words) {
        m_player->commands.push_back(ReadCommand(words));
        return true;
    });
}

InputScript::~InputScript() {
    if (Player::playing == m_player.get()) Player::playing = nullptr;
}

void InputScript::Play() {
    m_player->next = 0;
    m_player->start = Moment::Now();
    m_player->commandStart.reset();
    Player::playing = m_player.get();
}

bool InputScript::IsDone() const {
    return m_player->next == m_player->commands.size();
}

bool InputScript::StepPlaying() {
    if (!Player::playing) return false;
    Player::playing->Step();
    return true;
}

void InputScript::Player::Step() {
    const Moment now = Moment::Now();
    while (next < commands.size()) {
        const Command& command = commands[next];
        if (!commandStart && command.at && now.Since(start, *command.at) < command.at->amount) return;
        const bool isFirst = !commandStart;
        if (isFirst) commandStart = now;
        if (!Run(command, isFirst, now.Since(*commandStart, command.duration))) return;
        commandStart.reset();
        ++next;
    }
    playing = nullptr;
}

bool InputScript::Player::Run(const Command& command, bool isFirst, double elapsed) {
    using Kind = InputEvent::Kind;
    InputState& input = InputState::Get();
    const bool isOver = elapsed >= command.duration.amount;
    switch (command.kind) {
    case Command::Kind::Drag: {
        const double moving = elapsed - command.rest;
        const float part = isOver         ? 1.0f
                           : moving > 0.0 ? static_cast<float>(moving / (command.duration.amount - command.rest))
                                          : 0.0f;
        const Kind kind = isFirst ? Kind::FingerDown : isOver ? Kind::FingerUp : Kind::FingerMove;
        input.Push({.kind = kind, .position = isFirst ? command.from : PlaceOnDrag(command, part)});
        return isOver && !isFirst;
    }
    case Command::Kind::Key:
        if (isFirst) {
            input.Push({.kind = Kind::Key, .key = command.key});
            input.PushText({.kind = TextInputEvent::Kind::Key, .key = command.key});
        } else if (isOver)
            input.Push({.kind = Kind::KeyUp, .key = command.key});
        return isOver && !isFirst;
    case Command::Kind::Text:
        input.PushText({.kind = TextInputEvent::Kind::Typed, .text = command.text});
        return true;
    case Command::Kind::Wait:
        return isOver;
    }
    return true;
}

} // namespace engine
