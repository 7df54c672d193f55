/*
 * Checks that a battle kept as records can be written, read back and watched again, and that a
 * damaged or forged record is refused or leaves the game's state alone. The record tests work on
 * the bytes, with records made by Sent() and compared as text by Listed(). The replay tests run
 * battles: a packed record goes to DeliverReplay() together with two decks, WaitForStart() sees
 * the scene loaded, Pass() or WatchToTheEnd() lets the time run, and Leave() closes the battle.
 * Medals, units or server commands are then compared with what is expected.
 */
#include "battle/abilities/MAAbilityState.h"
#include "battle/pvp/PacketRecordTF.h"
#include "core/text/CompressUtil.h"
#include "engine/platform/SystemFacts.h"
#include "net/login/NetworkFrame.h"
#include "net/tcp/PacketHelper.h"
#include "state/Holder.h"
#include "state/wealth/WealthTF.h"
#include "tables/rows/SkillRows.h"
#include "tests/battle/pvp/StoredMatchFixture.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

namespace {

using namespace std::string_literals;

RecordInfo Sent(float tick, std::string command, std::string data) {
    return RecordSocketInfo{{tick}, {{std::move(command)}, {std::move(data)}}};
}

// The bytes come in the order of the arguments, and the type of an argument decides how it is
// converted. A plain 30000 would go in as an int, so a caller that needs the short form spells
// std::int16_t{30000}.
std::string BytesOf(auto... values) {
    std::string bytes;
    (PacketConverter::ConvertToBytes(values, bytes), ...);
    return bytes;
}

// Turns records into plain text, so that two lists can be compared, searched and printed on
// failure. A socket record shows its command and data, an HTTP record its JSON.
std::string Listed(const std::vector<RecordInfo>& records) {
    std::string text;
    for (const RecordInfo& record : records) {
        const auto* sent = std::get_if<RecordSocketInfo>(&record);
        text += engine::Format("{0} {1};", BattleRecord::TickOf(record),
                               sent ? sent->packet.header.command + " " + sent->packet.body.datas
                                    : std::get<RecordHttpInfo>(record).json);
    }
    return text;
}

TEST(BattleRecordTest, ComesBackAsItWasWrittenWhateverItsLengths) {
    const std::vector<RecordInfo> records = {Sent(0, "CmdMove", "ab"), Sent(1, "CmdTag", "c"), Sent(1, "CmdMove", "de"),
                                             RecordHttpInfo{{2}, "{}"}, Sent(2.5f, "CmdMove", "longer")};
    // Long enough to need two length bytes: 130 leaves 2 in the low seven bits, which with the
    // continuation bit is 0x82, and then 1. The text fills places 2 to 131, so the entry count
    // starts at 132.
    const std::string version(130, 'v');
    const std::string bytes = BattleRecord::Write(records, version).value();
    EXPECT_EQ(bytes.substr(0, 2), "\x82\x01");
    // Five records need three entries. "ab" and "de" are both CmdMove with two bytes and share
    // one, while "longer" has its own, with key 2. As the entry fixes the length, none stands
    // before the data.
    EXPECT_EQ(bytes.substr(132, 4), "\3\0\0\0"s) << "entries";
    EXPECT_TRUE(bytes.ends_with("\1\0\0\x20\x40\2longer"s)) << "kind, tick, key, data";
    EXPECT_EQ(Listed(BattleRecord::Read(bytes, version).value()), Listed(records));

    EXPECT_FALSE(BattleRecord::Read(bytes, "other"));
    // Wherever the cut falls, a shortened record must be refused and not read as a smaller one.
    for (std::size_t length = 0; length < bytes.size(); ++length)
        EXPECT_FALSE(BattleRecord::Read(bytes.substr(0, length), version)) << "cut to " << length;

    std::vector<RecordInfo> tooManyKinds;
    // Lengths 0 to 256 of one command need 257 entries, one more than a key of one byte can name.
    while (tooManyKinds.size() <= 256)
        tooManyKinds.push_back(Sent(0, "CmdMove", std::string(tooManyKinds.size(), 'x')));
    EXPECT_FALSE(BattleRecord::Write(tooManyKinds, version));
}

TEST(BattleRecordTest, RefusesWhatNoWriterMakes) {
    // The suffix s keeps the zero bytes. As a plain C string this literal would end after its
    // third byte.
    const std::string oneEntry = "\1v\1\0\0\0hash\0\0"s;
    const std::string oneRecord = oneEntry + "\1\0\0\0"s;
    // The sound form has to pass first, or the refusals below would prove nothing. Its record is
    // kind 1, four bytes of tick and key 0.
    ASSERT_TRUE(BattleRecord::Read(oneRecord + "\1\0\0\0\0\0"s, "v"));
    // Counts are four bytes, lowest first: ff ff ff 7f is 2147483647, and four times ff is -1. The
    // tick 00 00 c0 7f is a NaN. The reply's length, seven bits to a byte, comes to 4294967295
    // with no data behind it.
    const std::pair<const char*, std::string> cases[] = {
        {"a text without end", "\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff"},
        {"two thousand million entries", "\1v\xff\xff\xff\x7f"},
        {"fewer than no entries", "\1v\xff\xff\xff\xff\0\0\0\0"s},
        {"two thousand million records", oneEntry + "\xff\xff\xff\x7f"},
        {"an unknown kind", oneRecord + "\2\0\0\0\0\0"s},
        {"a key without an entry", oneRecord + "\1\0\0\0\0\1"s},
        {"a tick that is no number", oneRecord + "\1\0\0\xc0\x7f\0"s},
        {"a reply of four gigabytes", oneRecord + "\0\0\0\0\0\xff\xff\xff\xff\x0f"s},
    };
    for (const auto& [what, bytes] : cases)
        EXPECT_FALSE(BattleRecord::Read(bytes, "v")) << what;
}

class ReplayTest : public StoredMatchFixture {
protected:
    // Changes the time in the stage's table row itself, so it has to happen before a battle
    // starts.
    ReplayTest() { ShortenStage(40); }
    ~ReplayTest() override { MessageBox::Clear(); }

