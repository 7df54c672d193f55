/// A short line, spoken by a guide character, that goes by itself: news, or why something can't be.
///
///     MessageAlarmUI::ShowAlarm("INVEN_SELL_COMPLETE_ITEM");
///     MessageAlarmUI::Refuse("WANTED_NOT_OPEN");
#pragma once

#include "ui/framework/views/ViewController.h"

#include <memory>
#include <vector>

namespace game {

class AnimationPlayer;
class LocalizeText;
class PlaySoundInActive;

class MessageAlarmUI : public ViewControllerInAutoHide {
    ENGINE_CLASS(MessageAlarmUI, ViewControllerInAutoHide)

public:
    enum class PriorityLevel : std::int32_t { Normal = 0, Higher = 1, Highest = 2 };
    /// Who speaks.
    enum class CharType : std::int32_t {
        None = -1,
        Hushel = 0,
        OfficialLady = 1,
        OfficialMr = 2,
        HushelWarning = 3,
        HushelFeedback = 4,
    };

    /// What a line sounds like.
    enum class Tone { News, Refusal };

    struct Options {
        PriorityLevel priorityLevel = PriorityLevel::Highest;
        float delta = 3.0f;       ///< Seconds that it stays.
        bool useContinue = false; ///< Waits for one of the same priority instead of taking its place.
        CharType charType = CharType::Hushel;
        Tone tone = Tone::News;
    };

    /// A line of lower priority than the one that shows is dropped.
    static void ShowAlarm(std::string_view stringTableID) { ShowAlarm(stringTableID, {}); }
    static void ShowAlarm(std::string_view stringTableID, Options options);
    static void ShowAlarmByText(std::string text) { ShowAlarmByText(std::move(text), {}); }
    static void ShowAlarmByText(std::string text, Options options);
    /// Tells why what the player has asked for isn't done.
    static void Refuse(std::string_view stringTableID) { ShowAlarm(stringTableID, {.tone = Tone::Refusal}); }
    static void RefuseByText(std::string text) { ShowAlarmByText(std::move(text), {.tone = Tone::Refusal}); }
    /// Cuts the line short; with `hideAll` those that wait are dropped too.
    static void HideAlarm(bool hideAll);
    /// Cuts that line short, if it is the one that shows.
    static void EndAlarm(std::string_view stringTableID);
    static void Clear();
    /// The priority of the line that shows; the lowest while there is none.
    static PriorityLevel lastPriorityLevel();

    static inline bool enableMessageAlarm = true;
    /// While lines are off: the only one who is silent. With `None` all are.
    static inline CharType disableCharType = CharType::None;

private:
    struct Line;
    using LineRef = std::shared_ptr<Line>;
    struct Queue;
    static Queue& Lines();

    static void ShowNext();
    static engine::Routine ShowInTurn(LineRef line);
    void ShowLine(const LineRef& line);

    engine::Ref<LocalizeText> messageText;
    engine::Ref<AnimationPlayer> animationPlayer;
    engine::Ref<PlaySoundInActive> newsSound;
    engine::Ref<PlaySoundInActive> refusalSound;
    // Each has an entry for each character.
    std::vector<engine::Ref<PlaySoundInActive>> soundList;
    std::vector<std::string> aniClipList;

    LineRef m_line; // what it shows; a pool hands the view on
};
ENGINE_ENUM(MessageAlarmUI::PriorityLevel)
ENGINE_ENUM(MessageAlarmUI::CharType)

} // namespace game
