// How an actor's packets are sent and told apart, and the generators that both sides draw alike from.
//
// A packet begins with the actor's short id and the sender's real time of the stage.

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/flow/PseudoRandom.h"
#include "battle/pvp/PacketRecordTF.h"
#include "net/http/SessionManager.h"
#include "net/login/NetworkFrame.h"
#include "net/tcp/ClientSessionInfo.h"

#include <cmath>

namespace game {

namespace {

constexpr int PacketHeadSize = sizeof(std::uint16_t) + sizeof(float);
constexpr std::int64_t SeedRange = 32767;

/// What an actor suffers is sent by its attacker's side, all else by its own.
bool IsSentByAttacker(std::string_view command) {
    return command == "OnDamage" || command == "OnAbility";
}

} // namespace

bool QZActor::NeedSendPacket() const {
    if (IsRule(BattleRuleType::PvPAsync)) return recordTF() && recordTF()->doUpdate;
    return IsRule(BattleRuleType::PvP) && IsLocalActor();
}

bool QZActor::NeedCalculateDamage(const Actor& attacker) const {
    if (IsReplayPlaying()) return false;
    return !IsRule(BattleRuleType::PvP) || (IsInPlay(attacker) && attacker->IsLocalActor());
}

void QZActor::SendCommand(std::string_view command, std::initializer_list<PacketValue> arguments) {
    if (NeedSendPacket()) SendPacket(command, Refresh::Yes, arguments);
}

void QZActor::SendPacket(std::string_view command, Refresh refresh, std::initializer_list<PacketValue> arguments) {
    if (!battleRuleTF() || !battleRuleTF()->doUpdate || IsReplayLoaded()) return;
    const engine::Ref<GameTimerTF> timer = GameTimerTF::Instance();
    const float time = timer ? timer->GetTime(TimerType::Stage_Realtime) : 0.0f;
    const PacketValues values(arguments);
    SessionManager::GetClientSessionInfo(NetworkFrame::relaySocketLayer)
        .SendPacket(command, RecursiveRecv::No, {shortUniqueID(), time, values});

    auto sent = dicLastSendPacketTick.find(command);
    if (sent == dicLastSendPacketTick.end()) sent = dicLastSendPacketTick.emplace(command, 0.0f).first;
    sent->second = refresh == Refresh::Yes ? time : 0.0f;
}

bool QZActor::IsSuitableProtocol(std::string_view command, int& parameterSkipSize) {
    parameterSkipSize = PacketHeadSize;
    BytesBuffer head(Listener()->socketPacket().body.datas);
    const auto shortID = head.Take<std::uint16_t>();
    const auto time = head.Take<float>();
    if (head.HasFailed() || shortID == 0 || shortID != shortUniqueID() || !std::isfinite(time)) return false;
    // A live peer has no say over the units that this side drives.
    if (IsRule(BattleRuleType::PvP) && !IsReplayLoaded() && IsLocalActor() && !IsSentByAttacker(command)) return false;
    recvPacketTick = time;
    return true;
}

bool QZActor::CheckSendRecvPacketTime(std::string_view sendCommand) const {
    const auto sent = dicLastSendPacketTick.find(sendCommand);
    return recvPacketTick > (sent == dicLastSendPacketTick.end() ? 0.0f : sent->second);
}

// Generators

PseudoRandom& QZActor::Generator(PseudoRandomType type) {
    return pseudoRandom.at(static_cast<std::size_t>(type));
}

void QZActor::ResetRandomSeed(PseudoRandomType type) {
    Generator(type).srand(PseudoRandom::SeedFromClock() % SeedRange);
}

std::int32_t QZActor::GetRandomSeed(PseudoRandomType type) const {
    return static_cast<std::int32_t>(pseudoRandom.at(static_cast<std::size_t>(type)).seed());
}

void QZActor::SetRandomSeed(PseudoRandomType type, std::int32_t seed) {
    Generator(type).srand(seed);
}

std::int32_t QZActor::RandomRange(PseudoRandomType type, std::int32_t min, std::int32_t max) {
    return Generator(type).Range(min, max);
}

float QZActor::RandomRange(PseudoRandomType type, float min, float max) {
    return Generator(type).Range(min, max);
}

} // namespace game
