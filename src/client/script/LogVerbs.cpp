#include "client/script/LogVerbs.h"

#include "client/script/ScriptPlayer.h"
#include "engine/base/LineWords.h"
#include "engine/base/NumberFormat.h"
#include "engine/content/json/JsonValue.h"
#include "sdk/desktop/GameLogStandIn.h"
#include "sdk/desktop/marketing/MarketingStandIn.h"

#include <algorithm>

namespace game {

namespace {

constexpr double LogPatience = 10.0;

std::string NumbersOf(const Desktop::GameLog& log) {
    return engine::Format("{0}/{1}", log.logId, log.detailId);
}

struct WantedLog {
    bool operator()(const Desktop::GameLog& log) const {
        if (NumbersOf(log) != numbers) return false;
        const engine::JsonValue body = engine::JsonValue::Parse(engine::TextOrEmpty(log.data)).value_or(nullptr);
        return std::ranges::all_of(values, [&](const auto& wanted) {
            const engine::JsonValue* value = body.Find(wanted.first);
            return value && (value->IsText() ? *value->AsText() : value->NumberText()) == wanted.second;
        });
    }

    std::string numbers;
    std::vector<std::pair<std::string, std::string>> values;
};

std::vector<WantedLog> ReadWantedLogs(engine::LineWords& words) {
    std::vector<WantedLog> wanted;
    do {
        const std::string word = words.Word("the log");
        const std::size_t equals = word.find('=');
        if (equals == word.npos && word.find('/') != word.npos)
            wanted.push_back({word, {}});
        else if (equals != word.npos && !wanted.empty())
            wanted.back().values.emplace_back(word.substr(0, equals), word.substr(equals + 1));
        else
            words.Fail("\"" + word + "\" is no log like 2/3, and no value after one like ItemId=101");
    } while (!words.IsEmpty());
    return wanted;
}

/// Waits for the first that fits, and forgets the list up to it.
template <class Entry>
bool TakeUpTo(ScriptPlayer& player, std::deque<Entry>& kept, const auto& fits) {
    player.Await(LogPatience, [&] { return std::ranges::any_of(kept, fits) ? "" : "it hasn't come"; });
    const auto found = std::ranges::find_if(kept, fits);
    if (found == kept.end()) return false;
    kept.erase(kept.begin(), found + 1);
    return true;
}

} // namespace

void ExpectLogsVerb(ScriptPlayer& player, engine::LineWords& words) {
    for (const WantedLog& wanted : ReadWantedLogs(words)) {
        if (TakeUpTo(player, Desktop::GameLogs(), wanted)) continue;
        std::string others;
        for (const Desktop::GameLog& log : Desktop::GameLogs())
            others += " " + NumbersOf(log) + (NumbersOf(log) == wanted.numbers ? engine::TextOrEmpty(log.data) : "");
        throw engine::Error("no such log " + wanted.numbers + " has come, but these:" + others);
    }
}

void ExpectNoLogVerb(ScriptPlayer&, engine::LineWords& words) {
    for (const WantedLog& wanted : ReadWantedLogs(words))
        if (std::ranges::any_of(Desktop::GameLogs(), wanted))
            throw engine::Error("the log " + wanted.numbers + " has come");
}

void ExpectMarketingVerb(ScriptPlayer& player, engine::LineWords& words) {
    do {
        const std::string name = words.Word("the event");
        const auto hasThatName = [&](const Desktop::MarketingEvent& event) { return event.name == name; };
        for (Desktop::MarketingService* service : {&Desktop::ConversionService(), &Desktop::AttributionService()})
            if (!TakeUpTo(player, service->events, hasThatName)) throw engine::Error("no event " + name + " has come");
    } while (!words.IsEmpty());
}

} // namespace game
