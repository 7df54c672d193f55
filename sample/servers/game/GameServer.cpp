#include "sample/servers/game/GameServer.h"

#include "core/time/TimeManager.h"
#include "devtools/simulation/GMTool.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/content/json/RecordJson.h"
#include "net/http/PacketCodec.h"
#include "records/UserPartsData.h"
#include "sample/servers/game/Envelope.h"
#include "sample/servers/game/GMEndpoint.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/Spoken.h"
#include "sample/servers/game/rules/Days.h"
#include "tables/rows/PvpRows.h"

#include <algorithm>
#include <atomic>
#include <ctime>
#include <deque>
#include <mutex>
#include <thread>

namespace standin {

using engine::JsonValue;

namespace {

constexpr const char* Path = "/ZT/RQ";
constexpr const char* AllCommands = "*";
constexpr std::size_t KeptReplies = 256;
constexpr Wording AccountIsBlocked = {"This account is blocked.", "이용이 제한된 계정입니다.",
                                      "このアカウントは利用を制限されています。", "该账号已被封禁。"};

/// What is saved waits for its time: energy, gifts, missions. So no run begins before the latest hour that the game has
/// come to, even if a run had moved the clock ahead, or the machine's was set back in it or since. Once the machine's
/// has come to that hour too, the game goes by it again.
struct GameClock {
    ENGINE_RECORD(GameClock)
    std::int64_t ahead = 0;    ///< seconds, of the machine's clock
    std::int64_t lastHour = 0; ///< the latest in which there was a request, since 1970
};
CLASS_TABLE(GameClock, FIELD(ahead), FIELD(lastHour))

struct StagedFault {
    std::string name;
    std::size_t bytes;
    int times;
};

struct KeptReply {
    std::string request; ///< a retry has the same bytes, since its "cKey" stays
    std::string reply;
};

bool IsErrorCode(std::string_view text) {
    return text.size() == 8 && (text[0] == 'E' || text[0] == 'W');
}

Kit ReadKit(Kit kit, const std::string& sampleFolder, const std::string& name) {
    kit.ReadOver(sampleFolder + "/accounts/" + name + ".json");
    return kit;
}

/// The rows of THPvpDummy become players like any other, so that nobody is alone.
void MakeTablePlayers(Call& call) {
    const std::set<UserNo> users = call.Users();
    for (const auto* row : call.tables.All<game::THPvpDummy>()) {
        if (users.contains(row->uID)) continue;
        Kit kit{.nick = std::string(row->nickName), .info = call.world.starterKit.info};
        kit.pvpPoint = row->point;
        kit.info.level = row->userLevel;
        kit.info.frameID = row->UserFrameID;
        kit.info.avatarInfo = game::UserPartsData{row->playerCharListID, row->hair,  row->eye, row->top,
                                                  row->bottom,           row->shoes, row->hat, row->glasses}
                                  .ToString();
        for (const auto& [character, level] : {std::pair(row->charID1, row->charLevel1),
                                               {row->charID2, row->charLevel2},
                                               {row->charID3, row->charLevel3},
                                               {row->charID4, row->charLevel4},
                                               {row->charID5, row->charLevel5},
                                               {row->charID6, row->charLevel6}}) {
            if (character == 0) continue;
            kit.medals.emplace_back().fennikID = character;
            kit.medals.back().lv = level;
        }
        call.MakeAccount(row->uID, kit, "", 0);
    }
}

} // namespace

class GameServer::Implementation {
public:
    explicit Implementation(GameServerOptions given)
        : options(std::move(given)),
          world{Tables(options.sampleFolder + "/content"),
                Store(options.saveFile),
                ReadKit({}, options.sampleFolder, "starter"),
                ReadKit(ReadKit({}, options.sampleFolder, "starter"), options.sampleFolder, options.newPlayers),
                options.seed ? engine::Random(*options.seed) : engine::Random(),
                options.sampleFolder,
                options.promisedKey,
                options.admitsWithoutSdk},
          server(options.port) {}

    std::int64_t Now() const { return std::time(nullptr) + options.clockOffset; }
    Response Answer(const Request& request);
    Response AnswerGM(const Request& request);
    std::optional<Fault> PickFault(const Request& request);

