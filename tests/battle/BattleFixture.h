/// A battle on the sample's content, without its scene: a player with six medals, all state holders, a camera rig, and
/// a flat stage of 32 by 32 around the origin whose cells are all free.
///
///     const auto cub = Ally(Embercub, {0, 0, -1});
///     const auto foe = Enemy(Capling, {0, 0, 1});
///     cub->CmdUseSkill(TableEnum::SkillType::Normal, 0, QZActor::LookTarget::Yes);
///     Steps(30);
#pragma once

#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/stage/HeightDivision.h"
#include "battle/stage/QZStage.h"
#include "battle/stage/QuadtreeGrid.h"
#include "camera/rig/GCamera.h"
#include "engine/content/TextAsset.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Instantiate.h"
#include "tests/battle/stage/GridFile.h"
#include "tests/client/PlayerFixture.h"

namespace game {

class BattleFixture : public PlayerFixture {
protected:
    using Actor = engine::Ref<QZActor>;

    static constexpr std::int32_t OwnTeam = 1;
    static constexpr std::int32_t OtherTeam = 0;

    enum class Field { Flat, None };
    /// Whether a unit's script plays it, or it does only what the test says.
    enum class Mind { Off, On };

    /// A test that loads the real battle scene asks for no field.
    explicit BattleFixture(Field field = Field::Flat, engine::Drawing drawing = engine::Drawing::Nothing)
        : PlayerFixture(drawing) {
        StartFirstStage();
        if (field == Field::Flat) MakeField();
    }

    static BattleRuleTF& Rules() { return Holder<BattleRuleTF>(); }
    static BattleDeckTF& Deck() { return Holder<BattleDeckTF>(); }
    static QZStage& Stage() { return *QZStage::currentStage(); }

    // Actors at level 1 with skills of level 1, on the field and facing forward. They have had no frame yet.

    static Actor MakeActor(std::int32_t character, std::int32_t team, const engine::Vector3& position = {},
                           Mind mind = Mind::Off) {
        const Actor actor = QZActor::CreateActor(character, 1, {.usingType = UsingType::Battle, .defaultTeam = team});
        if (!actor) throw engine::Error("can't make the character " + std::to_string(character));
        Place(*actor, position, mind);
        return actor;
    }
    static Actor Ally(std::int32_t character = Embercub, const engine::Vector3& position = {}, Mind mind = Mind::Off) {
        return MakeActor(character, OwnTeam, position, mind);
    }
    static Actor Enemy(std::int32_t character = Capling, const engine::Vector3& position = {0, 0, 2},
                       Mind mind = Mind::Off) {
        return MakeActor(character, OtherTeam, position, mind);
    }
    /// The unit of that slot's medal, in the battle's deck.
    static Actor DeckUnit(std::int32_t slot, DeckStatus status, const engine::Vector3& position = {},
                          Mind mind = Mind::Off) {
        const Actor actor = Deck().AddDeck(QZMedal::Search({UserNo, slot + 1}), slot, OwnTeam);
        actor->SetShortUniqueID(BattleDeckTF::GetShortUniqueID(slot, OwnTeam));
        Deck().ChangeDeckStatus(slot, status);
        Place(*actor, position, mind);
        return actor;
    }
    static MBStateBase& StatusOf(const Actor& actor) { return actor->stateBase()->status; }

    /// Gives the stage those cells, in the letters of GridFile.
    static void UseGrid(const std::vector<std::string>& rows) {
        Stage().heightBase()->Load(*engine::TextAsset::Make("Grid", GridFile(rows)));
    }

private:
    static void Place(QZActor& actor, const engine::Vector3& position, Mind mind) {
        actor.Owner().SetPosition(position);
        if (mind == Mind::Off && actor.aiBase()) actor.aiBase()->SetEnabled(false);
    }

    /// What the battle scene's frame does, but for the deck and the triggers.
    void MakeField() {
        const auto rig = engine::GameObject::Make("Camera");
        rig->SetPosition({0, 13, -17.5f});
        rig->SetLocalEulerAngles({36, 0, 0});
        rig->AddComponent<engine::Camera>()->SetRole(engine::CameraRole::Main);
        rig->AddComponent<GCamera>();

        ObjectPoolMng::Instance().InitializeActiveScenePool();
        QZAITriggerContainer::Instance().Initialization();
        Run(GlobalResourceTF::Instance()->InitializationAsync(GlobalResourceTF::ResourceType::Battle));
        m_folder.Write("Content/Field.prefab", R"(object Field {
            QZStage {}  QZTriggerSystem {}  HeightDivision {}  QuadtreeGrid { gridSize = 100, desiredCellSize = 5 }
            object Ground { layer Terrain, position (0, -0.5, 0), BoxCollider { m_size = (100, 1, 100) } }
        })");
        ServeContent();
        engine::Instantiate(engine::Resources::Load<engine::GameObject>("Field"));
        Stage().Initialize(FirstStage);
        UseGrid(std::vector(32, std::string(32, '.')));

        Deck().doUpdate = true;
        Rules().InitBattleRule(BattleRuleType::Normal, 1);
        Steps();
        Holder<GameTimerTF>().ResetTimer(TimerType::Stage, GameTimerTF::Enable::Yes);
        Holder<GameTimerTF>().ResetTimer(TimerType::Stage_Realtime, GameTimerTF::Enable::Yes);
    }
};

} // namespace game
