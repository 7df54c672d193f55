/*
 * Queues made-up SDL events, runs the engine one frame at a time and compares what Input then
 * reports with short strings. The fixture's event helpers only push to SDL's queue; Input is read
 * after NextFrame, NextText, Play or a plain RunFrame, so what is pushed between two frames counts
 * as having happened in one. Scripts reach the same Input state without SDL events. The last test
 * needs no engine, as a faulty script fails while it is being read.
 */
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/draw/assets/Picture.h"
#include "engine/draw/device/Display.h"
#include "engine/draw/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/objects/GameObject.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <filesystem>

namespace engine {
namespace {

/// One letter for each touch's phase, frame by frame, with its place.
std::string Describe() {
    std::string text;
    // The phase's number picks the letter, so the letters have to stand in the order of the enum's
    // values. Places are cut to whole numbers: finger 0 beginning at (10, 180) gives "B0(10,180)".
    for (const Touch& touch : Input::Touches())
        text += "BMSEC"[static_cast<int>(touch.phase)] + std::to_string(touch.fingerId) + "(" +
                std::to_string(static_cast<int>(touch.position.x)) + "," +
                std::to_string(static_cast<int>(touch.position.y)) + ")";
    // A frame without touches still leaves a mark, so that Play shows how many frames passed.
    return text.empty() ? "-" : text;
}

class InputTest : public testing::Test {
protected:
    // Joins Input and lets one frame pass, so that a test's events are met by an engine that is
    // already running.
    InputTest() : display(engine, {.title = "Test", .width = 100, .height = 200}) {
        Input::Join(engine);
        engine.RunFrame();
    }

    // SDL keeps motion and button data in different members of one union, so the type decides
    // which is filled. Here y counts from the top of the window; Describe shows it from the
    // bottom.
    static void Mouse(Uint32 type, int x, int y, Uint8 button = SDL_BUTTON_LEFT) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = button;
            event.button.x = x;
            event.button.y = y;
        }
        SDL_PushEvent(&event);
    }

    static void Key(Uint32 type, SDL_Keycode code) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = code;
        SDL_PushEvent(&event);
    }

    // The extended event carries a pointer that its receiver has to free with SDL's allocator,
    // hence SDL_strdup. The other two hold arrays of equal size inside the event, so one sizeof
    // serves both, and longer text would be cut.
    static void Text(Uint32 type, const char* text) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_TEXTEDITING_EXT)
            event.editExt.text = SDL_strdup(text);
        else
            SDL_strlcpy(type == SDL_TEXTEDITING ? event.edit.text : event.text.text, text, sizeof(event.text.text));
        SDL_PushEvent(&event);
    }
    /// "민" for typed text, "(민)" for what is still being composed, and a key by its name.
    std::string NextText() {
        // The events are joined in the order in which Input lists them, so a comparison checks the
        // order as well as the content.
        engine.RunFrame();
        std::string all;
        for (const TextInputEvent& event : Input::TextEvents())
            all += event.kind == TextInputEvent::Kind::Key           ? EnumText(event.key)
                   : event.kind == TextInputEvent::Kind::Composition ? "(" + event.text + ")"
                                                                     : event.text;
        return all;
    }

    // SDL gives fingers as shares of the window, not pixels: in 100 x 200, x = 0.1 is 10 and the
    // default y = 0.5 is 100.
    static void Finger(Uint32 type, SDL_FingerID id, float x, float y = 0.5f) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    }

    std::string NextFrame() {
        engine.RunFrame();
        return Describe();
    }

    /// What each frame saw until the script was done.
    std::string Play(InputScript& script) {
        script.Play();
        std::string frames;
        // The limit makes a script that is never done fail its comparison instead of hanging the
        // test.
        for (int frame = 0; frame < 200 && !script.IsDone(); ++frame)
            frames += NextFrame() + " ";
        return frames;
    }

    // Has to be declared before the display, which takes it in its constructor; it is then also
    // destroyed after the display.
    Engine engine;
    Display display;
};

TEST_F(InputTest, TheMouseIsTheFirstFinger) {
    Mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    EXPECT_EQ(NextFrame(), "B0(10,180)") << "from the lower left";
    EXPECT_EQ(NextFrame(), "S0(10,180)");
    // Two motions before one frame make a single move to the last place. The delta counts from the
    // frame before: 20 - 10 = 10, and 170 - 180 = -10.
    Mouse(SDL_MOUSEMOTION, 15, 20);
    Mouse(SDL_MOUSEMOTION, 20, 30);
    EXPECT_EQ(NextFrame(), "M0(20,170)");
    EXPECT_EQ(Input::Touches()[0].delta, (Vector2{10.0f, -10.0f}));
    Mouse(SDL_MOUSEBUTTONUP, 20, 30);
    EXPECT_EQ(NextFrame(), "E0(20,170)");
    EXPECT_EQ(NextFrame(), "-");
}

