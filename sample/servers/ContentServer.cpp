/*
 * Serves a folder of published files over HTTP and can make chosen paths fail. Requests for
 * "/control" are turned into calls of SetFault, which code can also call directly. SetFault finds
 * the path, prepares the fault in full, reading any file it needs, and only then hands it to
 * m_server. Thumbnails are the exception to plain files: their picture is chosen from the parts
 * named in the request.
 */
#include "sample/servers/ContentServer.h"

#include "core/text/StringExtension.h"
#include "engine/base/Files.h"
#include "engine/base/NumberParse.h"
#include "records/UserPartsData.h"
#include "sample/servers/PublishedContent.h"

#include <map>

namespace standin {

namespace {

constexpr const char* ControlPath = "/control";
// Beside the paths that the configuration names, those that a development build begins with.
constexpr std::string_view ThumbnailPaths[] = {"/thumbnail/", "/fennik/avatar/thumbnail/dev/Thumbnail/"};
constexpr const char* DefaultBundlesPath = "/fennik/real/";

/// The path that answers for a bundle; empty when the catalogue has none of that name.
std::string PathOfBundle(const std::string& folder, std::string_view fullName) {
    // Published files are named after the bundle with a suffix behind the last dash, so for
    // "tables-1a2b.zip" the name compared is "tables". Dashes within the bundle's own name do no
    // harm.
    const std::string path = PathOfBundles();
    const auto files = engine::Files::List(folder + path);
    if (!files) return {};
    for (const std::string& file : *files)
        if (file.ends_with(".zip") || file.ends_with(".bundle"))
            if (file.substr(0, file.rfind('-')) == fullName) return path + "/" + file;
    return {};
}

std::map<std::string, std::string, std::less<>> ReadQuery(std::string_view query) {
    std::map<std::string, std::string, std::less<>> values;
    for (const std::string_view part : game::StringExtension::Split(query, '&')) {
        // A part without "=" becomes a key with an empty value; both uses of min keep substr
        // within the part. If a key comes twice, emplace keeps the first value.
        const std::size_t equals = std::min(part.find('='), part.size());
        values.emplace(part.substr(0, equals), part.substr(std::min(equals + 1, part.size())));
    }
    return values;
}

} // namespace

ContentServer::ContentServer(std::string folder, int port) : m_folder(std::move(folder)), m_server(port) {
    m_server.ServeFolder(DefaultBundlesPath, m_folder + "/patch");
    m_server.ServeFolder("/", m_folder);
    m_server.Handle(ControlPath, [this](const Request& request) { return Control(request); });
    for (const std::string_view path : ThumbnailPaths)
        m_server.Handle(std::string(path),
                        [this, path](const Request& request) { return Thumbnail(request.path.substr(path.size())); });
}

/// "BODY/FACE/PARTS_Low.png". A live server draws the avatar as it is dressed; this one has a picture for
/// each hair, face and top, without hats and glasses.
Response ContentServer::Thumbnail(std::string_view below) const {
    // For "BODY/FACE/PARTS_Low.png" only "PARTS" is read: what follows the last slash, up to the
    // first underscore. Without a slash, rfind gives npos, and adding 1 wraps it to 0, so the
    // whole text is taken.
    const std::string_view parts = below.substr(below.rfind('/') + 1);
    const auto avatar = game::UserPartsData::FromText(parts.substr(0, parts.find('_')));
    engine::FileResult<std::string> picture = engine::Files::Read(m_folder + PathOfThumbnail(avatar));
    return picture ? Response{200, std::move(*picture), {}} : Response{404, {}, {}};
}

// A leading slash marks a path, which isn't checked for existence here; anything else has to be
// the name of a bundle. On false, faults set earlier stay as they were.
bool ContentServer::SetFault(std::string_view of, std::string_view fault, std::size_t bytes, int times) {
    const std::string path = of.starts_with('/') ? std::string(of) : PathOfBundle(m_folder, of);
    if (path.empty()) return false;
    Fault made{.bytes = bytes, .times = times};
    if (fault == "404" || fault == "500") {
        made.kind = Fault::Kind::Answer;
        made.answer = {*engine::ParseInt32(fault), "<html><body>Something is wrong.</body></html>", {}};
    } else if (fault == "damage") {
        // One bit of the middle byte is flipped, byte 500 of 1000, so the length stays right and
        // only the content is wrong. The change is made to a copy in memory, not to the file. An
        // empty file has no byte to change and is refused.
        engine::FileResult<std::string> content = engine::Files::Read(m_folder + path);
        if (!content || content->empty()) return false;
        (*content)[content->size() / 2] ^= 1;
        made.kind = Fault::Kind::Answer;
        made.answer.body = std::move(*content);
    } else if (fault == "cut") {
        made.kind = Fault::Kind::Cut;
    } else if (fault == "stall") {
        made.kind = Fault::Kind::Stall;
    } else if (fault == "slow") {
        made.kind = Fault::Kind::Slow;
    } else if (fault == "refuse") {
        made.kind = Fault::Kind::Refuse;
    } else if (fault == "maintenance" || fault == "update" || fault == "recommend") {
        std::string file = m_folder + path;
        // Puts the fault's name in as a folder before the file: "/dev/zone.json" with "update" is
        // read from "/dev/update/zone.json".
        file.insert(file.rfind('/') + 1, std::string(fault) + "/");
        engine::FileResult<std::string> content = engine::Files::Read(file);
        if (!content) return false;
        made.kind = Fault::Kind::Answer;
        made.answer.body = std::move(*content);
    } else {
        return false;
    }
    m_server.SetFault(path, std::move(made));
    return true;
}

Response ContentServer::Control(const Request& request) {
    if (request.query.empty()) {
        m_server.ClearFaults();
        return {200, "All is well.\n", {}};
    }
    // Not const, because [] adds an empty value for a key that wasn't given. Missing or unreadable
    // numbers then fall back to 0 bytes and to a fault that stays.
    auto values = ReadQuery(request.query);
    const bool isSet = SetFault(values["of"], values["fault"],
                                static_cast<std::size_t>(engine::ParseInt32(values["bytes"]).value_or(0)),
                                engine::ParseInt32(values["times"]).value_or(Fault::Always));
    return isSet ? Response{200, "Done.\n", {}} : Response{400, "There is no such fault or bundle.\n", {}};
}

} // namespace standin
