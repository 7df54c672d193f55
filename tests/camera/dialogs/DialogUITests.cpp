#include "assets/loader/AssetLoads.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/looks/MAPartsBody.h"
#include "camera/cutscenes/PellowRTT.h"
#include "camera/dialogs/DialogText.h"
#include "camera/dialogs/DialogUI.h"
#include "camera/dialogs/DialogUIMessageBox.h"
#include "camera/dialogs/DialogUIModel.h"
#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "effects/objects/EffectHolders.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Instantiate.h"
#include "records/UserPartsData.h"
#include "sample/servers/StandInServer.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/rows/DialogRows.h"
#include "tests/DevelopmentBuild.h"
#include "tests/client/PlayerFixture.h"
#include "ui/framework/notices/MessageBoxButtons.h"

namespace game {

using engine::Ref;

class DialogUITest : public PlayerFixture {
protected:
    static Ref<engine::GameObject> Load(const std::string& path) {
        return SundriesFunc::LoadAsset<engine::GameObject>(SundriesFunc::GetAssetPath(path, ".prefab"));
    }

    Ref<DialogUI> Open(std::int32_t group) {
        Ref<DialogUI> dialog;
        m_ends = 0;
        Run(DialogUI::OpenAndWait(group, {.openCallback = [&](const Ref<DialogUI>& view) { dialog = view; },
                                          .disappearCallback = [this] { ++m_ends; }}));
        return dialog;
    }

    void ExpectAllGivenBack() {
        WaitUntil([] { return !DialogUI::activeDialogUI; });
        Pass(0.5);
        EXPECT_EQ(m_ends, 1);
        EXPECT_TRUE(UI::Manager::IsEnableTouch());
        // Touches are no longer forced either.
        UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, false);
        EXPECT_FALSE(UI::Manager::IsEnableTouch());
        UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, true);
    }

    int m_ends = 0;
};

TEST_F(DialogUITest, GivesAllBackAfterASkipAtAnyFrameAndWithoutLines) {
    engine::Clock::SetTimeScale(0);
    for (const int frames : {0, 1, 2, 3, 5, 8, 12, 20}) {
        SCOPED_TRACE(frames);
        const Ref<DialogUI> dialog = Open(121);
        Steps(frames);
        dialog->OnClickSkip();
        dialog->SkipImmediately();
        ExpectAllGivenBack();
        Play("wait gone SkipPopup within 2s");
    }

    AddRows("DialogGroup", "9901,1,0,0,1,");
    for (const std::int32_t group : {9901, 9902}) {
        EXPECT_FALSE(Open(group));
        ExpectAllGivenBack();
    }
}

TEST_F(DialogUITest, GoesOnPastMissingPartsAndADeclinedSkip) {
    AddRows("DialogGroup", "9901,4,0,0,1,\n9902,4,0,0,1,");
    AddRows("Dialog",
            "990101,9901,1,0,CHAR_LUMIPIP,999999,Stand,1,STORY_128_1,7,,Sound/None,9\n"
            "990102,9901,2,2,CHAR_LUMIPIP,1004,None,2,STORY_128_2,0,,,-1\n"
            "990201,9902,1,0,,0,,0,,0,,,1",
            "dialogGroup");
    Open(9901);
    Play(R"(expect DialogUI/Message STORY_128_1
            touch DialogUI/Skip
            expect MessageBox/Message STORY_SKIP_POP_MSG2
            touch MessageBox/Negative
            touch DialogUI/Full
            expect DialogUI/Message STORY_128_2
            touch DialogUI/Full)");
    ExpectAllGivenBack();

    Open(9902); // a line without a text makes no page
    ExpectAllGivenBack();

    using enum TableEnum::dialog_value2;
    EXPECT_EQ(DialogUI::GetDialogGroupByQuestID(1502, BATTLE_NEXT)->key, 128);
    EXPECT_FALSE(DialogUI::GetDialogGroupByQuestID(1502, NONE)) << "it stands for no moment here";
}

TEST_F(DialogUITest, ClosesByItselfForADeveloperWhoSkipsDialogs) {
    const DevelopmentBuild developers;
    Config::Instance().testConfig().skipAllDialogsPref.SetValue(true);
    Open(121);
    Play("wait gone DialogUI within 3s");
    ExpectAllGivenBack();
}

