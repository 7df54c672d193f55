/*
 * Fills a record from a command line by matching "-name value" pairs with its fields, covering the
 * types int, bool, text, list and enumeration.
 */
#include "core/text/GetArguments.h"
#include "engine/base/Error.h"
#include "engine/classes/EnumTable.h"

#include <gtest/gtest.h>

namespace {

enum class Zone { Dev, Live };
ENGINE_ENUM(Zone)
ENUM_TABLE(Zone, MEMBER(Dev), MEMBER(Live))

struct Arguments {
    ENGINE_RECORD(Arguments)

    int level = 1;
    bool debug = true;
    bool flag = true;
    std::string name;
    std::vector<std::string> paths;
    Zone zone = Zone::Dev;
};
CLASS_TABLE(Arguments, FIELD(level), FIELD(debug), FIELD(flag), FIELD(name), FIELD(paths), FIELD(zone))

} // namespace

TEST(GetArgumentsTest, PairsFillTheFieldsThatTheyName) {
    Arguments arguments;
    // "client" belongs to no pair and is passed over. "-debug" is followed by another name, so it
    // has no value and "-name" still gets its "x". "!true" is read as false, the list is split at
    // semicolons, "live" matches Live despite its case, and the unknown "-nobody" is ignored.
    const std::vector<std::string> commandLine{"client", "-level", "3",     "-debug", "-name", "x",       "-flag",
                                               "!true",  "-paths", "a;b;c", "-zone",  "live",  "-nobody", "1"};
    game::GetArguments(commandLine, arguments);
    EXPECT_EQ(arguments.level, 3);
    EXPECT_TRUE(arguments.debug);
    EXPECT_FALSE(arguments.flag);
    EXPECT_EQ(arguments.name, "x");
    EXPECT_EQ(arguments.paths, (std::vector<std::string>{"a", "b", "c"}));
    EXPECT_EQ(arguments.zone, Zone::Live);
    // A value that can't be read as the field's type throws, unlike an unknown name.
    EXPECT_THROW(game::GetArguments(std::vector<std::string>{"-level", "high"}, arguments), engine::Error);
}