TEST_F(InputTest, AClickBetweenTwoFramesIsSeen) {
    // All three events wait in the queue together, yet each frame shows only one change of the
    // button. Without that, a quick click would begin and end unseen by a game that asks once per
    // frame.
    Mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    Mouse(SDL_MOUSEBUTTONUP, 10, 20);
    Mouse(SDL_MOUSEBUTTONDOWN, 12, 20);
    EXPECT_EQ(NextFrame(), "B0(10,180)");
    EXPECT_TRUE(Input::WasButtonPressed(0));
    EXPECT_EQ(NextFrame(), "E0(10,180)");
    EXPECT_TRUE(Input::WasButtonReleased(0));
    EXPECT_EQ(NextFrame(), "B0(12,180)");

    // Keys are spread in the same way: the key counts as held for a whole frame although its
    // release is already queued. The back key arrives as Escape.
    Key(SDL_KEYDOWN, SDLK_AC_BACK);
    Key(SDL_KEYUP, SDLK_AC_BACK);
    engine.RunFrame();
    EXPECT_TRUE(Input::WasPressed(Key::Escape));
    EXPECT_TRUE(Input::IsHeld(Key::Escape));
    EXPECT_FALSE(Input::WasReleased(Key::Escape));
    engine.RunFrame();
    EXPECT_FALSE(Input::WasPressed(Key::Escape));
    EXPECT_TRUE(Input::WasReleased(Key::Escape));
}

TEST_F(InputTest, FingersAreTheirOwnAndMayBeRestrictedToOne) {
    // SDL's ids may be any numbers; a touch gets the lowest free one, so 77 becomes 0 and 5
    // becomes 1.
    Finger(SDL_FINGERDOWN, 77, 0.1f);
    Finger(SDL_FINGERDOWN, 5, 0.2f);
    EXPECT_EQ(NextFrame(), "B0(10,100)B1(20,100)");
    Finger(SDL_FINGERUP, 77, 0.1f);
    EXPECT_EQ(NextFrame(), "E0(10,100)S1(20,100)");
    // Number 0 is free again because its touch has ended. The new touch still stands behind number
    // 1, so a place in the list is not a finger's number.
    Finger(SDL_FINGERDOWN, 78, 0.3f);
    EXPECT_EQ(NextFrame(), "S1(20,100)B0(30,100)");
    // The touch that began first goes on, the later one is cancelled rather than ended, and a new
    // finger is ignored.
    Input::SetMultiTouch(Input::MultiTouch::Off);
    EXPECT_EQ(NextFrame(), "S1(20,100)C0(30,100)");
    Finger(SDL_FINGERDOWN, 79, 0.4f);
    EXPECT_EQ(NextFrame(), "S1(20,100)");
}

TEST_F(InputTest, APictureWithBarsAroundItIsTouchedWhereItShows) {
    Screen::SetSize(100, 100); // in the middle of a window that is twice as high
    // The bars above and below are 50 high each. 75 from the window's top is 25 from the
    // picture's, which is 75 from its bottom. The finger's 0.375 of 200 is the same height.
    Mouse(SDL_MOUSEBUTTONDOWN, 20, 75);
    Finger(SDL_FINGERDOWN, 5, 0.25f, 0.375f);
    EXPECT_EQ(NextFrame(), "B0(20,75)B1(25,75)");
}

TEST_F(InputTest, AWindowThatIsResizedGivesTheScreenItsShape) {
    // The screen begins with 100 x 200. Shapes that no phone or tablet has leave bars.
    for (const auto& [window, screen] : std::initializer_list<std::pair<Vector2, Vector2>>{
             {{300, 400}, {150, 200}}, {{100, 220}, {100, 220}}, {{900, 400}, {150, 200}}, {{50, 100}, {100, 200}}}) {
        // 300 x 400 keeps the height of 200 and widens to 150. 900 x 400 is wider than is allowed
        // and gets 150 x 200 as well, not the 100 x 220 of the case before.
        SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), static_cast<int>(window.x), static_cast<int>(window.y));
        engine.RunFrame();
        EXPECT_EQ(Screen::Size(), screen) << window.x;
    }
}