    static std::string Version() { return engine::SystemFacts::Current().applicationVersion; }
    // For records that are expected to be sound: both results are taken with value(), without
    // asking first.
    static std::vector<RecordInfo> Unpack(const std::string& text) {
        return BattleRecord::Read(CompressUtil::Base64DecodingAndDecompress(text).value(), Version()).value();
    }
    // Undoes Unpack() in reverse order. Another version can be given to make a record that the
    // running client has to refuse.
    static std::string Pack(const std::vector<RecordInfo>& records, const std::string& version = Version()) {
        return CompressUtil::CompressAndBase64Encoding(BattleRecord::Write(records, version).value()).value();
    }
};

TEST_F(ReplayTest, TheDefenderSeesTheSameBattleAndGetsTheOwnMedalsBack) {
    // The fifth medal names a slot that no deck has.
    Attack(DeckJson(Stranger, 4, R"(, {"slot": 9, "medalNo": 5, "fennikID": 1005, "bRank": 1, "rank": 1, "lv": 1})"));
    EXPECT_TRUE(Holder<AsyncPvPTF>().GetDeckActor(3));
    EXPECT_FALSE(Holder<AsyncPvPTF>().GetDeckActor(4));
    // Sent while the battle is being recorded. The search for "key" below shows that the login's
    // data stays out of the record.
    SessionManager::GetClientSessionInfo(NetworkFrame::chatSocketLayer)
        .SendPacket("ChatReqLogin", RecursiveRecv::No, {"the login's key"s});
    SwitchToAutoPlay();
    Play("drag Slot1/Card to Tideling in 0.5s");
    const std::string record = FightAndRecord();
    Play("note units");
    const std::string commands = Listed(Unpack(record));
    EXPECT_NE(commands.find("CmdTag"), std::string::npos);
    EXPECT_EQ(commands.find("key"), std::string::npos);
    Leave();

    // Held from before the replay, because the replay brings medals under the same numbers. During
    // it the search must give another object, and after Leave() this very one again.
    const engine::Ref<QZMedal> own = QZMedal::Search({UserNo, 1});
    const DeckTF::Deck ownDeck = Holder<DeckTF>().GetCurrentDeck();
    // The sides are turned round: the stranger attacks with six and the player defends with four.
    // Deck() must then hold the player's four, so the fifth place is empty.
    DeliverReplay(DeckJson(Stranger, 6), DeckJson(UserNo, 4), record);
    WaitForStart();
    EXPECT_EQ(QZActor::localPlayerTeam, 0);
    EXPECT_NE(QZMedal::Search({UserNo, 1}), own);
    EXPECT_FALSE(Deck().GetDeckActor(4)) << "the defence had four";
    ASSERT_TRUE(WatchToTheEnd());
    Play("expect units");
    EXPECT_EQ(m_server.Commands(), std::vector<std::string>());

    Leave();
    EXPECT_FALSE(ReplayControlTF::IsReplay());
    EXPECT_EQ(QZMedal::Search({UserNo, 1}), own);
    EXPECT_FALSE(QZMedal::Search({Stranger, 1}));
    EXPECT_EQ(Holder<DeckTF>().GetCurrentDeck(), ownDeck);
}

TEST_F(ReplayTest, AStrangersRecordReachesOnlyUnitsAndHarmsNobody) {
    Attack(DeckJson(Stranger, 6));
    SwitchToAutoPlay();
    Play("drag Slot1/Card to Tideling in 0.5s");
    Pass(12.0);
    const std::vector<RecordInfo> honest = Unpack(Holder<PacketRecordTF>().CreateRecordData());
    Leave();

    // Each command of a real battle with other bytes behind its head, and in the name of every other command.
    const char* const commands[] = {
        "CmdAction",     "CmdMixedAction",   "CmdStopMixedAction", "CmdMove",      "CmdMoveTarget",
        "CmdStop",       "CmdLook",          "CmdLookTarget",      "CmdWarp",      "CmdUseSkill",
        "CmdAddAbility", "CmdMagnetism",     "CmdAddBasicAbility", "CmdDie",       "CmdTag",
        "CmdRevive",     "CmdInvincibility", "CmdGhostMode",       "CmdHoldingHP", "ChangeTarget",
        "OnDamage",      "OnAbility"};
    // These are no commands of a unit. The reply claims that one gold is left, which the check for
    // 1000 gold at the end would notice.
    std::vector<RecordInfo> forged = {RecordHttpInfo{{0}, R"({"command": "BuyGoods", "err": 0, "gold": 1})"},
                                      Sent(0, "ResStartGame", ""), Sent(0, "NoSuchCommand", "")};
    // A fixed seed, so that a failure can be repeated with the same forgeries.
    engine::Random random(5);
    for (const RecordInfo& record : honest) {
        const float tick = BattleRecord::TickOf(record);
        const ProtoBufPacket& packet = std::get<RecordSocketInfo>(record).packet;
        // Even copies keep command and length; odd ones get a random command and are cut or filled
        // with zeros to 7 bytes (copy 1) or 64 (copies 3, 5 and 7). The first six bytes stay as
        // they were, and about a quarter of those behind them is replaced, mostly by extreme
        // values.
        for (int copy = 0; copy < 8; ++copy) {
            std::string data = packet.body.datas;
            if (copy % 2 == 1) data.resize(copy == 1 ? 7 : 64);
            const char special[] = {'\xff', '\x7f', '\x80', static_cast<char>(random.Range(0, 256))};
            for (std::size_t place = 6; place < data.size(); ++place)
                if (random.Range(0, 4) == 0) data[place] = special[random.Range(0, 4)];
            forged.push_back(Sent(tick, copy % 2 == 1 ? commands[random.Range(0, 22)] : packet.header.command, data));
        }
        // The real command follows its forgeries at the same tick, so the battle still gets what
        // it had.
        forged.push_back(record);
    }
    // This tick is finite, unlike a NaN, and so can be read, but no battle lasts that long. The
    // replay has to end without it.
    forged.push_back(Sent(1e30f, "CmdStop", ""));

    const std::int64_t gameKey = Rules().gameKey;
    DeliverReplay(DeckJson(UserNo, 6), DeckJson(Stranger, 6), Pack(forged));
    WaitForStart();
    Pass(20.0); // the battle may be decided before all is fed
    EXPECT_TRUE(WatchToTheEnd());
    EXPECT_EQ(Rules().gameKey, gameKey);
    EXPECT_TRUE(WealthTF::IsPossibleToUseGold(1000));
    // One sum tests both values, since a NaN or an infinity in either makes the whole not finite.
    for (const Actor& unit : Association<QZActor>::listObject)
        EXPECT_TRUE(std::isfinite(StatusOf(unit).hp + LengthSquared(unit->Owner().Position()))) << unit->Name();
    Leave();
}

TEST_F(ReplayTest, AFloodOfEveryAbilityIsSpreadOverFramesAndDoesNotHeapUp) {
    const std::uint16_t holder = BattleDeckTF::GetShortUniqueID(0, 0);
    const std::uint16_t benched = BattleDeckTF::GetShortUniqueID(5, 1);
    std::vector<RecordInfo> flood;
    for (int round = 0; round < 30; ++round)
        for (const auto* row : GTableMng::Instance().FindItems<THSkillAbility>([](const auto&) { return true; })) {
            // Everything falls on tick 1, and each ability comes thirty times for both units.
            flood.push_back(Sent(1, "CmdAddAbility", BytesOf(holder, 1.0f, row->key, std::int16_t{30000})));
            flood.push_back(Sent(1, "CmdAddBasicAbility", BytesOf(benched, 1.0f, row->key)));
        }
    DeliverReplay(DeckJson(UserNo, 6), DeckJson(Stranger, 6), Pack(flood));
    WaitForStart();
    Pass(1.2);
    // Tick 1 has passed, yet the replay is still playing: the flood takes more than the frames up
    // to here. The limits below are checked when it is through.
    EXPECT_TRUE(Holder<ReplayControlTF>().play);
    WaitUntil([] { return !Holder<ReplayControlTF>().play; });
    EXPECT_LT(Association<QZActor>::listObject.size(), 64u);
    EXPECT_LE(QZActor::SearchByShort(benched)->stateBase()->abilityStateBase->basicsAbilityList().size(), 128u);
    Pass(1.0);
    Leave();
}

TEST_F(ReplayTest, ARecordIsPlayedNoFurtherThanToItsResult) {
    const std::uint16_t holder = BattleDeckTF::GetShortUniqueID(0, 0);
    const auto abilities = [&] {
        return QZActor::SearchByShort(holder)->stateBase()->abilityStateBase->basicsAbilityList().size();
    };
    const std::int32_t ability = GTableMng::Instance().FindItem<THSkillAbility>([](const auto&) { return true; })->key;
    // One record on each side of the end: the first is due before the battle is given up, the
    // second after it.
    DeliverReplay(DeckJson(UserNo, 6), DeckJson(Stranger, 6),
                  Pack({Sent(1, "CmdAddBasicAbility", BytesOf(holder, 1.0f, ability)),
                        Sent(12, "CmdAddBasicAbility", BytesOf(holder, 1.0f, ability))}));
    WaitForStart();
    const std::size_t before = abilities();
    Play("wait for BattleMenuHUD\nwait 1s");
    EXPECT_EQ(abilities(), before + 1);
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnPauseGiveup);
    // Goes past tick 12, so the second record would have been fed by now if the end did not stop
    // it.
    Pass(12.0);
    EXPECT_EQ(abilities(), before + 1);
    Leave();
}

