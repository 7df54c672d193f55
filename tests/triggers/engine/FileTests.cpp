/*
 * Checks that a trigger script comes out alike from XML text, from a saved asset and from an asset
 * turned back into XML, and what a load does with parts it can't use. The fixture reuses one
 * system over several loads, so a successful load must also replace what the last one left. Run
 * raises event 1 on a system and returns the notes, in which an Echo action spells out its
 * parameters as they were read. Await drives a loading routine frame by frame until it ends.
 */
#include "battle/stage/QZStage.h"
#include "engine/content/text/TextForm.h"
#include "tests/triggers/engine/Probes.h"
#include "tests/triggers/engine/TriggerContent.h"
#include "triggers/engine/files/TriggerFileConverter.h"

namespace game {

namespace {

class TriggerFiles : public ClientFixture, public Probes {
protected:
    /// A parameter of every kind, and a trigger that leaves them all out.
    static std::string EveryKind() {
        // The random values have equal bounds, which makes them predictable: dice is 6 and wind
        // 0.5. Gate is declared twice, and Place must find the first, whose 4 differs from the
        // other's 9. The curve slope equals Rise and differs from step. Condition a fails, but b
        // in group B lets the trigger run.
        return TriggerFileText(
            "<CustomValue Name='clock' Type='UserValue.Timer' Default='3,True'/>"
            "<CustomValue Name='dice' Type='UserValue.IntegerRandom' Default='6,6'/>"
            "<CustomValue Name='wind' Type='UserValue.FloatRandom' Default='0.5,0.5'/>"
            "<CustomValue Name='slope' Type='UserValue.AnimationCurve' Default='0,0,0,0,2,5,0,0'/>"
            "<CustomValue Name='step' Type='UserValue.AnimationCurve' Default='0,1,0,0,2,5,0,0'/>"
            "<EventArea Name='Gate' Type='Sphere' Position='0,0,4' Direction='0,0,1' Size='2'/>"
            "<EventArea Name='Gate' Type='Box' Position='0,0,9' Direction='0,0,1' Size='1,1,1'/>"
            "<PreloadData Type='SystemValue.GameObject' Name='Assets/Resources/Lamp.prefab'/>" +
            On(1, Ask("a", "#False", "A") + Ask("b", "#True", "B") +
                      "<Folder><Action Type='Echo' attr='UserValue' Flag='=true' Count='=-3' Share='=0.25' Choice='=1'"
                      " Word='SystemValue.SceneName:Lobby:cut' Operator='?GreatThan' Tint='UserValue.Color:FF8000'"
                      " Rise='UserValue.AnimationCurve:0,0,0,0,2,5,0,0' Value='$clock' Place='@Gate'"
                      " Object='SystemValue.GameObject:Assets/Resources/Lamp.prefab'"
                      " Shown='SystemValue.Property:BattleTimeHUD.remainTime'/></Folder>") +
            On(1, "<Action Type='Echo'/>"));
    }
    // One echo with its parameters set, then one with none: a missing area reads as -1, a missing
    // reference as a dash, and the other kinds as off, zero, empty or Equal. Word keeps Lobby and
    // loses what follows its second colon.
    static constexpr const char* Echoes =
        "a b on|-3|0.25|Lobby|1|GreatThan|FF8000|5|3,True|4|Lamp|Assets/Resources/Lamp.prefab"
        " off|0|0||0|Equal|000000|0|-|-1|-|";

    // The cast isn't checked, so the script's first trigger must begin with an Echo action.
    static const Probe_Echo::VariableData& EchoOf(const TriggerSystem& system) {
        return static_cast<const Probe_Echo&>(*system.listTriggers[0]->listActions[0]).data();
    }

    // Anything noted earlier and not yet read comes back as well.
    static std::string Run(TriggerSystem& system) {
        system.OnEvent(EventType::OnRecvEvent, {1});
        return Notes();
    }
    // A failed ASSERT leaves only this helper, not the test that called it.
    void Await(engine::Routine routine) {
        const engine::RoutineHandle running = engine::AsyncStepExecutor::Start(std::move(routine));
        ASSERT_TRUE(RunUntil([&] { return !running.IsRunning(); }));
    }

