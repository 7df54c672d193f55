/// The verbs that look at what the desktop has kept of the game logs and the marketing events.
///
///     expect logs 2/3 ItemId=101 UseCoin=500 500/1 Count=500
///
/// A log is its two numbers, followed by values that it must have. Others may lie between those that are named. What a
/// line has found is forgotten with all that came before it, so the next line goes on from there.
#pragma once

namespace engine {
class LineWords;
}

namespace game {

class ScriptPlayer;

void ExpectLogsVerb(ScriptPlayer& player, engine::LineWords& words);
void ExpectNoLogVerb(ScriptPlayer& player, engine::LineWords& words);
void ExpectMarketingVerb(ScriptPlayer& player, engine::LineWords& words);

} // namespace game
