/// What a script can say to the client. A new verb is a function and a row of the table in the source.
#pragma once

#include <string>

namespace engine {
class LineWords;
}

namespace game {

class ScriptPlayer;

void PlayVerb(ScriptPlayer& player, engine::LineWords& words);

/// A line for each verb.
std::string DescribeVerbs();

} // namespace game