TEST_F(ReplayTest, TheStageSetsTheStrengthOfTheStoredDeckAlone) {
    // Has to be there before Attack() makes the decks. Both first places hold the same medal, so
    // the factor of two can come from this row alone.
    AddRows("StageBalance", "901010101,9010101,1001,1,1,1,20000,10000,10000,10000,0,1,0,1,1,false", "stageID");
    Attack(DeckJson(Stranger, 1));
    EXPECT_FLOAT_EQ(StatusOf(Holder<AsyncPvPTF>().GetDeckActor(0)).maxHp,
                    2.0f * StatusOf(Deck().GetDeckActor(0)).maxHp);
}

TEST_F(ReplayTest, TheStoredDeckCanBeMadeOverSeveralFrames) {
    Attack(DeckJson(Stranger, 4));
    AsyncPvPTF& stored = Holder<AsyncPvPTF>();
    // The qualified name calls the base's ClearDeck(), whatever the derived class has under that
    // name.
    stored.BattleDeckTF::ClearDeck();
    engine::AsyncStepExecutor::Start(stored.InitializeEnemyDeckAsync());
    // Place 5 is the last of the six. It gets its status though only four medals are stored, and
    // so tells that the making has gone through the whole deck.
    WaitUntil([&] { return stored.GetDeck(5)->status == DeckStatus::Bench; });
    EXPECT_EQ(stored.GetDeckIndex(QZActor::SearchByShort(10003)), 3);
    EXPECT_FALSE(stored.GetDeckActor(4));
}

TEST_F(ReplayTest, ARecordThatCanNotBePlayedLoadsNoBattle) {
    const std::vector<RecordInfo> records(40, Sent(1, "CmdStop", "the same bytes"));
    const std::string sound = Pack(records);
    // Spaces compress well, so the text stays short, but unpacked the JSON alone has MostBytes and
    // the rest of the record comes on top.
    const std::string oversized = Pack({RecordHttpInfo{{0}, std::string(BattleRecord::MostBytes, ' ')}});
    for (const std::string& record :
         {""s, "empty"s, "?!"s, sound.substr(0, sound.size() / 2), Pack(records, "0.0"), oversized}) {
        DeliverReplay(DeckJson(UserNo, 6), DeckJson(Stranger, 6), record);
        WaitUntil([] { return static_cast<bool>(MessageBox::openedView()); });
        EXPECT_FALSE(ReplayControlTF::IsReplay() || UI::Manager::doSceneLoading()) << record.substr(0, 20);
        EXPECT_FALSE(QZMedal::Search({Stranger, 1}));
        // Without this the next turn's wait would be met at once by the old box.
        MessageBox::Clear();
        Pass(1.0);
    }
}

} // namespace

} // namespace game
