#include "tests/battle/BattleFixture.h"
#include "tests/triggers/TriggerFixture.h"
#include "triggers/actions/units/UnitActions.h"

namespace game {
namespace {

class PresentationTest : public BattleFixture, public TriggerScripts {};

TEST_F(PresentationTest, EffectsOfOneTemplateEndTogether) {
    const std::string effect = "ObjectName='SystemValue.GameObject:Assets/Resources/Effect/Ambient/Petals.prefab'";
    auto& script =
        Host("<EventArea Name='Gate' Type='Sphere' Position='0,0,4' Direction='1,0,0' Size='2'/>" +
             On(1, "<Action Type='CreateEffectByGroupID' GroupID='#5' AttachChild='=True' " + effect + "/>" +
                       "<Action Type='CreateEffectByEventArea' AreaName='@Gate' ScaleY='#2.0' " + effect + "/>") +
             On(2, "<Action Type='DestroyEffect' " + effect + "/>"));
    const Actor cub = Ally();
    AnnounceUnits(script, 5, {cub->uniqueID(), Enemy()->uniqueID()});
    Send(1);
    const std::vector made = script.dicCreateObjectInfo["Petals"];
    ASSERT_EQ(made.size(), 3u);
    EXPECT_TRUE(made[0]->IsDescendantOf(cub->Owner()));
    EXPECT_EQ(made[2]->Position(), (engine::Vector3{0, 0, 4}));
    EXPECT_EQ(made[2]->LocalScale(), (engine::Vector3{1, 2, 1}));

    Send(2);
    Steps(2);
    for (const auto& one : made)
        EXPECT_FALSE(one && one->IsActive());
}

TEST_F(PresentationTest, AnObstacleBlocksItsCellsWhileItIsShown) {
    UseGrid({"...", ".G.", "..."});
    const auto gate = engine::GameObject::Make("Gate", &Stage().Owner());
    const std::string action = "<Action Type='ShowHideObject' ObjectName='SystemValue.GameObject:Gate' ShowHide=";
    Host(On(1, action + "'=True'/>") + On(2, action + "'=False'/>"));
    Steps();
    Send(1);
    EXPECT_EQ(Stage().heightBase()->GetAttribute({}), 1);
    Send(2);
    EXPECT_EQ(Stage().heightBase()->GetAttribute({}), 0);
    EXPECT_FALSE(gate->IsActive());
}

} // namespace
} // namespace game
