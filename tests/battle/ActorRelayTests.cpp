#include "battle/abilities/QZAbility.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/skills/MASkillBase.h"
#include "core/config/Config.h"
#include "net/http/SessionManager.h"
#include "net/login/NetworkFrame.h"
#include "net/tcp/TcpFrames.h"
#include "tests/battle/BattleFixture.h"

#include <mutex>

namespace game {
namespace {

using engine::Vector3;
using TableEnum::SkillType;

/// A real-time match in which the peer sends all of this side's commands back, for a twin of the unit.
class ActorRelayTest : public BattleFixture {
protected:
    ActorRelayTest() {
        Rules().InitBattleRule(BattleRuleType::PvP, 1);
        Rules().doUpdate = true;
        m_own = Ally(Embercub, {-3, 0, 0});
        m_twin = Enemy(Embercub, {9, 0, 9});
        Session().Connect("127.0.0.1", m_relay.Port());
        WaitUntil([] { return Session().IsConnected(); });
        Steps(2);
        SessionManager::Instance().Update(); // takes the actors' handlers in
    }

    static IClientSessionInfo& Session() {
        return SessionManager::GetClientSessionInfo(NetworkFrame::relaySocketLayer);
    }

    /// All that has been sent since the last call.
    std::vector<ProtoBufPacket> Sent() {
        Session().SendPacket("End", RecursiveRecv::No, {});
        for (bool hasEnded = false; !hasEnded; std::this_thread::yield()) {
            SessionManager::Instance().Update();
            const std::scoped_lock lock(m_mutex);
            hasEnded = !m_packets.empty() && m_packets.back().header.command == "End";
        }
        m_packets.pop_back();
        return std::exchange(m_packets, {});
    }
    static void Deliver(ProtoBufPacket packet, const Actor& to) {
        const std::uint16_t shortID = to->shortUniqueID();
        std::memcpy(packet.body.datas.data(), &shortID, sizeof shortID);
        SessionManager::Instance().RecursiveRecvPacket(packet.header.command, packet.body.datas);
    }
    void Mirror() {
        for (const ProtoBufPacket& packet : Sent())
            Deliver(packet, m_twin);
    }

