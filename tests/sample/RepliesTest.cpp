#include "engine/base/Files.h"
#include "net/http/HttpPackets.h"

#include <gtest/gtest.h>

#include <cstring>
#include <set>

namespace game {
namespace {

/// The names that the sources of a folder use as members, or in quotes.
std::set<std::string> NamesIn(const std::string& folder, const std::set<std::string>& without = {}) {
    const auto isLetter = [](char sign) { return std::isalnum(static_cast<unsigned char>(sign)) || sign == '_'; };
    std::set<std::string> names;
    const auto files = engine::Files::List(folder, engine::Files::ListDepth::AllSubfolders);
    for (const std::string& file : *files) {
        if (without.contains(file.substr(0, file.find('/'))) || !file.ends_with(".cpp")) continue;
        const std::string source = *engine::Files::Read(folder + "/" + file);
        for (auto sign = source.begin(); sign != source.end();) {
            const auto name = std::find_if(sign, source.end(), isLetter);
            sign = std::find_if_not(name, source.end(), isLetter);
            if (name != source.begin() && std::strchr(".>\"", name[-1])) names.emplace(name, sign);
        }
    }
    return names;
}

/// What no reply brings, nobody ever sees on a screen.
TEST(RepliesTest, TheStandInWritesEachMemberThatTheClientReads) {
    engine::Classes::RegisterListed();
    const std::set<std::string> read = NamesIn("src", {"engine", "net", "logs"});
    const std::set<std::string> written = NamesIn("sample/servers/game");
    const std::set<std::string> leftOut = {
        "attendanceVersion", // the boards come whole each time
        "bonusList",         // goods have no more to them than the table says
        "fq",                // a figure of the operators, for the logs
        "nsDefenceDeckInfo", // it is one of "userDeckInfo"
        "status",            // 0, which lets a player in: the server refuses otherwise
        "favorite",          // nothing asks for it, nor for the next
        "uniqueID",
    };
    for (const engine::ClassTable* reply : engine::Classes::DerivedFrom(HttpResponsePacket::Class()))
        for (const engine::Member* member : reply->Fields())
            EXPECT_TRUE(!read.contains(member->name) || written.contains(member->name) ||
                        leftOut.contains(member->name))
                << reply->name << "." << member->name;
}

} // namespace
} // namespace game
