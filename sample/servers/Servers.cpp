#include "sample/servers/Servers.h"

#include "engine/base/Error.h"
#include "sample/servers/PublishedContent.h"

#include <filesystem>

namespace standin {

namespace {

constexpr std::string_view ServerNames[] = {"", "content"};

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
    Start();
    if (!PublishContent({.sampleFolder = m_places.sampleFolder,
                         .servedFolder = m_places.runFolder + "/served",
                         .shippedFolder = m_places.runFolder + "/shipped",
                         .address = m_contentAddress,
                         .packedFolder = m_places.packedFolder}))
        throw engine::Error("The sample's content is damaged");
}

std::vector<std::string> Servers::ClientArguments() const {
    return {"--content", m_places.runFolder + "/shipped",
            "--content", m_places.sampleFolder + "/content/Resources",
            "--server",  m_contentAddress};
}

void Servers::Stop(std::string_view name) {
    if (IsMeant("content", name)) m_content.reset();
}

void Servers::Start(std::string_view name) {
    if (IsMeant("content", name) && !m_content) {
        m_content = std::make_unique<ContentServer>(m_places.runFolder + "/served", m_contentPort);
        m_contentPort = m_content->server().Port();
        m_contentAddress = m_content->server().Url("");
    }
}

bool Servers::SetFault(std::string_view of, std::string_view fault, std::size_t amount, int times) {
    return m_content && m_content->SetFault(of, fault, amount, times);
}

void Servers::ClearFaults() {
    if (m_content) m_content->server().ClearFaults();
}

void Servers::MoveClock(std::int64_t) {
    // TODO: move the game server's clock; the content server has none.
}

void Servers::PrepareAccount(std::string_view name, const std::string&) {
    // TODO: have the game server make the account, and store its session in the client's data.
    throw engine::Error("there is no prepared account \"" + std::string(name) + "\"");
}

} // namespace standin