    const std::shared_ptr<TriggerSystem> m_system = std::make_shared<TriggerSystem>();
};

TEST_F(TriggerFiles, EveryFormAndEveryWayToLoadGivesTheSameScript) {
    const engine::Ref<TriggerDataAsset> saved = TriggerFileConverter::ToAsset("Saved", EveryKind());
    EXPECT_EQ(saved->animationCurves.size(), 2u) << "equal ones are kept once";
    ServeTriggerContent(m_folder.Path(), {{"Lamp.prefab", "object Lamp {}"},
                                          {"Written.xml", EveryKind()},
                                          {"Saved.asset", engine::TextForm::Write(*saved)},
                                          {"Back.xml", TriggerFileConverter::ToXml(*saved)}});
    for (const std::string name : {"Written", "Saved", "Back"}) {
        SCOPED_TRACE(name);
        // Saved is served as an .asset file and still asked for by an .xml path, so the load has
        // to find the other form by itself.
        const std::string path = "Assets/Resources/" + name + ".xml";
        ASSERT_TRUE(m_system->Load(path));
        EXPECT_EQ(Run(*m_system), Echoes);
        EXPECT_EQ(Variable("DraggingTriggerUnitGroupID", *m_system).Int(), 33521);
        EXPECT_EQ(Variable("dice", *m_system).Int(), 6);
        EXPECT_EQ(Variable("wind", *m_system).Float(), 0.5f);
        EXPECT_TRUE(EchoOf(*m_system).Shown.Holds<std::int32_t>());
        EXPECT_EQ(Run(*m_system->Clone<TriggerSystem>()), Echoes);

        Await(m_system->LoadAsync(path));
        EXPECT_EQ(Run(*m_system), Echoes);
        Variable("clock", *m_system).doUpdate = true;
        m_engine->RunFrames(1, 0.25);
        m_system->Update();
        EXPECT_LT(Variable("clock", *m_system).timer()->value(), 3.0f);
    }
    // A path that leads nowhere fails without dropping the loaded script, so the one from the last
    // round still answers.
    EXPECT_FALSE(m_system->Load("Assets/Resources/Missing.xml"));
    EXPECT_EQ(Run(*m_system).substr(0, 3), "a b");
}

TEST_F(TriggerFiles, ConstantsAreSharedAndAClonesVariablesAreItsOwn) {
    const auto master =
        Loaded<TriggerSystem>("<CustomValue Name='CV2V_a' Type='UserValue.Float' Default='1'/><CustomValue "
                              "Name='CV2V_b' Type='UserValue.Float' Default='1'/>"
                              "<CustomValue Name='CV2V_c' Type='UserValue.Float' Default='1.0'/><CustomValue "
                              "Name='CV2V_c' Type='UserValue.Float' Default='2'/>" +
                              On(1, Ask("asked", "$open=False") + Say("passed")));
    // Variables a and b share one object because their type and text agree. The text 1.0 makes c
    // another one, though the number is the same, and of its two declarations the first wins.
    EXPECT_EQ(master->GetCustomVariable("CV2V_a"), master->GetCustomVariable("CV2V_b"));
    EXPECT_NE(master->GetCustomVariable("CV2V_a"), master->GetCustomVariable("CV2V_c"));
    EXPECT_EQ(Variable("CV2V_c", *master).Float(), 1.0f);
    EXPECT_FALSE(master->GetCustomVariable("DraggingTriggerUnitGroupID"));

    const auto clone = master->Clone<TriggerSystem>();
    EXPECT_EQ(clone->GetCustomVariable("CV2V_a"), clone->GetCustomVariable("CV2V_b"));
    // A variable of the master leads to its counterpart in the clone; one that the script doesn't
    // hold leads to nothing.
    EXPECT_EQ(clone->GetCustomVariable(*master->GetCustomVariable("CV2V_c")), clone->GetCustomVariable("CV2V_c"));
    EXPECT_FALSE(clone->GetCustomVariable(*TriggerVariable::CreateVariable("UserValue", "UserValue.Integer", "7")));
    Variable("open", *clone).Write(true);
    EXPECT_EQ(Run(*clone), "asked passed");
    EXPECT_EQ(Run(*master), "asked");
}

TEST_F(TriggerFiles, WhatATriggerCanLiveWithoutIsNamedAndLeftOut) {
    // Each part sits in a trigger that already hears event 1 and says ran, so the trigger still
    // fires once the bad part is gone. It is loaded once as text and once as an asset, which makes
    // two complaints.
    const std::pair<const char*, const char*> cases[] = {
        {"<Action Type='Dance'/>", "there is no Action Dance"},
        {"<Event Type='TestEvent'/>", "there is no Event TestEvent"},
        {"<Action Type='Cached' Frames='=1.5'/>", "Frames has a value of the wrong kind"},
        {"<Action Type='Cached' Frames='3'/>", "Frames isn't written as Kind.SubKind:value"},
        {"<Event Type='OnHitUnit' GroupID='$boss'/>", "GroupID names boss, which the file doesn't declare"},
    };
    for (const auto& [part, complaint] : cases) {
        const ExpectedErrors named(std::string(complaint).starts_with("there")
                                       ? std::string("Test, trigger 0 \"Unknown\": ") + complaint
                                       : complaint);
        const std::string script = On(1, part + Say("ran"));
        EXPECT_EQ(Run(*Loaded<TriggerSystem>(script)), "ran") << part;
        const auto saved = std::make_shared<TriggerSystem>();
        EXPECT_TRUE(saved->Load(TriggerFileConverter::ToAsset("Test", TriggerFileText(script))));
        EXPECT_EQ(Run(*saved), "ran") << part;
        EXPECT_EQ(named.Count(), 2u) << part;
    }
}

TEST_F(TriggerFiles, ADamagedFileIsNamedAndNoneOfItsTriggersFires) {
    const std::string sound = On(1, Say("ran"));
    // Unlike an unknown type, these faults refuse the whole file, so even the sound trigger ahead
    // of the damaged part stays silent.
    const std::pair<std::string, const char*> cases[] = {
        {"<TriggerSystem Group='Stage'>\n<Trigger></TriggerSystem>", "Test: line 2 is no XML"},
        {"<Actions/>", "Test: its root isn't TriggerSystem"},
        {TriggerFileText(sound + "<Trigger Name='Lazy'/>"), "Test, trigger 1 \"Lazy\": a Trigger lacks its Repeat"},
        {TriggerFileText(sound + Once("<Action Type='Hold' Polls='UserValue.Integer:'/>")),
         "Polls of Hold: \"\" is no whole number"},
        {TriggerFileText(sound + Once("<Action Type='Hold' Polls='UserValue:1'/>")), "isn't written as"},
        {TriggerFileText(sound + "<EventArea Name='A' Type='Sphere' Position='' Direction='' Size='big'/>"),
         "\"big\" is no number"},
    };
    for (const auto& [text, complaint] : cases) {
        const ExpectedErrors named(complaint);
        const engine::AssetRef<engine::TextAsset> file = engine::TextAsset::Make("Test", text);
        // Both ways to load must complain, which makes two errors a case, and neither leaves a
        // script behind.
        EXPECT_FALSE(m_system->Load(file));
        EXPECT_EQ(Run(*m_system), "");
        Await(m_system->LoadAsync(file));
        EXPECT_FALSE(m_system->isLoaded());
        EXPECT_EQ(named.Count(), 2u) << complaint;
    }

    const ExpectedErrors outside("lies outside its pool");
    const engine::Ref<TriggerDataAsset> saved = TriggerFileConverter::ToAsset("Saved", TriggerFileText(sound));
    // The asset's triggers point into its string pool, so with the pool emptied they lead outside
    // it and the load is refused.
    saved->strings.clear();
    EXPECT_FALSE(m_system->Load(saved));
}

TEST_F(TriggerFiles, ALoadOverFramesGivesWayToALaterLoadAndToTheEndOfItsHost) {
    ServeTriggerContent(m_folder.Path(), {{"Lamp.prefab", "object Lamp {}"}, {"Bell.prefab", "object Bell {}"}});
    const auto slowFile = [](const std::string& preloaded) -> engine::AssetRef<engine::TextAsset> {
        return TriggerFile("<PreloadData Type='SystemValue.GameObject' Name='Assets/Resources/" + preloaded +
                           ".prefab'/>" + On(1, Say("slow")));
    };
    // The preloaded prefab keeps this load busy beyond its first step. Meanwhile the plain load
    // puts in the later script, and the slow routine must end without overwriting it.
    engine::RoutineHandle loading = engine::AsyncStepExecutor::Start(m_system->LoadAsync(slowFile("Lamp")));
    ASSERT_TRUE(loading.IsRunning());
    m_system->Load(TriggerFile(On(1, Say("later"))));
    ASSERT_TRUE(RunUntil([&] { return !loading.IsRunning(); }));
    EXPECT_EQ(Run(*m_system), "later");

    const auto host = engine::GameObject::Make("Host")->AddComponent<QZTriggerSystem>();
    // This reference keeps the script alive after its host is destroyed, so the test can see that
    // the abandoned load put nothing in.
    const std::shared_ptr<TriggerSystem> script = host->triggerSystem;
    loading = engine::AsyncStepExecutor::Start(host->LoadAsync(slowFile("Bell")));
    ASSERT_TRUE(loading.IsRunning());
    engine::DestroyNow(engine::Ref<engine::GameObject>(&host->Owner()));
    ASSERT_TRUE(RunUntil([&] { return !loading.IsRunning(); }));
    EXPECT_FALSE(script->isLoaded());
}

TEST_F(TriggerFiles, ObjectsOfTheStageAreFoundAgainInTheNextOne) {
    ASSERT_TRUE(m_system->Load(TriggerFile(On(1, "<Action Type='Echo' Object='SystemValue.GameObject:Door'/>"))));
    const auto found = [&] { return EchoOf(*m_system).Object; };
    const auto makeStage = [] {
        const engine::Ref<engine::GameObject> stage = engine::GameObject::Make("Stage");
        stage->AddComponent<QZStage>();
        // Door lies two levels below the object that carries QZStage, so the search has to go
        // deeper than its direct children.
        return engine::GameObject::Make("Door", engine::GameObject::Make("House", stage));
    };
    EXPECT_FALSE(found());
    const engine::Ref<engine::GameObject> first = makeStage();
    m_system->ReloadSceneObject();
    EXPECT_TRUE(found() == first);

    // Two steps up from Door is the stage itself, so House and Door go with it and the reference
    // must be looked up again.
    engine::DestroyNow(first->Parent()->Parent());
    const engine::Ref<engine::GameObject> second = makeStage();
    Await(m_system->ReloadSceneObjectAsync());
    EXPECT_TRUE(found() == second);
}

TEST_F(TriggerFiles, EveryRegisteredNameThatAFileCanUseIsAKind) {
    TriggerSystem::ClearGeneratedClassCaching();
    // Files can use these too, but the list of kinds is closed.
    const std::set<std::string, std::less<>> unnumbered = {"CreateGachaDirecting", "DestroyGachaDirecting"};
    const auto check = [&](TriggerComponent::ComponentType type, const engine::EnumTable& kinds) {
        for (const auto& [name, componentClass] : TriggerSystem::GenerateClassCaching().Of(type)) {
            // A class has a record exactly when its name is either a kind or in unnumbered.
            // CreateGachaDirecting is in unnumbered, so it needs a record as long as it is no
            // kind; a name in both or in neither must have none.
            EXPECT_EQ(kinds.Find(name).has_value() != unnumbered.contains(name), componentClass->record != nullptr)
                << name;
            EXPECT_EQ(TriggerSystem::GetComponentClass(type, name), componentClass);
        }
        EXPECT_FALSE(TriggerSystem::GetComponentClass(type, "Dance"));
    };
    check(TriggerEvent::Kind, EnumTableOf(TriggerEventType{}));
    check(TriggerCondition::Kind, EnumTableOf(TriggerConditionType{}));
    check(TriggerAction::Kind, EnumTableOf(TriggerActionType{}));
}

} // namespace

} // namespace game
