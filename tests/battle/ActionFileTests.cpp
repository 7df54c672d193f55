#include "battle/actions/files/ActionDataAsset.h"
#include "battle/actions/files/BinaryActions.h"
#include "battle/actions/files/XmlActions.h"
#include "battle/actions/signals/SignalHashContainer.h"
#include "engine/base/ByteWriter.h"
#include "engine/content/text/TextForm.h"
#include "tests/battle/ActionsFixture.h"

using namespace game;
using engine::Ref;
using engine::Vector3;

namespace {

class ActionFileTest : public ActionsFixture {
protected:
    static ActionScript ScriptOf(const std::string& bytes) { return ActionScript(*ActionReader::Open(File(bytes))); }
    static std::string SavedText(const ActionScript& script) {
        return engine::TextForm::Write(*ActionDataAsset::Make("Cub", script));
    }
    static Ref<ActionDataAsset> ReadSaved(const std::string& text) {
        return engine::TextForm::ReadDataAsset({"Cub.asset", text, {}, {}})->As<ActionDataAsset>();
    }
    static std::string OneSignal(const std::string& kind, const std::string& values) {
        return ActionsXml({{"Act", 20, SignalXml(kind, 0, 1, "", values)}});
    }
    static std::string Names(const ActionBase& holder) {
        std::string names;
        for (const auto& element : *holder.listActionElement())
            names += element->name + (element->isUsing ? " " : "- ");
        return names;
    }

    const std::string m_hit = SignalXml("HitTarget", 3, 3, "SharedSignal='DamageCommon'");
    const std::string m_groups = ActionsXml({{"Stand"},
                                             {.name = "Atk", .signals = m_hit, .group = "Battle"},
                                             {.name = "Die", .group = "Battle"},
                                             {.name = "Wave", .group = "Lobby"}});
};

/// A value for the field that no other field gets.
std::string DistinctValue(const SignalField& field, int& counter) {
    const auto one = [&]() -> std::pair<std::string, std::string> {
        const std::string n = std::to_string(++counter);
        switch (field.valueType()) {
        case SignalValueType::Vector2:
            return {n + ",2", "Vector2'"};
        case SignalValueType::Vector3:
            return {n + ",2,0.1", "Vector3'"};
        case SignalValueType::Vector4:
            return {n + ",2,3,4", "Vector4'"};
        case SignalValueType::Color:
            return {n + ",0.5,0,1", "Color'"};
        case SignalValueType::AnimationCurve:
            return {"0," + n + ",1,Infinity,1,0,-Infinity,4", "AnimationCurve'"};
        case SignalValueType::Bool:
            return {"true", "Bool'"};
        case SignalValueType::Float:
            return {n + ".3", "Float'"};
        case SignalValueType::Int:
            return {field.EntryType().enumeration ? "1" : n, "Int'"};
        case SignalValueType::String:
            return {"é &amp; " + n, "String'"};
        case SignalValueType::AssetObject:
            return {counter % 2 ? "Assets/Script/Arc" + n + ".cs" : "Text/" + n + ".xml", "Object' Custom='TextAsset'"};
        default:
            return {"Art/" + n,
                    "Object' Custom='" + std::string(SignalValues::WordFor(field.EntryType().table())) + "'"};
        }
    };
    const auto [text, type] = one();
    const std::string name = field.name;
    if (!field.IsList()) return "<Value " + name + "='" + text + "' Type='" + type + "/>";
    return "<Value n" + name + "='2' Type='Int'/><Value " + name + "='" + text + "|" + one().first + "' Type='" + type +
           " Array='n" + name + "'/>";
}

} // namespace

