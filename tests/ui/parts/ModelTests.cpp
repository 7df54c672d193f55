/*
 * Checks that the character and avatar parts leave the right actors in the scene when requests
 * overlap, fail or are cut short by the end of the part. Loads take several frames, so a test
 * makes a request, lets some time pass and then makes the next one or destroys the part. Settle()
 * comes before each look at InPlay(), so that a late actor from an overtaken load would be counted
 * too.
 */
#include "assets/loader/AssetLoads.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"
#include "records/UserPartsData.h"
#include "tests/client/PlayerFixture.h"
#include "ui/parts/common/UserAvatarModel.h"
#include "ui/parts/families/CharacterModel.h"

namespace game {
namespace {

using engine::Ref;
using Model = Parts::Characters::Model;
using Characters = std::vector<std::int32_t>;

class ModelTest : public PlayerFixture {
protected:
    ModelTest() { ObjectPoolMng::Instance().InitializeActiveScenePool(); }

    /// Below the place, which may be hidden.
    template <class Part>
    Ref<Part> Make(const std::string& name) const {
        const auto loaded =
            SundriesFunc::LoadAsset<engine::GameObject>("Assets/Resources/UI/Detail/" + name + ".prefab");
        return engine::Instantiate(loaded, m_place)->GetComponent<Part>();
    }
    // Searches the whole scene rather than asking a part, so an actor that no part refers to any
    // more is found as well. An actor still being made appears as 0.
    static Characters InPlay() {
        Characters characters;
        for (const Ref<QZActor>& actor : engine::Scenes::Find<QZActor>())
            characters.push_back(actor->charListTableID());
        return characters;
    }
    /// An actor that is still being made has no character yet.
    void Settle() {
        // The pause must come first: with no actor in the scene yet there is no 0 to count, and
        // the wait below would end at once.
        Pass(1.0);
        WaitUntil([] { return std::ranges::count(InPlay(), 0) == 0; });
    }
    // Only starts the load and returns; the caller has to wait for the actor.
    static void Dress(UserAvatarModel& model, const char* parts) {
        engine::AsyncStepExecutor::Start(model.SetAsync(UserPartsData::FromText(parts), UsingType::UI));
    }

    const Ref<engine::GameObject> m_place = engine::GameObject::Make("Place");
};

TEST_F(ModelTest, ACharacterThatComesDuringALoadIsDroppedUnlessItIsForced) {
    const Ref<Model> model = Make<Model>("Model");
    model->SetModel(Embercub);
    // Makes sure that the next call really comes during a load; otherwise the test would prove
    // nothing about dropping it.
    ASSERT_FALSE(model->IsDone());
    model->SetModel(Tideling);
    WaitUntil([&] { return model->IsDone(); });
    Settle();
    EXPECT_EQ(InPlay(), Characters{Embercub});

    model->SetForceLoadWhenLoading(true);
    // The gap of 0 to 5 frames lets the second request meet the first at different stages of its
    // load. From the second round on, the Lumipip of the round before must also be gone, or the
    // list would have two entries.
    for (int frames = 0; frames < 6; ++frames) {
        model->SetModel(Mosshorn);
        Pass(frames * ScriptPlayer::FrameSeconds);
        model->SetModel(Lumipip);
        WaitUntil([&] { return model->IsDone(); });
        Settle();
        ASSERT_EQ(InPlay(), Characters{Lumipip}) << frames;
        EXPECT_EQ(model->createdActor()->charListTableID(), Lumipip);
    }
}

TEST_F(ModelTest, ACharacterThatCouldNotBeMadeDoesNotCountAsShown) {
    const Ref<Model> model = Make<Model>("Model");
    model->SetModel(424242);
    Settle();
    EXPECT_EQ(model->characterID(), 0);
}

TEST_F(ModelTest, APartThatEndsWhileItLoadsLeavesNoActor) {
    for (const bool isShown : {true, false}) {
        m_place->SetActive(isShown);
        // The small counts destroy the parts early in their loads. With 30 the wait below lets
        // both finish, which covers the removal of complete actors.
        for (const int frames : {0, 1, 2, 3, 30}) {
            const Ref<Model> model = Make<Model>("Model");
            const Ref<UserAvatarModel> avatar = Make<UserAvatarModel>("AvatarModel");
            model->SetPlayAuto(true);
            model->SetModel(Embercub);
            Dress(*avatar, "1.71011.72011.73011.74011.75011.0.0");
            Pass(frames * ScriptPlayer::FrameSeconds);
            if (frames == 30) WaitUntil([&] { return model->IsDone() && avatar->createdActor(); });
            engine::DestroyNow(&model->Owner());
            engine::DestroyNow(&avatar->Owner());
            // Gives loads that outlived their part time to bring up an actor, which the next line
            // would then find.
            Settle();
            ASSERT_EQ(InPlay(), Characters{}) << isShown << " " << frames;
        }
    }
}

TEST_F(ModelTest, OfTwoAvatarsTheLaterOneStays) {
    const Ref<UserAvatarModel> avatar = Make<UserAvatarModel>("AvatarModel");
    Dress(*avatar, "1.71011.72011.73011.74011.75011.0.0");
    Dress(*avatar, "1.71021.72011.73011.74011.75011.0.0");
    WaitUntil([&] { return static_cast<bool>(avatar->createdActor()); });
    // One avatar exists by now, but the other load may still be running; a second actor from it
    // would make the size 2.
    Settle();
    const Ref<QZActor> first = avatar->createdActor();
    ASSERT_EQ(InPlay().size(), 1U);
    // Changes only the second number, from 71021 back to 71011, and expects the same actor to be
    // kept.
    Dress(*avatar, "1.71011.72011.73011.74011.75011.0.0");
    Settle();
    EXPECT_EQ(avatar->createdActor(), first) << "only its clothes have changed";
}

TEST_F(ModelTest, AnAvatarThatIsMadeAtOnceOvertakesTheOneThatLoads) {
    const Ref<UserAvatarModel> avatar = Make<UserAvatarModel>("AvatarModel");
    Dress(*avatar, "1.71011.72011.73011.74011.75011.0.0");
    avatar->Set(UserPartsData::FromText("1.71021.72011.73011.74011.75011.0.0"), UsingType::UI);
    const Ref<QZActor> made = avatar->createdActor();
    // No time has passed since Set, so the actor must have been made within that call.
    ASSERT_TRUE(made);
    Settle();
    EXPECT_EQ(avatar->createdActor(), made);
    EXPECT_EQ(InPlay().size(), 1U);
}

TEST_F(ModelTest, AMotionWaitsForItsCharacter) {
    const Ref<Model> model = Make<Model>("Model");
    model->SetModel(Embercub);
    for (const char* action : {"Greet", "Unknown"}) {
        // In the first round the character is still loading, so the steps can end only after it is
        // there. In the second it already stands, and an action it does not know ends in "Stand".
        const auto acting = engine::AsyncStepExecutor::Start(model->SetActionAsync(action));
        WaitUntil([&] { return !acting.IsRunning(); });
        Pass(0.1);
        EXPECT_EQ(model->createdActor()->actionBase()->GetCurrentAction(),
                  action == std::string("Unknown") ? "Stand" : action);
    }
}

} // namespace
} // namespace game