    GameServerOptions options;
    World world;
    const Handlers handlers;
    std::map<std::string, StagedFault, std::less<>> faults;
    std::deque<KeptReply> keptReplies;
    std::atomic<std::chrono::milliseconds> delay{};
    std::mutex mutex;
    Server server; // last, so that its threads end first

private:
    using Sessions = decltype(World::sessions);
    Sessions::const_iterator SessionOf(const Envelope& envelope) const;
    /// Whoever isn't signed in yet names it in the request.
    std::string LanguageOf(const Envelope& envelope);
    JsonValue CarryOut(const Envelope& envelope, UserNo caller, const std::string& key);
    /// Refusals are plain: the server may have no key.
    Response Refuse(const Envelope& envelope, const std::string& code,
                    const game::Base64String& blockMessage = {}) const;
};

Response GameServer::Implementation::Answer(const Request& request) {
    const std::optional<Envelope> envelope = Envelope::Open(request.body, options.promisedKey);
    if (!envelope) return {400, "This is no request of the game.\n", {}};
    if (const auto kept = std::ranges::find(keptReplies, request.body, &KeptReply::request); kept != keptReplies.end())
        return {200, kept->reply, {}};

    UserNo caller = Everybody;
    std::string key = options.promisedKey;
    if (envelope->NeedsSession()) {
        const auto session = SessionOf(*envelope);
        if (session == world.sessions.end()) return Refuse(*envelope, Code::LostSession);
        caller = session->first;
        key = session->second.key;
    }
    try {
        keptReplies.push_back({request.body, envelope->Seal(CarryOut(*envelope, caller, key).ToText(), key)});
    } catch (const Refusal& refusal) {
        return Refuse(*envelope, refusal.code);
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "the game server's " + envelope->command);
        return {500, "The server has failed.\n", {}};
    }
    if (keptReplies.size() > KeptReplies) keptReplies.pop_front();
    return {200, keptReplies.back().reply, {}};
}

Response GameServer::Implementation::AnswerGM(const Request& request) {
    // No web page can send this type to another site unasked.
    if (request.Header("Content-Type") != "application/json") return {415, "This is no request of the tool.\n", {}};
    game::GMTool::Response answer{.code = 0, .message = "Done."};
    try {
        Call call(world, Now());
        CarryOutForGM(call, request.body);
        call.Commit();
    } catch (const Refusal& refusal) {
        answer = {.code = 1, .message = refusal.code};
    }
    return {200, engine::ToJsonText(answer), {}};
}

GameServer::Implementation::Sessions::const_iterator
GameServer::Implementation::SessionOf(const Envelope& envelope) const {
    return std::ranges::find_if(world.sessions, [&](const auto& each) { return each.second.id == envelope.sessionId; });
}

std::string GameServer::Implementation::LanguageOf(const Envelope& envelope) {
    if (const auto session = SessionOf(envelope); session != world.sessions.end()) {
        Call call(world, Now());
        call.ActAs(session->first);
        return call.account().language;
    }
    const auto body =
        JsonValue::Parse(game::HTTPPacketDecoder::AESDecrypt(envelope.encryptedBody, options.promisedKey).value_or(""));
    const JsonValue* language = body ? body->Find("lang") : nullptr;
    return language && language->AsText() ? *language->AsText() : std::string();
}

JsonValue GameServer::Implementation::CarryOut(const Envelope& envelope, UserNo caller, const std::string& key) {
    const auto body = JsonValue::Parse(game::HTTPPacketDecoder::AESDecrypt(envelope.encryptedBody, key).value_or(""));
    // The header isn't bound to the body by the cipher, so the body has to name the same command.
    Require(body && body->Find("command") && *body->Find("command") == JsonValue(envelope.command));

    Call call(world, Now());
    if (caller != Everybody) {
        call.ActAs(caller);
        TurnDays(call);
    }
    JsonValue reply = handlers.Run(envelope.command, call, *body);
    if (caller != Everybody) call.WriteChanges(reply);
    auto& clock = call.Of<GameClock>(Everybody);
    clock = {options.clockOffset, std::max(clock.lastHour, call.now / game::TimeManager::HourSecond)};
    call.Commit();
    reply["err"] = 0;
    reply["now"] = call.now;
    return reply;
}

Response GameServer::Implementation::Refuse(const Envelope& envelope, const std::string& code,
                                            const game::Base64String& blockMessage) const {
    JsonValue reply;
    reply["err"] = 1;
    reply["desc"] = code;
    reply["now"] = Now();
    if (!blockMessage.Get().empty()) reply["blockMsg"] = blockMessage.encoded();
    return {200, envelope.Seal(reply.ToText(), ""), {}};
}

