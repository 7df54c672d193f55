#include "sample/servers/Servers.h"

#include "core/config/Config.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/content/json/RecordJson.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Settings.h"
#include "sample/servers/PublishedContent.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/rules/GuideNews.h"
#include "sample/servers/game/rules/LiveMatches.h"
#include "sample/servers/game/rules/Players.h"
#include "sample/servers/services/Services.h"
#include "screens/title/PatchInWebToonUI.h"
#include "screens/title/TitleSequences.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/game/QZZanthorS.h"

#include <ctime>
#include <filesystem>
#include <fstream>

namespace standin {

namespace {

constexpr std::string_view ServerNames[] = {"", "content", "game", "chat", "relay"};

bool IsMeant(std::string_view server, std::string_view name) {
    if (std::ranges::find(ServerNames, name) == std::end(ServerNames))
        throw engine::Error("there is no server \"" + std::string(name) + "\"");
    return name.empty() || name == server;
}

} // namespace

Servers::Servers(ServerPlaces places) : m_places(std::move(places)) {
    for (const char* folder : {"/served", "/shipped"}) {
        std::filesystem::remove_all(m_places.runFolder + folder);
        std::filesystem::create_directories(m_places.runFolder + folder);
    }
    UseClientSettings(m_places.sampleFolder);
    m_gameOptions = {.sampleFolder = m_places.sampleFolder,
                     .saveFile = m_places.runFolder + "/game.json",
                     .promisedKey = game::Config::Instance().promisedKey(),
                     .seed = m_places.seed,
                     .newPlayers = m_places.newPlayers,
                     .admitsWithoutSdk = !game::Config::Instance().useZanthorS()};
    RecallPorts();
    m_gameOptions.port = m_gamePort.Number();
    Start();
    RememberPorts();
    if (!PublishContent({.sampleFolder = m_places.sampleFolder,
                         .servedFolder = m_places.runFolder + "/served",
                         .shippedFolder = m_places.runFolder + "/shipped",
                         .address = m_contentAddress,
                         .packedFolder = m_places.packedFolder,
                         .gameAddress = m_game->Url()}))
        throw engine::Error("The sample's content is damaged");
    const std::string toolSettings = engine::ToJsonText(ToolSettingsFor(m_content->server(), m_places.sampleFolder));
    std::filesystem::create_directories(ToolFolder() + "/Developer");
    if (const auto written = engine::Files::Write(ToolFolder() + "/Developer/ToolSettings.json", toolSettings);
        !written)
        throw engine::Error(written.error().message);
}

void Servers::RecallPorts() {
    std::ifstream file(m_places.runFolder + "/ports");
    for (HeldPort* const port : {&m_contentPort, &m_gamePort})
        if (int last = 0; file >> last) port->ChangeTo(last);
}

void Servers::RememberPorts() const {
    std::ofstream(m_places.runFolder + "/ports") << m_contentPort.Number() << ' ' << m_gamePort.Number() << '\n';
}

std::vector<std::string> Servers::ClientArguments() const {
    return {"--content", m_places.runFolder + "/shipped",
            "--content", m_places.sampleFolder + "/content/Resources",
            "--server",  m_contentAddress};
}

void Servers::Stop(std::string_view name) {
    if (IsMeant("content", name)) m_content.reset();
    if (IsMeant("chat", name)) m_chat.reset();
    if (IsMeant("relay", name)) m_relay.reset();
    const std::lock_guard lock(m_gameMutex);
    if (IsMeant("game", name)) m_game.reset();
}

void Servers::Start(std::string_view name) {
    if (IsMeant("content", name) && !m_content) {
        m_content = std::make_unique<ContentServer>(m_places.runFolder + "/served", m_contentPort.Number());
        ServeServices(m_content->server(), m_places.runFolder + "/services");
        m_contentAddress = m_content->server().Url("");
    }
    if (IsMeant("game", name) && !m_game) {
        const std::lock_guard lock(m_gameMutex);
        m_game = std::make_unique<GameServer>(m_gameOptions);
        m_gameAddress = m_game->Url();
    }
    if (IsMeant("chat", name) && !m_chat) StartChat();
    if (IsMeant("relay", name) && !m_relay) StartRelay();
    AskGame([this](Call& call) {
        call.world.chatServers = {m_chatAddress};
        call.world.relayServer = m_relayAddress;
    });
}

void Servers::StartRelay() {
    m_relay = std::make_unique<RelayServer>(RelayServerOptions{.xorKey = game::Config::Instance().xorKeyString(),
                                                               .port = m_relayPort.Number(),
                                                               .askGame = std::bind_front(&Servers::AskGame, this)});
    m_relayAddress = m_relay->Address();
}

void Servers::StartChat() {
    const auto isLoginKey = [this](UserNo user, const std::string& loginKey) {
        bool isKey = false;
        AskGame([&](Call& call) { isKey = call.world.IsLoginKey(user, loginKey); });
        return isKey;
    };
    const auto userOfSession = [this](const std::string& sessionId) {
        UserNo found = Everybody;
        AskGame([&](Call& call) {
            for (const auto& [user, session] : call.world.sessions)
                if (session.id == sessionId) found = user;
        });
        return found;
    };
    const auto newsForGuide = [this](UserNo user) {
        std::vector<game::ChatHushel> news;
        AskGame([&](Call& call) {
            if (!call.world.sessions.contains(user)) return;
            call.ActAs(user);
            news = NewsWhilePlaying(call);
        });
        return news;
    };
    m_chat = std::make_unique<ChatServer>(ChatServerOptions{.promisedKey = m_gameOptions.promisedKey,
                                                            .xorKey = game::Config::Instance().xorKeyString(),
                                                            .tcpPort = m_chatPort.Number(),
                                                            .httpPort = m_chatWebPort.Number(),
                                                            .isLoginKey = isLoginKey,
                                                            .userOfSession = userOfSession,
                                                            .newsForGuide = newsForGuide});
    m_chatAddress = m_chat->Address();
}

void Servers::AskGame(const std::function<void(Call&)>& work) {
    const std::lock_guard lock(m_gameMutex);
    if (m_game) m_game->Transact(work);
}

bool Servers::SetFault(std::string_view of, std::string_view fault, std::size_t amount, int times) {
    if (fault == "delay" && (of == "relay" || of == "game")) {
        const std::chrono::milliseconds delay(amount);
        if (m_relay && of == "relay") m_relay->SetDelay(delay);
        if (m_game && of == "game") m_game->SetDelay(delay);
        return true;
    }
    return (m_game && m_game->SetFault(of, fault, amount, times)) || (m_chat && m_chat->SetFault(of, fault, times)) ||
           (m_content && m_content->SetFault(of, fault, amount, times));
}

void Servers::ClearFaults() {
    if (m_content) m_content->server().ClearFaults();
    if (m_game) m_game->ClearFaults();
    if (m_chat) m_chat->ClearFaults();
    if (m_relay) m_relay->SetDelay({});
}

void Servers::Announce(const Notice& notice) {
    if (!m_chat) throw engine::Error("the chat server doesn't run");
    m_chat->Announce(notice);
}

void Servers::AdmitWithoutSdk(bool admits) {
    m_gameOptions.admitsWithoutSdk = admits;
    AskGame([admits](Call& call) { call.world.admitsWithoutSdk = admits; });
}

void Servers::SetNewPlayers(std::string account) {
    m_gameOptions.newPlayers = std::move(account);
    Stop("game");
    Start("game");
}

void Servers::MoveClock(std::int64_t seconds) {
    m_gameOptions.clockOffset += seconds;
    if (m_game) m_game->MoveClock(seconds);
}

void Servers::StayClearOfMidnight() {
    constexpr std::int64_t Evening = 6 * 3600;
    const std::int64_t now = std::time(nullptr) + m_gameOptions.clockOffset;
    if (const std::int64_t left = Calendar::At(now).midnight - now; left < Evening) MoveClock(left);
}

void Servers::PrepareAccount(std::string_view name, const std::string& clientDataFolder) {
    if (!m_game) throw engine::Error("the game server doesn't run");
    m_game->PrepareAccount(std::string(name));
    OfferPlayerID(name, clientDataFolder);
}

void Servers::ChangeDevice(const std::string& clientDataFolder, const std::function<void()>& change) {
    using namespace engine::Folders;
    const engine::FolderSet own{PersistentData(), TemporaryCache(), BuiltInContent(), ApplicationData()};
    Use(Below(clientDataFolder));
    engine::Settings::Reload();
    game::Desktop::DeviceState::ReadAgain();
    change();
    engine::Settings::Flush();
    Use(own);
    engine::Settings::Reload();
}

void Servers::OfferPlayerID(std::string_view playerID, const std::string& clientDataFolder) {
    using namespace game;
    ChangeDevice(clientDataFolder, [playerID] {
        if (!playerID.empty()) {
            QZZanthorS().SetClientID(playerID);
            Desktop::Accounts::SwitchTo(std::string(playerID));
        }
        engine::Settings::SetText(TitlePreSequence::GetTermsOfServicePrefKey(Desktop::Accounts::PlayerId()), "");
        if (!engine::Settings::Has(PatchInWebToonUI::pagePrefsName))
            engine::Settings::SetInt(PatchInWebToonUI::pagePrefsName, PatchInWebToonUI::LastPageBeforeQuestion);
    });
}

UserNo Servers::UserOf(const std::string& playerID) {
    UserNo user = Everybody;
    AskGame([&](Call& call) {
        if (const Account* account = playerID.empty() ? nullptr : call.FindAccount(playerID, 0))
            user = account->info.userNo;
    });
    return user;
}

std::vector<UserNo> Servers::Players() {
    std::vector<UserNo> players;
    AskGame([&](Call& call) {
        for (const auto& [user, session] : call.world.sessions)
            players.push_back(user);
    });
    return players;
}

void Servers::Befriend(const std::string& playerID, UserNo other) {
    const UserNo user = UserOf(playerID);
    if (user == Everybody || other == Everybody) throw engine::Error("both need an account to become friends");
    AskGame([&](Call& call) {
        for (const auto [one, newFriend] : {std::pair(user, other), std::pair(other, user)})
            if (auto& friends = call.Of<Friendships>(one).friends;
                one != newFriend && std::ranges::count(friends, newFriend) == 0)
                friends.push_back(newFriend);
    });
}

RelayServer::Outlook Servers::OutlookOf(UserNo user) const {
    return m_relay ? m_relay->OutlookOf(user) : RelayServer::Outlook();
}

std::string Servers::FindDisagreement(const std::string& playerID) {
    const UserNo user = UserOf(playerID);
    std::string difference = "the game server doesn't run";
    AskGame([&](Call& call) { difference = standin::FindDisagreement(call, user); });
    return difference;
}

} // namespace standin
