// The cast in the sample's tables has the bones, clips, files and further rows that the game asks for.

#include "assets/atlases/TexturesInfo.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/ByteReader.h"
#include "engine/content/TextAsset.h"
#include "engine/draw/assets/Sprite.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Instantiate.h"
#include "tables/rows/CharacterRows.h"
#include "tests/SampleTables.h"
#include "tests/client/RunningClient.h"

#include <filesystem>
#include <set>
#include <sstream>

namespace game {

namespace {

using engine::AnimationClip;
using engine::GameObject;
using engine::Ref;
using engine::SkinnedRenderer;
using engine::Vector3;
using engine::Resources::Load;

const std::string Downloaded = "sample/content/Assets/Resources";

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream{std::string(text)};
    for (std::string part; std::getline(stream, part, separator);)
        parts.push_back(part);
    return parts;
}

class CastTest : public RunningClient {
protected:
    CastTest() { engine::Resources::SetFolders({"sample/content/Resources", Downloaded}); }

    /// The different texts in a column of a table.
    static std::set<std::string> Column(const std::string& table, const std::string& name) {
        static const std::vector<SampleTable> tables = ReadSampleTables();
        const auto found = std::ranges::find(tables, table, [](const SampleTable& each) { return each.entry.name; });
        const auto lines = Split(found->rows, '\n');
        const auto names = Split(lines[0], ',');
        const auto column = static_cast<size_t>(std::ranges::find(names, name) - names.begin());
        std::set<std::string> texts;
        for (size_t line = 2; line < lines.size(); ++line)
            texts.insert(Split(lines[line], ',').at(column));
        texts.erase("");
        EXPECT_FALSE(texts.empty()) << table << " " << name;
        return texts;
    }

    /// Where the root bone is at a time of the clip.
    static Vector3 RootAt(GameObject& actor, const Ref<AnimationClip>& clip, float seconds) {
        const auto player = actor.GetComponentInChildren<engine::ClipPlayer>();
        player->AddClip(clip, "Tried");
        player->Play("Tried");
        player->FindState("Tried")->SetWrap(engine::WrapMode::ClampForever);
        player->FindState("Tried")->SetTime(seconds);
        player->Sample();
        return actor.FindByName("c_c1")->LocalPosition();
    }

    /// How far each clip has gone at its end.
    static std::map<std::string, Vector3> ReadRootMotion(const std::string& path) {
        engine::ByteReader reader(Load<engine::TextAsset>(path)->Bytes());
        EXPECT_EQ(reader.ReadInt32(), 30);
        std::map<std::string, Vector3> ends;
        for (int tracks = reader.ReadInt32(); tracks > 0; --tracks) {
            Vector3& end = ends[reader.ReadText()];
            for (int samples = reader.ReadInt32(); samples > 0; --samples)
                end = {reader.ReadFloat(), reader.ReadFloat(), reader.ReadFloat()};
        }
        EXPECT_EQ(reader.bytesLeft(), 0u);
        return ends;
    }

