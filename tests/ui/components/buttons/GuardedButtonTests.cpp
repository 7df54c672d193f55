/*
 * Builds small templates, clicks their buttons and reads from the diary which clicks came through.
 * One test has buttons that refuse clicks while their view is animated and for a pause after an
 * accepted click; the other has a button that looks switched off and still answers, through a
 * second event.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "tests/ui/components/ComponentFixture.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/motion/AnimationPlayer.h"

using namespace game;
using engine::Button;

namespace {

using GuardedButtonTest = ComponentFixture;

TEST_F(GuardedButtonTest, RefusesRepeatsAndClicksWhileItsViewMoves) {
    Make(R"(copy "UI/Parts/Popup" Box {
        object A { Button {} PreventDoubleClickButton { m_OnClickPreventDoubleClick = [@/:EventDiary.Note("A")] } }
        object B { Button {} PreventDoubleClickButton { m_OnClickPreventDoubleClick = [@/:EventDiary.Note("B")] } }
    })");
    Part<AnimationPlayer>("Box")->PlayForward();
    Part<Button>("A")->Click();
    m_engine.RunFrame(0.01);
    EXPECT_FALSE(Part<Button>("A")->IsInteractableSelf());
    Pass(0.3);
    EXPECT_EQ(Notes(), "");

    // The rounds begin 0, 0.3 and 0.6 seconds after the first click. The second falls into the
    // pause and is refused. The third is accepted, which it would not be if the refused click had
    // begun a new pause 0.3 seconds earlier. B answers right after A, so the pause belongs to one
    // button.
    for (const double pause : {0.3, 0.3, 0.0}) {
        Part<Button>("A")->Click();
        Part<Button>("B")->Click();
        Pass(pause);
    }
    EXPECT_EQ(Notes(), "<A><B><A><B>") << "the refused click has begun no pause";

    Part<Button>("A")->SetInteractable(false);
    Pass(0.1);
    EXPECT_FALSE(Part<Button>("A")->IsInteractableSelf()) << "a screen's own word holds after the animation";
}

TEST_F(GuardedButtonTest, OneThatLooksOffTintsItsOwnPiecesAndStillAnswers) {
    Make(R"(Image {} Button {}
        InteractableOrNotButton {
            m_NotInteractableColor = #ff0000, m_NotInteractableAlpha = 0.25, m_CheckTime = false
            m_OnInteractableChanged = [@/:EventDiary.NoteFlag]
            m_OnClickInteractable = [@/:EventDiary.Note("do")], m_OnClickNotInteractable = [@/:EventDiary.Note("why")]
        }
        object Ornament { Image { m_takesTouches = false } object Deep { Image { m_takesTouches = false } } }
        object Handle { Image {} }
        object Text { Label {} LocalizeMeshText {} }
        object Faded { Label {} LocalizeMeshText {} CanvasGroup {} })");
    Part<InteractableOrNotButton>()->SetInteractable(false);
    Part<Button>()->Click();
    std::string tinted;
    // The tint #ff0000 has no green, which tells the tinted graphics from the others. Deep, one
    // level further down, and Handle, which takes touches, keep their colours; Faded has a
    // CanvasGroup, which gets the alpha.
    for (const auto& graphic : m_thing->GetComponentsInChildren<engine::Graphic>())
        if (graphic->GetColor().g == 0.0f) tinted += graphic->Name() + " ";
    EXPECT_EQ(tinted, "Thing Ornament Text ");
    EXPECT_EQ(Part<engine::CanvasGroup>("Faded")->Alpha(), 0.25f);

    Part<InteractableOrNotButton>()->SetInteractable(true);
    Part<Button>()->Click();
    EXPECT_EQ(Notes(), "<no><why><yes><do>");
}

} // namespace