TEST_F(DialogUITest, AMessageBoxTakesOneAnswerWhenItsMessageIsWritten) {
    std::string answers;
    const auto note = [&answers](char answer) { return Action([&answers, answer] { answers += answer; }); };
    Run(DialogUIMessageBox::ShowAsk("Shall we go on?", note('n'), note('y')));
    Play("expect no DialogUIMessageBox/Positive \n wait for DialogUIMessageBox/Negative \n wait for DialogModel");
    const Ref<DialogUIModel> model =
        UI::Manager::GetPlaying<DialogUIMessageBox>()->Owner().GetComponentInChildren<DialogUIModel>();
    WaitUntil([&] { return model->IsDone(); });
    Steps(2);
    EXPECT_EQ(model->createdActor()->GetCurrentAction(), "Talk");

    // The player's own avatar needs no loading, and whoever doesn't speak is dimmed.
    Holder<UserInfoTF>().SetUserCustomizeInfo(UserPartsData::FromText("1.71011.72011.73011.74011.75011.0.0"));
    model->Set(1);
    ASSERT_TRUE(model->createdActor());
    EXPECT_TRUE(model->createdActor()->Owner().GetComponentInChildren<MAPartsBody>());
    model->SetCurrent(false);
    Pass(0.5);
    EXPECT_LT(model->Owner().GetComponentInChildren<engine::RawImage>()->Tint().r, 0.6f);
    Play("back \n wait gone DialogUIMessageBox");

    Run(DialogUIMessageBox::ShowFailed("No luck.", note('f')));
    Play("wait for DialogUIMessageBox/Positive \n wait 0.5s \n back \n expect no DialogUIMessageBox/Negative");
    Play("touch DialogUIMessageBox/Positive \n wait gone DialogUIMessageBox");

    Run(DialogUIMessageBox::ShowSuccess("Well done!", note('s')));
    Play("touch DialogUIMessageBox/Positive");
    const Ref<engine::Button> button =
        UI::Manager::GetPlaying<DialogUIMessageBox>()->buttons->Owner().GetComponentInChildren<engine::Button>();
    EXPECT_FALSE(button->IsEnabled()) << "a second touch would answer again";
    Play("wait gone DialogUIMessageBox");
    EXPECT_EQ(answers, "nfs");
}

TEST_F(DialogUITest, ShowsPicturesOfTheContentAndOfTheWeb) {
    standin::Server web;
    web.Handle("/good",
               [](const standin::Request&) { return standin::Response{200, engine::Picture(8, 4).ToPng(), {}}; });
    web.Handle("/bad", [](const standin::Request&) { return standin::Response{200, "no picture", {}}; });
    const std::string meadow = "UI/Dynamic/Map/Stage/Meadow";
    Run(DialogUIMessageBox::ShowSuccess(engine::Format("a<picture={0}></picture><picture=../{0}></picture>"
                                                       "<web={1}/bad></web><web={1}/good?size=8></web>b",
                                                       meadow, web.Url("")),
                                        {}));
    Play("wait for DialogUIMessageBox/Positive");
    const Ref<DialogText> text =
        UI::Manager::GetPlaying<DialogUIMessageBox>()->Owner().GetComponentInChildren<DialogText>();
    const auto pictures = text->Owner().GetComponentsInChildren<engine::RawImage>();
    ASSERT_EQ(pictures.size(), 4u);
    WaitUntil([&] { return !!pictures[3]->GetTexture(); });
    EXPECT_EQ(pictures[3]->GetTexture()->Width(), 8);
    EXPECT_FALSE(pictures[2]->GetTexture());
    EXPECT_FALSE(pictures[1]->GetTexture());
    const Ref<engine::Texture> texture = pictures[0]->GetTexture();
    ASSERT_TRUE(texture);
    EXPECT_NEAR(pictures[0]->Place().Size().y, 480.0 * texture->Height() / texture->Width(), 0.5);
    for (size_t index = 1; index < pictures.size(); ++index)
        EXPECT_GE(pictures[index - 1]->Owner().LocalPosition().y - pictures[index]->Owner().LocalPosition().y,
                  pictures[index - 1]->Place().Size().y)
            << "the picture before " << index << " reaches into it";

    const Ref<engine::Image> image = engine::GameObject::Make("Speaker")->AddComponent<engine::Image>();
    const Ref<DialogUIImage> speaker = image->Owner().AddComponent<DialogUIImage>();
    speaker->SetSprite(SundriesFunc::GetAssetPath(meadow, ".png"));
    speaker->SetAnchorAndPivot(1);
    EXPECT_TRUE(image->GetSprite());
    EXPECT_EQ(image->Place().AnchorMin(), (engine::Vector2{1, 0.5f}));
}

TEST_F(DialogUITest, ANameTagKnowsItsRanksAndItsCopyTakesOverTheText) {
    Serve(
        {{"Own/Star.prefab", "object Star {}"},
         {"Own/Rank.prefab",
          R"(object Rank { MUEffect {} PellowRankEffect { muEffectRoot = @/:MUEffect, rankObject = ["Own/Star"] } })"}});
    const engine::AssetRef<engine::GameObject> ranks = Load("Own/Rank");
    for (const int rank : {0, 1, 2}) {
        ranks->GetComponent<PellowRankEffect>()->SetRank(rank);
        EXPECT_EQ(!!ranks->GetComponent<MUEffect>()->effectTemplate(), rank == 1);
    }

    const engine::AssetRef<engine::GameObject> source = Load("Cutscene/Gacha/NameTag");
    source->GetComponent<PellowRTT>()->RefreshPellow("CHAR_LUMIPIP", static_cast<TableEnum::TRIBE>(1));
    const Ref<engine::GameObject> tag = engine::Instantiate(source);
    Steps(2);
    Play("expect NameTagText CHAR_LUMIPIP \n expect no NameTagText#2");
    engine::DestroyNow(tag);
    Play("expect no NameTagText");
}

} // namespace game