std::optional<Fault> GameServer::Implementation::PickFault(const Request& request) {
    const std::optional<Envelope> envelope = Envelope::Open(request.body, options.promisedKey);
    if (!envelope) return std::nullopt;
    auto found = faults.find(envelope->command);
    if (found == faults.end()) found = faults.find(AllCommands);
    if (found == faults.end()) return std::nullopt;
    const StagedFault fault = found->second;
    if (fault.times != Fault::Always && --found->second.times <= 0) faults.erase(found);

    const auto answer = [](Response response) {
        return Fault{.kind = Fault::Kind::Answer, .answer = std::move(response)};
    };
    if (fault.name == "refuse") return Fault{.kind = Fault::Kind::Refuse};
    if (fault.name == "stall") return Fault{.kind = Fault::Kind::Stall, .bytes = fault.bytes};
    if (fault.name == "cut") return Fault{.kind = Fault::Kind::Cut, .bytes = fault.bytes};
    if (fault.name == "500") return answer({500, "The server has failed.\n", {}});
    if (fault.name == "garble") return answer({200, Answer(request).body.substr(1), {}});
    if (fault.name == "maintenance") return answer(Refuse(*envelope, Code::Maintenance));
    if (fault.name == "blocked")
        return answer(Refuse(*envelope, Code::Blocked, SpokenIn(LanguageOf(*envelope), AccountIsBlocked)));
    if (IsErrorCode(fault.name)) return answer(Refuse(*envelope, fault.name));
    world.sessions.clear();
    return std::nullopt;
}

GameServer::GameServer(GameServerOptions options)
    : m_implementation(std::make_unique<Implementation>(std::move(options))) {
    Implementation& self = *m_implementation;
    Transact([&self](Call& call) {
        const auto& last = call.Of<GameClock>(Everybody);
        const std::int64_t behind = last.lastHour * game::TimeManager::HourSecond - self.Now();
        if (behind > 0) self.options.clockOffset = std::max(self.options.clockOffset + behind, last.ahead);
    });
    Transact(MakeTablePlayers);
    self.server.PickFaults([&self](const Request& request) {
        const std::lock_guard lock(self.mutex);
        return self.PickFault(request);
    });
    self.server.Handle(Path, [&self](const Request& request) {
        std::this_thread::sleep_for(self.delay.load());
        const std::lock_guard lock(self.mutex);
        return self.Answer(request);
    });
    self.server.Handle(game::GMTool::RequestPath, [&self](const Request& request) {
        const std::lock_guard lock(self.mutex);
        return self.AnswerGM(request);
    });
}

GameServer::~GameServer() = default;

std::string GameServer::Url() const {
    return m_implementation->server.Url(Path);
}

void GameServer::MoveClock(std::int64_t seconds) {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->options.clockOffset += seconds;
}

bool GameServer::SetFault(std::string_view command, std::string_view fault, std::size_t bytes, int times) {
    constexpr std::string_view Names[] = {"refuse", "500",         "stall",   "cut",
                                          "garble", "maintenance", "blocked", "lost-session"};
    const std::lock_guard lock(m_implementation->mutex);
    if (command != AllCommands && !m_implementation->handlers.Knows(std::string(command))) return false;
    if (std::ranges::count(Names, fault) == 0 && !IsErrorCode(fault)) return false;
    m_implementation->faults.insert_or_assign(std::string(command), StagedFault{std::string(fault), bytes, times});
    return true;
}

void GameServer::ClearFaults() {
    const std::lock_guard lock(m_implementation->mutex);
    m_implementation->faults.clear();
    SetDelay({});
}

void GameServer::SetDelay(std::chrono::milliseconds delay) {
    m_implementation->delay = delay;
}

void GameServer::PrepareAccount(const std::string& name) {
    Transact([&](Call& call) {
        const Kit kit = ReadKit(call.world.starterKit, m_implementation->options.sampleFolder, name);
        if (const Account* old = call.FindAccount(name, 0)) call.DeleteAccount(old->info.userNo);
        call.MakeAccount(call.NextUserNo(), kit, name, 0);
    });
}

void GameServer::Transact(const std::function<void(Call&)>& work) {
    const std::lock_guard lock(m_implementation->mutex);
    Call call(m_implementation->world, m_implementation->Now());
    work(call);
    call.Commit();
}

} // namespace standin