TEST_F(ActionFileTest, EveryFieldOfEveryKindIsTheSameInAllThreeForms) {
    std::string signals =
        SignalXml("HitTarget", 9, -1,
                  "SharedSignal='DamageCommon' SharedExSignal='ConditionUnitType' CheckOutRange='True' GroupID='7'",
                  "<SharedValue damageProb='0.75' Type='Float'/><SharedExValue activeCondition='2' Type='Int'/>");
    int counter = 0;
    const auto kinds = engine::Classes::DerivedFrom(ISignalStructure::Class());
    for (const engine::ClassTable* kind : kinds) {
        const std::string name(kind->name, std::strlen(kind->name) - std::strlen("Signal"));
        const auto record = ISignalStructure::CreateSignalStructure(name);
        ASSERT_TRUE(record) << name;
        std::string values;
        for (const SignalField& field : ActionScript::FieldsOf(*record))
            values += DistinctValue(field, counter);
        signals += SignalXml(name, counter % 7, 9, "", values);
    }
    EXPECT_EQ(kinds.size(), 78u);

    const ActionScript script = ScriptOf(ActionsXml({{"Stand"}, {"Act", -1, signals, "Stand", 3, "Battle", "Swing"}}));
    const std::string xml = XmlActions::Write(script);
    const std::string binary = BinaryActions::Write(script);
    EXPECT_NE(xml.find(R"(activeCondition="Enemy" Type="StringToInt" Custom="QZActor.ApplySignalConditionByUnitType")"),
              xml.npos);
    for (const ActionScript& again :
         {ScriptOf(xml), ScriptOf(binary), ActionScript(*ReadSaved(SavedText(script))->Open())}) {
        EXPECT_EQ(XmlActions::Write(again), xml);
        EXPECT_EQ(BinaryActions::Write(again), binary);
    }
    for (const auto& reader :
         {ActionReader::Open(File(xml)), ActionReader::Open(File(binary)), ReadSaved(SavedText(script))->Open()})
        EXPECT_EQ(reader->ReadPreloadData(), script.ListPreloadData());
}

TEST_F(ActionFileTest, TheBinaryFormIsLaidOutAsStoredFilesHaveIt) {
    engine::ByteWriter rest;
    for (const char* text : {"None", "Swing"})
        rest.WriteText(text);
    for (const int32_t number : {20, 4, 2, 1})
        rest.WriteInt32(number);
    rest.WriteText("HitRangeBox");
    const uint8_t timing[] = {5, 0, 7, 0, 3, 1, 4, 'N', 'o', 'n', 'e', 0, 1, 9, 0, 0, 0};
    rest.WriteBytes(timing);
    for (const float number : {1.0f, 2.0f, 3.0f, 45.0f, 4.0f, 5.0f, 6.0f})
        rest.WriteFloat(number);
    engine::ByteWriter file;
    for (const int32_t number : {0, 0, 1})
        file.WriteInt32(number);
    for (const char* text : {"Battle", "Atk"})
        file.WriteText(text);
    file.WriteInt32(static_cast<int32_t>(rest.bytes().size()));
    file.WriteBytes(rest.bytes());
    const std::string bytes(file.bytes().begin(), file.bytes().end());

    const ActionScript script = ScriptOf(bytes);
    const ActionElement& action = *script.elements().at(0);
    const ActionSignal& signal = *action.GetSignal("HitRangeBox", 0);
    EXPECT_EQ(
        std::tuple(action.linkAniName, action.nextActionName, action.length, action.blendFrame, action.nextActionFrame),
        std::tuple("Swing", std::nullopt, 20, 4, 2));
    EXPECT_EQ(std::tuple(signal.startFrame, signal.endFrame, signal.order, signal.fixedFrameCheck, signal.checkOutRange,
                         signal.groupID),
              std::tuple(5, 7, 3, true, true, 9));
    const auto box = signal.GetSignalStructure<HitRangeBoxSignal>();
    EXPECT_EQ(std::tuple(box->size, box->angle, box->offset), std::tuple(Vector3(1, 2, 3), 45.0f, Vector3(4, 5, 6)));
    EXPECT_THROW(signal.GetSignalStructure<SoundSignal>(), engine::Error);
    EXPECT_EQ(BinaryActions::Write(script), bytes);
}

