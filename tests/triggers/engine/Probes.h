/// Components that show what the engine does with them.
#pragma once

#include "engine/base/NumberFormat.h"
#include "tests/triggers/TriggerFixture.h"

namespace game {

/// Notes each poll, and is done at the last of its `Polls`.
struct Probe_Hold : TriggerAction {
    // The counter lives in the action, so it keeps its value between polls but not between two
    // actions of this type.
    PARAMETERS((std::string, Text), (std::int32_t, Polls))
    std::int32_t polled = 0;

    // Returning false keeps the action running. With Polls 3 the text is noted three times and the
    // third call ends it; a count of 1 or less ends it on the first call, after one note.
    bool Doing() override {
        TriggerScripts::Note(data().Text);
        if (++polled < data().Polls) return false;
        // Starting again from zero lets the same action wait its full count when its trigger runs
        // a second time.
        polled = 0;
        return true;
    }
    void Finish() override { TriggerScripts::Note("finish"); }
};

// Notes its text before it answers, so a test can read from the notes which conditions were asked
// and in what order.
struct Probe_Ask : TriggerCondition {
    PARAMETERS((std::string, Text), (Variable, Answer))
    bool Doing() override {
        TriggerScripts::Note(data().Text);
        return data().Answer.Bool();
    }
};

/// Runs what the test has put there.
struct Probe_Call : TriggerAction {
    // One function serves all actions of this type. It must be set before such an action runs,
    // because calling an empty std::function throws.
    static inline std::function<void(TriggerSystem&)> function;
    bool Doing() override {
        function(triggerSystem());
        return true;
    }
};

/// Has a parameter of each type, and notes the plain ones.
struct Probe_Echo : TriggerAction {
    enum class Side : std::int32_t { Left, Right };
    PARAMETERS((bool, Flag), (std::int32_t, Count), (float, Share), (std::string, Word), (Side, Choice),
               (OperatorType, Operator), (engine::Color, Tint), (engine::Curve, Rise), (Variable, Value), (Area, Place),
               (SceneObject, Object), (std::string, Object_origFileName), (SoundClip, Sound), (PropertyHandle, Shown))

    bool Doing() override {
        // Twelve fields are noted in the order of the parameters, split by bars; Sound and Shown
        // are left out. An unset Value or Object shows as "-" and an unset Place as -1.
        const VariableData& given = data();
        TriggerScripts::Note(
            engine::Format("{0}|{1}|{2}|{3}|{4}|{5}|{6}|{7}|{8}|{9}|{10}|{11}", given.Flag ? "on" : "off", given.Count,
                           given.Share, given.Word, static_cast<int>(given.Choice), engine::EnumText(given.Operator),
                           engine::Color32(given.Tint).ToHtmlRgb(), given.Rise.Evaluate(2.0f),
                           given.Value ? given.Value->StoredText() : "-", given.Place ? given.Place->position.z : -1.0f,
                           given.Object ? given.Object->Name() : "-", given.Object_origFileName));
        return true;
    }
};

/// Takes that many frames to prepare.
struct Probe_Cached : TriggerAction {
    PARAMETERS((std::string, Text), (std::int32_t, Frames))
    bool needCaching() const override { return true; }
    void Caching() override { TriggerScripts::Note(data().Text); }
    // Waits one frame for each count and then prepares as Caching does, so the text is noted after
    // the wait. With zero frames it is noted without waiting.
    engine::Routine CachingAsync() override {
        for (int frame = 0; frame < data().Frames; ++frame)
            co_await engine::NextFrame();
        Caching();
    }
    void Destroy() override { TriggerScripts::Note("destroy"); }
};

class Probes : public TriggerScripts {
protected:
    // Registers the probes before the body of a test runs, since the scripts name them by type:
    // Probe_Hold is written as Type='Hold'.
    Probes() {
        TriggerSystem::GenerateClassCaching().Add<Probe_Hold, Probe_Ask, Probe_Call, Probe_Echo, Probe_Cached>();
    }

    // The text goes into a quoted attribute as it stands, so it must not hold an apostrophe or
    // other markup characters.
    static std::string Say(const std::string& text) { return "<Action Type='Note' Text='=" + text + "'/>"; }
    static std::string Hold(const std::string& text, int polls) {
        return engine::Format("<Action Type='Hold' Text='={0}' Polls='={1}'/>", text, polls);
    }
    // The answer gets no prefix here, unlike the text, so the caller writes the whole value, its
    // kind included.
    static std::string Ask(const std::string& text, const std::string& answer, const std::string& group = "None") {
        return engine::Format("<Condition Type='Ask' Text='={0}' Answer='{1}' OrGroupName='{2}'/>", text, answer,
                              group);
    }
    static std::string Hear(int eventID) {
        return engine::Format("<Event Type='OnRecvEvent' EventID='#{0}'/>", eventID);
    }
    static std::string Raise(int eventID) {
        return engine::Format("<Action Type='SendEvent' EventID='#{0}'/>", eventID);
    }
    // The function is stored when the markup is built, not when the script runs. A second call
    // replaces the function of the first, also for scripts already written.
    static std::string Call(std::function<void(TriggerSystem&)> function) {
        Probe_Call::function = std::move(function);
        return "<Action Type='Call'/>";
    }
};

} // namespace game