TEST_F(InputTest, LosingTheFocusLetsGoOfEverything) {
    Mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    Key(SDL_KEYDOWN, SDLK_a);
    engine.RunFrame();
    // No button or key release is queued, so the cancelled touch and the released key come from
    // this event alone.
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    SDL_PushEvent(&event);
    EXPECT_EQ(NextFrame(), "C0(10,180)");
    EXPECT_FALSE(Input::IsHeld(Key::A));
}

TEST_F(InputTest, TextComesInOrderAndOnlyWhileAFieldIsOpen) {
    // No field has been opened yet, so the script's text is dropped.
    InputScript closed("text Lost");
    Play(closed);
    EXPECT_TRUE(Input::TextEvents().empty());

    Input::BeginText({0.0f, 0.0f, 50.0f, 20.0f});
    // Both lines take effect in the same frame, and the list keeps the text before the key.
    InputScript script("text \"Hi there\"\nkey Backspace\n");
    script.Play();
    engine.RunFrame();
    ASSERT_EQ(Input::TextEvents().size(), 2u);
    EXPECT_EQ(Input::TextEvents()[0].text, "Hi there");
    EXPECT_EQ(Input::TextEvents()[1].key, Key::Backspace);
    Input::EndText();
}

TEST_F(InputTest, WhatIsBeingComposedComesBeforeTheKeyThatEndsIt) {
    Input::BeginText({});
    Text(SDL_TEXTEDITING, "지");
    Key(SDL_KEYDOWN, SDLK_LSHIFT);
    EXPECT_EQ(NextText(), "(지)Shift") << "the next letter may need it";
    // A Korean keyboard leaves these keys to the client, and gives the syllable behind them.
    Key(SDL_KEYDOWN, SDLK_EXCLAIM);
    Text(SDL_TEXTINPUT, "!");
    // The syllable is queued last but is reported first, before the "!" and the Return that ended
    // it. The emptied composition follows as "()".
    Key(SDL_KEYDOWN, SDLK_RETURN);
    Text(SDL_TEXTEDITING, "");
    Text(SDL_TEXTINPUT, "지");
    EXPECT_EQ(NextText(), "지!Return()");

    Text(SDL_TEXTEDITING_EXT, "とうきょうとちよだく");
    EXPECT_EQ(NextText(), "(とうきょうとちよだく)") << "a long one comes whole";
    Input::EndText();
}

TEST_F(InputTest, WhatWasBeingComposedInOneFieldIsNotTypedIntoTheNext) {
    for (const char* late : {"민", ""}) { // some keyboards give it at the next field's beginning, others drop it
        Input::BeginText({});
        Text(SDL_TEXTEDITING, "민");
        EXPECT_EQ(NextText(), "(민)");
        Input::EndText();
        Input::BeginText({});
        // The rest of the old composition arrives only after the new field has opened. Just the
        // emptied composition may show, whether or not the syllable comes late.
        Text(SDL_TEXTEDITING, "");
        if (*late) Text(SDL_TEXTINPUT, late);
        EXPECT_EQ(NextText(), "()");
        // The same syllable composed anew has to pass, so dropping the late one must not outlast
        // it.
        Text(SDL_TEXTEDITING, "민");
        Text(SDL_TEXTINPUT, "민");
        EXPECT_EQ(NextText(), "(민)민") << "typed again";
        Input::EndText();
    }
}

TEST_F(InputTest, AScriptPlaysFrameByFrame) {
    // Scripts count y from below, unlike SDL's mouse. The touch takes frames 1 to 3 and the drag 4
    // to 7, four frames stay empty, and "at 12" begins in the twelfth.
    InputScript script("touch 10 20\n"
                       "drag 0 100 to 40 100 in 4 // frames\n"
                       "at 12 touch 5 5 for 0.05s\n");
    Mouse(SDL_MOUSEBUTTONDOWN, 90, 90); // the real mouse keeps out of it
    EXPECT_EQ(Play(script), "B0(10,20) S0(10,20) E0(10,20) "
                            "B0(0,100) M0(20,100) M0(30,100) E0(40,100) - - - - "
                            "B0(5,5) S0(5,5) S0(5,5) E0(5,5) ");
}

TEST(InputScriptTest, AFaultyLineIsNamed) {
    for (const char* text : {"wait 1\ntouch 5\n", "wait 1\nkey Nothing\n", "wait 1\ndance\n", "wait 1\nwait -3s\n"}) {
        try {
            // The constructor reads the whole script, so the error comes before anything is
            // played. Each first line is valid, which shows that lines are counted from 1.
            const InputScript script(text);
            ADD_FAILURE() << text;
        } catch (const Error& error) {
            EXPECT_TRUE(std::string_view(error.what()).starts_with("line 2")) << error.what();
        }
    }
}

} // namespace
} // namespace engine