TEST_F(ActionFileTest, XmlValuesHaveTheirFallbacks) {
    const ActionScript script = ScriptOf(OneSignal("Empty", R"(
        <Group><Value IntegerValue="B" Type="StringToInt" Custom="A=1;B=2"/></Group>
        <Value StringToIntValue="Three" Type="StringToInt" Custom="EmptySignal.StringToIntValueEnum"/>
        <Value StringValue="None" Type="String" Custom="BoneName"/> <Value Vector3Value="1,2" Type="Vector3"/>
        <Value ColorValue="0.5,0.5,0.5" Type="Color"/> <Value FloatValue="3"/> <Value unknown="1" Type="Int"/>)"));
    const auto* record = script.elements()[0]->listSignal[0]->As<EmptySignal>();
    EXPECT_EQ(record->IntegerValue, 2);
    EXPECT_EQ(record->StringToIntValue, EmptySignal::StringToIntValueEnum::One);
    EXPECT_EQ(std::tuple(record->StringValue, record->Vector3Value, record->ColorValue, record->FloatValue),
              std::tuple("", Vector3(), engine::Color::White(), 0.0f));
    EXPECT_FALSE(ActionReader::Open(File("<?xml version='1.0'?><Action/>")));
    EXPECT_FALSE(ScriptOf(OneSignal("Unheard", "")).elements()[0]->listSignal[0]->signalStructure);
}

TEST_F(ActionFileTest, ADamagedFileNamesItselfAndLoadsNothing) {
    const std::string binary = BinaryActions::Write(ScriptOf(m_groups));
    std::vector<std::string> files = {
        "<?xml version='1.0'?><Actions><Action></Actions>",
        "<?xml version='1.0'?><Actions><Action UsingGroup='A' Name='B'/></Actions>",
        ActionsXml({{"Act", 20, SignalXml("Empty", 40000, 1)}}),
        OneSignal("Unheard", "<Value a='1' Type='Int'/>"),
        OneSignal("Empty", "<Value Type='Float' FloatValue='2'/>"),
        OneSignal("Empty", "<Value IntegerValue='2.5' Type='Float'/>"),
        OneSignal("Empty", "<Value IntegerValue='1' Type='Int'/><Value IntegerValue='1' Type='Int'/>"),
        OneSignal("Empty", "<Value IntegerValue='C' Type='StringToInt' Custom='A=1'/>"),
        OneSignal("Empty", "<Value ObjectValue='../Secret.prefab' Type='Object' Custom='GameObject'/>"),
        OneSignal("State", "<Value n='2000000000' Type='Int'/><Value state='1|2' Type='Int' Array='n'/>"),
        OneSignal("State", "<Value state='1' Type='Int'/>"),
        OneSignal("Empty", "<Value Vector3Value='0,NaN,0' Type='Vector3'/>")};
    const std::string circle = BinaryActions::Write(ScriptOf(OneSignal("HitRangeCircle", "")));
    files.push_back(circle.substr(0, circle.size() - sizeof(float)) + "\xff\xff\xff\xff");
    for (size_t size = 0; size < binary.size(); size += 3)
        files.push_back(binary.substr(0, size));
    for (const std::string& bytes : files) {
        const ExpectedErrors expected("The action file Cub is damaged");
        EXPECT_FALSE(MakePlayer()->LoadAction(File(bytes))) << bytes;
        EXPECT_FALSE(Cache().ExistAction("Cub"));
    }

    const std::function<void(ActionDataAsset::SignalData&)> damages[] = {
        [](auto& signal) { signal.fields.clear(); }, [](auto& signal) { signal.fields[0].indexesOfValue = {}; },
        [](auto& signal) { signal.fields[0].indexesOfValue = {99}; },
        [](auto& signal) { signal.fields[0].isArray = true; }};
    for (const auto& damage : damages) {
        const Ref<ActionDataAsset> asset = ActionDataAsset::Make("Cub", ScriptOf(m_groups));
        damage(asset->elementData[1].signals[0]);
        const ExpectedErrors expected("Cub is damaged at or after the action Atk");
        EXPECT_FALSE(MakePlayer()->LoadAction(asset));
    }
}

TEST_F(ActionFileTest, HoldersShareAFileUntilItIsFlushed) {
    const auto first = MakePlayer(), second = MakePlayer();
    ASSERT_TRUE(first->LoadAction(File(m_groups)));
    ASSERT_TRUE(second->BypassLoad("Actor/Cub.xml"));
    const auto list = first->listActionElement();
    const int32_t key = SignalHashContainer<DamageCommonSignal>::MakeStringHash("Cub", "Atk", 0);
    EXPECT_EQ(second->listActionElement(), list);

    engine::DestroyNow(first);
    second->FreeAction();
    EXPECT_EQ(Cache().ToString(), "ActionCoreMng\r\nTotal Count : 0\r\nWait Delete Count : 1");
    ASSERT_TRUE(second->LoadAction(File("not read again", "CUB")));
    EXPECT_EQ(second->listActionElement(), list);
    EXPECT_EQ(SignalHashContainer<DamageCommonSignal>::Search(key)->hashCode, key);

    // The hooks of the first holder outlive it, and a holder that outlives the flush takes nothing from the next file.
    Cache().Flush();
    EXPECT_FALSE(SignalHashContainer<DamageCommonSignal>::Search(key));
    EXPECT_FALSE(second->IsExistAction("Stand"));
    MakePlayer()->LoadAction(File(m_groups, "CUB"));
    second->FreeAction();
    EXPECT_EQ(Cache().GetActionCount(), 1);
}

TEST_F(ActionFileTest, AFileIsReadAsFarAsItsHoldersNeedIt) {
    struct Load {
        ActionNames groups, forced;
        const char* names;
    };
    const std::vector<Load> histories[] = {
        {{{"Common", "Battle"}, {}, "Stand Atk Die "}, {{"Common", "Lobby"}, {}, "Stand Atk Die Wave "}},
        {{{}, {}, "Stand Atk Die Wave "}, {{"Lobby"}, {}, "Stand Atk Die Wave "}},
        {{{"Battle"}, {"Die", "Wave"}, "Die Wave- "},
         {{"Battle"}, {}, "Die Wave- Atk "},
         {{}, {}, "Die Wave Atk Stand "}}};
    for (const std::string& bytes : {m_groups, BinaryActions::Write(ScriptOf(m_groups))})
        for (const std::vector<Load>& history : histories) {
            for (const Load& load : history) {
                const auto player = MakePlayer(load.groups);
                ASSERT_TRUE(player->LoadAction(File(bytes), load.forced));
                EXPECT_EQ(Names(*player), load.names);
            }
            EXPECT_EQ(Cache().GetContainer("Cub")->refCount, std::ssize(history));
            Cache().Flush();
        }
}

TEST_F(ActionFileTest, GroupsComeIntoUseAndGoOut) {
    const auto lobby = MakePlayer({"Common"}), fighter = MakePlayer({"Battle"});
    lobby->LoadAction(File(m_groups));
    fighter->LoadAction(File(m_groups));
    const int32_t key = SignalHashContainer<DamageCommonSignal>::MakeStringHash("Cub", "Atk", 0);
    fighter->RemoveUsingElement();
    EXPECT_EQ(Names(*lobby), "Stand Atk- Die- ");
    EXPECT_FALSE(SignalHashContainer<DamageCommonSignal>::Search(key));
    fighter->AddUsingElement(ActionBase::Groups::Add, {"Battle"});
    EXPECT_EQ(Names(*lobby), "Stand Atk Die ");
    EXPECT_TRUE(SignalHashContainer<DamageCommonSignal>::Search(key));
    fighter->RefreshUsingElement("Atk", false);
    EXPECT_EQ(Names(*lobby), "Stand Atk- Die ");
    EXPECT_FALSE(SignalHashContainer<DamageCommonSignal>::Search(key));
}

TEST_F(ActionFileTest, ABorrowedActionLastsAsLongAsTheFileThatBorrowedIt) {
    Serve({{"Stun.xml", ActionsXml({{"Stun", 20, m_hit}, {"Other"}})}});
    const auto player = MakePlayer();
    player->LoadAction(File(m_groups));
    EXPECT_FALSE(player->AddLoadAction("Assets/Resources/Missing.xml", "Stun"));
    for (int time = 0; time < 2; ++time)
        EXPECT_TRUE(player->AddLoadAction("Assets/Resources/Stun.xml", "Stun"));
    Cache().FlushWaitDelete();
    const int stun = player->GetElementIndex("Stun");
    EXPECT_EQ(player->GetSignalCount(stun, "HitTarget"), 1);
    EXPECT_TRUE(player->GetSignal(stun, "HitTarget", 0));
    EXPECT_FALSE(player->GetSignal(stun, "HitTarget", 1));
    ActionElement::Signals gathered;
    for (const char* kind : {"HitTarget", "Sound", "HitTarget"})
        player->GetElement("Stun")->GetSignals(kind, gathered);
    EXPECT_EQ(gathered.size(), 2u);
    EXPECT_FALSE(player->IsExistAction("Other"));

    player->FreeAction();
    Cache().FlushWaitDelete({"Cub"});
    EXPECT_FALSE(Cache().ExistAction("Stun"));
}

TEST_F(ActionFileTest, AKeptFileOutlastsTheFlush) {
    Serve({{"Cub.xml", m_groups}});
    MakePlayer()->LoadAction("Assets/Resources/Cub.xml", DontDestroyManager::PoolType::Action, ResMng::Keep::Yes);
    Cache().Flush();
    EXPECT_TRUE(Cache().ExistAction("Cub"));
    DontDestroyManager::Instance().Free(DontDestroyManager::PoolType::Action);
    Cache().Flush();
    EXPECT_FALSE(Cache().ExistAction("Cub"));
}

TEST_F(ActionFileTest, LoadsOverFramesBringTheirAssetsInEveryForm) {
    const ActionScript script =
        ScriptOf(OneSignal("GameObject", "<Value prefabObject='Spark.prefab' Type='Object' Custom='GameObject'/>"));
    Serve({{"Spark.prefab", "object Spark {}"},
           {"A.xml", XmlActions::Write(script)},
           {"B.xml", BinaryActions::Write(script)},
           {"C.asset", SavedText(script)},
           {"D.xml", ActionsXml({}, "<PreloadData Type='Object'/>")}});

    // All at once, and each twice: they wait for the same asset, and end with one container for each file.
    const ExpectedErrors expected("The action file D is damaged");
    std::vector<Ref<MBActionBase>> players;
    std::map<std::string, int> loaded;
    int answers = 0;
    for (const std::string name : {"A", "B", "C", "D", "E", "A", "B", "C", "D"})
        engine::AsyncStepExecutor::Start(players.emplace_back(MakePlayer())
                                             ->LoadActionAsync(UsingType::Battle, "Assets/Resources/" + name + ".xml",
                                                               {}, {}, {}, [&, name](bool isLoaded) {
                                                                   ++answers;
                                                                   if (isLoaded) ++loaded[name];
                                                               }));
    ASSERT_TRUE(RunUntil([&] { return answers == 9; }));
    EXPECT_EQ(loaded, (std::map<std::string, int>{{"A", 2}, {"B", 2}, {"C", 2}}));
    for (const Ref<MBActionBase>& player : players) {
        if (!player->isLoaded()) continue;
        EXPECT_EQ(player->GetSignal(0, 0)->As<GameObjectSignal>()->prefabObject->Name(), "Spark");
        EXPECT_EQ(Cache().GetContainer(player->actionFileName)->refCount, 2);
    }
}

TEST_F(ActionFileTest, AnAssetThatDiedWithItsBundleIsLoadedInAdvanceAgain) {
    const std::string actions = XmlActions::Write(
        ScriptOf(OneSignal("GameObject", "<Value prefabObject='Spark.prefab' Type='Object' Custom='GameObject'/>")));
    Serve({{"Spark.prefab", "object Spark {}"}, {"A.xml", actions}, {"B.xml", actions}});
    for (const std::string name : {"A", "B"}) {
        const Ref<MBActionBase> player = MakePlayer();
        engine::AsyncStepExecutor::Start(
            player->LoadActionAsync(UsingType::Battle, "Assets/Resources/" + name + ".xml", {}, {}, {}, {}));
        ASSERT_TRUE(RunUntil([&] { return player->isLoaded(); }));
        const auto spark = player->GetSignal(0, 0)->As<GameObjectSignal>()->prefabObject;
        ASSERT_TRUE(spark) << name;
        engine::DestroyNow(spark);
    }
}

TEST_F(ActionFileTest, ARecordWhoseKeyWasTakenRemovesNobodysKey) {
    using Keys = SignalHashContainer<DamageCommonSignal>;
    const auto first = std::make_shared<DamageCommonSignal>(), second = std::make_shared<DamageCommonSignal>();
    EXPECT_TRUE(Keys::AddSignal("A", "B", 3, first));
    EXPECT_FALSE(Keys::AddSignal("B", "A", 3, second));
    second->hashCode = first->hashCode;
    Keys::RemoveSignal(*second);
    EXPECT_EQ(Keys::Search(first->hashCode), first);
    Keys::Reset();
}