    static std::vector<std::string> ActionsOf(const std::string& prefabName) {
        if (prefabName.find("Traveller") == std::string::npos)
            return Split("Stand Walk Run RunBattle Atk Hit01 Hit_Down Down_WakeUp Hit_Air Air_Loop Air_Fall Die Revive "
                         "Tag_Return Trans_Return Barrier_Break Drag Win01 Stun_Common Die_Loop_Common Lobby_Stand "
                         "Lobby_Stun",
                         ' ');
        std::vector<std::string> actions = {"Stand", "Walk", "Run"};
        for (const std::string& kind : Split("Hair Face Top Bottom Shoes Cap Glasses Complete", ' '))
            actions.insert(actions.end(), {"Equip_" + kind + "01", "Equip_" + kind + "02"});
        return actions;
    }
};

TEST_F(CastTest, EveryActorHasItsBonesAndActions) {
    for (const std::string& prefabName : Column("ActorTable", "prefabName")) {
        SCOPED_TRACE(prefabName);
        ASSERT_TRUE(Load<GameObject>(prefabName));
        if (prefabName.starts_with("Actor/Machine/")) continue; // no creature, so it has no bones of one
        const Ref<GameObject> actor = engine::Instantiate(Load<GameObject>(prefabName + "_Figure"));
        for (const char* name : {"c_c1", "Drag_Dummy", "Top_Dummy", "Hit_Dummy", "Fire_Dummy", "Face"})
            ASSERT_TRUE(actor->FindByName(name)) << name;
        const auto body = actor->GetComponentInChildren<SkinnedRenderer>();
        ASSERT_EQ(body->SharedMaterials().size(), 2u);
        EXPECT_TRUE(body->SharedMaterials()[0]->HasProperty("_MainInstensity"));
        EXPECT_TRUE(body->SharedMaterials()[1]->HasProperty("_OutlineWidth"));

        const std::string folder = prefabName.substr(0, prefabName.rfind('/')) + "/Ani/";
        for (const std::string& action : ActionsOf(prefabName))
            EXPECT_TRUE(Load<AnimationClip>(folder + action)) << action;

        auto ways = ReadRootMotion(prefabName + "_RootMotion");
        for (const auto& file : std::filesystem::directory_iterator(Downloaded + "/" + folder)) {
            const std::string name = file.path().stem();
            SCOPED_TRACE(name);
            const auto clip = Load<AnimationClip>(folder + name);
            ASSERT_TRUE(clip && clip->Bones());
            for (const engine::BoneTrack& track : clip->Bones()->Tracks())
                EXPECT_TRUE(actor->FindByName(track.bone)) << track.bone;
            const Vector3 way = RootAt(*actor, clip, clip->Length()) - RootAt(*actor, clip, 0);
            EXPECT_NEAR(way.z, ways[name].z, 0.001f) << "the root motion is the way that the clip shows";
            if (clip->Wrap() == engine::WrapMode::Loop) EXPECT_LT(Length(way), 0.001f);
        }
    }
}

TEST_F(CastTest, EveryPartFitsBothAvatars) {
    std::set<std::string> parts = Column("PartsTable", "PrefabName");
    parts.merge(Column("PartsVariableTable", "PrefabName"));
    for (const std::string& part : parts) {
        SCOPED_TRACE(part);
        ASSERT_TRUE(Load<GameObject>(part));
        const auto renderer = engine::Instantiate(Load<GameObject>(part))->GetComponentInChildren<SkinnedRenderer>();
        ASSERT_TRUE(renderer && renderer->GetMesh());
        for (const char* avatar : {"Actor/TravellerBoy/TravellerBoy", "Actor/TravellerGirl/TravellerGirl"})
            for (const Ref<GameObject>& bone : renderer->Bones()) {
                const Ref<GameObject> own = Load<GameObject>(avatar)->FindByName(bone->Name());
                ASSERT_TRUE(own) << bone->Name();
                EXPECT_EQ(own->LocalPosition(), bone->LocalPosition()) << bone->Name();
            }
    }
}

TEST_F(CastTest, EveryMedalCanRiseToTheHighestRank) {
    UseSampleTables(m_folder.Path() + "/tables");
    const GTableMng& tables = GTableMng::Instance();
    for (const std::string& medal : Column("GeneralPage", "charID")) {
        const int charID = std::stoi(medal);
        const auto steps = tables.Value2Items<THRankUp>("charID", charID);
        auto rank = static_cast<int>(tables.Key2Item<THCharList>(charID)->rank);
        for (; rank < static_cast<int>(TableEnum::RANK::S_Rank); ++rank)
            EXPECT_EQ(std::ranges::count(steps, rank, &THRankUp::rank), 1) << charID << " at rank " << rank;
    }
}

TEST_F(CastTest, EveryMedalAnswersInTheGardenAndHasARoleOnTheBench) {
    const std::set<std::string> speakers = Column("LobbyInteract", "charID");
    const std::set<std::string> roles = Column("UserTagFilter", "Key");
    for (const std::string& medal : Column("GeneralPage", "charID"))
        EXPECT_TRUE(speakers.contains(medal) && roles.contains(medal)) << medal;
}

TEST_F(CastTest, PortraitsFaceSheetsAndEffectShadersAreThere) {
    for (const std::string& portrait : Column("CharList", "portraitName"))
        EXPECT_TRUE(Load<engine::Sprite>(portrait)) << portrait;
    for (const std::string& faces : Column("PartsTable", "textureName"))
        EXPECT_TRUE(Load<TexturesInfo>(faces)->textures.at(0)) << faces;
    for (const std::string& name :
         Split("BodyOnly BodyAlphaOnly OutlineAlphaOnly Outline_EffectOnly EntryEffectOnly", ' '))
        EXPECT_TRUE(engine::Shader::Find("Extern/Toon/Toony-" + name)->FindProperty("_Fade")) << name;
}

} // namespace

} // namespace game