    Actor m_own;
    Actor m_twin;

private:
    std::mutex m_mutex;
    std::vector<ProtoBufPacket> m_packets;
    FrameParser m_parser{Config::Instance().xorKeyString()};
    std::unique_ptr<engine::TcpConnection> m_peer;
    engine::TcpListener m_relay{0, [this](std::unique_ptr<engine::TcpConnection> connection) {
                                    m_peer = std::move(connection);
                                    return engine::TcpEvents{.received = [this](std::string_view bytes) {
                                        const std::scoped_lock lock(m_mutex);
                                        return m_parser.Parse(bytes, m_packets);
                                    }};
                                }};
};

TEST_F(ActorRelayTest, EachCommandIsSentOnceInItsLengthByTheSideThatDrivesTheUnit) {
    const Actor other = Ally(Capling, {0, 0, -5});
    for (const Actor& actor : {m_twin, m_own}) {
        actor->CmdAction("Happy");
        actor->CmdMixedAction("Buff");
        actor->CmdStopMixedAction("Buff");
        actor->CmdMove("Walk", Vector3{1, 0, 1});
        actor->CmdMove("Walk", other, 1.0f);
        actor->CmdStop("Stand");
        actor->CmdLook(Vector3::Right(), Immediate::Yes);
        actor->CmdLook(other, Immediate::No);
        actor->CmdWarp({2, 0, 2});
        actor->CmdUseSkill(SkillType::Normal, 0, QZActor::LookTarget::No);
        actor->CmdMagnetism(other, 1.0f);
        actor->CmdInvincibility(true);
        actor->CmdGhostMode(true);
        actor->CmdGhostMode(true);
        actor->CmdHoldingHP(0.5f, HoldingHPRecoveryType::Holding, 3);
        actor->CmdDie("Die");
    }
    m_own->CmdRevive(1.0f, 0.0f);

    std::string sent;
    for (const ProtoBufPacket& packet : Sent())
        if (packet.header.command.starts_with("Cmd"))
            sent += packet.header.command.substr(3) + " " + std::to_string(packet.body.datas.size()) + ", ";
    EXPECT_EQ(sent,
              "Action 11, MixedAction 9, StopMixedAction 8, Move 26, MoveTarget 20, Stop 16, Look 9, LookTarget 9, "
              "Warp 14, UseSkill 21, Magnetism 26, Invincibility 7, GhostMode 7, HoldingHP 18, Die 10, Revive 14, ");
}

TEST_F(ActorRelayTest, ThePeersCopyCatchesUpAndDoesTheSame) {
    m_own->stateBase()->enableMass = m_twin->stateBase()->enableMass = false;
    m_own->CmdMove("Walk", Vector3{2, 0, 1});
    Mirror();
    for (int frame = 0; frame < 150; ++frame) {
        Steps();
        Mirror();
    }
    EXPECT_LT(Distance(m_twin->Owner().Position(), {2, 0, 1}), 0.05f);

    m_own->CmdUseSkill(SkillType::Normal, 0, QZActor::LookTarget::No);
    Mirror();
    EXPECT_EQ(m_twin->GetCurrentAction(), "Atk");
    EXPECT_EQ(m_twin->RandomRange(PseudoRandomType::Skill, 0, 1000000),
              m_own->RandomRange(PseudoRandomType::Skill, 0, 1000000));

    m_own->CmdDie({});
    Mirror();
    EXPECT_EQ(m_twin->GetCurrentAction(), "Die");
    EXPECT_TRUE(Sent().empty());
}

TEST_F(ActorRelayTest, ACommandThatIsNoLaterThanThisSidesKnockDownIsDropped) {
    m_own->CmdAction("Happy");
    m_twin->SendPacket("OnDamage", QZActor::Refresh::Yes, {});
    Deliver(Sent().front(), m_twin);
    EXPECT_EQ(m_twin->GetCurrentAction(), "Stand");

    Steps();
    m_own->CmdAction("Sad");
    Mirror();
    EXPECT_EQ(m_twin->GetCurrentAction(), "Sad");
}

TEST_F(ActorRelayTest, HitsAndAbilitiesAreWorkedOutByTheAttackersSideAlone) {
    constexpr std::int32_t AttackUp = 2011;
    m_twin->Owner().SetPosition(m_own->Owner().Position() + Vector3{0, 0, 1.2f});
    StatusOf(m_own).shieldPoint = StatusOf(m_own).maxShieldPoint = 5000;
    for (const auto& [attacker, target] : {std::pair{m_own, m_twin}, {m_twin, m_own}}) {
        attacker->aiBase()->SetTargetActor(target);
        attacker->CmdAction("Atk");
        Steps(40);
        AbilityHitResult record;
        record.attacker = attacker->hitBase();
        record.valueProb = 1.0f;
        const AbilityPtr ability = QZAbility::CreateAbility(AttackUp, 5.0f, SkillType::Active);
        ability->CalculateHitAbility(attacker, 1.0f, &StatusOf(attacker));
        target->OnAbility(ability, &record);
    }
    const MBStateBase untouched = StatusOf(m_own);
    EXPECT_EQ(untouched.hp, untouched.maxHp);
    EXPECT_EQ(untouched.shieldPoint, 5000) << "spent when the peer's packet comes";
    EXPECT_LT(StatusOf(m_twin).hp, untouched.hp);
    EXPECT_GT(StatusOf(m_twin).attack, untouched.attack);

    // Sent back with the roles exchanged, they do the same to this side's unit; in its own name they do nothing.
    std::vector<ProtoBufPacket> packets = Sent();
    std::erase_if(packets, [](const ProtoBufPacket& packet) { return !packet.header.command.starts_with("On"); });
    ASSERT_EQ(packets.size(), 2u);
    for (const Actor& attacker : {m_own, m_twin}) {
        for (ProtoBufPacket packet : packets) {
            const std::uint16_t shortID = attacker->shortUniqueID();
            const std::size_t place = packet.header.command == "OnDamage" ? 81 : 24;
            std::memcpy(&packet.body.datas.at(place), &shortID, sizeof shortID);
            Deliver(packet, m_own);
        }
        const MBStateBase& expected = attacker == m_own ? untouched : StatusOf(m_twin);
        EXPECT_EQ(StatusOf(m_own).hp, expected.hp);
        EXPECT_EQ(StatusOf(m_own).attack, expected.attack);
    }
    EXPECT_EQ(m_own->GetCurrentAction(), "Hit01") << "by this side's own copy of the signal";
    EXPECT_TRUE(Sent().empty());
}

TEST_F(ActorRelayTest, ThePeerHasNoSayOverThisSidesUnits) {
    const Actor victim = Ally(Capling, {0, 0, -5});
    Steps(2);
    m_own->CmdDie({});
    Deliver(Sent().front(), victim);
    EXPECT_FALSE(victim->IsDie());

    // Nor can it tag one of them in, or leave a unit with hit points that are no number.
    const auto tag = [&](const Actor& incoming, float hp) {
        m_own->SendPacket("CmdTag", QZActor::Refresh::Yes,
                          {incoming->shortUniqueID(), Vector3{4, 0, 4}, Vector3::Right(), hp, 0.5f});
        Mirror();
    };
    const Actor rested = QZActor::CreateActor(Tideling, 1, {.defaultTeam = OtherTeam});
    tag(rested, std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(m_twin->usingType(), UsingType::Battle);
    tag(victim, 1.0f);
    EXPECT_EQ(m_twin->GetCurrentAction(), "Tag_Return");
    EXPECT_EQ(StatusOf(victim).hp, StatusOf(victim).maxHp);

    tag(rested, 1e9f);
    EXPECT_EQ(rested->usingType(), UsingType::Battle);
    EXPECT_EQ(StatusOf(rested).hp, StatusOf(rested).maxHp);
    EXPECT_NEAR(rested->Owner().Position().x, 4.0f, 0.02f);
    EXPECT_NEAR(rested->skillBase()->GetSkillInfo(SkillType::Active, 0)->coolTime.ratio(), 0.5f, 0.01f);
}

} // namespace
} // namespace game
